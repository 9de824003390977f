namespace Nimbrel.DBManagerSystem;

/// <summary>A database that is opened once, on first use. A failed attempt is not repeated.</summary>
/// <param name="name">Name for error messages.</param>
/// <param name="prepare">Called on the main thread. Returns a function that opens the database on any thread.</param>
public sealed class LazyDatabase(string name, Func<Func<DBManager>> prepare)
{
    private const string FailedBefore = "Lần install trước đã thất bại rồi, không cần install lại!";

    private WaitToken<DBManager>? twInstallAsync;
    private DBManager? m_dbManager;
    private bool wasTried;

    private bool IsInstalling => twInstallAsync is { IsFinished: false };

    /// <summary>The database. It is opened on first use.</summary>
    public DBManager DBManager
    {
        get
        {
            if (IsInstalling) throw new InvalidOperationException("Không thể truy cập DBManager vì đang install async");
            if (!wasTried) Install();
            return m_dbManager ?? throw new InvalidOperationException($"Install {name} thất bại rồi!");
        }
    }

    public void Install()
    {
        if (IsInstalling) Log.Error("Đang install async rồi, cần đợi task này hoàn thành đã");
        else if (m_dbManager is not null) Log.Info("Đã install rồi");
        else if (wasTried) Log.Info(FailedBefore);
        else
        {
            wasTried = true;
            m_dbManager = prepare()();
        }
    }

    /// <summary>Opens the database on a worker thread, because its file may first have to be installed and re-encrypted.</summary>
    public WaitToken<DBManager> InstallAsync()
    {
        if (IsInstalling) return twInstallAsync!;
        if (m_dbManager is not null)
        {
            Log.Info("Đã install rồi!");
            return WaitToken<DBManager>.CreateHasResulted(m_dbManager);
        }
        if (wasTried) return WaitToken<DBManager>.CreateFaulted(FailedBefore);

        wasTried = true;
        var open = prepare();
        // Assign m_dbManager inside the task, so that callbacks of the returned token can already use the database.
        return twInstallAsync = DBManager.RunOnWorker(() => m_dbManager = open());
    }

    public void CloseConnection()
    {
        if (m_dbManager is null)
        {
            Log.Info("<color>DBManager đã CloseConnection rồi</color>");
            return;
        }
        var closingManager = m_dbManager;
        m_dbManager = null;
        closingManager.CloseConnection();
    }

    /// <summary>Closes the database and returns to the initial state. Called when the game's static state is reset.</summary>
    public void Reset()
    {
        // Wait for InstallAsync, which could otherwise open the file during the next unit test.
        SpinWait.SpinUntil(() => !IsInstalling);
        if (m_dbManager is not null) CloseConnection();
        twInstallAsync = null;
        wasTried = false;
    }
}
