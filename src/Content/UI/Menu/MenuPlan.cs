using Nimbrel.UI;
using Vantoria.Content.Shop;

namespace Vantoria.Content.UI;

/// <summary>
/// Contents of the menu: the tabs along the lower edge, and the two columns of the home page. A tab appears as soon as its view exists. To add
/// something to the home page, add its <see cref="MenuEntry"/> here.
/// </summary>
public static class MenuPlan
{
    /// <summary>A tab of the menu.</summary>
    /// <param name="Dot">Condition for a red dot: something free can be claimed behind the tab.</param>
    internal sealed record MenuTab(string Id, string View, string Icon, string Inner = "", Sign? Dot = null);

    public const string Home = "home", Hangar = "upgrade";

    /// <summary>The tabs from left to right.</summary>
    internal static MenuTab[] Tabs =>
    [
        new("shop", "shop", "item/shop", "shop"),
        new(Hangar, "upgrade", "item/ships", "upgrade"),
        new(Home, "home", "item/home"),
        new(MissionsLook.TabsId, "missions", "item/mission", MissionsLook.TabsId, MissionsLook.AnyWaits),
        new("chests", "gacha", "item/chest_2", Dot: GachaLook.OwnedWaits),
    ];

    /// <summary>Entries to the left of the ship: free rewards.</summary>
    internal static MenuEntry[] Free =>
    [
        PopupDailyRewardLook.Entry, LuckyWheelLook.Entry, SpecialMissionLook.Entry, PopupCampaignPassLook.Entry, PopupDailyRewardAdsLook.Entry,
    ];

    /// <summary>Entries to the right of the ship: offers.</summary>
    internal static MenuEntry[] Offers =>
    [
        MenuOffers.StarterPack,
        MenuOffers.SalePack,
        MenuOffers.Pack("hot sale", "item/sale", new ButtonShowHotSalePopup()),
        MenuOffers.NewbieGift,
        MenuOffers.PiggyBank,
    ];
}

/// <summary>One of the home page's two columns. If there are more entries than fit beside the ship, the whole column shrinks.</summary>
internal sealed class MenuColumn(MenuEntry[] entries) : Component
{
    /// <summary>Number of entries that fit above the ship's name.</summary>
    private const int Room = 6;

    private const float Width = 92f, Distance = 112f, Side = 70f;

    /// <summary>Distance from the entries to the edge of the panel behind them.</summary>
    private const float Margin = 9f;

    /// <summary>Panel behind all entries, so that the column reads as one shape.</summary>
    private readonly SceneObject panel = Kit.Mark("panel_dark", Margin, Color.White.WithAlpha(0.62f));

    private readonly List<(MenuEntry Entry, SceneObject Object, Label Caption)> places = [];
    private double next;

    public static SceneObject Build(Align side, MenuEntry[] entries) => new(side == Align.TopLeft ? "free" : "offers")
    {
        UiRect.At(side, side == Align.TopLeft ? 24f : -24f, -226f, Width, Room * Distance),
        new VerticalLayout { Align = Align.Top, Spacing = 0f },
        new MenuColumn(entries),
    };

    protected override void OnWake()
    {
        Object.Add(panel);
        foreach (var entry in entries)
        {
            var caption = Kit.Text("", 24f, UiRect.Along(Align.Top, 30f, inset: Side + 1f, margin: -4f), Kit.Soft);
            var place = new SceneObject(entry.Name)
            {
                UiRect.Center(Width, Distance), new Button { Clicked = { entry.Open } }, new ButtonClickEffect_Scale(),
                new Image { Color = Color.White.WithAlpha(0f) },
                Kit.Picture(entry.Icon, UiRect.At(Align.Top, 0f, 0f, Side, Side)).Named("icon"),
                caption,
            };
            if (entry.Dot is { } dot) place.WithDot(dot, x: -2f, y: 2f);
            place = entry.With?.Invoke(place) ?? place;
            place.Active = false;
            Object.Add(place);
            places.Add((entry, place, caption.Label()));
        }
    }

    protected override void OnEnabled() => next = 0;

    protected override void OnUpdate()
    {
        if (Time.ExactUnscaledNow < next) return;
        next = Time.ExactUnscaledNow + 1;
        var shown = 0;
        foreach (var (entry, place, caption) in places)
        {
            place.Active = entry.IsShown?.Invoke() != false;
            if (!place.Active) continue;
            shown++;
            caption.Text = entry.Caption().ToString();
            // Updates the red dot, in case its condition changed without an event.
            place.Refresh();
        }
        panel.Active = shown > 0;
        Object.Rect!.Size = new Vector2(Width, shown * Distance);
        Transform.LocalScale = new Vector2((float)Room / Math.Max(shown, Room));
    }
}
