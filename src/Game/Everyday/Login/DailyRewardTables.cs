using Nimbrel.DataTableSystem.SoTableSystem;

namespace GameDataTable;

/// <summary>The login reward for one day. After the table's last row, the rewards start again.</summary>
public sealed class DailyRewardRow
{
    public int Day { get; init; }
    internal string GameItemId { get; init; } = "";
    internal int Amount { get; init; }

    public GameItem Item => field ??= ItemCell.ScaleMoney(new GameItem(GameItemId, Amount));
}

public sealed class DailyRewardTable : SoTableOneId<DailyRewardTable, DailyRewardRow, int>
{
    protected internal override string InstancePath => "Database/Daily Reward Table";

    protected override int GetRowId(DailyRewardRow row) => row.Day;
}

/// <summary>
/// An item that the player gets for watching ads. Its amount is not multiplied by <see cref="GameConfigLibrary.gameDataModifier"/>.
/// </summary>
public sealed class DailyRewardAdsRow
{
    public string Id { get; init; } = "";
    public string GameItemId { get; init; } = "";
    public int GameItemAmount { get; init; }
    public int NumberSalePerDay { get; init; }
    public int PriceAds { get; init; }
}

public sealed class DailyRewardAdsTable : SoTableOneId<DailyRewardAdsTable, DailyRewardAdsRow, string>
{
    protected internal override string InstancePath => "Database/Daily Reward Ads";

    protected override string GetRowId(DailyRewardAdsRow row) => row.Id;
}
