namespace Vantoria.Shop;

/// <summary>Packs of which one at a time is offered.</summary>
/// <param name="FindAvailable">Answers the id of that pack; none when there is nothing to offer.</param>
public sealed record PackGroup(string Id, Func<string?> FindAvailable)
{
    public static readonly PackGroup
        Starter = new(PackChoice.StarterPack, ShopPackIapDI.GetStarterPackIdAvailable),
        Sale = new(PackChoice.SalePack, ShopPackIapDI.GetSalePackPackIdAvailable),
        HotSale = new(PackChoice.HotSale, ShopPackIapDI.GetHotSalePackIdAvailable);

    /// <summary>The pack that is offered now.</summary>
    public ShopPackIapRow? Available => FindAvailable() is { Length: > 0 } id ? ShopPackIapTable.GetRowByIdWithLog(id) : null;

    /// <summary>Shows the pack that is offered now; its time begins when the player first sees it.</summary>
    public ViewAnim? OpenAvailable()
    {
        if (Available is not { } row) return null;
        ShopPackIapDI.StartPackIfNotRunning(row.PackId);
        return row.OpenPopup();
    }
}
