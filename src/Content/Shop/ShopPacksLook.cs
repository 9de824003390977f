namespace Vantoria.Content.Shop;

/// <summary>The shop's packs tab: limited offers first, then the subscriptions.</summary>
public static class ShopPacksLook
{
    [Template("View/shop packs")]
    public static readonly Template<ViewAnim> View = new(() =>
    {
        var packs = Kit.Group("packs", new UiRect(), new VerticalLayout { Spacing = 10f, ChildWidth = ChildSize.Expand });
        var subscriptions = Kit.Group("subscriptions", new UiRect(), new HorizontalLayout { Spacing = 12f, Align = Align.Center });
        return Kit.Page("shop packs", Kit.PageView(),
            new StarterPackBannerShower { bannerContainer = packs }, new SalePackBannerShower { bannerContainer = packs },
            new HotSaleBannerShower { bannerContainer = packs }, new ShopPackSubscriptionBannerShower { bannerContainer = subscriptions },
            ShopLook.Page(packs, ShopLook.Heading("item/pass", "subscriptions"), subscriptions, PopupRemoveAdsLook.ShopRow()));
    });
}
