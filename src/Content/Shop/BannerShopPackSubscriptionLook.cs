using Nimbrel.LocalizationSystem;
using Nimbrel.UI;

namespace Vantoria.Content.Shop;

/// <summary>Banners of the subscriptions in the shop.</summary>
public static class BannerShopPackSubscriptionLook
{
    [Template("ShopPackSubscription/banner_subscription_gem")]
    public static readonly Template<BannerShopPackSubscription> GemCard = Card("item/gem_5");

    [Template("ShopPackSubscription/banner_subscription_supply")]
    public static readonly Template<BannerShopPackSubscription> SupplyCard = Card("item/coin_3");

    [Template("ShopPackSubscription/banner_subscription_evolution")]
    public static readonly Template<BannerShopPackSubscription> StoneCard = Card("item/stones_2");

    private static UiText PlaceholderTitle => new("subscription_gem", TextGroup.Name);

    /// <summary>Returns the template of a subscription's banner. A click opens the subscription's popup.</summary>
    private static Template<BannerShopPackSubscription> Card(string picture) => new(() =>
    {
        BannerShopPackSubscription? banner = null;
        var title = Kit.Text(PlaceholderTitle, 27f, UiRect.Along(Align.Bottom, 36f, inset: 51f, margin: 18f));
        var price = Kit.Text("", 27f, UiRect.Along(Align.Bottom, 36f, inset: 18f, margin: 18f), Kit.Gold);
        var amount = Kit.Text("", 34f, UiRect.Along(Align.Bottom, 42f, inset: 2f, margin: 8f));
        var button = new Button();
        return Kit.Panel("card_blue", UiRect.Center(216f, 236f), button, new ButtonClickEffect_Scale(),
            Kit.Panel("panel_inner", UiRect.Fill(14f, 92f, 14f, 16f), Kit.Picture("fx/glow", UiRect.Fill(2f), Color.Hex("#8fe0ff70")),
                Kit.Picture(picture, UiRect.Fill(10f, 24f, 10f, 4f)), amount),
            title, price, new AutoRefresh(() =>
            {
                amount.Label().Text = GetText(banner!.packId).ToString();
                price.Label().Text = GetLowestPrice(banner.packId).ToString();
            }, SubscribeToChanges))
            .With(banner = new BannerShopPackSubscription { textTitle = title.Localization(), buttonOpen = button });
    });

    private static Disposable SubscribeToChanges(Action changed) =>
        Disposables.Of(GlobalStream.Store.onPurchase.Subscribe(_ => changed()), TimeOnlineDI.onResetDay.Subscribe(changed));

    /// <summary>Returns the price of the shortest subscription. Empty while a subscription is active, because it cannot be bought then.</summary>
    private static UiText GetLowestPrice(string packId) =>
        !ShopPackSubscriptionDI.IsActive(packId) && ShopPackSubscriptionTable.GetRowById(packId) is { } row
            ? new UiText("from x", ProductTable.GetPriceTextByProductId(row.IapId7Day)) : "";

    private static UiText GetText(string packId) =>
        ShopPackSubscriptionDI.IsActive(packId) ? new UiText("x days remaining", ShopPackSubscriptionDI.GetRemainingDay(packId))
        : ShopPackSubscriptionTable.GetRowById(packId)?.ListItem.FirstOrDefault()?.amount ?? 0f;
}
