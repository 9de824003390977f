using Nimbrel.SaveGameSystem;

namespace Vantoria.Player;

public enum HangarChange { UnlockShip, ShipPowerLevel, ShipMaxBulletLevel, ShipEvolution, UnlockDrone, DronePowerLevel }

/// <summary>An unlock or upgrade in the hangar.</summary>
/// <param name="level">The new level. 0 for an unlock.</param>
public readonly record struct HangarReport(HangarChange change, string id, int level = 0);

/// <summary>Save records of ships or drones, with their levels.</summary>
/// <param name="recordName">Name in the log, such as "Ship".</param>
/// <param name="firstLevels">Levels of a newly unlocked ship or drone.</param>
internal sealed class HangarRecords(
    string key, string listKey, string recordName, Func<string, bool> isKnown, params (string Key, int Value)[] firstLevels)
{
    public const string unlocked_key = "unlocked";
    public const string power_level_key = "power_level";

    private static readonly Dictionary<HangarChange, string> MaximumReachedMessages = new()
    {
        [HangarChange.ShipPowerLevel] = "Ship power max level rồi thì upgrade gì nữa???",
        [HangarChange.ShipMaxBulletLevel] = "Ship bullet max level rồi thì upgrade gì nữa???",
        [HangarChange.ShipEvolution] = "Ship evolve max rồi thì evolve gì nữa???",
        [HangarChange.DronePowerLevel] = "Drone power max level rồi thì upgrade gì nữa???",
    };

    private SGNode List => SaveGame.Default[key][listKey];

    public SGNode? Find(string id) => List.TryGetChild(id, out var record) ? record : null;

    public bool IsUnlocked(string id) => IsUnlocked(Find(id));

    /// <summary>Returns the unlocked ids. Skips ids from a later version of the game.</summary>
    public List<string> ListUnlocked() => [.. List.Where(IsUnlocked).Select(record => record.Key).Where(isKnown)];

    /// <summary>Returns the level stored under the key. 0 if the ship or drone has no record.</summary>
    public int GetLevel(string id, string levelKey)
    {
        if (Find(id) is not { } record) return 0;
        var first = IsUnlocked(record) ? Array.Find(firstLevels, level => level.Key == levelKey).Value : 0;
        return record.TryGetChild(levelKey, out var level) ? Math.Max(level.GetInt(first), first) : first;
    }

    /// <param name="stream">Emits the id before the change is reported.</param>
    public bool Unlock(string id, HangarChange change, Subject<string> stream)
    {
        lock (SaveGame.Default)
        {
            var record = List[id];
            if (IsUnlocked(record))
            {
                Log.Info($"Đã unlock {recordName.ToLowerInvariant()} này rồi: {id}");
                return false;
            }
            if (!isKnown(id))
            {
                Log.Error($"{recordName} này không có trong csdl: {id}");
                return false;
            }
            record[unlocked_key].BoolValue = true;
            foreach (var (levelKey, value) in firstLevels) record[levelKey].IntValue = value;
        }
        stream.Emit(id);
        GlobalStream.Hangar.onReport.Emit(new(change, id));
        return true;
    }

    /// <param name="stream">Emits the id before the change is reported.</param>
    public bool Upgrade(string id, string levelKey, int max, HangarChange change, Subject<string> stream)
    {
        int level;
        lock (SaveGame.Default)
        {
            if (!IsUnlocked(id))
            {
                Log.Info($"{recordName} đã unlock đâu mà {(change == HangarChange.ShipEvolution ? "evolve" : "upgrade")}!");
                return false;
            }
            level = GetLevel(id, levelKey);
            if (level >= max)
            {
                Log.Info(MaximumReachedMessages[change]);
                return false;
            }
            List[id][levelKey].IntValue = ++level;
        }
        stream.Emit(id);
        GlobalStream.Hangar.onReport.Emit(new(change, id, level));
        return true;
    }

    private static bool IsUnlocked(SGNode? record) => record is not null && record.TryGetChild(unlocked_key, out var unlocked) && unlocked.BoolValue;
}
