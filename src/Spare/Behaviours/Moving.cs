namespace Vantoria.Framework;

/// <summary>Keeps an object at the position of another object.</summary>
public sealed class AutoFollow : Component
{
    private bool following;

    /// <summary>True to follow <see cref="target"/> as soon as this component is enabled.</summary>
    public bool activeOnEnable;

    public SceneObject? target;

    public void StartFollowing(SceneObject target)
    {
        this.target = target;
        following = true;
        Transform.Position = target.Transform.Position;
    }

    public void StopFollowing()
    {
        target = null;
        following = false;
    }

    protected override void OnEnabled() => following |= activeOnEnable && target.IsAlive();

    protected override void OnUpdate()
    {
        if (following && target.IsAlive()) Transform.Position = target.Transform.Position;
    }
}

/// <summary>Jumps to random positions around the original one.</summary>
public sealed class RandomTransformLocalPositionInCircle : Component
{
    private Vector2 originPos;
    private float lastTimeRandom = -999f;

    public float circleRadius = 1f;

    /// <summary>Seconds between two jumps to random positions. The time itself is not random.</summary>
    public float randomRestTime;

    protected override void OnStart() => originPos = Transform.LocalPosition;

    protected override void OnUpdate()
    {
        if (Time.Now - lastTimeRandom < randomRestTime) return;
        lastTimeRandom = Time.Now;
        Transform.LocalPosition = originPos + Rng.InCircle(circleRadius);
    }
}
