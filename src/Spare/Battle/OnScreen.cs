namespace Helpers;

/// <summary>Moves back and forth between the sides of the play area.</summary>
public sealed class MoveXOnScreen : Component
{
    private float direction = 1f;

    /// <summary>Width of the moving object in units.</summary>
    public float sizeX = 2f;

    /// <summary>Speed in units per second.</summary>
    public float moveSpeed = 1f;

    /// <summary>Distance in units to keep from each side of the play area.</summary>
    public float padding;

    protected override void OnEnabled() => direction = Rng.Range(0, 2) == 0 ? -1f : 1f;

    protected override void OnUpdate()
    {
        var screen = ScreenInWorld.Instance;
        var (position, margin) = (Transform.Position, sizeX / 2f + padding);
        if (direction > 0f ? position.X + margin > screen.maxPosX : position.X - margin < screen.minPosX) direction = -direction;
        Transform.Position = position with { X = position.X + moveSpeed * direction * Time.Delta };
    }
}

/// <summary>Keeps pointing at the middle of the screen's top edge.</summary>
public sealed class YLookAtTopMiddleScreen : Component
{
    protected override void OnUpdate() => Transform.Up = ScreenInWorld.Instance.TopMiddle - Transform.Position;
}
