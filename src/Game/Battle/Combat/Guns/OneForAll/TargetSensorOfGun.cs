namespace GunSystem.OneForAll;

/// <summary>Finds targets for a burst: one for a whole fire, or a new one for each bullet.</summary>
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

/// <summary>Picks one of the things on screen by chance.</summary>
public sealed class TargetSensorOfGun_FindOnScreen : TargetSensorOfGun
{
    public int targetLayer;

    protected override SceneObject? ExecuteFindTarget() => ScreenInWorld.Instance.FindOneInScreen(targetLayer);
}
