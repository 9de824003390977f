using Nimbrel.DBManagerSystem;
using Nimbrel.SaveGameObsSystem;

namespace Game.Tests.OldSaves.Store;

/// <summary>Base class for tests of the legacy save, with methods to restart the game.</summary>
public abstract class OlderStore : IDisposable
{
    // A raw key, because deriving the key from a real password would take a tenth of a second at each start.
    protected static readonly string Password = SqliteConnection.CreateRawKey("player");

    private static byte[]? emptyDatabase;
    private readonly string folder = Directory.CreateTempSubdirectory("vantoria-older-").FullName;
    private Host? host;

    protected OlderStore() => Restart();

    protected Host Host => host!;
    protected static UserData UD => SaveGameObs.UD!;
    protected static UserResource UR => SaveGameObs.UR!;
    protected static UserEvent UE => SaveGameObs.UE!;

    public void Dispose()
    {
        host!.Dispose();
        Directory.Delete(folder, recursive: true);
        GC.SuppressFinalize(this);
    }

    protected void Restart()
    {
        host?.Dispose();
        host = new Host(dataFolder: folder).StartGame();
    }

    protected static string FileOf(string userId) => Path.Combine(App.DataFolder, "UserData", userId + ".db");

    /// <summary>Logs in as "guest", whose database is empty at first.</summary>
    protected static void Login()
    {
        if (!File.Exists(FileOf("guest")))
        {
            emptyDatabase ??= CreateEmptyDatabase();
            Directory.CreateDirectory(Path.GetDirectoryName(FileOf("guest"))!);
            File.WriteAllBytes(FileOf("guest"), emptyDatabase);
        }
        Assert.True(SaveGameObs.Login("guest", Password, force: false));
    }

    protected static void Relogin()
    {
        SaveGameObs.Logout();
        Login();
    }

    /// <summary>Reads or changes the database file. Call this only while nobody is logged in.</summary>
    protected static T InFile<T>(Func<SqliteConnection, T> action)
    {
        using var database = new SqliteConnection(FileOf("guest"), Password);
        return action(database);
    }

    protected static List<string> Rows(string query) => InFile(database =>
    {
        var rows = new List<string>();
        using var statement = database.Prepare(query);
        while (statement.Next()) rows.Add(string.Join("|", Enumerable.Range(0, statement.Columns.Count).Select(i => statement[i])));
        return rows;
    });

    protected static void Run(string statement) => InFile(database =>
    {
        database.Run(statement);
        return 0;
    });

    private static byte[] CreateEmptyDatabase()
    {
        var path = FileOf("fresh");
        DBManager.SetupDB(SaveGameObs.m_fileSetupPath, path, SaveGameObs.m_passwordToSetupDB, Password);
        return File.ReadAllBytes(path);
    }
}
