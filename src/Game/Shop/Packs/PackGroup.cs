namespace Vantoria.Shop;

/// <summary>A group of packs, only one of which is on offer at a time.</summary>
/// <param name="FindAvailable">Returns the id of the pack to offer now, or null if there is none.</param>
public sealed record PackGroup(string Id, Func<string?> FindAvailable)
{
    public static readonly PackGroup
        Starter = new(PackChoice.StarterPack, ShopPackIapDI.GetStarterPackIdAvailable),
        Sale = new(PackChoice.SalePack, ShopPackIapDI.GetSalePackPackIdAvailable),
        HotSale = new(PackChoice.HotSale, ShopPackIapDI.GetHotSalePackIdAvailable);

    /// <summary>The pack currently on offer. Null if there is none.</summary>
    public ShopPackIapRow? Available => FindAvailable() is { Length: > 0 } id ? ShopPackIapTable.GetRowByIdWithLog(id) : null;

    /// <summary>Opens the current pack's popup and starts its countdown. Returns null if there is no pack.</summary>
    public ViewAnim? OpenAvailable()
    {
        if (Available is not { } row) return null;
        ShopPackIapDI.StartPackIfNotRunning(row.PackId);
        return row.OpenPopup();
    }
}
