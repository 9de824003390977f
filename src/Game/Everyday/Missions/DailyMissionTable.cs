using Nimbrel.DataTableSystem.SoTableSystem;
using Vantoria.Missions;

namespace GameDataTable;

/// <summary>A mission that can be chosen as a daily mission.</summary>
public sealed class DailyMissionRow
{
    public string Id { get; init; } = "";
    public int Order { get; init; }

    /// <summary>Localisation key of the description, in which {0} is the target.</summary>
    public string KeyDescription { get; init; } = "";

    public int Request { get; init; }
    public int RewardCoinAmount { get => GameConfigLibrary.CeilGameDataModifier(field); init; }

    public DailyMissionMotor? Motor => field ??= DailyMissionMotors.Find(Id);
}

public sealed class DailyMissionTable : SoTableOneId<DailyMissionTable, DailyMissionRow, string>
{
    protected internal override string InstancePath => "Database/Daily Mission Table";

    public static int GetRequest(string id) => GetRowByIdWithLog(id)?.Request ?? 0;

    public static DailyMissionMotor? GetMotor(string id) => GetRowByIdWithLog(id)?.Motor;

    public static int GetRewardCoinAmount(string id) => GetRowByIdWithLog(id)?.RewardCoinAmount ?? 0;

    protected override string GetRowId(DailyMissionRow row) => row.Id;
}
