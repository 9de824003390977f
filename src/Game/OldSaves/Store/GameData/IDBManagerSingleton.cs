using Nimbrel.SaveGameSystem.Security;

namespace Nimbrel.DBManagerSystem;

/// <summary>Base class for a database that ships with the game.</summary>
/// <typeparam name="TManager">The derived class.</typeparam>
public abstract class IDBManagerSingleton<TManager, TSetting>
    where TManager : IDBManagerSingleton<TManager, TSetting>, new()
    where TSetting : IDBSetting<TSetting>
{
    private static readonly LazyDatabase database = new("GameData", Prepare);

    static IDBManagerSingleton() => Statics.OnReset(database.Reset);

    /// <inheritdoc cref="LazyDatabase.DBManager"/>
    public static DBManager DBManager => database.DBManager;

    /// <summary>String from which the password of the database is generated.</summary>
    protected abstract string keyPassword { get; }

    public static void Install() => database.Install();

    /// <inheritdoc cref="LazyDatabase.InstallAsync"/>
    public static WaitToken<DBManager> InstallAsync() => database.InstallAsync();

    public static void CloseConnection() => database.CloseConnection();

    private string GetPassword(TSetting setting) => setting.devMode
        ? setting.devModePassword
        : SqliteConnection.CreateRawKey(string.Format(SaveSettings.Current.gameDataPassword, keyPassword));

    private static Func<DBManager> Prepare()
    {
        var setting = IDBSetting<TSetting>.Instance
            ?? throw new FileNotFoundException($"There is no {typeof(TSetting).Name} under {IDBSetting<TSetting>.folderSettingPath}.");
        var keySetup = SqliteConnection.CreateRawKey(setting.passwordToSetup);
        var key = new TManager().GetPassword(setting);
        var path = DBManager.GetAbsoluteFilePath(setting.fileDbPath);
        return () =>
        {
            if (setting.setupDbEveryTimeOpenGame)
            {
                DBManager.SetupDB(setting.fileDbSetupPath, path, keySetup, key);
                // InstallAsync reports only through its token.
                if (MainThread.IsCurrent) Log.Info("Setup Database");
            }
            return DBManager.CreateForce(setting.fileDbSetupPath, path, keySetup, key);
        };
    }
}

/// <summary>Paths and passwords of a database. The settings file is named after the derived class.</summary>
public abstract class IDBSetting<TSetting> where TSetting : IDBSetting<TSetting>
{
    public const string folderSettingPath = "Nimbrel/Database";

    private static TSetting? instance;

    /// <summary>True to install a fresh copy of the shipped database whenever the game starts.</summary>
    public bool setupDbEveryTimeOpenGame = true;

    /// <summary>Path of the installed database, relative to the data folder.</summary>
    public string fileDbPath = "Database/...dbName.db";

    /// <summary>Resource path of the shipped database, which is copied to <see cref="fileDbPath"/>.</summary>
    public string fileDbSetupPath = "Nimbrel/Database/...dbName.db";

    public string passwordToSetup = "";

    /// <summary>True to use <see cref="devModePassword"/>, so that developers can open the database with other tools.</summary>
    public bool devMode;

    public string devModePassword = "";

    static IDBSetting() => Statics.OnReset(() => instance = null);

    public string folderDbSetupPath => Path.GetDirectoryName(fileDbSetupPath) ?? "";

    /// <summary>The loaded settings. Logs an error and returns null if there is no settings file.</summary>
    public static TSetting? Instance => instance ??= Find();

    private static TSetting? Find()
    {
        var name = typeof(TSetting).Name;
        var paths = Resources.List(folderSettingPath).Where(path => Path.GetFileName(path).StartsWith(name, StringComparison.Ordinal)).ToList();
        if (paths.Count == 0)
        {
            Log.Error("Cannot find this DBSetting: " + name);
            return null;
        }
        if (paths.Count > 1) Log.Info("Có nhiều hơn 1 setting, vui lòng xóa 1 cái để tránh sử dụng nhầm setting");
        return Resources.Load<TSetting>(paths[0]);
    }
}
