namespace Vantoria.Shop;

/// <summary>The ships that are sold for real money, as store products.</summary>
public static class ShipProducts
{
    public static ProductGoods? GoodsOf(string productId) => ShipTable.GetRowByIapProductId(productId) is { } row
        ? new([new(row.Id, 1)], "unlock ship", "unlock with iap") { name = row.Id, isOwned = ShipDI.IsShipUnlocked(row.Id) }
        : null;
}
