using Nimbrel.UI;
using Vantoria.Content.Shop;

namespace Vantoria.Content.UI;

/// <summary>The menu's tabs, and the entries on the home page. Tabs without a registered view are omitted.</summary>
public static class MenuPlan
{
    /// <summary>A tab of the menu.</summary>
    /// <param name="Dot">Condition for the dot on the tab, which means that something free can be claimed there.</param>
    internal sealed record MenuTab(string Id, string View, string Icon, string InnerTabsId = "", LiveCondition? Dot = null);

    public const string Home = "home", Hangar = "upgrade";

    /// <summary>The tabs from left to right.</summary>
    internal static MenuTab[] Tabs =>
    [
        new("shop", "shop", "item/shop", "shop"),
        new(Hangar, "upgrade", "item/ships", "upgrade"),
        new(Home, "home", "item/home"),
        new(MissionsLook.TabsId, "missions", "item/mission", MissionsLook.TabsId, MissionsLook.CanClaimAny),
        new("chests", "gacha", "item/chest_2", Dot: GachaLook.OwnsChest),
    ];

    /// <summary>Free rewards, shown to the left of the ship on the home page.</summary>
    internal static MenuEntry[] Free =>
    [
        PopupDailyRewardLook.Entry, LuckyWheelLook.Entry, SpecialMissionLook.Entry, PopupCampaignPassLook.Entry, PopupDailyRewardAdsLook.Entry,
    ];

    /// <summary>Offers, shown to the right of the ship on the home page.</summary>
    internal static MenuEntry[] Offers =>
    [
        MenuOffers.StarterPack,
        MenuOffers.SalePack,
        MenuOffers.Pack("hot sale", "item/sale", new ButtonShowHotSalePopup()),
        MenuOffers.NewbieGift,
        MenuOffers.PiggyBank,
    ];
}

/// <summary>One of the home page's two columns. It shrinks if its entries do not fit.</summary>
internal sealed class MenuColumn(MenuEntry[] entries) : Component
{
    /// <summary>Number of menu buttons that fit in the column above the ship's name.</summary>
    private const int MaxEntries = 6;

    private const float Width = 102f, EntryHeight = 88f, Spacing = 15f, IconSize = 64f;

    /// <summary>Distance from an entry's upper edge to its caption. The caption is closer to its own icon than to the next one.</summary>
    private const float CaptionTop = 55f;

    /// <summary>Distance from the entries to the edge of the panel behind them.</summary>
    private const float Margin = 10f;

    /// <summary>Panel behind all entries of the column.</summary>
    private readonly SceneObject panel = Kit.Mark("panel_dark", Margin, Color.White.WithAlpha(0.55f));

    private readonly List<(MenuEntry Entry, SceneObject Object, Label Caption)> items = [];
    private double nextUpdate;

    public static SceneObject Build(Align side, MenuEntry[] entries) => new(side == Align.TopLeft ? "free" : "offers")
    {
        UiRect.At(side, side == Align.TopLeft ? 18f : -18f, -196f, Width, GetHeight(MaxEntries)),
        new VerticalLayout { Align = Align.Top, Spacing = Spacing },
        new MenuColumn(entries),
    };

    protected override void OnWake()
    {
        Object.Add(panel);
        Object.Add(new AutoRefresh(() => nextUpdate = 0));
        foreach (var entry in entries)
        {
            var caption = Kit.Text("", 27f, UiRect.Along(Align.Top, 34f, inset: CaptionTop, margin: -4f), Kit.Soft);
            var item = new SceneObject(entry.Name)
            {
                UiRect.Center(Width, EntryHeight), new Button { Clicked = { entry.Open } }, new ButtonClickEffect_Scale(),
                new Image { Color = Color.White.WithAlpha(0f) },
                Kit.Picture(entry.Icon, UiRect.At(Align.Top, 0f, 0f, IconSize, IconSize)).Named("icon"),
                caption,
            };
            if (entry.Dot is { } dot) item.WithDot(dot, x: -2f, y: 2f);
            item = entry.With?.Invoke(item) ?? item;
            item.Active = false;
            Object.Add(item);
            items.Add((entry, item, caption.Label()));
        }
    }

    protected override void OnUpdate()
    {
        if (Time.ExactUnscaledNow < nextUpdate) return;
        nextUpdate = Time.ExactUnscaledNow + 0.5;
        var shown = 0;
        foreach (var (entry, item, caption) in items)
        {
            item.Active = entry.IsShown?.Invoke() != false;
            if (!item.Active) continue;
            shown++;
            caption.Text = entry.Caption().ToString();
            // Updates the red dot, in case its condition changed without an event.
            item.Refresh();
        }
        panel.Active = shown > 0;
        Object.Rect!.Size = new Vector2(Width, GetHeight(shown));
        Transform.LocalScale = new Vector2((float)MaxEntries / Math.Max(shown, MaxEntries));
    }

    private static float GetHeight(int entryCount) => entryCount * (EntryHeight + Spacing) - Spacing;
}
