namespace Vantoria.Shop;

/// <summary>The ships that can be had for real money.</summary>
public static class ShipProducts
{
    public static ProductGoods? GoodsOf(string productId) => ShipTable.GetRowByIapProductId(productId) is { } row
        ? new([new(row.Id, 1)], "unlock ship", "unlock with iap") { name = row.Id, isOwned = ShipDI.IsShipUnlocked(row.Id) }
        : null;
}
