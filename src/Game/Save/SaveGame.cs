using Nimbrel.SaveGameSystem.StorageServices;
using Nimbrel.UserEventHistorySystem;

namespace Nimbrel.SaveGameSystem;

/// <summary>The save trees that are open: the player's own, which nearly everything reads, and the one shared by all players.</summary>
public static class SaveGame
{
    private static readonly Dictionary<string, Database> dictDatabase = [];
    private static Database? defaultDatabase;
    private static Database? sharedDatabase;

    // Trees whose changes the disk refuses. It is the lock of itself, since their writers run in the background.
    private static readonly HashSet<Database> failing = [];

    static SaveGame() => Statics.OnReset(CloseAll);

    /// <summary>
    /// True when changes cannot be written, as on a full disk, and false once all of them are. The game tries again by itself;
    /// what was not written is lost when the player quits.
    /// </summary>
    public static readonly Subject<bool> onWritingFails = new();

    /// <summary>For who comes too late to hear of it.</summary>
    public static bool IsWritingFailing
    {
        get
        {
            lock (failing) return failing.Count > 0;
        }
    }

    /// <summary>Whether in this run something of a save was found damaged or missing, so that it has started from its defaults.</summary>
    public static bool IsPartLost { get; private set; }

    public static string DefaultDatabaseId => "0";
    public static string SharedDatabaseId => "shared";

    /// <summary>The player's tree; opened when it is not yet.</summary>
    public static Database Default => defaultDatabase ?? Login();

    /// <summary>For those who must not be the first to open the player's tree.</summary>
    public static bool IsDefaultLoggedIn => defaultDatabase is not null;

    /// <summary>Open from its first use to the end of the program, whoever is logged in.</summary>
    public static Database Shared => sharedDatabase ??= OpenDatabase(SharedDatabaseId);

    public static Database Login() => defaultDatabase = Login(DefaultDatabaseId);

    /// <summary>Opens a tree, or answers the one that is open. This alone ignores the case of an id.</summary>
    public static Database Login(string databaseId)
    {
        databaseId = databaseId.ToLowerInvariant();
        if (databaseId == SharedDatabaseId) throw new ArgumentException($"\"{databaseId}\" is always open: use SaveGame.Shared");
        if (dictDatabase.TryGetValue(databaseId, out var known))
        {
            if (!known.IsDatabaseClosed)
            {
                Log.Info("<color=green>Đã login trước đó rồi</color>");
                return known;
            }
            Forget(known);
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

    /// <summary>Asks a tree anew whether it can be written. Not to be called with a lock that a writer needs.</summary>
    internal static void CheckWriting(Database database)
    {
        lock (failing)
        {
            var wasFailing = failing.Count > 0;
            if (!database.IsDatabaseClosed && database.StorageService.IsWritingFailing()) failing.Add(database);
            else failing.Remove(database);
            if (wasFailing != failing.Count > 0) onWritingFails.Emit(!wasFailing);
        }
    }

    internal static void MarkPartLost() => IsPartLost = true;

    private static Database OpenDatabase(string databaseId)
    {
        if (databaseId.AsSpan().ContainsAny('/', '\\')) throw new ArgumentException($"\"{databaseId}\" cannot name the folder of a save");
        var database = new Database(databaseId, StorageServiceProvider.Generate());
        database.OpenDatabase();
        try
        {
            // Before anybody plays: in the middle of the game nobody could stop for a file that cannot be read.
            database.InitializeBelow(except: UEHistory.IsOtherDay);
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

    /// <summary>For the end of the program: what was changed after the last save of a quitting game is on the disk when it returns.</summary>
    public static void CloseAll()
    {
        foreach (var database in dictDatabase.Values) database.CloseDatabase();
        sharedDatabase?.CloseDatabase();
        dictDatabase.Clear();
        defaultDatabase = sharedDatabase = null;
        IsPartLost = false;
    }
}
