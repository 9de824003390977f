using Nimbrel.SaveGameSystem;

namespace Vantoria.Player;

public enum HangarChange { UnlockShip, ShipPowerLevel, ShipMaxBulletLevel, ShipEvolution, UnlockDrone, DronePowerLevel }

/// <summary>Something new or better in the hangar, for those who keep records of it.</summary>
/// <param name="level">The new one; 0 for an unlock.</param>
public readonly record struct HangarReport(HangarChange change, string id, int level = 0);

/// <summary>What ships and drones have in common: who is unlocked, and levels that only rise.</summary>
/// <param name="kind">How the log calls them.</param>
internal sealed class HangarRecords(string key, string listKey, string kind, Func<string, bool> isKnown)
{
    public const string unlocked_key = "unlocked";
    public const string power_level_key = "power_level";

    public static readonly Subject<HangarReport> onReport = new();

    private SGNode List => SaveGame.Default[key][listKey];

    public SGNode? Find(string id) => List.TryGetChild(id, out var record) ? record : null;

    public bool IsUnlocked(string id) => IsUnlocked(Find(id));

    public List<string> ListUnlocked() => [.. List.Where(IsUnlocked).Select(record => record.Key)];

    /// <summary>0 without a record.</summary>
    public int GetLevel(string id, string levelKey) => GetLevel(Find(id), levelKey);

    /// <summary>A level that an unlocked one was saved without, since it came to the game later, counts as 1.</summary>
    public static int GetLevel(SGNode? record, string levelKey) =>
        record is null ? 0 : record.TryGetChild(levelKey, out var level) ? level.GetInt(FirstLevel(record)) : FirstLevel(record);

    public bool Unlock(string id, HangarChange change, params ReadOnlySpan<(string Key, int Value)> levels)
    {
        lock (SaveGame.Default)
        {
            var record = List[id];
            if (IsUnlocked(record))
            {
                Log.Info($"Đã unlock {kind.ToLowerInvariant()} này rồi: {id}");
                return false;
            }
            if (!isKnown(id))
            {
                Log.Error($"{kind} này không có trong csdl: {id}");
                return false;
            }
            record[unlocked_key].BoolValue = true;
            foreach (var (levelKey, value) in levels) record[levelKey].IntValue = value;
        }
        onReport.Emit(new(change, id));
        return true;
    }

    /// <param name="upgrade">What is tried, for the log.</param>
    /// <param name="atMaximum">What the log says when there is no further level.</param>
    public bool Upgrade(string id, string levelKey, int max, HangarChange change, string upgrade, string atMaximum)
    {
        int level;
        lock (SaveGame.Default)
        {
            if (!IsUnlocked(id))
            {
                Log.Info($"{kind} đã unlock đâu mà {upgrade}!");
                return false;
            }
            level = GetLevel(id, levelKey) + 1;
            if (level > max)
            {
                Log.Info(atMaximum);
                return false;
            }
            List[id][levelKey].IntValue = level;
        }
        onReport.Emit(new(change, id, level));
        return true;
    }

    private static int FirstLevel(SGNode record) => IsUnlocked(record) ? 1 : 0;

    private static bool IsUnlocked(SGNode? record) => record is not null && record.TryGetChild(unlocked_key, out var unlocked) && unlocked.BoolValue;
}
