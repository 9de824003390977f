using Nimbrel.SaveGameSystem.StorageServices;

namespace Nimbrel.SaveGameSystem;

/// <summary>The save trees that are open: the player's own, which nearly everything reads, and the one shared by all players.</summary>
public static class SaveGame
{
    private static readonly Dictionary<string, Database> dictDatabase = [];
    private static Database? defaultDatabase;
    private static Database? sharedDatabase;

    static SaveGame() => Statics.OnReset(CloseAll);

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

    private static Database OpenDatabase(string databaseId)
    {
        if (databaseId.AsSpan().ContainsAny('/', '\\')) throw new ArgumentException($"\"{databaseId}\" cannot name the folder of a save");
        var database = new Database(databaseId, StorageServiceProvider.Generate());
        database.OpenDatabase();
        return database;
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
    }
}
