using System.Text.Json;

namespace GameDataTable;

/// <summary>Loads the three files of a wave. All list the enemies in the same order.</summary>
public static class EnemyBattleFiles
{
    public const string moveDataFolder = "BattleData/MoveData";
    public const string statDataFolder = "BattleData/StatData";
    public const string combatDataFolder = "BattleData/CombatData";

    /// <summary>Returns the enemies' data. Empty if the movement and stats files list different numbers of enemies.</summary>
    public static List<EnemyBattleData> Load(string moveData, string statData, string combatData)
    {
        var moves =
            Read($"{moveDataFolder}/{moveData}", "MoveData", "Cannot load move data at path: ", EnemyMoveDataParser.CreateListMoveDataFromJson);
        var stats =
            Read($"{statDataFolder}/{statData}", "StatData", "Cannot load stat data at path: ", EnemyStatDataParser.CreateListStatDataFromJson);
        var combats = Read($"{combatDataFolder}/{combatData}", "CombatData", null, EnemyCombatDataParser.CreateListCombatDataFromJson);
        if (moves.Count == stats.Count)
            return [.. moves.Select((move, i) =>
                new EnemyBattleData { moveData = move, statData = stats[i], combatData = combats.ElementAtOrDefault(i) })];
        Log.Error("Enemy Battle Data Error: MoveData và StatData không có số lượng bằng nhau!");
        return [];
    }

    private static List<T> Read<T>(string path, string dataName, string? missingMessage, Func<string, List<T>> parse)
    {
        var text = Resources.Load<string>(path);
        try
        {
            if (text?.Length > 0) return parse(text);
        }
        catch (Exception error) when (error is JsonException or InvalidOperationException or FormatException)
        {
            throw new InvalidDataException($"Cannot read the list of enemies \"{path}\": {error.Explain()}");
        }
        if (text is not null) Log.Error($"{dataName} empty at path: {path}");
        else if (missingMessage is not null) Log.Error(missingMessage + path);
        // Combat data is optional, because some waves consist only of enemies that never fire.
        else Log.Info("Level này không có combat data: " + path);
        return [];
    }
}
