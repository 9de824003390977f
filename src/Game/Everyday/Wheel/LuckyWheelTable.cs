using Nimbrel.DataTableSystem.SoTableSystem;

namespace GameDataTable;

/// <summary>One slot of a lucky wheel.</summary>
public sealed class LuckyWheelRow
{
    public string Category { get; init; } = "";
    public int Index { get; init; }

    /// <summary>The slot's weight relative to the others of the same wheel.</summary>
    public float Probability { get; init; }

    internal string GameItemId { get; init; } = "";
    internal float Amount { get; init; }

    public GameItem Item => field ??= ItemCell.ScaleMoney(new GameItem(GameItemId, Amount));
}

public sealed class LuckyWheelTable : SoTableTwoId<LuckyWheelTable, LuckyWheelRow, string, int>
{
    protected internal override string InstancePath => "Database/Lucky Wheel Table";

    public static List<LuckyWheelRow> GetListRowByCategory(string category) => GetListRowByIdWithLog(category);

    /// <summary>Picks a slot according to the probabilities, and returns its index. -1 if there are no slots.</summary>
    public static int GetRandomIndexWithProbability(string category)
    {
        var rows = GetListRowByCategory(category);
        if (rows.Count == 0) return -1;
        var picked = WeightedPick.Draw(rows, row => row.Probability);
        if (picked < 0) Log.Error("Ủa sao sai ta :)))");
        return picked;
    }

    protected override void GetRowId(LuckyWheelRow row, out string id1, out int id2) => (id1, id2) = (row.Category, row.Index);
}
