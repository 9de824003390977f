namespace Vantoria.Battle;

/// <summary>Base class for a skin of a ship or drone. Each skin has its own scene object, active only while the skin is installed.</summary>
public abstract class Skin : Component
{
    private SceneObject? currentTarget;

    public bool Install(SceneObject? target)
    {
        var refusal = target is null ? "Target of skin cannot null!"
            : currentTarget is null ? null
            : currentTarget == target ? "Skin is already installed on this target" : "Skin installed to another target";
        if (refusal is not null)
        {
            Log.Error(refusal, this);
            return false;
        }
        currentTarget = target;
        ExecuteInstall();
        return true;
    }

    public void Uninstall()
    {
        ExecuteUninstall();
        currentTarget = null;
    }

    protected abstract void ExecuteInstall();

    protected abstract void ExecuteUninstall();
}

/// <summary>Skin with a skeleton, which plays the ship's animations while the skin is in use.</summary>
public class ShipSkin : Skin
{
    public required Skeleton skeletonAnimation;

    protected override void ExecuteInstall()
    {
        Object.Active = true;
        Object.GetInParents<ShipAnimation>()?.SetSkeletonAnimation(skeletonAnimation);
    }

    protected override void ExecuteUninstall() => Object.Active = false;
}

public readonly record struct SkinInfo(string id, Skin skin);

/// <summary>Manages the skins of a ship or drone. Only one skin is installed at a time.</summary>
public sealed class SkinManager : Component
{
    private Skin? currentSkin;

    public required SceneObject targetInstall;
    public string startSkinId = "default";
    public List<SkinInfo> listSkin = [];

    public bool InstallSkin(string skinId)
    {
        if (listSkin.Find(x => x.id.Equals(skinId, StringComparison.OrdinalIgnoreCase)).skin is { } skin) return InstallSkin(skin);
        Log.Error("Không tìm thấy skin với id: " + skinId, this);
        return false;
    }

    public bool InstallSkin(Skin skin)
    {
        currentSkin?.Uninstall();
        var done = skin.Install(targetInstall);
        if (done) currentSkin = skin;
        return done;
    }

    public void ReInstallCurrentSkin()
    {
        if (currentSkin is null) return;
        currentSkin.Uninstall();
        currentSkin.Install(Object);
    }

    /// <summary>Hides the current skin. <see cref="ReInstallCurrentSkin"/> shows it again.</summary>
    public void UninstallCurrentSkin() => currentSkin?.Uninstall();

    protected override void OnStart()
    {
        if (startSkinId.Length > 0 && currentSkin is null) InstallSkin(startSkinId);
    }
}
