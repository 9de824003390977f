namespace Vantoria.Battle;

/// <summary>Makes a drone follow its slot beside the ship, and switch sides at the screen's edge.</summary>
public sealed class DroneMovement : Component
{
    /// <summary>Transform that the drone follows. Null if it follows nothing.</summary>
    public Transform? targetToFollow;

    /// <summary>Approximate delay in seconds with which the drone follows the ship.</summary>
    public float smoothTime = 0.15f;

    public Vector2 velocity;

    protected override void OnUpdate()
    {
        if (targetToFollow is not { } slot || Time.Delta <= 0f) return;
        Transform.Position = SmoothStep(Transform.Position, GetGoal(slot));
    }

    private static Vector2 GetGoal(Transform slot)
    {
        var screen = ScreenInWorld.Instance;
        var target = slot.Position;
        if (screen.IsInScreen(target) || slot.Parent is not { } ship) return target;
        var local = slot.LocalPosition;
        if (target.X < screen.minPosX || target.X > screen.maxPosX)
            local = new(local.X > 0f ? -(local.X + 0.5f) : 0.5f - local.X, local.Y - 0.5f);
        if (target.Y < screen.minPosY) local.Y += 1f;
        return ship.TransformPoint(local);
    }

    /// <summary>Returns the next position on a critically damped spring, which never overshoots its goal.</summary>
    private Vector2 SmoothStep(Vector2 from, Vector2 goal)
    {
        var frequency = 2f / smoothTime;
        var x = frequency * Time.Delta;
        var decay = 1f / (1f + x + 0.48f * x * x + 0.235f * x * x * x);
        var offset = from - goal;
        var change = (velocity + frequency * offset) * Time.Delta;
        var next = goal + (offset + change) * decay;
        if (Vector2.Dot(-offset, next - goal) > 0f)
        {
            velocity = Vector2.Zero;
            return goal;
        }
        velocity = (velocity - frequency * change) * decay;
        return next;
    }
}
