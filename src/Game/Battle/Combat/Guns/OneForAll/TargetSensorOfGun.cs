namespace GunSystem.OneForAll;

/// <summary>Finds targets for a burst: one for all bullets, or a new one for each bullet.</summary>
public abstract class TargetSensorOfGun : Component
{
    public bool allowReuseTarget = true;

    public SceneObject? currentTarget { get; private set; }

    protected abstract SceneObject? ExecuteFindTarget();

    public SceneObject? FindTarget()
    {
        if (!allowReuseTarget || !currentTarget.IsAlive()) currentTarget = ExecuteFindTarget();
        return currentTarget;
    }

    public void ClearTarget() => currentTarget = null;
}
