using Nimbrel.SaveGameSystem;

namespace Vantoria.Player;

/// <summary>The campaign levels that the player has won. A level earns one star for each difficulty on which it was won.</summary>
public static class CampaignLevelDI
{
    public const string campaignLevelNodeKey = "campaign_level";
    public const string maxLevelCompleted_key = "max_level_completed";
    public const string listLevelDataNodeKey = "list_level_data";

    private const int EnergyOfEarlyLevel = 5;
    private const int EnergyOfLateLevel = 10;
    private const int LastEarlyLevel = 40;

    /// <summary>Highest level won on any difficulty.</summary>
    public static int MaxLevelCompleted
    {
        // The save may come from a later version with more levels.
        get => Math.Clamp(Node[maxLevelCompleted_key].IntValue, 0, CampaignLevelTable.Rows.Count);
        set => Node[maxLevelCompleted_key].IntValue = value;
    }

    public static int MaxLevelCanPlay => MaxLevelCompleted + 1;

    private static SGNode Node => SaveGame.Default[campaignLevelNodeKey];
    private static SGNode Levels => Node[listLevelDataNodeKey];

    public static int GetEnergyOfLevel(int level) => level <= LastEarlyLevel ? EnergyOfEarlyLevel : EnergyOfLateLevel;

    public static void SetLevelCompleted(int level, DifficultType difficult)
    {
        lock (SaveGame.Default)
        {
            if (CompletedFlag.KeyOf(difficult, "Chưa code DifficultType này: ") is { } key) Levels[level][key].BoolValue = true;
            if (MaxLevelCompleted < level) MaxLevelCompleted = level;
        }
    }

    public static bool GetLevelCompleted(int level, DifficultType difficult) =>
        CompletedFlag.KeyOf(difficult, "Chưa code DifficultType này: ") is { } key
        && Levels.TryGetChild(out var flag, level, key) && flag.BoolValue;

    public static int GetStarReachedOfLevel(int level) => Levels.TryGetChild(level, out var record) ? CompletedFlag.Count(record) : 0;

    public static int GetTotalStarReached() => Levels.Sum(CompletedFlag.Count);

    public static int GetTotalStarCanReach() => CompletedFlag.PerLevel * CampaignLevelTable.Rows.Count;

    public static int CountLevel3Star() => Levels.Count(record => CompletedFlag.Count(record) == CompletedFlag.PerLevel);
}

/// <summary>Save keys that mark a campaign or boss level as won on a difficulty.</summary>
internal static class CompletedFlag
{
    private static readonly string[] Keys = ["easy_completed", "medium_completed", "hard_completed"];

    public static int PerLevel => Keys.Length;

    /// <summary>Returns the save key of a difficulty. If the difficulty is invalid, logs the message and returns null.</summary>
    public static string? KeyOf(DifficultType difficult, string errorMessage) => difficult.ChooseFrom<string>(Keys, errorMessage);

    public static int Count(SGNode record) => Keys.Count(key => IsSet(record, key));

    public static bool IsSet(SGNode record, string key) => record.TryGetChild(key, out var flag) && flag.BoolValue;
}
