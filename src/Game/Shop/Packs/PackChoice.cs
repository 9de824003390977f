namespace Vantoria.Shop;

/// <summary>Decides which pack of a group is offered to the player now.</summary>
public static class PackChoice
{
    public const string StarterPack = "starter_pack", SalePack = "sale_pack", HotSale = "hot_sale";

    private const int DaysAfterPurchase = 1, DaysAfterRound = 2;

    /// <summary>Returns the id of the starter pack to offer now, or null if there is none.</summary>
    /// <param name="find">Returns the record of a pack, or null if it was never offered.</param>
    public static string? Starter(Func<string, IPackRecord?> find) =>
        OnlyOnce(StarterPack, find) is { } row && !row.ListItem.Exists(IsOwnedShip) ? row.PackId : null;

    /// <summary>Returns the id of the hot sale pack, which is offered only once, or null if there is none.</summary>
    /// <param name="find">Returns the record of a pack, or null if it was never offered.</param>
    public static string? Hot(Func<string, IPackRecord?> find) => OnlyOnce(HotSale, find)?.PackId;

    /// <summary>Returns the id of the sale pack to offer now, or null if there is none.</summary>
    /// <param name="records">All pack records, in the order in which they are stored.</param>
    public static string? Sale(IEnumerable<IPackRecord> records)
    {
        var rows = ShopPackIapTable.GetListPackByGroupAndLevel(SalePack, CampaignLevelDI.MaxLevelCompleted);
        if (rows.Count == 0) return null;
        var offered = records.Where(pack => rows.Exists(row => row.PackId == pack.packId)).ToList();
        if (offered.Count == 0)
        {
            if (rows.Find(IsForPlayer) is { } first) return Choose(first.PackId, "lấy sale_pack đầu tiên");
            Log.Error("Ủa sao không có row sale pack nào thỏa mãn vậy???");
            return null;
        }
        if (offered.Find(pack => pack.IsRunning) is { } running) return Choose(running.packId, "lấy sale_pack running");

        var latest = offered.MaxBy(pack => pack.StopTime)!;
        var next = rows.FindIndex(rows.FindIndex(row => row.PackId == latest.packId) + 1, IsForPlayer);
        // After a purchase, there is a pause before the next offer.
        if (next >= 0)
            return DaysSince(latest.PurchaseTime) < DaysAfterPurchase ? null : Choose(rows[next].PackId, "lấy gói tiếp theo thỏa mãn");
        // After the last pack, there is a pause before the first one returns.
        if (DaysSince(latest.StopTime ?? default) >= DaysAfterRound) return Choose(rows[0].PackId, "đủ 2 ngày -> quay lại gói đầu tiên");
        return Choose(null, "Chưa đủ 2 ngày đâu");
    }

    private static ShopPackIapRow? OnlyOnce(string group, Func<string, IPackRecord?> find) =>
        ShopPackIapTable.GetPackWithLevel(group, CampaignLevelDI.MaxLevelCompleted) is { } row && IsForPlayer(row)
        && find(row.PackId)?.StopTime is null ? row : null;

    private static bool IsForPlayer(ShopPackIapRow row) => row.UserTarget.IsUserTarget();

    private static bool IsOwnedShip(GameItem item) => GameItemTable.GetType(item.id) == GameItemType.Ship && ShipDI.IsShipUnlocked(item.id);

    private static int DaysSince(DateTime time) => (Clock.Today - time.Date).Days;

    private static string? Choose(string? packId, string why)
    {
        Log.Info("ShopPackIap_Sale_Pack -> " + why);
        return packId;
    }
}
