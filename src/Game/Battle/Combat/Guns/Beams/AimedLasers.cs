using System.Diagnostics.CodeAnalysis;

namespace Vantoria.Battle;

/// <summary>Laser gun that points its beams at one target on screen and damages everything they touch.</summary>
public class GunLaserAim : GunUseBulletData
{
    public required ObjectAttribute objectAttribute;
    public List<LaserVisual> listLaserVisual = [];
    public bool rotateGunToTarget;

    /// <summary>True if the gun keeps its target until the target is destroyed, hidden or off screen.</summary>
    public bool prioritizeOldTarget;

    /// <summary>Gun that provides the target. If null, this gun finds its own target.</summary>
    public GunLaserAim? otherGunProvideTarget;

    public event Action? onHitTarget;

    public SceneObject? currentTarget { get; private set; }

    public IReadOnlyList<LaserVisual> ListLaserVisual => listLaserVisual;

    public SceneObject? FindTarget()
    {
        if (otherGunProvideTarget.IsAlive()) return otherGunProvideTarget.currentTarget;
        if (prioritizeOldTarget && IsInSight(currentTarget)) return currentTarget;
        return ScreenInWorld.Instance.FindOneInScreen(listLaserVisual[0].targetLayerMask);
    }

    protected override void ExecuteFire()
    {
        var hasHit = listBulletData.Count > 0 && listLaserVisual.Count > 0 && HurtTarget(listBulletData[0]);
        EndFire();
        if (hasHit) onHitTarget?.Invoke();
    }

    protected override void OnGunUpdate()
    {
        if (!currentTarget.IsAlive()) return;
        if (rotateGunToTarget) Transform.Up = currentTarget.Transform.Position - Transform.Position;
        AimBeams(currentTarget);
    }

    private bool HurtTarget(BulletData row)
    {
        currentTarget = FindTarget();
        if (!currentTarget.IsAlive()) return false;
        // Look for hits before aiming the beams again, so that they hurt only what they visibly touch.
        if (listLaserVisual[0].FindTarget() is not { Count: > 0 } touched) return false;

        AimBeams(currentTarget);
        foreach (var visual in listLaserVisual) visual.Draw();
        var message = DamageMessageCreator.FillWithPowerLevel(new DamageMessage(), objectAttribute, row.physicDamage);
        for (var i = 0; i < touched.Count; i++) Beam.Hurt(touched[i].Object, message);
        return true;
    }

    private static bool IsInSight([NotNullWhen(true)] SceneObject? target) =>
        target.IsAlive() && target.ActiveInHierarchy && ScreenInWorld.Instance.IsInScreen(target.Transform.Position);

    private void AimBeams(SceneObject target)
    {
        foreach (var visual in listLaserVisual) visual.Transform.Up = target.Transform.Position - visual.Transform.Position;
    }
}

/// <summary>Laser gun that fires in a fixed direction. Damages everything that its beams touch.</summary>
public class GunLaserV2 : GunUseBulletData
{
    public required ObjectAttribute objectAttribute;
    public List<LaserVisual> listLaserVisual = [];

    /// <summary>True if the beams stay visible between damage ticks during automatic fire.</summary>
    public bool keepDrawLaserVisualWhenEnableAutoFire;

    public IReadOnlyList<LaserVisual> ListLaserVisual => listLaserVisual;

    protected override void ExecuteFire()
    {
        if (listBulletData.Count > 0)
            foreach (var visual in listLaserVisual) Hurt(visual, listBulletData[0]);
        EndFire();
    }

    protected override void OnGunUpdate()
    {
        if (!keepDrawLaserVisualWhenEnableAutoFire || !autoFire) return;
        foreach (var visual in listLaserVisual) visual.Draw();
    }

    private void Hurt(LaserVisual visual, BulletData row)
    {
        visual.Draw();
        if (visual.FindTarget() is not { Count: > 0 } touched) return;
        var message = DamageMessageCreator.FillWithPowerLevel(new DamageMessage(), objectAttribute, row.physicDamage);
        for (var i = 0; i < touched.Count; i++) Beam.Hurt(touched[i].Object, message);
    }
}
