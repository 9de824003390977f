using Vantoria.Content.Ships;

namespace Vantoria.Content.UI;

/// <summary>Shows the ship that won the battle, with the beaten boss beside it. Both fill the space above the ribbon.</summary>
/// <param name="panel">The panel at the screen's lower edge.</param>
/// <param name="ribbonHeight">Height by which the ribbon rises above the panel.</param>
internal sealed class VictoryStage(SceneObject panel, float ribbonHeight) : Component
{
    /// <summary>Distance from the screen's upper edge to the ship, without and with the stars above it.</summary>
    private const float TopWithoutStars = 44f, TopWithStars = 194f;

    /// <summary>Height of a ship with its engine flames, and of its centre above the flames' lower end. Both apply to a ship of scale 1.</summary>
    private const float ShipHeight = 280f, ShipCenter = 150f;

    private const float MaxScale = 2.1f, MaxScaleBesideBoss = 1.4f;

    /// <summary>Scale of a ship beside a boss, compared with the space for it, so that its wing does not cover the boss.</summary>
    private const float ShipScaleBesideBoss = 0.85f;

    private readonly SceneObject ship = new("ship")
    {
        UiRect.Center(0f, 0f), new FlyingShip(() => ShipId) { HasPad = false, Size = 1f, IsHappy = true },
    };

    private SceneObject? boss;

    private static string ShipId => GlobalVariable.Battle.GetCurrentShipId() ?? GlobalVariable.StarterShip;

    protected override void OnWake() => Object.With(
        Light("glow", 1700f, "#c8481e"), Light("rays", 1700f, "#ffb04070", 9f), Light("rays", 1200f, "#ffd98060", -6f),
        // The dark disc makes white ships stand out from the rays.
        Kit.Picture("fx/soft_circle", UiRect.Center(760f, 760f), Color.Hex("#2a1068")),
        ship);

    protected override void OnEnabled()
    {
        boss?.Destroy();
        boss = BeatenBoss.Build();
        Object.With(boss);
        ship.SetAsLastSibling();
    }

    protected override void OnUpdate()
    {
        var screen = Object.Parent!.Rect!;
        var top = screen.Max.Y - (StarsOfWin.AreShown ? TopWithStars : TopWithoutStars);
        var bottom = panel.Rect!.AnchoredPosition.Y + screen.Min.Y + panel.Rect.Height + ribbonHeight;
        var scale = MathF.Min((top - bottom) / ShipHeight, boss is null ? MaxScale : MaxScaleBesideBoss);
        Object.Rect!.AnchoredPosition = new Vector2(0f, (top + bottom) * 0.5f);
        ship.Transform.LocalScale = new Vector2((boss is null ? scale : ShipScaleBesideBoss * scale) * FlyingShip.GetScaleOfEvolution(ShipId));
        var shipY = (ShipCenter - ShipHeight * 0.5f) * scale;
        ship.Rect!.AnchoredPosition = new Vector2(boss is null ? 0f : -192f, shipY);
        if (boss is null) return;
        boss.Transform.LocalScale = new Vector2(0.66f * scale);
        boss.Rect!.AnchoredPosition = new Vector2(146f, shipY);
    }

    private static SceneObject Light(string art, float size, string color, float degreesPerSecond = 0f) =>
        Kit.Light(art, UiRect.Center(size, size), Color.Hex(color), degreesPerSecond);
}
