namespace Vantoria.Battle;

/// <summary>Trails the drone's place beside the ship. For a place off the screen it takes one on the ship's other side.</summary>
public sealed class DroneMovement : Component
{
    /// <summary>None while the drone follows nobody.</summary>
    public Transform? targetToFollow;

    /// <summary>Seconds that it lags behind.</summary>
    public float smoothTime = 0.15f;

    public Vector2 velocity;

    protected override void OnUpdate()
    {
        if (targetToFollow is not { } place || Time.Delta <= 0f) return;
        Transform.Position = SmoothStep(Transform.Position, GoalOf(place));
    }

    private static Vector2 GoalOf(Transform place)
    {
        var screen = ScreenInWorld.Instance;
        var at = place.Position;
        if (screen.IsInScreen(at) || place.Parent is not { } ship) return at;
        var local = place.LocalPosition;
        if (at.X < screen.minPosX || at.X > screen.maxPosX) local = new(local.X > 0f ? -(local.X + 0.5f) : 0.5f - local.X, local.Y - 0.5f);
        if (at.Y < screen.minPosY) local.Y += 1f;
        return ship.TransformPoint(local);
    }

    /// <summary>One frame of a critically damped spring, which never swings past its goal.</summary>
    private Vector2 SmoothStep(Vector2 from, Vector2 goal)
    {
        var pull = 2f / smoothTime;
        var x = pull * Time.Delta;
        var decay = 1f / (1f + x + 0.48f * x * x + 0.235f * x * x * x);
        var away = from - goal;
        var change = (velocity + pull * away) * Time.Delta;
        var next = goal + (away + change) * decay;
        if (Vector2.Dot(-away, next - goal) > 0f)
        {
            velocity = Vector2.Zero;
            return goal;
        }
        velocity = (velocity - pull * change) * decay;
        return next;
    }
}
