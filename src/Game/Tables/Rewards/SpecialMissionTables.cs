using Nimbrel.DataTableSystem.SoTableSystem;

namespace GameDataTable;

/// <summary>One level of the special mission: how many of its items it asks for and what it gives.</summary>
public sealed class SpecialMissionRow
{
    public int Level { get; init; }
    public int Required { get; init; }
    internal int RewardCoin { get; init; }
    internal int RewardGem { get; init; }
    internal int RewardDroneTicket { get; init; }

    /// <summary>Coins, gems and drone tickets, without what the level does not give.</summary>
    public List<GameItem> ListReward => field ??= ReadReward();

    private List<GameItem> ReadReward()
    {
        GameItem[] all =
        [
            new(GameItemIdCommon.coin, RewardCoin),
            new(GameItemIdCommon.gem, RewardGem),
            new(GameItemIdCommon.droneTicket, RewardDroneTicket),
        ];
        return [.. all.Where(item => item.amount > 0f).Select(ItemCell.ScaleMoney)];
    }
}

public sealed class SpecialMissionTable : SoTableOneId<SpecialMissionTable, SpecialMissionRow, int>
{
    protected internal override string InstancePath => "Database/Special Mission Table";

    /// <summary>A level without a row asks for more than anybody collects.</summary>
    public static int GetRequired(int level) => GetRowById(level)?.Required ?? 999999;

    protected override int GetRowId(SpecialMissionRow row) => row.Level;
}

/// <summary>How many items of the special mission enemies leave behind, over a whole battle of many waves.</summary>
public abstract class SpecialMissionDropWavesRow
{
    public int Segment { get; init; }
    public int NormalMinAmount { get; init; }
    public int NormalMaxAmount { get; init; }
    public int BossMinAmount { get; init; }
    public int BossMaxAmount { get; init; }

    /// <summary>The chance in percent that a hit boss leaves some…</summary>
    public float BossDropRate { get; init; }

    /// <summary>…which is drawn again after so many seconds.</summary>
    public float BossRestTime { get; init; }
}

public sealed class SpecialMissionDropCampaignModeRow : SpecialMissionDropWavesRow
{
    /// <summary>The first campaign level for which the row holds.</summary>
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
    /// <summary>The first endless stage for which the row holds.</summary>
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

    /// <summary>The first level of the boss hunt for which the row holds.</summary>
    public int BossLevel { get; init; }

    public int MinAmount { get; init; }
    public int MaxAmount { get; init; }

    /// <summary>The chance in percent that a hit boss leaves some…</summary>
    public float DropRate { get; init; }

    /// <summary>…which is drawn again after so many seconds.</summary>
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
    /// <summary>The only segment that the game reads.</summary>
    public const int Segment = 1;

    /// <summary>The last row that starts at the level or before it; else the first one, and the log says so.</summary>
    public static TRow? Pick<TRow>(List<TRow> rows, Func<TRow, int> startOf, int level, string what) where TRow : class
    {
        if (rows.FindLast(row => startOf(row) <= level) is { } found) return found;
        Log.Error($"Ủa sao ko tìm thấy {what}{level}");
        return rows.FirstOrDefault();
    }
}
