namespace Vantoria.Battle;

/// <summary>Base class for components that pick a target to aim at.</summary>
public abstract class TargetSensor : Component
{
    public abstract SceneObject? FindTarget();
}

/// <summary>Picks a random target on screen.</summary>
public sealed class TargetSensorOnScreen : TargetSensor
{
    public int targetLayer;

    public override SceneObject? FindTarget() => ScreenInWorld.Instance.FindOneInScreen(targetLayer);
}
