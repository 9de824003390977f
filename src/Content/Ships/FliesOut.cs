namespace Vantoria.Content.Ships;

/// <summary>One sees whose weapon it is: it leaves the ship small, and is large and in its place a moment later.</summary>
internal sealed class FliesOut : Component
{
    private const float Seconds = 0.22f, FirstSize = 0.25f;

    private float age;

    public float scale = 1f;

    protected override void OnEnabled() => Place(age = 0f);

    protected override void OnUpdate()
    {
        if (age >= Seconds) return;
        age += Time.Delta;
        Place(Math.Clamp(age / Seconds, 0f, 1f));
    }

    private void Place(float part)
    {
        var (flown, place) = (Ease.OutCubic.At(part), Object.Parent!.Transform.Position);
        Transform.Position = Vector2.Lerp(PlayerShipSingleton.GetShipTransform(0)?.Position ?? place, place, flown);
        Transform.LocalScale = new Vector2(scale * float.Lerp(FirstSize, 1f, flown));
    }
}

/// <summary>Keeps its distance ahead of the ship, but never leaves the sight of a player who flies high up.</summary>
internal sealed class FliesAhead : Component
{
    private const float FromEdge = 1f;

    public required float distance;

    protected override void OnEnabled() => Keep();

    protected override void OnUpdate() => Keep();

    private void Keep()
    {
        var ship = Object.Parent!.Transform.Position;
        var highest = MathF.Max(ship.Y, ScreenInWorld.Instance.maxPosY - FromEdge);
        Transform.Position = ship with { Y = MathF.Min(ship.Y + distance, highest) };
    }
}
