using Nimbrel.DataTableSystem.SoTableSystem;

namespace GameDataTable;

/// <summary>Table row for one level of the special mission.</summary>
public sealed class SpecialMissionRow
{
    public int Level { get; init; }
    public int Required { get; init; }
    internal int RewardCoin { get; init; }
    internal int RewardGem { get; init; }
    internal int RewardDroneTicket { get; init; }

    /// <summary>Coins, gems and drone tickets that the player receives for completing this level of the mission.</summary>
    public List<GameItem> ListReward => field ??= ReadReward();

    private List<GameItem> ReadReward()
    {
        GameItem[] rewards =
        [
            new(GameItemIdCommon.coin, RewardCoin),
            new(GameItemIdCommon.gem, RewardGem),
            new(GameItemIdCommon.droneTicket, RewardDroneTicket),
        ];
        return [.. rewards.Where(item => item.amount > 0f).Select(ItemCell.ScaleMoney)];
    }
}

public sealed class SpecialMissionTable : SoTableOneId<SpecialMissionTable, SpecialMissionRow, int>
{
    protected internal override string InstancePath => "Database/Special Mission Table";

    /// <summary>Returns the number of required items. If the level has no row, the number is unreachably high.</summary>
    public static int GetRequired(int level) => GetRowById(level)?.Required ?? 999999;

    protected override int GetRowId(SpecialMissionRow row) => row.Level;
}

/// <summary>Base class for rows that define how many special mission items drop in battles with waves.</summary>
public abstract class SpecialMissionDropWavesRow
{
    public int Segment { get; init; }
    public int NormalMinAmount { get; init; }
    public int NormalMaxAmount { get; init; }
    public int BossMinAmount { get; init; }
    public int BossMaxAmount { get; init; }

    /// <summary>Probability in percent that a boss drops items when it is hit.</summary>
    public float BossDropRate { get; init; }

    /// <summary>Minimum seconds between two hits that can make a boss drop items.</summary>
    public float BossRestTime { get; init; }
}

public sealed class SpecialMissionDropCampaignModeRow : SpecialMissionDropWavesRow
{
    /// <summary>First campaign level to which this row applies.</summary>
    public int Level { get; init; }
}

public sealed class SpecialMissionDropCampaignModeTable
    : SoTableTwoId<SpecialMissionDropCampaignModeTable, SpecialMissionDropCampaignModeRow, int, int>
{
    protected internal override string InstancePath => "Database/Special Mission Drop Campaign Mode Table";

    public static SpecialMissionDropCampaignModeRow? GetRowByCampaignLevel(int level) =>
        SpecialMissionDrop.Pick(GetListRowById(SpecialMissionDrop.Segment), row => row.Level, level,
            "special mission drop campaign mode row với level: ");

    protected override void GetRowId(SpecialMissionDropCampaignModeRow row, out int id1, out int id2) => (id1, id2) = (row.Segment, row.Level);
}

public sealed class SpecialMissionDropEndlessModeRow : SpecialMissionDropWavesRow
{
    /// <summary>First stage of the endless mode to which this row applies.</summary>
    public int Stage { get; init; }
}

public sealed class SpecialMissionDropEndlessModeTable : SoTableTwoId<SpecialMissionDropEndlessModeTable, SpecialMissionDropEndlessModeRow, int, int>
{
    protected internal override string InstancePath => "Database/Special Mission Drop Endless Mode Table";

    public static SpecialMissionDropEndlessModeRow? GetRowByEndlessStage(int stage) =>
        SpecialMissionDrop.Pick(GetListRowById(SpecialMissionDrop.Segment), row => row.Stage, stage,
            "special mission drop endless mode row với level: ");

    protected override void GetRowId(SpecialMissionDropEndlessModeRow row, out int id1, out int id2) => (id1, id2) = (row.Segment, row.Stage);
}

public sealed class SpecialMissionDropBossModeRow
{
    public int Segment { get; init; }

    /// <summary>First level of boss mode to which this row applies.</summary>
    public int BossLevel { get; init; }

    public int MinAmount { get; init; }
    public int MaxAmount { get; init; }

    /// <summary>Probability in percent that a boss drops items when it is hit.</summary>
    public float DropRate { get; init; }

    /// <summary>Minimum seconds between two hits that can make a boss drop items.</summary>
    public float RestTime { get; init; }
}

public sealed class SpecialMissionDropBossModeTable : SoTableTwoId<SpecialMissionDropBossModeTable, SpecialMissionDropBossModeRow, int, int>
{
    protected internal override string InstancePath => "Database/Special Mission Drop Boss Mode Table";

    public static SpecialMissionDropBossModeRow? GetRowByBossModeLevel(int bossLevel) =>
        SpecialMissionDrop.Pick(GetListRowByIdWithLog(SpecialMissionDrop.Segment), row => row.BossLevel, bossLevel,
            "special mission drop boss mode row với bossLevel: ");

    protected override void GetRowId(SpecialMissionDropBossModeRow row, out int id1, out int id2) => (id1, id2) = (row.Segment, row.BossLevel);
}

internal static class SpecialMissionDrop
{
    /// <summary>Value of the Segment column in all rows that the game uses.</summary>
    public const int Segment = 1;

    /// <summary>Returns the last row that starts at or before the level, or else the first row.</summary>
    public static TRow? Pick<TRow>(List<TRow> rows, Func<TRow, int> getStart, int level, string rowName) where TRow : class
    {
        if (rows.FindLast(row => getStart(row) <= level) is { } found) return found;
        Log.Error($"Ủa sao ko tìm thấy {rowName}{level}");
        return rows.FirstOrDefault();
    }
}
