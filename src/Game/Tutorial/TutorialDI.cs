using Nimbrel.SaveGameSystem;

namespace Nimbrel.TutorialSystem;

/// <summary>A step of the tutorial is done, and the next one of its category may begin.</summary>
public readonly record struct OnTutorialCompletedData(string category, string id);

/// <summary>How far the player has come in the tutorial: the last completed step of each category.</summary>
public static class TutorialDI
{
    public const string tutorial_key = "tutorial";
    public const string list_last_completed_key = "list_last_completed";

    /// <summary>Holds the first battle, and nothing else.</summary>
    public const string DefaultCategory = "default";

    /// <summary>Told by who has completed a step, and not by the change of the save.</summary>
    public static readonly Subject<OnTutorialCompletedData> onTutorialCompleted = new();

    private static bool checkedJumpIfBreak;

    static TutorialDI() => Statics.OnReset(() => checkedJumpIfBreak = false);

    /// <summary>The first look in a run leads whoever was cut off back to where he can begin again.</summary>
    public static SGNode TutorialNode
    {
        get
        {
            var node = SaveGame.Default[tutorial_key];
            if (checkedJumpIfBreak) return node;
            // Before the look, so that a failure does not come again.
            checkedJumpIfBreak = true;
            JumpIfBreak(node);
            return node;
        }
    }

    public static SGNode ListLastCompletedNode => TutorialNode[list_last_completed_key];

    /// <summary>Empty when no step is done.</summary>
    public static string GetLastTutorialCompleted(string category) => ListLastCompletedNode[category].StringValue;

    public static bool HasAnyTutorialCompleted(string category) => GetLastTutorialCompleted(category).Length > 0;

    /// <summary>Also when the save names a step that the game no longer has.</summary>
    public static bool IsCompleted(string category, string tutorialId)
    {
        var last = GetLastTutorialCompleted(category);
        return last.Length > 0 && (TutorialTable.GetRowById(category, last) is not { } row
            || row.Index >= TutorialTable.GetTutorialIndex(category, tutorialId));
    }

    /// <summary>Any step that the table has may become the last one, also an earlier one.</summary>
    public static void SetTutorialCompleted(string category, string tutorialId)
    {
        if (string.IsNullOrEmpty(category)) Log.Error("Cannot set completed tutorial category empty");
        else if (tutorialId is null) Log.Error("Cannot set completed tutorial id null");
        else if (!TutorialTable.DictRow.TryGetValue(category, out var steps))
            Log.Error("Cannot set undeclared tutorial category is completed: " + category);
        else if (!steps.ContainsKey(tutorialId)) Log.Error($"Cannot set undeclared tutorial is completed: {category} - {tutorialId}");
        else ListLastCompletedNode[category].StringValue = tutorialId;
    }

    /// <summary>For who knows the game already, wherever he learned it.</summary>
    public static void SetAllCompleted()
    {
        foreach (var (category, steps) in TutorialTable.DictIndexToRow) SetTutorialCompleted(category, steps[steps.Keys.Max()].Id);
    }

    private static void JumpIfBreak(SGNode tutorialNode)
    {
        foreach (var category in tutorialNode[list_last_completed_key].ToArray())
            category.StringValue = JumpIfBreak(category.Key, category.StringValue);
    }

    /// <summary>The step that counts as the last one from now on.</summary>
    private static string JumpIfBreak(string category, string last)
    {
        if (last.Length == 0 || TutorialTable.GetNextTutorialId(category, last) is not { } next) return last;
        var jump = TutorialTable.GetRowByIdWithLog(category, next)?.JumpToIfBreak ?? "";
        if (jump.Length == 0) return last;
        if (TutorialTable.GetRowByIdWithLog(category, jump) is not { } restart)
        {
            Log.Error($"Cannot jump to undeclared tutorial: {category} - {jump}");
            return last;
        }
        return restart.Index == 0 ? "" : TutorialTable.GetRowByIndex(category, restart.Index - 1)?.Id ?? last;
    }
}
