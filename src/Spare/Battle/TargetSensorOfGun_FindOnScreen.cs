namespace GunSystem.OneForAll;

/// <summary>Picks one of the things on screen by chance.</summary>
public sealed class TargetSensorOfGun_FindOnScreen : TargetSensorOfGun
{
    public int targetLayer;

    protected override SceneObject? ExecuteFindTarget() => ScreenInWorld.Instance.FindOneInScreen(targetLayer);
}
