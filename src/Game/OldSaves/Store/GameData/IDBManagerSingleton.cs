using Nimbrel.SaveGameSystem.Security;

namespace Nimbrel.DBManagerSystem;

/// <summary>The one open handle of a database that comes with the game, by the rules of its settings.</summary>
/// <typeparam name="TManager">The database's own class.</typeparam>
public abstract class IDBManagerSingleton<TManager, TSetting>
    where TManager : IDBManagerSingleton<TManager, TSetting>, new()
    where TSetting : IDBSetting<TSetting>
{
    private static readonly LazyDatabase database = new("GameData", Prepare);

    static IDBManagerSingleton() => Statics.OnReset(database.Reset);

    /// <inheritdoc cref="LazyDatabase.DBManager"/>
    public static DBManager DBManager => database.DBManager;

    /// <summary>The word from which the database's password is made.</summary>
    protected abstract string keyPassword { get; }

    public static void Install() => database.Install();

    /// <inheritdoc cref="LazyDatabase.InstallAsync"/>
    public static WaitToken<DBManager> InstallAsync() => database.InstallAsync();

    public static void CloseConnection() => database.CloseConnection();

    private string GetPassword(TSetting setting) =>
        setting.devMode ? setting.devModePassword : string.Format(SaveSettings.Current.gameDataPassword, keyPassword);

    private static Func<DBManager> Prepare()
    {
        var setting = IDBSetting<TSetting>.Instance
            ?? throw new FileNotFoundException($"There is no {typeof(TSetting).Name} under {IDBSetting<TSetting>.folderSettingPath}.");
        var (keySetup, key) = (SqliteConnection.KeyOf(setting.passwordToSetup), SqliteConnection.KeyOf(new TManager().GetPassword(setting)));
        var path = DBManager.GetAbsoluteFilePath(setting.fileDbPath);
        return () =>
        {
            if (setting.setupDbEveryTimeOpenGame)
            {
                DBManager.SetupDB(setting.fileDbSetupPath, path, keySetup, key);
                Log.Info("Setup Database");
            }
            return DBManager.CreateForce(setting.fileDbSetupPath, path, keySetup, key);
        };
    }
}

/// <summary>Where a database lies, and where its template. Its file is named after its class.</summary>
public abstract class IDBSetting<TSetting> where TSetting : IDBSetting<TSetting>
{
    public const string folderSettingPath = "Nimbrel/Database";

    private static TSetting? instance;

    /// <summary>The first opening in a run puts the template in the place of the file.</summary>
    public bool setupDbEveryTimeOpenGame = true;

    /// <summary>Below the data folder.</summary>
    public string fileDbPath = "Database/...dbName.db";

    /// <summary>Among the resources.</summary>
    public string fileDbSetupPath = "Nimbrel/Database/...dbName.db";

    public string passwordToSetup = "";

    /// <summary>For whoever looks into the file with other tools: it has <see cref="devModePassword"/>.</summary>
    public bool devMode;

    public string devModePassword = "";

    static IDBSetting() => Statics.OnReset(() => instance = null);

    public string folderDbSetupPath => Path.GetDirectoryName(fileDbSetupPath) ?? "";

    /// <summary>None, and a line in the log, when there is none.</summary>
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
