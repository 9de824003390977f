using Nimbrel.DataTableSystem.SoTableSystem;

namespace GameDataTable;

/// <summary>One level of the piggy bank. Its gems are not multiplied by <see cref="GameConfigLibrary.gameDataModifier"/>.</summary>
public sealed class PiggyBankRow
{
    public int Level { get; init; }

    /// <summary>Percentage of the bank that each win fills.</summary>
    public float PercentPerPlus { get; init; } = 12.5f;

    /// <summary>Gems in the full bank.</summary>
    public int Gem { get; init; }

    /// <summary>Id of the product whose price is shown struck through. The default is only the prefix, so each row must set the full id.</summary>
    public string IapIdOriginal { get; init; } = "piggy_bank_";

    /// <summary>Id of the product that the player buys to open the bank. The default is only the prefix, so each row must set the full id.</summary>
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
