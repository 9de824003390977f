namespace Vantoria.Shop;

/// <summary>Defines the items granted for buying a gem pack with real money.</summary>
public static class GemProducts
{
    public static ProductGoods? GoodsOf(string productId) => ShopCurrencyTable.GetRowGemByProductId(productId) is { } row
        ? new([row.Item], "shop currency gem", "buy pack: " + row.PackId) { icon = row.Icon }
        : null;
}
