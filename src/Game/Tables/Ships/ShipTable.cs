using Nimbrel.DataTableSystem.SoTableSystem;

namespace GameDataTable;

/// <summary>Table row for a ship. The ship's id is also the id of its game item.</summary>
public sealed class ShipRow
{
    public string Id { get; init; } = "";
    public string EvolutionStoneId { get; init; } = "";
    public int Star { get; init; }
    public string Tier { get; init; } = "";
    internal string ListPriceDataJson { get; init; } = "";
    public string TicketUseId { get; init; } = "";
    public int TicketUsePrice { get => GameConfigLibrary.CeilGameDataModifier(field); init; }
    public string NameEn { get; init; } = "";

    public Sprite? Icon => GameItemTable.GetIcon(Id);

    public Color TierColor => GameDataTable.Tier.ColorOf(Tier);

    /// <summary>Prices of the ship. The player pays one of them to unlock it.</summary>
    public List<ShipPriceData> ListPriceData => field ??= ReadPrices();

    private List<ShipPriceData> ReadPrices()
    {
        var options = ShipPriceDataParser.ParseListFromJson(ListPriceDataJson);
        PriceDataParser.ApplyGameDataModifier(options.Select(x => x.priceData));
        return options;
    }
}

/// <summary>All ships, in the order in which the player can unlock them.</summary>
public sealed class ShipTable : SoTableOneId<ShipTable, ShipRow, string>
{
    protected internal override string InstancePath => "Database/Ship Table";

    public static Sprite? GetIcon(string id) => GetRowByIdWithLog(id)?.Icon;

    /// <summary>Returns the ship's index in the table, or -1 if the id is unknown.</summary>
    public static int GetIndex(string id) => DictRow.IndexOf(id);

    public static string? GetTicketUseId(string id) => GetRowByIdWithLog(id)?.TicketUseId;

    public static string? GetEvolutionStoneId(string shipId) => GetRowByIdWithLog(shipId)?.EvolutionStoneId;

    public static int GetTicketUsePrice(string shipId) => GetRowByIdWithLog(shipId)?.TicketUsePrice ?? 999999999;

    public static string GetNameEn(string shipId) => GetRowByIdWithLog(shipId)?.NameEn ?? "";

    /// <summary>Returns the lowest campaign level that unlocks the ship. -1 if it needs none.</summary>
    public static int GetRequiredCampaignLevelToUnlock(string shipId) =>
        GetRowByIdWithLog(shipId) is { } row
            ? row.ListPriceData.Select(x => x.requiredLevel).Where(level => level > 0).DefaultIfEmpty(-1).Min()
            : -1;

    public static string? GetShipIdByRequiredCampaignLevelToUnlock(int campaignLevel) =>
        Rows.Find(row => GetRequiredCampaignLevelToUnlock(row.Id) == campaignLevel)?.Id;

    public static ShipRow? GetRowByIapProductId(string productId) =>
        FindRow(row => row.ListPriceData.Exists(x => x.priceData is PriceData_IAP iap && iap.productId == productId),
            "ShipTable cannot find row with productId: ", productId);

    public static string? GetShipIdByTicketUseShipId(string ticketUseShipId) =>
        FindRow(row => row.TicketUseId == ticketUseShipId, "Cannot find row with ticket use ship id: ", ticketUseShipId)?.Id;

    protected override string GetRowId(ShipRow row) => row.Id;
}
