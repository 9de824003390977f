using Nimbrel.DataTableSystem.SoTableSystem;
using Vantoria.Missions;

namespace GameDataTable;

/// <summary>A goal for the whole life of a player, in several levels.</summary>
public sealed class AchievementRow
{
    public string Id { get; init; } = "";
    public int Order { get; init; }
    public string KeyName { get; init; } = "";

    /// <summary>Of a text that takes the request of the level as {0}.</summary>
    public string KeyDescription { get; init; } = "";

    public AchievementMotor? Motor => field ??= AchievementMotors.Find(Id);
}

public sealed class AchievementTable : SoTableOneId<AchievementTable, AchievementRow, string>
{
    protected internal override string InstancePath => "Database/Achievement Table";

    public static AchievementMotor? GetMotor(string id) => GetRowByIdWithLog(id)?.Motor;

    protected override string GetRowId(AchievementRow row) => row.Id;
}

/// <summary>How much one level of an achievement asks for and what it gives.</summary>
public sealed class AchievementLevelRow
{
    public string Id { get; init; } = "";

    /// <summary>From 1.</summary>
    public int Level { get; init; }

    public int Request { get; init; }
    public int RewardGemAmount { get => GameConfigLibrary.CeilGameDataModifier(field); init; }
}

public sealed class AchievementLevelTable : SoTableTwoId<AchievementLevelTable, AchievementLevelRow, string, int>
{
    protected internal override string InstancePath => "Database/Achievement Level Table";

    public static int GetRequest(string id, int level) => GetRowByIdWithLog(id, level)?.Request ?? 0;

    public static int GetRewardGemAmount(string id, int level) => GetRowByIdWithLog(id, level)?.RewardGemAmount ?? 0;

    /// <summary>0 for an achievement without levels.</summary>
    public static int GetMaxLevel(string id) => GetDictRowByIdWithLog(id)?.Keys.Max() ?? 0;

    protected override void GetRowId(AchievementLevelRow row, out string id1, out int id2) => (id1, id2) = (row.Id, row.Level);
}
