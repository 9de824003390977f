using Nimbrel.SaveGameSystem.StorageServices;
using Nimbrel.UserEventHistorySystem;

namespace Nimbrel.SaveGameSystem;

/// <summary>Opens and closes the saves: one per player, and one that all players on this device share.</summary>
public static class SaveGame
{
    private static readonly Dictionary<string, Database> dictDatabase = [];
    private static Database? defaultDatabase;
    private static Database? sharedDatabase;

    // Databases whose changes cannot be written. Lock this set for every access.
    private static readonly HashSet<Database> failing = [];

    static SaveGame() => Statics.OnReset(CloseAll);

    /// <summary>Emits true when changes cannot be written, and false once all of them are written.</summary>
    public static readonly Subject<bool> onWritingFailingChanged = new();

    /// <summary>True while a save cannot be written, for example because the disk is full.</summary>
    public static bool IsWritingFailing
    {
        get
        {
            lock (failing) return failing.Count > 0;
        }
    }

    /// <summary>True if corrupt or missing parts of a save were replaced by defaults during this run.</summary>
    public static bool HasLostData { get; private set; }

    /// <summary>True if nothing of the player's save could be read, so that the player starts again.</summary>
    public static bool HasLostEverything => HasLostData && defaultDatabase is { HasLoadedNode: false };

    public static string DefaultDatabaseId => "0";
    public static string SharedDatabaseId => "shared";

    /// <summary>The player's save. Opened on first use.</summary>
    public static Database Default => defaultDatabase ?? Login();

    /// <summary>True if the player's save is open. Does not open it, unlike <see cref="Default"/>.</summary>
    public static bool IsDefaultLoggedIn => defaultDatabase is not null;

    /// <summary>The save that all players share. Open from its first use until the game exits.</summary>
    public static Database Shared => sharedDatabase ??= OpenDatabase(SharedDatabaseId);

    public static Database Login() => defaultDatabase = Login(DefaultDatabaseId);

    /// <summary>Opens the save with the given id, or returns it if it is already open.</summary>
    public static Database Login(string databaseId)
    {
        // All other methods expect the id in lower case.
        databaseId = databaseId.ToLowerInvariant();
        if (databaseId == SharedDatabaseId) throw new ArgumentException($"\"{databaseId}\" is always open: use SaveGame.Shared");
        if (dictDatabase.TryGetValue(databaseId, out var existing))
        {
            if (!existing.IsDatabaseClosed)
            {
                Log.Info("<color=green>Đã login trước đó rồi</color>");
                return existing;
            }
            Forget(existing);
        }
        var opened = OpenDatabase(databaseId);
        dictDatabase.Add(databaseId, opened);
        Log.Info($"<color=green>Login thành công: {databaseId}</color>");
        return opened;
    }

    public static void Logout() => Logout(DefaultDatabaseId);

    public static void Logout(string databaseId)
    {
        if (!dictDatabase.TryGetValue(databaseId, out var database))
        {
            Log.Info("Database chưa login nên không cần logout: " + databaseId);
            return;
        }
        database.CloseDatabase();
        Forget(database);
        Log.Info($"<color=green>Logout thành công: {databaseId}</color>");
    }

    public static bool IsLoggedIn(string databaseId) => dictDatabase.ContainsKey(databaseId);

    public static Database? GetDatabaseLoggedIn(string databaseId) => dictDatabase.GetValueOrDefault(databaseId);

    public static void SetDefaultDatabase(string databaseId)
    {
        if (dictDatabase.TryGetValue(databaseId, out var database)) defaultDatabase = database;
        else Log.Error("Chưa login database với id này nên không thể set làm default: " + databaseId);
    }

    /// <summary>Updates <see cref="IsWritingFailing"/>. Call this outside the database's locks, because a listener may change the save.</summary>
    internal static void UpdateWritingFailing(Database database)
    {
        lock (failing)
        {
            var wasFailing = failing.Count > 0;
            if (!database.IsDatabaseClosed && database.StorageService.IsWritingFailing()) failing.Add(database);
            else failing.Remove(database);
            if (wasFailing != failing.Count > 0) onWritingFailingChanged.Emit(!wasFailing);
        }
    }

    internal static void MarkDataLost() => HasLostData = true;

    private static Database OpenDatabase(string databaseId)
    {
        if (databaseId.AsSpan().ContainsAny('/', '\\')) throw new ArgumentException($"The save id \"{databaseId}\" must not contain slashes");
        var database = new Database(databaseId, StorageServiceProvider.Generate());
        database.OpenDatabase();
        try
        {
            // Load nearly all records now, because an unreadable file could not be handled during a battle.
            database.InitializeDescendants(except: UEHistory.IsOtherDay);
            return database;
        }
        catch
        {
            database.CloseDatabase();
            throw;
        }
    }

    private static void Forget(Database database)
    {
        dictDatabase.Remove(database.DatabaseId);
        if (defaultDatabase == database) defaultDatabase = null;
    }

    /// <summary>Closes all saves when the game exits. Returns once all changes have been written to disk.</summary>
    public static void CloseAll()
    {
        foreach (var database in dictDatabase.Values) database.CloseDatabase();
        sharedDatabase?.CloseDatabase();
        dictDatabase.Clear();
        defaultDatabase = sharedDatabase = null;
        HasLostData = false;
    }
}
