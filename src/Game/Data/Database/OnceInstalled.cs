namespace Nimbrel.DBManagerSystem;

/// <summary>A database that is installed and opened once in a run, or not at all: after a failure and once closed it stays so.</summary>
/// <param name="name">For who asks in vain.</param>
/// <param name="prepare">Finds on the main thread what opening needs, and answers how to open.</param>
public sealed class OnceInstalled(string name, Func<Func<DBManager>> prepare)
{
    private const string FailedBefore = "Lần install trước đã thất bại rồi, không cần install lại!";

    private WaitToken<DBManager>? twInstallAsync;
    private DBManager? m_dbManager;
    private bool tried;

    private bool IsInstalling => twInstallAsync is { IsFinished: false };

    /// <summary>The open database; installs it when nobody has.</summary>
    public DBManager DBManager
    {
        get
        {
            if (IsInstalling) throw new InvalidOperationException("Không thể truy cập DBManager vì đang install async");
            if (!tried) Install();
            return m_dbManager ?? throw new InvalidOperationException($"Install {name} thất bại rồi!");
        }
    }

    public void Install()
    {
        if (IsInstalling) Log.Error("Đang install async rồi, cần đợi task này hoàn thành đã");
        else if (m_dbManager is not null) Log.Info("Đã install rồi");
        else if (tried) Log.Info(FailedBefore);
        else
        {
            tried = true;
            m_dbManager = prepare()();
        }
    }

    /// <summary>Installs on another thread, since deriving the key takes its time. The same token until that is done.</summary>
    public WaitToken<DBManager> InstallAsync()
    {
        if (IsInstalling) return twInstallAsync!;
        if (m_dbManager is not null)
        {
            Log.Info("Đã install rồi!");
            return WaitToken<DBManager>.CreateHasResulted(m_dbManager);
        }
        if (tried) return WaitToken<DBManager>.CreateFaulted(FailedBefore);

        tried = true;
        var open = prepare();
        // Whoever sees the token finished finds the database there.
        return twInstallAsync = DBManager.RunOnWorker(() => m_dbManager = open());
    }

    public void CloseConnection()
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

    /// <summary>For the next run.</summary>
    public void Reset()
    {
        // What still installs would open its file after the test.
        SpinWait.SpinUntil(() => !IsInstalling);
        if (m_dbManager is not null) CloseConnection();
        twInstallAsync = null;
        tried = false;
    }
}
