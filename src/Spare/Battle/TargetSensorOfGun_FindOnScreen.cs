namespace GunSystem.OneForAll;

/// <summary>Picks a random target on the screen.</summary>
public sealed class TargetSensorOfGun_FindOnScreen : TargetSensorOfGun
{
    public int targetLayer;

    protected override SceneObject? ExecuteFindTarget() => ScreenInWorld.Instance.FindOneInScreen(targetLayer);
}
