using Nimbrel.DBManagerSystem;

namespace Nimbrel.LocalizationSystem;

/// <summary>Database of the localized texts. A new copy is installed each time the game starts.</summary>
public static class LocalizationProviderSqliteDB
{
    public static readonly string fileDbSetupPath = "Nimbrel/LocalizationSystem/LocalizationProviderSqliteDB";
    public static readonly string fileDbPath = "Database/Localization.db";

    private static readonly LazyDatabase database = new(nameof(LocalizationProviderSqliteDB), () =>
    {
        var setting = LocalizationSetting.Instance!;
        return () => InstallAndOpen(setting);
    });

    static LocalizationProviderSqliteDB() => Statics.OnReset(database.Reset);

    /// <inheritdoc cref="LazyDatabase.DBManager"/>
    public static DBManager DBManager => database.DBManager;

    public static void Install() => database.Install();

    /// <inheritdoc cref="LazyDatabase.InstallAsync"/>
    public static WaitToken<DBManager> InstallAsync() => database.InstallAsync();

    public static void CloseConnection() => database.CloseConnection();

    /// <summary>Installs and opens the database. If installing fails, uses the previously installed file, or else the shipped one.</summary>
    private static DBManager InstallAndOpen(LocalizationSetting setting)
    {
        var path = DBManager.GetAbsoluteFilePath(fileDbPath);
        var (keySetup, key) = (SqliteConnection.CreateRawKey(setting.passwordFileSetup), SqliteConnection.CreateRawKey(setting.passwordAfterSetup));
        try
        {
            DBManager.SetupDB(fileDbSetupPath, path, keySetup, key);
            Log.Info("Setup Localization DB");
        }
        catch (Exception error)
        {
            Log.Error($"Cannot install the text database, so the last installed one is used: {error.Message}");
        }
        try
        {
            return DBManager.CreateForce(fileDbSetupPath, path, keySetup, key);
        }
        catch (Exception) when (Resources.FileOf(fileDbSetupPath, ".db") is { } shipped)
        {
            var manager = new DBManager(fileDbSetupPath, shipped);
            manager.OpenConnection(keySetup);
            return manager;
        }
    }
}
