namespace GameDataTable;

/// <summary>Every fourth campaign level ends with a boss. The asset builder compiles this file, too.</summary>
public static class BossLevels
{
    private const int LevelsPerBoss = 4;

    public static bool HasBoss(int level) => level % LevelsPerBoss == 0;

    /// <summary>Returns the id of the boss of a campaign level. Null for levels without a boss.</summary>
    public static string? GetBossId(int level) => HasBoss(level) ? $"boss_{level / LevelsPerBoss}" : null;

    /// <summary>Returns the campaign level of a boss, such as 8 for the second one.</summary>
    public static int GetLevel(int boss) => boss * LevelsPerBoss;
}
