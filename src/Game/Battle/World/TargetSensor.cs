namespace Vantoria.Battle;

/// <summary>Chooses what to aim at.</summary>
public abstract class TargetSensor : Component
{
    public abstract SceneObject? FindTarget();
}

/// <summary>Picks one of the things on screen by chance.</summary>
public sealed class TargetSensorOnScreen : TargetSensor
{
    private readonly List<Collider> found = [];

    public int targetLayer;

    public override SceneObject? FindTarget()
    {
        found.Clear();
        ScreenInWorld.Instance.OverlapInScreenAll(targetLayer, found);
        return found.Count == 0 ? null : found[Rng.Range(0, found.Count)].Object;
    }
}
