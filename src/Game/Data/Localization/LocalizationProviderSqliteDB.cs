using Nimbrel.DBManagerSystem;

namespace Nimbrel.LocalizationSystem;

/// <summary>The text database. Each start of the game installs it anew from the resources; it opens once, or not at all.</summary>
public static class LocalizationProviderSqliteDB
{
    public static readonly string fileDbSetupPath = "Texts/Localization";
    public static readonly string fileDbPath = "Database/Localization.db";

    private static readonly OnceInstalled database = new(nameof(LocalizationProviderSqliteDB), () =>
    {
        var setting = LocalizationSetting.Instance!;
        return () => OpenAnew(setting);
    });

    static LocalizationProviderSqliteDB() => Statics.OnReset(database.Reset);

    /// <inheritdoc cref="OnceInstalled.DBManager"/>
    public static DBManager DBManager => database.DBManager;

    public static void Install() => database.Install();

    /// <inheritdoc cref="OnceInstalled.InstallAsync"/>
    public static WaitToken<DBManager> InstallAsync() => database.InstallAsync();

    public static void CloseConnection() => database.CloseConnection();

    /// <summary>
    /// When nothing can be installed, as on a full disk, the texts of the last start serve, or else the shipped ones where they lie.
    /// </summary>
    private static DBManager OpenAnew(LocalizationSetting setting)
    {
        var path = DBManager.GetAbsoluteFilePath(fileDbPath);
        var (keySetup, key) = (SqliteConnection.KeyOf(setting.passwordFileSetup), SqliteConnection.KeyOf(setting.passwordAfterSetup));
        try
        {
            DBManager.SetupDB(fileDbSetupPath, path, keySetup, key);
            Log.Info("Setup Localization DB");
        }
        catch (Exception error)
        {
            Log.Error($"The texts could not be installed anew: {error.Message}");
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
