namespace Vantoria.Battle;

/// <summary>Chooses what to aim at.</summary>
public abstract class TargetSensor : Component
{
    public abstract SceneObject? FindTarget();
}

/// <summary>Picks one of the things on screen by chance.</summary>
public sealed class TargetSensorOnScreen : TargetSensor
{
    public int targetLayer;

    public override SceneObject? FindTarget() => ScreenInWorld.Instance.FindOneInScreen(targetLayer);
}
