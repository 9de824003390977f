using Nimbrel.DataTableSystem.SoTableSystem;

namespace Nimbrel.TutorialSystem;

/// <summary>Table row for one step of a tutorial.</summary>
public sealed class TutorialRow
{
    public string Category { get; init; } = TutorialDI.DefaultCategory;
    public string Id { get; init; } = "";

    /// <summary>Position within the category, starting at 0.</summary>
    public int Index { get; init; }

    public int Phase { get; init; }
    public bool AllowSkip { get; init; }

    /// <summary>The step to resume from if the game quits before this one is completed.</summary>
    public string JumpToIfBreak { get; init; } = "";
}

/// <summary>All tutorial steps, in order within each category. Steps of different categories do not wait for each other.</summary>
public sealed class TutorialTable : SoTableTwoId<TutorialTable, TutorialRow, string, string>
{
    private static Dictionary<string, Dictionary<int, TutorialRow>>? m_dictIndexToRow;

    /// <summary>Steps that the save mentions but the table no longer contains. Each is logged only once.</summary>
    private static readonly HashSet<string> unknownSteps = [];

    static TutorialTable() => Statics.OnReset(() =>
    {
        m_dictIndexToRow = null;
        unknownSteps.Clear();
    });

    protected internal override string InstancePath => "Database/Tutorial Table";

    public static Dictionary<string, Dictionary<int, TutorialRow>> DictIndexToRow => m_dictIndexToRow ??= IndexRows();

    /// <summary>Returns the next step's id. Null after the last step and after an unknown step.</summary>
    /// <param name="tutorialId">The last completed step, empty if there is none.</param>
    public static string? GetNextTutorialId(string category, string tutorialId)
    {
        if (string.IsNullOrEmpty(category)) throw new ArgumentException("Cannot get next tutorial of category empty!");
        if (tutorialId is null) throw new ArgumentNullException(nameof(tutorialId), "Cannot get next tutorial of tutorialId null");
        if (tutorialId.Length > 0)
        {
            if (GetRowById(category, tutorialId) is { } done) return DictIndexToRow[category].GetValueOrDefault(done.Index + 1)?.Id;
            if (unknownSteps.Add($"{category} - {tutorialId}"))
                Log.Warning($"Tutorial step no longer exists, so its category counts as completed: {category} - {tutorialId}");
            return null;
        }
        if (Rows.Count == 0)
        {
            Log.Error("Tutorial Table empty!");
            return null;
        }
        if (!DictIndexToRow.TryGetValue(category, out var steps))
            throw new ArgumentException("Cannot get next tutorial of undeclared tutorial category: " + category);
        return steps.GetValueOrDefault(0)?.Id ?? throw new InvalidDataException("Tutorial of category not has index 0: " + category);
    }

    public static TutorialRow? GetRowByIndex(string category, int index)
    {
        if (!DictIndexToRow.TryGetValue(category, out var steps)) Log.Error("Row not found with category: " + category);
        else if (steps.TryGetValue(index, out var row)) return row;
        else Log.Error($"Row not found with index: {category} - {index}");
        return null;
    }

    /// <summary>Returns the step's index, or -1 for an empty id. Throws an exception for an unknown id.</summary>
    public static int GetTutorialIndex(string category, string tutorialId)
    {
        if (tutorialId is null) throw new ArgumentNullException(nameof(tutorialId), "Cannot get tutorial index of null");
        if (tutorialId.Length == 0) return -1;
        return GetRowById(category, tutorialId)?.Index ?? throw new ArgumentException($"Row not found: {category} - {tutorialId}");
    }

    protected override void GetRowId(TutorialRow row, out string id1, out string id2) => (id1, id2) = (row.Category, row.Id);

    protected override void SetListRow(List<TutorialRow> rows)
    {
        base.SetListRow(rows);
        m_dictIndexToRow = null;
    }

    private static Dictionary<string, Dictionary<int, TutorialRow>> IndexRows()
    {
        var index = new Dictionary<string, Dictionary<int, TutorialRow>>();
        foreach (var row in Rows)
        {
            if (!index.TryGetValue(row.Category, out var steps)) index[row.Category] = steps = [];
            if (!steps.TryAdd(row.Index, row)) Log.Error($"Duplicate tutorial index: {row.Category} - {row.Id}");
        }
        return index;
    }
}
