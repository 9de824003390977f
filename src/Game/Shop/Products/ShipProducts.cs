namespace Vantoria.Shop;

/// <summary>Defines the items granted for buying a ship with real money.</summary>
public static class ShipProducts
{
    public static ProductGoods? GoodsOf(string productId) => ShipTable.GetRowByIapProductId(productId) is { } row
        ? new([new(row.Id, 1)], "unlock ship", "unlock with iap") { name = row.Id, isOwned = ShipDI.IsShipUnlocked(row.Id) }
        : null;
}
