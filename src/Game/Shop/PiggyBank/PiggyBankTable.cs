using Nimbrel.DataTableSystem.SoTableSystem;

namespace GameDataTable;

/// <summary>One level of the piggy bank. The gems are not scaled.</summary>
public sealed class PiggyBankRow
{
    public int Level { get; init; }

    /// <summary>How much one step fills the bank; it is full at 100.</summary>
    public float PercentPerPlus { get; init; } = 12.5f;

    /// <summary>What the full bank holds.</summary>
    public int Gem { get; init; }

    /// <summary>The store product whose price is shown struck out.</summary>
    public string IapIdOriginal { get; init; } = "piggy_bank_";

    /// <summary>The store product that breaks the bank.</summary>
    public string IapIdSale { get; init; } = "piggy_bank_sale_";
}

public sealed class PiggyBankTable : SoTableOneId<PiggyBankTable, PiggyBankRow, int>
{
    protected internal override string InstancePath => "Database/Piggy Bank Table";

    public static int MaxLevel => Rows.Select(row => row.Level).DefaultIfEmpty().Max();

    public static PiggyBankRow? GetRowByIapProductId(string productId) =>
        FindRow(row => row.IapIdSale == productId || row.IapIdOriginal == productId, "PiggyBankTable cannot find row with productId: ", productId);

    protected override int GetRowId(PiggyBankRow row) => row.Level;
}
