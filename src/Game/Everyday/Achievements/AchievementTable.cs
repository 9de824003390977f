using Nimbrel.DataTableSystem.SoTableSystem;
using Vantoria.Missions;

namespace GameDataTable;

/// <summary>An achievement: a long-term goal with several levels.</summary>
public sealed class AchievementRow
{
    public string Id { get; init; } = "";
    public int Order { get; init; }
    public string KeyName { get; init; } = "";

    /// <summary>Localisation key of the description, in which {0} is the level's target.</summary>
    public string KeyDescription { get; init; } = "";

    public AchievementMotor? Motor => field ??= AchievementMotors.Find(Id);
}

public sealed class AchievementTable : SoTableOneId<AchievementTable, AchievementRow, string>
{
    protected internal override string InstancePath => "Database/Achievement Table";

    public static AchievementMotor? GetMotor(string id) => GetRowByIdWithLog(id)?.Motor;

    protected override string GetRowId(AchievementRow row) => row.Id;
}

/// <summary>The target and the reward of one level of an achievement.</summary>
public sealed class AchievementLevelRow
{
    public string Id { get; init; } = "";

    /// <summary>Level of the achievement, starting at 1.</summary>
    public int Level { get; init; }

    public int Request { get; init; }
    public int RewardGemAmount { get => GameConfigLibrary.CeilGameDataModifier(field); init; }
}

public sealed class AchievementLevelTable : SoTableTwoId<AchievementLevelTable, AchievementLevelRow, string, int>
{
    protected internal override string InstancePath => "Database/Achievement Level Table";

    public static int GetRequest(string id, int level) => GetRowByIdWithLog(id, level)?.Request ?? 0;

    public static int GetRewardGemAmount(string id, int level) => GetRowByIdWithLog(id, level)?.RewardGemAmount ?? 0;

    /// <summary>Returns the highest level, or 0 if the achievement has none.</summary>
    public static int GetMaxLevel(string id) => GetDictRowByIdWithLog(id)?.Keys.Max() ?? 0;

    protected override void GetRowId(AchievementLevelRow row, out string id1, out int id2) => (id1, id2) = (row.Id, row.Level);
}
