namespace Vantoria.Content.UI;

/// <summary>The chosen ship, swaying as it flies over a landing light.</summary>
internal sealed class FlyingShip : Component
{
    private static readonly Vector2 Size = new(352f, 416f);

    private readonly SceneObject ship = new("ship") { UiRect.Center(Size.X, Size.Y) };
    private readonly SceneObject shadow = Kit.Picture("fx/pad", UiRect.Center(560f, 160f, y: -190f));
    private readonly List<SceneObject> flames = [Flame(-0.15f), Flame(0.15f)];
    private readonly Image picture = new() { KeepsAspect = true, TakesTouches = false };

    protected override void OnWake() => Object.With([shadow, ship.With([.. flames, new SceneObject("picture") { UiRect.Fill(), picture }])]);

    protected override void OnEnabled()
    {
        picture.Sprite = Art.Sprite($"ship/{ShipDI.shipIdSelected}");
        // It comes in from below.
        ship.Transform.KillTweens();
        ship.Transform.LocalScale = new Vector2(0.8f);
        ship.Transform.DoScale(1f, 0.6f).SetEase(Ease.OutBack).SetUnscaled();
    }

    protected override void OnUpdate()
    {
        var now = Time.UnscaledNow;
        ship.Rect!.AnchoredPosition = new Vector2(MathF.Sin(now * 0.8f) * 18f, 12f + MathF.Sin(now * 1.5f) * 12f);
        ship.Transform.LocalRotation = -MathF.Cos(now * 0.8f) * 2.5f;
        shadow.Transform.LocalScale = new Vector2(1f + 0.03f * MathF.Sin(now * 1.5f));
        for (var i = 0; i < flames.Count; i++)
            flames[i].Transform.LocalScale = new Vector2(1f + 0.08f * MathF.Sin(now * 47f + i), 1.05f + 0.16f * MathF.Sin(now * 31f + i * 2f));
    }

    private static SceneObject Flame(float side) => new("flame")
    {
        new UiRect { Pivot = new Vector2(0.5f, 0.96f), AnchoredPosition = new Vector2(side * Size.X, -0.41f * Size.Y), Size = new Vector2(54f, 150f) },
        new Image { Sprite = Art.Sprite("fx/flame_cyan"), Material = Material.Additive, TakesTouches = false },
    };
}
