using Nimbrel.SaveGameSystem;

namespace Vantoria.Player;

/// <summary>Stores the battle in progress, so that the next start can detect an interrupted battle.</summary>
public static class InBattleDI
{
    public const string inBattle_key = "inBattle";
    public const string isInBattle_key = "isInBattle";
    public const string gameMode_key = "gameMode";
    public const string level_key = "level";
    public const string difficult_key = "difficult";

    public static bool IsInBattle { get => Node[isInBattle_key].BoolValue; set => Node[isInBattle_key].BoolValue = value; }
    public static GameModeType GameMode { get => (GameModeType)Node[gameMode_key].IntValue; set => Node[gameMode_key].IntValue = (int)value; }

    /// <summary>Number of the campaign level, boss level or endless stage.</summary>
    public static int Level { get => Node[level_key].GetInt(1); set => Node[level_key].IntValue = value; }

    /// <summary>Difficulty of the battle. Endless battles do not set it, so it keeps its previous value.</summary>
    public static DifficultType Difficult { get => (DifficultType)Node[difficult_key].IntValue; set => Node[difficult_key].IntValue = (int)value; }

    private static SGNode Node => SaveGame.Default[inBattle_key];

    public static void SaveForCampaign(int level, DifficultType difficult) => Save(GameModeType.Campaign, level, difficult);

    public static void SaveForBoss(int level, DifficultType difficult) => Save(GameModeType.BossBattle, level, difficult);

    public static void SaveForEndless(int stage) => Save(GameModeType.Endless, stage, Difficult);

    public static void Clear() => IsInBattle = false;

    private static void Save(GameModeType mode, int level, DifficultType difficult)
    {
        lock (SaveGame.Default) (IsInBattle, GameMode, Level, Difficult) = (true, mode, level, difficult);
    }
}
