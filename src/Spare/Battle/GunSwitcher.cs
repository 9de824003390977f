namespace Vantoria.Battle;

/// <summary>Has one gun ready for each bullet level and keeps only that of the current level switched on.</summary>
public sealed class GunSwitcher : Component
{
    public readonly record struct GunInfo(int level, Gun gun);

    /// <summary>Holds the bullet level.</summary>
    public required ObjectAttribute objectAttribute;

    public required List<GunInfo> listGunInfo;

    /// <summary>Shows the gun of this level, or of the nearest one below that has a gun.</summary>
    public void SwitchOn(int level)
    {
        foreach (var info in listGunInfo)
        {
            if (!info.gun.Object.Active) continue;
            SyncLastTimeEndFireFromGun(info.gun);
            break;
        }

        Gun? chosen = null;
        var best = int.MinValue;
        foreach (var info in listGunInfo)
            if (info.level <= level && (chosen is null || info.level > best)) (chosen, best) = (info.gun, info.level);
        foreach (var info in listGunInfo) info.gun.Object.Active = info.gun == chosen;
    }

    /// <summary>A change of guns must not cut short the pause after a shot.</summary>
    public void SyncLastTimeEndFireFromGun(Gun gun)
    {
        foreach (var info in listGunInfo) info.gun.ContinueFrom(gun);
    }

    public void SwitchOffAll()
    {
        foreach (var info in listGunInfo) info.gun.Object.Active = false;
    }

    protected override void OnStart() => objectAttribute.ListAttribute.BindFillValue(AttributeId.BulletLevel, OnBulletLevelChanged);

    protected override void OnDestroyed() => objectAttribute.ListAttribute.UnbindFillValue(AttributeId.BulletLevel, OnBulletLevelChanged);

    private void OnBulletLevelChanged(float level) => SwitchOn((int)level);
}
