namespace Vantoria.Shop;

/// <summary>An end to the ads that the player did not ask for.</summary>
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
