namespace Vantoria.Content.Ships;

/// <summary>A ship, alive, as it flies over a landing light.</summary>
/// <param name="listen">Subscribes what it is given to all that may bring another ship.</param>
internal sealed class FlyingShip(Func<string> shipId, Func<Action, Disposable?>? listen = null) : Component
{
    /// <summary>Against its size in a battle.</summary>
    private const float Size = 1.95f;

    private readonly SceneObject ship = new("ship") { UiRect.Center(0f, 0f), new WorldView() };
    private readonly SceneObject pad = Kit.Picture("fx/pad", UiRect.Center(560f, 160f, y: -225f));
    private string? shown;

    protected override void OnWake() =>
        Object.With(pad, new SceneObject("flight") { UiRect.Center(0f, 0f), ship }, new AutoRefresh(Show, listen));

    protected override void OnEnabled()
    {
        // It comes in from below.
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
        if (shown != id)
        {
            ship.Transform.DestroyAllChildImmediate();
            ship.Add(ShipLooks.Of(id).Build(id));
            shown = id;
        }
        ship.GetInChildren<Skeleton>(includeInactive: true)!.Play($"idle_{Math.Clamp(ShipDI.GetEvolutionLevel(id), 1, ShipLook.Stances)}");
    }
}
