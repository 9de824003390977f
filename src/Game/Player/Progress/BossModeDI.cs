using Nimbrel.SaveGameSystem;

namespace Vantoria.Player;

/// <summary>The boss levels that the player has won, and the gems collected there.</summary>
public static class BossModeDI
{
    public const string bossModeNodeKey = "boss_mode";
    public const string listLevelDataNodeKey = "list_level_data";

    private const string UnknownDifficult = "Chưa code loại difficult type này: ";
    private const string UncountedDifficult = "Chưa code cho DifficultType này: ";
    private static readonly string[] GemKeys = ["easy_gem_dropped", "medium_gem_dropped", "hard_gem_dropped"];

    private static SGNode Levels => SaveGame.Default[bossModeNodeKey][listLevelDataNodeKey];

    /// <summary>Returns a copy of the player's record of a level. Changing it does not change the save.</summary>
    public static BossModeLevelSgData GetBossModeLevelSgData(int level)
    {
        var data = CreateDefaultBossModeLevelSgData(level);
        if (!Levels.TryGetChild(level, out var record)) return data;
        foreach (var difficult in Enum.GetValues<DifficultType>())
        {
            data.SetCompleted(difficult, TryGetChild_CompletedNode(record, difficult) is { BoolValue: true });
            if (record.TryGetChild(GemKeys[(int)difficult], out var gems)) data.PlusGemDropped(difficult, gems.IntValue);
        }
        return data;
    }

    public static BossModeLevelSgData CreateDefaultBossModeLevelSgData(int level) => new() { level = level };

    public static void SetLevelCompleted(int level, DifficultType difficult)
    {
        if (CompletedFlag.KeyOf(difficult, UnknownDifficult) is { } key) Levels[level][key].BoolValue = true;
    }

    public static void PlusGemDropped(int level, DifficultType difficult, int gems)
    {
        if (difficult.ChooseFrom<string>(GemKeys, UnknownDifficult) is not { } key) return;
        lock (SaveGame.Default) Levels[level][key].IntValue += gems;
    }

    public static int CountLevelCompleted(DifficultType difficult) =>
        CompletedFlag.KeyOf(difficult, UncountedDifficult) is { } key ? Levels.Count(record => CompletedFlag.IsSet(record, key)) : 0;

    /// <summary>Returns the next level to offer: the first unbeaten one on the easiest unfinished difficulty.</summary>
    public static int GetMinLevelNotComplete()
    {
        // Return the first level that is not yet won on the lowest difficulty that has such a level.
        foreach (var difficult in Enum.GetValues<DifficultType>())
            if (BossModeTable.Rows.Find(row => !GetBossModeLevelSgData(row.Level).IsCompleted(difficult)) is { } next) return next.Level;
        return BossModeTable.Rows.Count;
    }

    public static SGNode? TryGetChild_CompletedNode(SGNode record, DifficultType difficult) =>
        CompletedFlag.KeyOf(difficult, UncountedDifficult) is { } key && record.TryGetChild(key, out var flag) ? flag : null;
}

/// <summary>The player's progress in one boss level.</summary>
public class BossModeLevelSgData
{
    private const string UnknownDifficult = "Chưa code loại difficult type này: ";

    /// <summary>Number of the level. Not stored in the save record, because it is the record's key.</summary>
    public int level { get; set; }

    public int easyGemDropped;
    public int mediumGemDropped;
    public int hardGemDropped;
    public bool easyCompleted;
    public bool mediumCompleted;
    public bool hardCompleted;

    public bool IsCompleted(DifficultType difficult) =>
        difficult.ChooseFrom([easyCompleted, mediumCompleted, hardCompleted], UnknownDifficult);

    public void SetCompleted(DifficultType difficult, bool completed)
    {
        switch (difficult)
        {
            case DifficultType.Easy: easyCompleted = completed; break;
            case DifficultType.Medium: mediumCompleted = completed; break;
            case DifficultType.Hard: hardCompleted = completed; break;
            default: Log.Error(UnknownDifficult + difficult); break;
        }
    }

    public int GetGemDropped(DifficultType difficult) =>
        difficult.ChooseFrom([easyGemDropped, mediumGemDropped, hardGemDropped], UnknownDifficult);

    public void PlusGemDropped(DifficultType difficult, int gems)
    {
        switch (difficult)
        {
            case DifficultType.Easy: easyGemDropped += gems; break;
            case DifficultType.Medium: mediumGemDropped += gems; break;
            case DifficultType.Hard: hardGemDropped += gems; break;
            default: Log.Error(UnknownDifficult + difficult); break;
        }
    }

    public int CountCompleted() => (easyCompleted ? 1 : 0) + (mediumCompleted ? 1 : 0) + (hardCompleted ? 1 : 0);
}
