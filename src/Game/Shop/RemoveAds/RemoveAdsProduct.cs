namespace Vantoria.Shop;

/// <summary>The store product that removes all ads except those that the player chooses to watch.</summary>
public static class RemoveAdsProduct
{
    public const string Id = "remove_ads_forever";

    public static ProductGoods GoodsOf(string productId) => new([], "popup remove ads", "buy")
    {
        name = Id,
        isOwned = AdsDI.IsRemovedAdsForever,
        mark = () => AdsDI.SetRemovedAdsForeverStatus(true),
    };
}
