using Nimbrel.SaveGameSystem;

namespace Nimbrel.TutorialSystem;

/// <summary>Event data: the tutorial step that was just completed.</summary>
public readonly record struct OnTutorialCompletedData(string category, string id);

/// <summary>The player's tutorial progress: the last completed step of each category.</summary>
public static class TutorialDI
{
    public const string tutorial_key = "tutorial";
    public const string list_last_completed_key = "list_last_completed";

    /// <summary>Category of the first battle's tutorial.</summary>
    public const string DefaultCategory = "default";

    /// <summary>Emits each step that a <see cref="TutorialMotor"/> completes, but not steps marked by <see cref="SetTutorialCompleted"/>.</summary>
    public static readonly Subject<OnTutorialCompletedData> onTutorialCompleted = new();

    private static bool checkedJumpIfBreak;

    static TutorialDI() => Statics.OnReset(() => checkedJumpIfBreak = false);

    /// <summary>The tutorial's save data. The first access resets an interrupted tutorial to a resumable step.</summary>
    public static SGNode TutorialNode
    {
        get
        {
            var node = SaveGame.Default[tutorial_key];
            if (checkedJumpIfBreak) return node;
            // Set the flag before the call, so that JumpIfBreak is not called again if it fails.
            checkedJumpIfBreak = true;
            JumpIfBreak(node);
            return node;
        }
    }

    public static SGNode ListLastCompletedNode => TutorialNode[list_last_completed_key];

    /// <summary>Returns the last completed step of a category, or an empty string if there is none.</summary>
    public static string GetLastTutorialCompleted(string category) => ListLastCompletedNode[category].StringValue;

    public static bool HasAnyTutorialCompleted(string category) => GetLastTutorialCompleted(category).Length > 0;

    /// <summary>True if this step or a later one is completed.</summary>
    public static bool IsCompleted(string category, string tutorialId)
    {
        var last = GetLastTutorialCompleted(category);
        // If the last completed step no longer exists, its whole category counts as completed.
        return last.Length > 0 && (TutorialTable.GetRowById(category, last) is not { } row
            || row.Index >= TutorialTable.GetTutorialIndex(category, tutorialId));
    }

    /// <summary>Stores the given step as the last completed one, even if later steps were completed.</summary>
    public static void SetTutorialCompleted(string category, string tutorialId)
    {
        if (string.IsNullOrEmpty(category)) Log.Error("Cannot set completed tutorial category empty");
        else if (tutorialId is null) Log.Error("Cannot set completed tutorial id null");
        else if (!TutorialTable.DictRow.TryGetValue(category, out var steps))
            Log.Error("Cannot set undeclared tutorial category is completed: " + category);
        else if (!steps.ContainsKey(tutorialId)) Log.Error($"Cannot set undeclared tutorial is completed: {category} - {tutorialId}");
        else ListLastCompletedNode[category].StringValue = tutorialId;
    }

    /// <summary>Completes all tutorials, for example to take screenshots without their hints.</summary>
    public static void SetAllCompleted()
    {
        foreach (var (category, steps) in TutorialTable.DictIndexToRow) SetTutorialCompleted(category, steps[steps.Keys.Max()].Id);
    }

    private static void JumpIfBreak(SGNode tutorialNode)
    {
        foreach (var category in tutorialNode[list_last_completed_key].ToArray())
            category.StringValue = JumpIfBreak(category.Key, category.StringValue);
    }

    /// <summary>Returns the step after which an interrupted tutorial resumes.</summary>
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
