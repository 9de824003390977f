using System.Collections;

namespace Vantoria.Battle;

/// <summary>Selects which of the mini boss's four attacks are used.</summary>
public class MiniBoss7_CombatData : EnemyCombatData
{
    public bool useCombat1, useCombat2, useCombat3, useCombat4;
}

/// <summary>Runs up to four attacks in parallel.</summary>
public class MiniBoss7_Combat : EnemyCombat
{
    public MiniBoss7_CombatData combatData = new();
    public MiniBoss7_Combat1? combat1;
    public MiniBoss7_Combat2? combat2;
    public MiniBoss7_Combat3? combat3;
    public MiniBoss7_Combat4? combat4;

    public override EnemyCombatData combatDataOriginal => combatData;

    public override bool SetCombatData(EnemyCombatData? data)
    {
        if (data is MiniBoss7_CombatData newData)
        {
            combatData = newData;
            return true;
        }
        // Combat data is optional, so only data of the wrong type is an error.
        if (data is not null) Log.Error("MiniBoss7_Combat cần MiniBoss7_CombatData!", this);
        return false;
    }

    protected override void ExecuteStartCombat(bool useDelayStart) => StartRoutine(StartAll(useDelayStart));

    private IEnumerator StartAll(bool useDelayStart)
    {
        if (useDelayStart && combatData.delayStart > 0f) yield return new WaitSeconds(combatData.delayStart);
        if (combatData.useCombat1) combat1?.StartCombat(useDelayStart: true);
        if (combatData.useCombat2) combat2?.StartCombat(useDelayStart: true);
        if (combatData.useCombat3) combat3?.StartCombat(useDelayStart: true);
        if (combatData.useCombat4) combat4?.StartCombat(useDelayStart: true);
    }
}

/// <summary>Base class for mini boss attacks that run in rounds, with a pause after each round.</summary>
public abstract class MiniBossRepeating : EnemyCombat_UseOriginalData
{
    /// <summary>Raised before each round of the attack, for example to play an animation.</summary>
    public Action<EnemyCombat>? onRound;

    /// <summary>Sound of each shot, for subclasses that create their bullets without a gun.</summary>
    public SoundData? shotSFX;

    protected abstract IEnumerator RunRound();

    /// <summary>Returns what the next round waits for. Null if it may start immediately.</summary>
    protected virtual WaitUntil? WaitForRound() => null;

    protected override void ExecuteStartCombat(bool useDelayStart) => StartRoutine(RepeatRounds(useDelayStart));

    private IEnumerator RepeatRounds(bool useDelayStart)
    {
        if (StartDelay(useDelayStart) is { } delay) yield return delay;
        while (true)
        {
            if (WaitForRound() is { } wait) yield return wait;
            onRound?.TryInvoke(this, this);
            for (var round = RunRound(); round.MoveNext();) yield return round.Current;
        }
    }
}

/// <summary>Spawns a fan of feathers behind the mini boss. They wait there, then fly forwards.</summary>
public class MiniBoss7_Combat1 : MiniBossRepeating
{
    private const float MinFeatherDistance = 1f, FeatherSpacing = 0.4f, BulletDamage = 10f;

    public required ObjectAttribute objectAttribute;
    public float restTime = 5f;

    /// <summary>Rows of feathers per second.</summary>
    public float fireRate = 0.1f;

    public int numberOfBarrel = 3;
    public int numberBulletPerBarrel = 4;
    public float angleBetweenBarrel = 15f;
    public required Template<AimBulletAdvanced> aimBulletTemplate;

    protected override IEnumerator RunRound()
    {
        var startAngle = angleBetweenBarrel * (1 - numberOfBarrel) / 2f;
        for (var i = 0; i < numberBulletPerBarrel; i++)
        {
            shotSFX?.PlayIfNotInFrame(Transform.Position);
            var distance = (numberBulletPerBarrel - 1 - i) * FeatherSpacing + MinFeatherDistance;
            for (var j = 0; j < numberOfBarrel; j++)
            {
                var up = Transform.Up.Rotated(startAngle + angleBetweenBarrel * j);
                aimBulletTemplate.FirePrepared(Transform.Position, objectAttribute, BulletDamage, -up, Transform.Position + up * distance);
            }
            yield return new WaitSeconds(1f / fireRate);
        }
        yield return new WaitSeconds(restTime);
    }
}

/// <summary>Fires all guns at the same time.</summary>
public class MiniBoss7_Combat2 : MiniBossRepeating
{
    public List<Gun> listGun = [];
    public float restTime = 4f;

    protected override IEnumerator RunRound()
    {
        foreach (var gun in listGun) gun.FireForce();
        yield return new WaitSeconds(restTime);
    }
}

/// <summary>Fires the guns one after another, several shots each.</summary>
public class MiniBoss7_Combat3 : MiniBossRepeating
{
    public List<Gun> listGun = [];
    public float restTime = 4f;
    public int numberBullet = 4;
    public float childFireRate = 5f;

    protected override IEnumerator RunRound()
    {
        foreach (var gun in listGun)
            for (var i = 0; i < numberBullet; i++)
            {
                gun.FireForce();
                yield return new WaitSeconds(1f / childFireRate);
            }
        yield return new WaitSeconds(restTime);
    }
}

/// <summary>Fires at a random target on the screen, if there is one.</summary>
public class MiniBoss7_Combat4 : MiniBossRepeating
{
    public required GunMultiFireBullet gun;

    /// <summary>Layer mask of the possible targets.</summary>
    public int targetLayer = LayerLibrary.PlayerMask;

    public float restTime = 4f;

    protected override IEnumerator RunRound()
    {
        if (ScreenInWorld.Instance.FindOneInScreen(targetLayer) is { } target)
        {
            gun.Transform.Up = target.Transform.Position - Transform.Position;
            gun.FireForce();
        }
        yield return new WaitSeconds(restTime);
    }
}

internal static class PreparedShots
{
    /// <summary>Fires a bullet that first moves to <paramref name="preparedPosition"/>, then flies at the target.</summary>
    /// <param name="direction">Direction of the attack if there is no target.</param>
    public static void FirePrepared<T>(this Template<T> template, Vector2 from, ObjectAttribute shooter, float damage, Vector2 direction,
        Vector2 preparedPosition, SceneObject? target = null)
        where T : PreparedBullet
    {
        var bullet = template.Create(from);
        DamageMessageCreator.FillWithPowerLevel(bullet.damageMessage ??= new DamageMessage(), shooter, damage);
        bullet.target = target;
        bullet.FireWithPreparedPos(direction, preparedPosition);
    }
}
