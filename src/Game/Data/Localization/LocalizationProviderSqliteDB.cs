using Nimbrel.DBManagerSystem;

namespace Nimbrel.LocalizationSystem;

/// <summary>The text database. Each start of the game installs it anew from the resources; it opens once, or not at all.</summary>
public static class LocalizationProviderSqliteDB
{
    public static readonly string fileDbSetupPath = "Texts/Localization";
    public static readonly string fileDbPath = "Database/Localization.db";

    private static WaitToken<DBManager>? twInstallAsync;
    private static DBManager? m_dbManager;
    private static bool tried;

    static LocalizationProviderSqliteDB() => Statics.OnReset(() =>
    {
        // What still installs would open its file after the test.
        SpinWait.SpinUntil(() => !IsInstalling);
        if (m_dbManager is not null) CloseConnection();
        twInstallAsync = null;
        tried = false;
    });

    private static bool IsInstalling => twInstallAsync is { IsFinished: false };

    /// <summary>The open database; installs it when nobody has.</summary>
    public static DBManager DBManager
    {
        get
        {
            if (IsInstalling) throw new InvalidOperationException("Không thể truy cập DBManager vì đang install async");
            if (!tried) Install();
            return m_dbManager ?? throw new InvalidOperationException("Install LocalizationProviderSqliteDB thất bại rồi!");
        }
    }

    public static void Install()
    {
        if (IsInstalling) Log.Error("Đang install async rồi, cần đợi task này hoàn thành đã");
        else if (m_dbManager is not null) Log.Info("Đã install rồi");
        else if (tried) Log.Info("Lần install trước đã thất bại rồi, không cần install lại!");
        else
        {
            tried = true;
            m_dbManager = OpenAnew(LocalizationSetting.Instance!);
        }
    }

    /// <summary>Installs on another thread, since deriving the key takes its time. The same token until that is done.</summary>
    public static WaitToken<DBManager> InstallAsync()
    {
        if (IsInstalling) return twInstallAsync!;
        if (m_dbManager is not null)
        {
            Log.Info("Đã install rồi!");
            return WaitToken<DBManager>.CreateHasResulted(m_dbManager);
        }
        if (tried) return WaitToken<DBManager>.CreateFaulted("Lần install trước đã thất bại rồi, không cần install lại!");

        tried = true;
        var setting = LocalizationSetting.Instance!;
        // Whoever sees the token finished finds the database there.
        return twInstallAsync = DBManager.RunOnWorker(() => m_dbManager = OpenAnew(setting));
    }

    public static void CloseConnection()
    {
        if (m_dbManager is null)
        {
            Log.Info("<color>DBManager đã CloseConnection rồi</color>");
            return;
        }
        var closing = m_dbManager;
        m_dbManager = null;
        closing.CloseConnection();
    }

    /// <summary>
    /// When nothing can be installed, as on a full disk, the texts of the last start serve, or else the shipped ones where they lie.
    /// </summary>
    private static DBManager OpenAnew(LocalizationSetting setting)
    {
        var path = DBManager.GetAbsoluteFilePath(fileDbPath);
        var (keySetup, key) = (TextDatabase.KeyOf(setting.passwordFileSetup), TextDatabase.KeyOf(setting.passwordAfterSetup));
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
