namespace Vantoria.Content.Ships;

/// <summary>Shows an animated ship in a menu.</summary>
/// <param name="subscribe">Subscribes the given callback to events that may change the ship.</param>
internal sealed class FlyingShip(Func<string> shipId, Func<Action, Disposable?>? subscribe = null) : Component
{
    private readonly SceneObject ship = new("ship") { UiRect.Center(0f, 0f), new WorldView() };
    private readonly SceneObject pad = Kit.Picture("fx/pad", UiRect.Center(560f, 160f, y: -225f));
    private string? shownId;

    /// <summary>Scale relative to the ship's size in battle.</summary>
    public float Size { get; init; } = 1.95f;

    /// <summary>True to show a glowing landing pad below the ship.</summary>
    public bool HasPad { get; init; } = true;

    /// <summary>True to show the pilot cheering.</summary>
    public bool IsHappy { get; init; }

    /// <summary>Returns the scale that makes up for the feathers added by each evolution.</summary>
    public static float GetScaleOfEvolution(string shipId) =>
        // The widest ship must fit between the entries of the home screen.
        float.Lerp(1f, 0.65f, Math.Clamp((ShipDI.GetEvolutionLevel(shipId) - 1f) / (ShipLook.Stances - 1f), 0f, 1f));

    protected override void OnWake() =>
        Object.With(HasPad ? pad : null, new SceneObject("flight") { UiRect.Center(0f, 0f), ship }, new AutoRefresh(Show, subscribe));

    protected override void OnEnabled()
    {
        // Grow the ship to its full size, so that it seems to approach.
        ship.Parent!.Transform.KillTweens();
        ship.Parent.Transform.LocalScale = new Vector2(0.8f * Size);
        ship.Parent.Transform.DoScale(Size, 0.6f).SetEase(Ease.OutBack).SetUnscaled();
    }

    protected override void OnUpdate()
    {
        var now = Time.UnscaledNow;
        ship.Rect!.AnchoredPosition = new Vector2(MathF.Sin(now * 0.8f) * 11f, 8f + MathF.Sin(now * 1.5f) * 7f);
        ship.Transform.LocalRotation = -MathF.Cos(now * 0.8f) * 2.5f;
        pad.Transform.LocalScale = new Vector2(1f + 0.03f * MathF.Sin(now * 1.5f));
    }

    private void Show()
    {
        var id = shipId();
        if (shownId != id)
        {
            ship.Transform.DestroyAllChildImmediate();
            var look = ShipLooks.Of(id).Build(id);
            ship.Add(look);
            if (IsHappy) PilotFace.AddHappy(look, id);
            shownId = id;
        }
        ship.GetInChildren<Skeleton>(includeInactive: true)!.Play($"idle_{Math.Clamp(ShipDI.GetEvolutionLevel(id), 1, ShipLook.Stances)}");
    }
}
