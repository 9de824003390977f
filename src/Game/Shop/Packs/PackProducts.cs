namespace Vantoria.Shop;

/// <summary>Defines the items granted for buying a pack or a subscription.</summary>
public static class PackProducts
{
    public const string PopupPack = "popup shop pack iap", PopupSubscription = "popup shop pack subscription";

    public static ProductGoods? GoodsOfPack(string productId) => ShopPackIapTable.GetRowByIapProductId(productId) is { } row
        ? new(row.ListItem, PopupPack, "buy pack: " + row.PackId) { name = row.PackId, mark = () => ShopPackIapDI.SetPackPurchased(row.PackId) }
        : null;

    /// <summary>Returns the items that a subscription grants each day. Null for an unknown product.</summary>
    public static ProductGoods? GoodsOfSubscription(string productId) =>
        ShopPackSubscriptionTable.GetRowByIapProductId(productId, out var days) is { } row
            ? new(row.ListItem, PopupSubscription, $"buy pack {row.Id} - {days} day")
            {
                name = row.Id,
                days = days,
                isOwned = ShopPackSubscriptionDI.IsActive(row.Id),
                mark = () =>
                {
                    ShopPackSubscriptionDI.StartSubscription(row.Id, days);
                    ShopPackSubscriptionDI.SetReceivedRewardToday(row.Id);
                },
            }
            : null;
}
