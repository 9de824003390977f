using Nimbrel.DataTableSystem.SoTableSystem;

namespace GameDataTable;

/// <summary>The newbie gift's rewards for one day. Amounts are not multiplied by <see cref="GameConfigLibrary.gameDataModifier"/>.</summary>
public sealed class NewbieGiftRow
{
    public int Day { get; init; }

    [Column("listReward")]
    internal string ListRewardJson { get; init; } = "";

    public List<GameItem> ListReward => field ??= GameItemParser.ListFromJson(ListRewardJson) ?? [];
}

public sealed class NewbieGiftTable : SoTableOneId<NewbieGiftTable, NewbieGiftRow, int>
{
    protected internal override string InstancePath => "Database/Newbie Gift";

    public static List<GameItem>? GetListReward(int day) => GetRowByIdWithLog(day)?.ListReward;

    protected override int GetRowId(NewbieGiftRow row) => row.Day;
}
