namespace Vantoria.Battle;

/// <summary>Makes a pickup sink, and fly to the ship when the ship is near.</summary>
public sealed class PickupMovement : Component
{
    private const float SwaysPerSecond = 0.45f, Margin = 0.5f;

    /// <summary>Multiplier for the sinking speed in the upper half of the screen, where the ship rarely is.</summary>
    private const float UpperHalfSpeedFactor = 2f;

    private float age;
    private float pullSpeed;

    public float fallSpeed = 1.5f;

    /// <summary>Distance in units that the pickup sways to each side.</summary>
    public float sway = 0.5f;

    /// <summary>Distance within which the ship attracts the pickup.</summary>
    public float reach = 1.9f;

    /// <summary>Acceleration towards the ship, in units per second squared.</summary>
    public float pullGrowth = 22f;

    protected override void OnUpdate()
    {
        var screen = ScreenInWorld.Instance;
        var position = Transform.Position;
        if (PlayerShipSingleton.GetShipObject(0) is { ActiveInHierarchy: true } ship
            && (pullSpeed > 0f || Vector2.Distance(position, ship.Transform.Position) < reach))
        {
            pullSpeed += pullGrowth * Time.Delta;
            Transform.Position = MoveTowards(position, ship.Transform.Position, pullSpeed * Time.Delta);
            return;
        }
        pullSpeed = 0f;
        age += Time.Delta;
        var fall = position.Y > screen.Center.Y ? UpperHalfSpeedFactor * fallSpeed : fallSpeed;
        position += new Vector2(sway * MathF.Tau * SwaysPerSecond * MathF.Cos(MathF.Tau * SwaysPerSecond * age), -fall) * Time.Delta;
        Transform.Position = screen.ClampPosXInScreen(position, Margin);
        if (position.Y < screen.minPosY - 1f) Object.Destroy();
    }

    private static Vector2 MoveTowards(Vector2 from, Vector2 to, float maxDistance) =>
        Vector2.Distance(from, to) <= maxDistance ? to : from + (to - from).Normalized * maxDistance;
}
