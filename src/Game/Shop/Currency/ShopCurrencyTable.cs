using Nimbrel.DataTableSystem.SoTableSystem;

namespace GameDataTable;

/// <summary>One offer of coins or gems in the shop.</summary>
public sealed class ShopCurrencyRow
{
    private GameItem? itemCached;

    public string PackId { get; init; } = "";

    /// <summary>Id of the list that shows the offer: "coin" or "gem".</summary>
    public string Category { get; init; } = "";

    internal string LinkIcon { get; init; } = "";
    internal string ItemDataJson { get; init; } = "";
    internal string PriceDataJson { get; init; } = "";

    public Sprite? Icon => field ??= Art.Find("ShopCurrency/Icon/" + LinkIcon);

    /// <summary>A copy of the item that the offer gives.</summary>
    public GameItem Item => (itemCached ??= ItemCell.ScaleMoney(GameItemParser.FromJson(ItemDataJson) ?? new GameItem())).Clone();

    public PriceData? Price => field ??= ReadPrice();

    private PriceData? ReadPrice()
    {
        if (PriceDataJson.Length == 0 || PriceDataParser.ParseFromJson(PriceDataJson) is not { } price) return null;
        PriceDataParser.ApplyGameDataModifier(price);
        return price;
    }
}

public sealed class ShopCurrencyTable : SoTableOneId<ShopCurrencyTable, ShopCurrencyRow, string>
{
    protected internal override string InstancePath => "Database/Shop Currency Table";

    public static List<ShopCurrencyRow> GetListRowByCategory(string category) => Rows.FindAll(row => row.Category == category);

    public static ShopCurrencyRow? GetRowGemByProductId(string productId) =>
        FindRow(row => row.Category == "gem" && row.Price is PriceData_IAP iap && iap.productId == productId,
            "Cannot found row with productId: ", productId);

    protected override string GetRowId(ShopCurrencyRow row) => row.PackId;
}
