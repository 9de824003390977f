using System.Collections;

namespace Vantoria.Battle;

/// <summary>A ship's special: it rests, attacks, rests again, for as long as the ship fights.</summary>
public abstract class ShipSpecialCombat : ShipEvolutionCombat
{
    private Routine? crMainCombatTimeline;
    private Routine? crActiveMainCombatPerSeconds;

    /// <summary>Seconds of rest before each attack.</summary>
    public float activePerSeconds = 5f;

    protected bool IsAttacking => crMainCombatTimeline is { IsDone: false };

    /// <summary>One whole attack.</summary>
    protected abstract IEnumerator MainCombatTimeline();

    /// <summary>Takes away what an attack leaves when it is broken off.</summary>
    protected virtual void CleanUp() { }

    protected sealed override void ExecuteStartCombat(bool useDelayStart)
    {
        Object.Active = true;
        crActiveMainCombatPerSeconds?.Stop();
        StopMainCombatImmediate();
        crActiveMainCombatPerSeconds = StartRoutine(ActivePerSecondsTimeline());
    }

    protected sealed override void ExecuteEndCombat(bool isComplete)
    {
        crActiveMainCombatPerSeconds?.Stop();
        StopMainCombatImmediate();
        Object.Active = false;
    }

    private void StopMainCombatImmediate()
    {
        crMainCombatTimeline?.Stop();
        // A ship that comes back must not glow for an attack that was broken off.
        NeedShowRunningEffect = false;
        CleanUp();
    }

    private IEnumerator ActivePerSecondsTimeline()
    {
        while (true)
        {
            yield return new WaitSeconds(activePerSeconds);
            crMainCombatTimeline = StartRoutine(MainCombatTimeline());
            NeedShowRunningEffect = true;
            while (IsAttacking) yield return null;
            NeedShowRunningEffect = false;
        }
    }
}

/// <summary>A special that hits by itself, as hard as the ship's bullet level makes it. The power level does not count.</summary>
public abstract class ShipSpecialWithDamage : ShipSpecialCombat
{
    public required ObjectAttribute objectAttribute;

    /// <summary>Seconds that one attack lasts.</summary>
    public float activeDuration = 5f;

    protected static float FirstRowDamage(GunUseBulletData gun) => gun.listBulletData[0].physicDamage;

    protected DamageMessage HitOf(GunUseBulletData gun, float multiplier) =>
        DamageMessageCreator.CreateBasic(objectAttribute, FirstRowDamage(gun) * multiplier);
}

/// <summary>Keeps the rows that tell how strong a special is at each bullet level. It has a gun's rows and fires nothing.</summary>
public sealed class SpecialStrength : GunUseBulletData
{
    protected override void ExecuteFire() => EndFire();
}
