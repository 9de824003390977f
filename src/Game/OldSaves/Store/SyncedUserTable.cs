namespace Nimbrel.SaveGameObsSystem;

/// <summary>Result of a transfer to or from the server.</summary>
public enum SyncResult
{
    Success,
    /// <summary>The sync was started, but ended with an error.</summary>
    Failed,
    SyncingSameData,
    NoDataToSync,
    LoggedOut,
    Timeout,
    SyncingFromServer,
    SyncingToServer,
    AnotherTaskSyncing,
    SyncingAllFromServer,
    /// <summary>The sync function threw an exception.</summary>
    FuncSyncError,
    FuncSyncNotSet,
}

/// <summary>A table that is synchronised with a server through callbacks that the game registers.</summary>
public abstract class SyncedUserTable<TId, TRow, TData> : UserTable
    where TId : notnull
    where TRow : SyncedRow
    where TData : class, ISyncData<TId>
{
    private const int DefaultTimeout = 15_000;

    private readonly string m_userID;
    private readonly string name;
    private readonly SyncedTable<TId, TRow> table;

    private readonly ListSyncingToServer<TId> m_listSyncingToServer;
    private readonly HashSet<TId> m_listSyncingFromServer;
    private bool m_isSyncingAllFromServer;

    private int m_syncToServerTimeout = DefaultTimeout;
    private int m_syncFromServerTimeout = DefaultTimeout;

    private Func<string, TData, WaitToken<SyncResult>>? m_syncOneToServer;
    private Func<string, List<TData>, WaitToken<SyncResult>>? m_syncListToServer;
    private Func<string, TId, WaitToken<SyncResult, TData?>>? m_syncOneFromServer;
    private Func<string, List<TId>, WaitToken<SyncResult, List<TData>?>>? m_syncListFromServer;
    private Func<string, WaitToken<SyncResult, List<TData>?>>? m_syncAllFromServer;

    private protected SyncedUserTable(string userId, string name, SyncedTable<TId, TRow> table) : base(table)
    {
        m_userID = userId;
        this.name = name;
        this.table = table;
        m_listSyncingToServer = new(table.Comparer);
        m_listSyncingFromServer = new(table.Comparer);
    }

    public bool IsSyncingAnyToServer => m_listSyncingToServer.Count > 0;

    /// <summary>True while individual rows are being received. For the whole table, see <see cref="IsSyncingAllFromServer"/>.</summary>
    public bool IsSyncingAnyFromServer => m_listSyncingFromServer.Count > 0;

    public bool IsSyncingAllFromServer => m_isSyncingAllFromServer;

    private protected abstract string AnotherTaskText { get; }

    public void SetSyncToServerTimeout(float seconds) => SetTimeout(ref m_syncToServerTimeout, seconds);

    public void SetSyncFromServerTimeout(int seconds) => SetTimeout(ref m_syncFromServerTimeout, seconds);

    public void SetFuncSyncOneToServer(Func<string, TData, WaitToken<SyncResult>> function) => m_syncOneToServer = function;

    public void SetFuncSyncListToServer(Func<string, List<TData>, WaitToken<SyncResult>> function) => m_syncListToServer = function;

    public void SetFuncSyncOneFromServer(Func<string, TId, WaitToken<SyncResult, TData?>> function) => m_syncOneFromServer = function;

    public void SetFuncSyncListFromServer(Func<string, List<TId>, WaitToken<SyncResult, List<TData>?>> function) => m_syncListFromServer = function;

    public void SetFuncSyncAllFromServer(Func<string, WaitToken<SyncResult, List<TData>?>> function) => m_syncAllFromServer = function;

    public bool IsSyncingToServer(TId id) => m_listSyncingToServer.Contains(id);

    public bool IsSyncingFromServer(TId id) => m_listSyncingFromServer.Contains(id);

    /// <summary>Sends a row to the server, or reports to the server that the row was deleted.</summary>
    public WaitToken<SyncResult> SyncOneToServer(TId id)
    {
        var operation = $"{name} Sync one to server";
        if (IsRejected(operation, m_syncOneToServer, out var rejection)) return CreateResult(rejection);
        if (IsSyncingFromServer(id))
        {
            Log.Error($"{operation}: Current cannot sync to server because this data is syncing from server: {id}");
            return CreateResult(SyncResult.SyncingFromServer);
        }
        if (table.GetRowById(id) is not { } row)
        {
            Log.Error($"{operation}: No has data to sync to server of id: {id}");
            return CreateResult(SyncResult.NoDataToSync);
        }
        if (!TryBegin(row, id, out var data))
        {
            Log.Info($"{operation}: This data is syncing to server already: {id}");
            return CreateResult(SyncResult.SyncingSameData);
        }
        return Send([data], () => m_syncOneToServer!(m_userID, data), new(operation, $": {id}", Log.Error));
    }

    /// <summary>Sends several rows in one transfer, except those that are already being transferred.</summary>
    public WaitToken<SyncResult> SyncListToServer(List<TId> ids)
    {
        var operation = $"{name} Sync list to server";
        if (IsRejected(operation, m_syncListToServer, out var rejection)) return CreateResult(rejection);
        var batch = new List<TData>();
        foreach (var id in ids)
            if (!IsSyncingFromServer(id) && table.GetRowById(id) is { } row && TryBegin(row, id, out var data)) batch.Add(data);
        if (batch.Count == 0) return CreateResult(SyncResult.NoDataToSync);
        return Send(batch, () => m_syncListToServer!(m_userID, [.. batch]), new(operation, "!", null));
    }

    /// <summary>Sends all rows whose current state is not on the server yet.</summary>
    public WaitToken<SyncResult> SyncAllNotSyncToServer() =>
        table.GetListIdNotSync() is { Count: > 0 } ids ? SyncListToServer(ids) : CreateResult(SyncResult.NoDataToSync);

    /// <summary>Replaces a row with the server's version. Removes the row if the server does not have it.</summary>
    public WaitToken<SyncResult, TData?> SyncOneFromServer(TId id)
    {
        var operation = $"{name} Sync one from server";
        if (IsRejected(operation, m_syncOneFromServer, out var rejection)) return CreateResult<TData>(rejection);
        if (IsSyncingToServer(id))
        {
            Log.Error($"{operation}: Current cannot sync from server because this data is syncing to server: {id}");
            return CreateResult<TData>(SyncResult.SyncingToServer);
        }
        if (!m_listSyncingFromServer.Add(id))
        {
            LogSyncingSameData($"{operation}: This data is syncing from server already: {id}");
            return CreateResult<TData>(SyncResult.SyncingSameData);
        }
        return Fetch(
            () => m_syncOneFromServer!(m_userID, IdForServer(id)),
            () => m_listSyncingFromServer.Remove(id),
            data => Apply(id, data),
            new(operation, $": {id}", Log.Info));
    }

    /// <summary>Loads the rows with the given ids from the server. Removes those that the server does not have.</summary>
    public WaitToken<SyncResult, List<TData>?> SyncListFromServer(List<TId> ids)
    {
        var operation = $"{name} Sync list from server";
        if (IsRejected(operation, m_syncListFromServer, out var rejection)) return CreateResult<List<TData>>(rejection);
        var requested = ids.Where(id => !IsSyncingToServer(id) && m_listSyncingFromServer.Add(id)).ToList();
        if (requested.Count == 0) return CreateResult<List<TData>>(SyncResult.NoDataToSync);
        return Fetch(
            () => m_syncListFromServer!(m_userID, [.. requested]),
            () => m_listSyncingFromServer.ExceptWith(requested),
            list =>
            {
                var missing = new HashSet<TId>(requested, table.Comparer);
                foreach (var data in list ?? [])
                {
                    if (data is null) continue;
                    Apply(data.Id, data);
                    missing.Remove(data.Id);
                }
                foreach (var id in missing) table.DeleteToVirtual(id);
            },
            new(operation, "!", Log.Error));
    }

    /// <summary>Replaces the whole table with the server's version. Fails while any other transfer is running.</summary>
    public WaitToken<SyncResult, List<TData>?> SyncAllFromServer()
    {
        var operation = $"{name} Sync all from server";
        if (m_syncAllFromServer is null)
        {
            LogNotSet(operation);
            return CreateResult<List<TData>>(SyncResult.FuncSyncNotSet);
        }
        if (IsSyncingAnyFromServer || IsSyncingAnyToServer || m_isSyncingAllFromServer)
        {
            Log.Info(AnotherTaskText);
            return CreateResult<List<TData>>(SyncResult.AnotherTaskSyncing);
        }
        m_isSyncingAllFromServer = true;
        return Fetch(
            () => m_syncAllFromServer(m_userID),
            () => m_isSyncingAllFromServer = false,
            list =>
            {
                table.DeleteAllToVirtual();
                foreach (var data in list ?? [])
                    if (data is { WaitDelete: false }) SaveFromServer(data.Id, data);
            },
            new(operation, "!", Log.Info));
    }

    private protected abstract TData CreateForSyncToServer(TRow row, long version);

    private protected abstract void SaveFromServer(TId requestedId, TData data);

    private protected virtual TId IdForServer(TId id) => id;

    private protected virtual void LogSyncingSameData(string text) => Log.Info(text);

    private static void SetTimeout(ref int milliseconds, float seconds)
    {
        if (seconds > 0f) milliseconds = (int)Math.Min(MathF.Ceiling(seconds * 1000f), int.MaxValue);
        else Log.Error("Timeout phải lớn hơn 0");
    }

    private static void LogNotSet(string operation) => Log.Error($"{operation}: Func not set!");

    private static WaitToken<SyncResult> CreateResult(SyncResult result) => WaitToken<SyncResult>.CreateHasResulted(result);

    private static WaitToken<SyncResult, T?> CreateResult<T>(SyncResult result) where T : class =>
        WaitToken<SyncResult, T?>.CreateHasResulted(result, null);

    private bool IsRejected(string operation, Delegate? function, out SyncResult rejection)
    {
        rejection = function is null ? SyncResult.FuncSyncNotSet : SyncResult.SyncingAllFromServer;
        if (function is null) LogNotSet(operation);
        else if (m_isSyncingAllFromServer) Log.Error($"{operation}: Current cannot sync to server because syncing all from server!");
        return function is null || m_isSyncingAllFromServer;
    }

    /// <summary>Marks a row as being sent. Returns false if its current state is already being sent.</summary>
    private bool TryBegin(TRow row, TId id, out TData data)
    {
        data = CreateForSyncToServer(row, table.GetVersion(id));
        if (m_listSyncingToServer.GetVersionSyncing(id) == data.Version) return false;
        m_listSyncingToServer.SetVersionSyncing(id, data.Version);
        return true;
    }

    private WaitToken<SyncResult> Send(List<TData> batch, Func<WaitToken<SyncResult>> send, TransferLog log)
    {
        var resultToken = new WaitToken<SyncResult>();
        AsyncRoutine.Start(Run);
        return resultToken;

        async Task Run()
        {
            try
            {
                var result = await CallAndWait(send, token => token.Result, m_syncToServerTimeout, log);
                table.ChangeTogether(() => End(isSent: result == SyncResult.Success));
                resultToken.SetResult(result);
            }
            catch (Exception error)
            {
                End(isSent: false);
                resultToken.SetFault(error);
            }
        }

        void End(bool isSent)
        {
            foreach (var data in batch)
            {
                // A row that could not be sent, or has changed since it was sent, stays unsynced.
                if (!m_listSyncingToServer.RemoveSyncing(data.Id, data.Version) || !isSent || table.GetVersion(data.Id) != data.Version) continue;
                if (data.WaitDelete) table.DeleteToVirtual(data.Id);
                else table.SaveSyncStatusToVirtual(data.Id, SyncStatus.Synced);
            }
        }
    }

    private WaitToken<SyncResult, T?> Fetch<T>(Func<WaitToken<SyncResult, T?>> fetch, Action end, Action<T?> apply, TransferLog log) where T : class
    {
        var resultToken = new WaitToken<SyncResult, T?>();
        AsyncRoutine.Start(Run);
        return resultToken;

        async Task Run()
        {
            try
            {
                T? received = null;
                var result = await CallAndWait(fetch, token =>
                {
                    received = token.Result2;
                    return token.Result1;
                }, m_syncFromServerTimeout, log);
                end();
                if (result == SyncResult.Success) table.ChangeTogether(() => apply(received));
                resultToken.SetResult1(result);
                resultToken.SetResult2(result == SyncResult.Success ? received : null);
            }
            catch (Exception error)
            {
                end();
                resultToken.SetFault(error);
            }
        }
    }

    /// <summary>Starts a synchronisation and waits for its result, at most <paramref name="timeout"/> milliseconds.</summary>
    private async Task<SyncResult> CallAndWait<TToken>(Func<TToken> start, Func<TToken, SyncResult> read, int timeout, TransferLog log)
        where TToken : WaitTokenBase
    {
        TToken token;
        try
        {
            token = start();
        }
        catch (Exception error)
        {
            Log.Exception(error);
            return SyncResult.FuncSyncError;
        }
        try
        {
            await token.WaitTaskBase().WaitAsync(TimeSpan.FromMilliseconds(timeout));
        }
        catch (TimeoutException)
        {
            log.LogTimeout?.Invoke($"{log.Operation} timeout{log.About}", null);
            return SyncResult.Timeout;
        }
        if (token.IsFaulted)
        {
            Log.Error($"{log.Operation} error{log.About}\n{token.Exception}");
            return SyncResult.Failed;
        }
        return m_loggedOut ? SyncResult.LoggedOut : read(token);
    }

    private void Apply(TId id, TData? data)
    {
        if (data is null || data.WaitDelete) table.DeleteToVirtual(id);
        else SaveFromServer(id, data);
    }

    /// <summary>How a transfer is logged.</summary>
    /// <param name="Operation">Start of each message.</param>
    /// <param name="About">End of each message.</param>
    /// <param name="LogTimeout">Null to log no timeouts.</param>
    private sealed record TransferLog(string Operation, string About, Action<string, EngineObject?>? LogTimeout);
}
