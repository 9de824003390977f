using Nimbrel.DataTableSystem.SoTableSystem;

namespace GameDataTable;

/// <summary>A subscription that gives its items once a day, for 7, 30 or 90 days.</summary>
public sealed class ShopPackSubscriptionRow
{
    public string Id { get; init; } = "";
    public string IapId7Day { get; init; } = "";
    public string IapId30Day { get; init; } = "";
    public string IapId90Day { get; init; } = "";

    /// <summary>Campaign level that the player must have completed before the offer opens automatically.</summary>
    public int LevelTargetMin { get; init; }

    internal string LinkBanner { get; init; } = "";
    internal string LinkPopup { get; init; } = "";
    internal string ListItemDataJson { get; init; } = "";

    public string KeyName => Id;

    public List<GameItem> ListItem => field ??= ItemCell.ReadList(ListItemDataJson);

    public Template? PopupTemplate => field ??= Resources.Load<Template>("ShopPackSubscription/" + LinkPopup);

    public Template? BannerTemplate => field ??= Resources.Load<Template>("ShopPackSubscription/" + LinkBanner);

    public string GetIapByDay(int day)
    {
        switch (day)
        {
            case 7: return IapId7Day;
            case 30: return IapId30Day;
            case 90: return IapId90Day;
        }
        Log.Error("Chưa code subscription cho số ngày: " + day);
        return "";
    }
}

public sealed class ShopPackSubscriptionTable : SoTableOneId<ShopPackSubscriptionTable, ShopPackSubscriptionRow, string>
{
    private static readonly int[] DurationsInDays = [7, 30, 90];

    protected internal override string InstancePath => "Database/Shop Pack Subscription Table";

    /// <summary>Returns the subscription that is sold as this product, and its duration in days.</summary>
    public static ShopPackSubscriptionRow? GetRowByIapProductId(string productId, out int numberDay)
    {
        foreach (var row in Rows)
            foreach (var days in DurationsInDays)
            {
                if (row.GetIapByDay(days) != productId) continue;
                numberDay = days;
                return row;
            }
        Log.Error("ShopPackSubscription cannot find row with id: " + productId);
        numberDay = 0;
        return null;
    }

    protected override string GetRowId(ShopPackSubscriptionRow row) => row.Id;
}
