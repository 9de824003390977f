using System.Collections;

namespace Vantoria.Battle;

/// <summary>Special attack of the sixth ship: small drones that burn enemies with lasers.</summary>
public sealed class Ship6_EvolutionCombat_DroneAround : ShipSpecialCombat
{
    private const float SpreadDuration = 0.35f;

    /// <summary>Parent of the drones, which form a circle around it. Active only during the attack.</summary>
    public required SceneObject rotationPivot;

    public List<Ship6_Drone> listDrone = [];

    /// <summary>Seconds that the lasers are active once the drones are in position.</summary>
    public float activeDuration = 5f;

    protected override IEnumerator MainCombatTimeline()
    {
        foreach (var drone in listDrone)
        {
            drone.SetActiveCombat(false);
            drone.Transform.Position = Transform.Position;
        }
        rotationPivot.Active = true;
        for (var i = 0; i < listDrone.Count; i++)
            listDrone[i].DoLocalMove(Vector2.UnitY.Rotated(360f * i / listDrone.Count), SpreadDuration).SetEase(Ease.OutSine);
        while (IsAnyMoving()) yield return null;

        foreach (var drone in listDrone) drone.SetActiveCombat(true);
        yield return new WaitSeconds(activeDuration);
        foreach (var drone in listDrone) drone.MoveToTarget(Transform);
        while (IsAnyMoving()) yield return null;
        // This also deactivates the lasers themselves, so that they play their end sound.
        CleanUp();
    }

    protected override void CleanUp()
    {
        foreach (var drone in listDrone)
        {
            drone.StopAllMove();
            drone.SetActiveCombat(false);
        }
        rotationPivot.Active = false;
    }

    private bool IsAnyMoving()
    {
        foreach (var drone in listDrone)
            if (drone.IsMoving) return true;
        return false;
    }
}

/// <summary>Bullet that releases a ring of weak sub-bullets at every target it damages.</summary>
public sealed class Ship6BulletMain : BulletNormal
{
    private const float SubBulletDamageFraction = 0.1f, SubBulletSeconds = 0.35f;
    private const float MaxLevel = 15f;

    public required Template<Bullet> subBulletTemplate;

    protected override void OnTakeDamageToOther(Collider other, Damageable damageable)
    {
        base.OnTakeDamageToOther(other, damageable);
        ExplosionSubBullet(other);
    }

    private void ExplosionSubBullet(Collider ignoreCollider)
    {
        var pool = PoolManager.Instance.GetOrCreatePool(subBulletTemplate);
        var count = damageMessage?.ownerAttribute?.GetAttribute(AttributeId.BulletLevel)?.FillValue == MaxLevel ? 8 : 6;
        for (var i = 0; i < count; i++)
        {
            var sub = pool.LoadSubBullet(this, Transform.Position, SubBulletDamageFraction);
            if (sub is Ship6SubBullet subBullet) subBullet.ignoreCollider = ignoreCollider;
            pool.Launch(sub, Vector2.UnitX.Rotated(360f * i / count), SubBulletSeconds);
        }
    }
}

/// <summary>Sub-bullet that ignores the enemy that its parent bullet has hit.</summary>
public sealed class Ship6SubBullet : BulletNormal
{
    public Collider? ignoreCollider;

    protected override void OnTriggerEnter(Collider other)
    {
        if (other != ignoreCollider) base.OnTriggerEnter(other);
    }
}
