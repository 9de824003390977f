namespace Vantoria.Battle;

/// <summary>Holds one gun for each bullet level and activates only the gun for the current level.</summary>
public sealed class GunSwitcher : Component
{
    public readonly record struct GunInfo(int level, Gun gun);

    /// <summary>Attributes that contain the current bullet level.</summary>
    public required ObjectAttribute objectAttribute;

    public required List<GunInfo> listGunInfo;

    /// <summary>Activates the gun with the highest level that is not above the given one.</summary>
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

    /// <summary>Copies a gun's cooldown to the others, so that switching guns does not shorten it.</summary>
    public void SyncLastTimeEndFireFromGun(Gun gun)
    {
        foreach (var info in listGunInfo) info.gun.CopyCooldownFrom(gun);
    }

    public void SwitchOffAll()
    {
        foreach (var info in listGunInfo) info.gun.Object.Active = false;
    }

    protected override void OnStart() => objectAttribute.ListAttribute.BindFillValue(AttributeId.BulletLevel, OnBulletLevelChanged);

    protected override void OnDestroyed() => objectAttribute.ListAttribute.UnbindFillValue(AttributeId.BulletLevel, OnBulletLevelChanged);

    private void OnBulletLevelChanged(float level) => SwitchOn((int)level);
}
