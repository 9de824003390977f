namespace Vantoria.Content.Ships;

/// <summary>Makes an object fly out of the ship and grow when it is activated.</summary>
internal sealed class GrowFromShip : Component
{
    private const float Seconds = 0.22f, StartScale = 0.25f;

    private float age;

    public float scale = 1f;

    protected override void OnEnabled() => UpdatePlacement(age = 0f);

    protected override void OnUpdate()
    {
        if (age >= Seconds) return;
        age += Time.Delta;
        UpdatePlacement(Math.Clamp(age / Seconds, 0f, 1f));
    }

    private void UpdatePlacement(float fraction)
    {
        var (eased, target) = (Ease.OutCubic.At(fraction), Object.Parent!.Transform.Position);
        Transform.Position = Vector2.Lerp(PlayerShipSingleton.GetShipTransform(0)?.Position ?? target, target, eased);
        Transform.LocalScale = new Vector2(scale * float.Lerp(StartScale, 1f, eased));
    }
}

/// <summary>Keeps an object at a fixed distance ahead of the ship, or closer near the upper edge of the screen.</summary>
internal sealed class StayAheadOfShip : Component
{
    private const float EdgeMargin = 1f;

    public required float distance;

    protected override void OnEnabled() => UpdatePosition();

    protected override void OnUpdate() => UpdatePosition();

    private void UpdatePosition()
    {
        var ship = Object.Parent!.Transform.Position;
        var highest = MathF.Max(ship.Y, ScreenInWorld.Instance.maxPosY - EdgeMargin);
        Transform.Position = ship with { Y = MathF.Min(ship.Y + distance, highest) };
    }
}
