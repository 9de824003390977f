using Nimbrel.DataTableSystem.SoTableSystem;

namespace GameDataTable;

/// <summary>Table row with the value that one VIP level adds to one benefit.</summary>
public sealed class VipBenefitRow
{
    private static readonly HashSet<string> MoneyBenefits =
        [VipBenefitLibrary.gem_when_defeat_boss_first, VipBenefitLibrary.increase_gem_achievement_reward];

    public int Level { get; init; }
    public string BenefitId { get; init; } = "";
    public float BenefitValue { get => MoneyBenefits.Contains(BenefitId) ? GameConfigLibrary.CeilGameDataModifier(field) : field; init; }
}

public sealed class VipBenefitTable : SoTableTwoId<VipBenefitTable, VipBenefitRow, string, int>
{
    protected internal override string InstancePath => "Database/Vip Benefit Table";

    /// <summary>Returns the total value of a benefit over all levels up to the given one.</summary>
    public static float GetTotalBenefitValue(string benefitId, int toLevel) =>
        DictRow.Find(benefitId, "Không tìm thấy benefit với id: ")?.Values.Where(row => row.Level <= toLevel).Sum(row => row.BenefitValue) ?? 0f;

    protected override void GetRowId(VipBenefitRow row, out string id1, out int id2) => (id1, id2) = (row.BenefitId, row.Level);
}
