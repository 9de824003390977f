using Nimbrel.DataTableSystem.SoTableSystem;

namespace GameDataTable;

/// <summary>A pack sold for real money. Its offer lasts a few hours.</summary>
public sealed class ShopPackIapRow
{
    public string PackId { get; init; } = "";
    public string PackGroup { get; init; } = "";

    /// <summary>Id of the store product at full price.</summary>
    public string IapId { get; init; } = "";

    /// <summary>Id of the store product at the sale price.</summary>
    public string IapIdSale { get; init; } = "";

    /// <summary>Duration of the offer in hours.</summary>
    public int Duration { get; init; }

    public UserTarget UserTarget { get; init; }

    /// <summary>Players get the offer once they have completed this campaign level.</summary>
    public int LevelTargetMin { get; init; }

    /// <summary>Highest completed campaign level at which players still get the offer.</summary>
    public int LevelTargetMax { get; init; }

    internal string ListItemDataJson { get; init; } = "";
    internal string LinkBannerTemplate { get; init; } = "";
    internal string LinkPopupTemplate { get; init; } = "";

    public List<GameItem> ListItem => field ??= ItemCell.ReadList(ListItemDataJson);

    /// <summary>Discount on the full price, in percent.</summary>
    public int DiscountPercent => ProductTable.GetPriceByProductId(IapId) is > 0f and var full
        ? (int)MathF.Round(100f - 100f * ProductTable.GetPriceByProductId(IapIdSale) / full) : 0;

    public Template? PopupTemplate => Resources.Load<Template>("ShopPackIAP/" + LinkPopupTemplate);

    public Template? BannerTemplate => Resources.Load<Template>("ShopPackIAP/" + LinkBannerTemplate);

    internal bool IsForLevel(int level) => LevelTargetMin <= level && level <= LevelTargetMax;
}

public sealed class ShopPackIapTable : SoTableOneId<ShopPackIapTable, ShopPackIapRow, string>
{
    protected internal override string InstancePath => "Database/Shop Pack Iap Table";

    public static List<ShopPackIapRow> GetListPackByGroup(string group) => Rows.FindAll(row => row.PackGroup == group);

    public static List<ShopPackIapRow> GetListPackByGroupAndLevel(string group, int currentLevel) =>
        Rows.FindAll(row => row.PackGroup == group && row.IsForLevel(currentLevel));

    public static HashSet<string> GetHashSetPackIdByGroup(string group) => [.. GetListPackByGroup(group).Select(row => row.PackId)];

    public static bool IsHasRow(string packId) => DictRow.ContainsKey(packId);

    public static ShopPackIapRow? GetPackWithLevel(string group, int currentLevel) =>
        Rows.Find(row => row.PackGroup == group && row.IsForLevel(currentLevel));

    public static string? GetPackGroupById(string packId) => GetRowByIdWithLog(packId)?.PackGroup;

    public static ShopPackIapRow? GetRowByIapProductId(string productId) =>
        FindRow(row => row.IapIdSale == productId || row.IapId == productId, "ShopPackIapTable cannot find row with productId: ", productId);

    protected override string GetRowId(ShopPackIapRow row) => row.PackId;
}
