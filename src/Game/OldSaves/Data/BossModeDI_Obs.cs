using Nimbrel.SaveGameObsSystem;

namespace Vantoria.OldSaves;

/// <summary>Legacy record of a boss mode level. The current save uses the same fields.</summary>
public sealed class BossModeUrData : BossModeLevelSgData;

/// <summary>Reads and writes the boss mode progress in the legacy save.</summary>
public static class BossModeDI_Obs
{
    public const string urCategory = "boss_mode";

    private static readonly OldRows<BossModeUrData> Levels = new(
        urCategory, CreateDefaultBossModeUrData, (data, id) => data.level = OldId.ToNumber(id));

    public static BossModeUrData CreateDefaultBossModeUrData() => new();

    public static BossModeUrData GetUrDataFromRowUR(RowUR rowUR) => Levels.Read(rowUR);

    public static RowUR? GetRowURForce(int level) => Levels.FindOrInsert(OldId.ToId(level));

    public static BossModeUrData GetBossModeUrData(int level) => Levels.GetOrNew(OldId.ToId(level));

    public static bool IsDifficultCompleted(int level, DifficultType difficult) => Levels.Get(OldId.ToId(level))?.IsCompleted(difficult) ?? false;

    public static void SetLevelCompleted(int level, DifficultType difficult) =>
        OldWins.Set(Levels, level, data => data.SetCompleted(difficult, true), data => data.CountCompleted());

    public static void PlusGemDropped(int level, DifficultType difficultType, int gem) =>
        Levels.Change(OldId.ToId(level), data => data.PlusGemDropped(difficultType, gem));

    public static int CountLevelCompleted(DifficultType difficult) => Levels.All.Count(row => Levels.Read(row).IsCompleted(difficult));

    /// <summary>Returns the next level to win on the easiest unfinished difficulty.</summary>
    public static int GetMinLevelNotComplete()
    {
        var levels = BossModeTable.Rows.Count;
        foreach (var difficult in Enum.GetValues<DifficultType>())
            // Levels are won in order, so the number of wins gives the next level.
            if (CountLevelCompleted(difficult) is var completed && completed < levels) return completed + 1;
        return levels;
    }
}
