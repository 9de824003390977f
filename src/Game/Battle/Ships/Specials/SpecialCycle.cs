using System.Collections;

namespace Vantoria.Battle;

/// <summary>Base class for a ship's special attack. While the ship fights, attacks and pauses alternate.</summary>
public abstract class ShipSpecialCombat : ShipEvolutionCombat
{
    private Routine? crMainCombatTimeline;
    private Routine? crActiveMainCombatPerSeconds;

    /// <summary>Seconds to wait before each attack.</summary>
    public float activePerSeconds = 5f;

    protected bool IsAttacking => crMainCombatTimeline is { IsDone: false };

    /// <summary>Runs one complete attack.</summary>
    protected abstract IEnumerator MainCombatTimeline();

    /// <summary>Removes the objects that an interrupted attack leaves behind.</summary>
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
        // The ship must not keep glowing after an interrupted attack.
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

/// <summary>Base class for special attacks whose damage comes from a gun's bullet data.</summary>
public abstract class ShipSpecialWithDamage : ShipSpecialCombat
{
    public required ObjectAttribute objectAttribute;

    /// <summary>Duration of one attack in seconds.</summary>
    public float activeDuration = 5f;

    protected static float FirstRowDamage(GunUseBulletData gun) => gun.listBulletData[0].physicDamage;

    /// <summary>Creates a hit without the damage bonus for the ship's power level.</summary>
    protected DamageMessage CreateHit(GunUseBulletData gun, float multiplier) =>
        DamageMessageCreator.CreateBasic(objectAttribute, FirstRowDamage(gun) * multiplier);
}

/// <summary>Gun that never fires. It only provides the bullet data for a special attack's damage.</summary>
public sealed class SpecialStrength : GunUseBulletData
{
    protected override void ExecuteFire() => EndFire();
}
