using Nimbrel.LocalizationSystem;
using Vantoria.Content.Ships;
using Vantoria.Content.Shop;

namespace Vantoria.Content.UI;

/// <summary>The home page of the menu, with the player's ship and the Play button.</summary>
public static class HomeLook
{
    [Template("View/home")]
    public static readonly Template<HomeViewManager> View = new(() =>
    {
        var play = Kit.Button("", tone: Tone.Amber, at: UiRect.At(Align.Bottom, 0f, 62f, 500f, 148f), size: 72f).InTitleStyle().InCapitals("play");
        var view = Kit.PageView();
        return Kit.Page("home", view,
            new HomeViewManager { viewAnim = view, buttonPlay = play.Require<Button>() },
            Kit.Picture("ui/logo", UiRect.At(Align.Top, 0f, -82f, 318f, 133f)),
            Ship(),
            MenuColumn.Build(Align.TopLeft, MenuPlan.Free),
            MenuColumn.Build(Align.TopRight, MenuPlan.Offers),
            PopupVipLook.HomeButton(UiRect.At(Align.TopLeft, 40f, -108f, 140f, 50f)),
            ShipPlate(),
            play,
            NextLevel(),
            PopupRemoveAdsLook.HomeButton(UiRect.At(Align.TopRight, -114f, -103f, 60f, 60f)),
            Kit.RoundButton("icon/settings", () => ViewResources.Instance.OpenViewForce("settings"),
                at: UiRect.At(Align.TopRight, -26f, -96f, 76f, 80f)));
    });

    private static SceneObject Ship()
    {
        var ship = new SceneObject("ship")
        {
            UiRect.Center(720f, 560f, y: 74f), new FlyingShip(() => ShipDI.shipIdToFly, ShipDI.SubscribeToShipToFly),
        };
        // The feathers of evolved ships must not cover the entries beside the ship.
        return ship.With(new AutoRefresh(
            () => ship.Transform.LocalScale = new Vector2(0.97f * FlyingShip.GetScaleOfEvolution(ShipDI.shipIdToFly)),
            ShipDI.SubscribeToShipToFly));
    }

    private static SceneObject ShipPlate() => new("ship plate")
    {
        UiRect.At(Align.Bottom, 0f, 288f, 600f, 54f), new HorizontalLayout { Align = Align.Center, Spacing = 14f },
        Kit.LiveText(() => new UiText(ShipDI.shipIdToFly, TextGroup.Name), 44f, listen: ShipDI.SubscribeToShipToFly),
        Kit.Picture("item/power", UiRect.Center(42f, 42f)),
        Kit.LiveText(() => ShipDI.GetShipDataUnlocked(ShipDI.shipIdToFly)?.powerLevel ?? ShipDI.defaultPowerLevel, 36f, color: Kit.Gold,
            listen: ShipDI.SubscribeToShipToFly),
    };

    private static SceneObject NextLevel() => Kit.Panel("pill", UiRect.At(Align.Bottom, 0f, 228f, 420f, 50f),
        Kit.LiveText(() => $"{new UiText("level x", Chapters.NextLevel)} · {Chapters.GetName(Chapters.GetChapter(Chapters.NextLevel))}", 27f,
            UiRect.Fill(22f, 4f, 22f, 4f), Kit.Soft));
}
