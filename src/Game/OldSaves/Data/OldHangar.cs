namespace Vantoria.OldSaves;

/// <summary>The ships or drones in the legacy save, with methods to unlock and upgrade them.</summary>
internal sealed class OldHangar<T>(OldRows<T> rows, string kind, Predicate<string> isKnown, Subject<string> onUnlock, Subject<string> onUpgrade)
    where T : class
{
    public delegate ref int LevelOf(T record);

    public bool Unlock(string id)
    {
        if (rows.Find(id) is not null)
        {
            Log.Info($"Đã unlock {kind.ToLowerInvariant()} này rồi: {id}");
            return false;
        }
        if (!isKnown(id))
        {
            Log.Error($"{kind} này không có trong csdl: {id}");
            return false;
        }
        // The id can stay empty here, because it is set from the row's key whenever the record is read.
        if (!rows.Insert(id, rows.Create(""))) return false;
        onUnlock.Emit(id);
        return true;
    }

    /// <param name="valueName">Name of the upgraded value in log messages.</param>
    public bool Upgrade(string id, LevelOf levelOf, int max, string valueName = "power")
    {
        if (rows.Find(id) is not { } row)
        {
            Log.Error($"{kind} đã unlock đâu mà upgrade!");
            return false;
        }
        var record = rows.Read(row);
        ref var level = ref levelOf(record);
        if (level >= max)
        {
            Log.Error($"{kind} {valueName} max level rồi thì upgrade gì nữa???");
            return false;
        }
        level++;
        if (!rows.Write(row, record)) return false;
        onUpgrade.Emit(id);
        return true;
    }
}
