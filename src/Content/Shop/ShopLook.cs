using Nimbrel.UI;

namespace Vantoria.Content.Shop;

/// <summary>Menu page of the shop, with one tab for gems and coins, and one for packs.</summary>
public static class ShopLook
{
    private const string TabsId = "shop", Packs = "shop packs";

    /// <summary>Minimum size of a card. The cards of a row share the full width.</summary>
    private static readonly Vector2 CardSize = new(180f, 163f);

    [Template("View/shop")]
    public static readonly Template<ViewAnim> View = new(() => Kit.Page("shop", Kit.PageView(),
        Kit.Tabs(TabsId, UiRect.Fill(24f, 0f, 24f, 96f), "currency", [.. Pages()])));

    /// <summary>Popup with the shop's gems and coins, for screens outside the menu.</summary>
    [Template("View/shop currency bridge")]
    public static readonly Template<ViewAnim> Bridge = new(() =>
    {
        var popup = Kit.Popup("shop", 692f, 1130f, Kit.Group("goods", UiRect.Fill(22f, 22f, 40f, 90f), Currency()));
        // Leaves space for the player's coins and gems at the top of the screen.
        popup.Find("content")!.Rect!.AnchoredPosition = new Vector2(0f, -34f);
        return popup;
    });

    private static readonly Template<ShopCurrencyCoinItemUI> Coins = new(() =>
    {
        var price = Kit.PriceButton(GameItemIdCommon.gem, at: UiRect.Center(180f, 52f), size: 28f);
        var card = Kit.Card(Tone.Amber, null, "", price);
        return card.With(new ShopCurrencyCoinItemUI
        {
            imageIcon = card.Icon(), textAmount = card.Label(), buttonBuyWithGem = price.Require<Button>(), textPriceGem = price.Label(),
        });
    });

    private static readonly Template<ShopCurrencyGemItemUI> Gems = new(() =>
    {
        var (money, video) = (PriceButton(), VideoButton("free"));
        var card = Kit.Card(Tone.Blue, null, "", money);
        return GemItem(card.With(video), card.Icon(), card.Label(), money, video, RemainingToday(UiRect.Center()));
    });

    /// <summary>Row for the free gems, as wide as the page.</summary>
    private static readonly Template<ShopCurrencyGemItemUI> FreeGems = new(() =>
    {
        var (money, video) = (PriceButton(), VideoButton("free"));
        var icon = Kit.Picture((Sprite?)null, UiRect.At(Align.Left, 18f, 2f, 66f, 66f));
        var amount = Kit.Text("", 40f, UiRect.At(Align.Left, 98f, 2f, 110f, 50f), align: Align.Left);
        var left = RemainingToday(UiRect.At(Align.Right, -230f, 0f, 320f, 36f));
        return GemItem(Kit.Panel("panel", UiRect.Center(height: 84f), icon, amount, left, money, video),
            icon.Require<Image>(), amount.Require<Label>(), money, video, left);
    });

    private static IEnumerable<TabPage> Pages()
    {
        yield return new("currency", "gems & coins", () => Currency(StarterPack()), "item/gem");
        if (Templates.Find($"View/{Packs}") is not null)
            yield return new("packs", "packs", () => ViewResources.Instance.Require<ViewAnim>(Packs).Object, "item/gift");
    }

    /// <summary>Returns the container for the starter pack's banner.</summary>
    private static SceneObject StarterPack()
    {
        var container = Rows("offer");
        return container.With(new StarterPackBannerShower { bannerContainer = container });
    }

    /// <summary>Returns the page that sells gems for money and coins for gems.</summary>
    private static SceneObject Currency(SceneObject? offer = null)
    {
        var (free, gems, coins) = (Rows("free"), Grid("gems"), Grid("coins"));
        return Page(
            offer, Heading("item/gem", "gems"), free, gems, Heading("item/coin", "coins"), coins,
            new ShopCurrencyGemManager { itemUiContainer = gems, itemUiTemplate = Gems, itemForAdsContainer = free, itemForAdsTemplate = FreeGems },
            new ShopCurrencyCoinManager { itemUiContainer = coins, itemUiTemplate = Coins });
    }

    /// <summary>Returns the scrolling contents of a shop tab.</summary>
    internal static SceneObject Page(params ReadOnlySpan<EngineObject?> parts) => Kit.List(UiRect.Fill(0f, 0f, -19f, 0f),
        new VerticalLayout { Spacing = 10f, Padding = new Padding(0f, 24f, 19f, 8f), ChildWidth = ChildSize.Expand }, parts);

    /// <summary>Returns the heading of a section of the shop.</summary>
    internal static SceneObject Heading(string icon, UiText words) => Kit.Group("heading", UiRect.Center(height: 52f),
        Kit.Picture(icon, UiRect.At(Align.Left, 12f, 0f, 40f, 40f)), Kit.Text(words, 38f, UiRect.Fill(62f, 0f, 0f, 0f), align: Align.Left));

    private static SceneObject Rows(string name) => Kit.Group(name, new UiRect(), new VerticalLayout { ChildWidth = ChildSize.Expand });

    private static SceneObject Grid(string name) => Kit.Group(name, new UiRect(),
        new GridLayout { Columns = 3, CellSize = CardSize, FillWidth = true, Spacing = new(12f), Align = Align.Top });

    private static SceneObject PriceButton() => Kit.Button("", tone: Tone.Green, at: UiRect.Center(180f, 52f), size: 30f);

    /// <summary>Returns a button for a video ad. At the daily limit, it is grey, and a click shows a toast.</summary>
    private static SceneObject VideoButton(UiText words)
    {
        var button = Kit.AdsButton(words, at: UiRect.At(Align.Right, -14f, 0f, 200f, 60f), size: 31f);
        var grey = button.Require<GreyEffect>();
        (grey.m_deactiveButtonWhenGrey, grey.m_listImage) = (false, button.GetAllInChildren<Image>());
        return button;
    }

    private static SceneObject RemainingToday(UiRect at) => Kit.Note("", 30f, at, Align.Right);

    private static SceneObject GemItem(SceneObject cell, Image icon, Label amount, SceneObject money, SceneObject video, SceneObject left) =>
        cell.With(new ShopCurrencyGemItemUI
        {
            imageIcon = icon,
            textAmount = amount,
            buttonBuyWithIap = money.Require<Button>(),
            textPriceIap = money.Label(),
            buttonBuyWithAds = video.Require<Button>(),
            buttonBuyWithAdsGreyEffect = video.Require<GreyEffect>(),
            textAdsWatched = left.Label(),
        });
}
