using System.Globalization;
using System.Security.Cryptography;
using System.Text.Json;
using System.Text.Unicode;
using Nimbrel.RxSystem;
using Nimbrel.SaveGameSystem.Security;

namespace Nimbrel.SaveGameSystem.StorageServices;

/// <summary>
/// One encrypted file for each record, in one folder for each database. A writer in the background looks every 20 ms for
/// changes and writes them once it has been quiet for a moment, or after a while when it never is.
/// </summary>
/// <remarks>
/// A pass copies all changed records at one moment under the database lock and takes the writing lock before it lets go of
/// that one. So files receive their records in the order of the copies, and whoever writes never waits for the tree.
/// </remarks>
public sealed class StorageService_FileSplit : StorageService
{
    private const string rootFolderPathFormat = "SaveGame/FileSplit/db.{0}";
    private const string dbFileName = "db.dat";
    private const string dbPassFileName = "dbp.dat";
    private const string nodeFileNameFormat = "n.{0}.dat";
    private const int checkPerMillisecond = 20;
    private const int maxMillisecondIgnoreSave = 100;
    private const int MillisecondsToRetry = 1000;

    // Under the database lock:
    private readonly HashSet<SGNode> hashSetNodeChanged = [];
    private readonly Disposables disposables = new();
    private bool databaseChanged;
    private bool isServiceClosed;

    // Under the writing lock: what the last pass could not write.
    private readonly Lock writing = new();
    private readonly HashSet<SGNode> failedNodes = [];
    private bool databaseFailed;

    /// <summary>A copy was taken that is not yet on the disk as a whole.</summary>
    private volatile bool isUnwritten;

    /// <summary>Counts the writer's sleeps, in milliseconds; slower than a clock by what the passes take.</summary>
    private long currentMillisecond;
    private long lastTimeSetChanges;
    private long lastTimeUpdateAllChangesToDisk;
    private long nextTry;

    private volatile bool isUpdatingAllChangesToDisk;
    private Database database = null!;
    private byte[] dbPassBytes = [];
    private string rootFolderPath = "";

    private string FilePath_Database => Path.Combine(rootFolderPath, dbFileName);

    public override void OpenService(Database database)
    {
        this.database = database;
        rootFolderPath = Path.Combine(App.DataFolder, string.Format(rootFolderPathFormat, database.DatabaseId));
        Directory.CreateDirectory(rootFolderPath);
        dbPassBytes = GetKey();

        NimbrelRx.onApplicationPause.Subscribe(isPaused =>
        {
            if (isPaused) SaveAllChangesImmediately();
        }).AddTo(disposables);
        NimbrelRx.onApplicationQuit.Subscribe(SaveAllChangesImmediately).AddTo(disposables);
        Task.Factory.StartNew(ThreadUpdateToDisk, TaskCreationOptions.LongRunning);
    }

    public override void CloseService()
    {
        lock (database)
        {
            if (isServiceClosed) return;
            // From here on the writer, which asks under the same lock, begins no pass.
            isServiceClosed = true;
            disposables.Dispose();
        }
        SaveAllChangesImmediately();
    }

    /// <summary>Returns when everything that was changed before the call is on the disk, or has failed to get there.</summary>
    public override void SaveAllChangesImmediately() => UpdateAllChangesToDisk(isWriter: false);

    public override void SetDatabaseChanged(Database database)
    {
        lock (database)
        {
            databaseChanged = true;
            lastTimeSetChanges = currentMillisecond;
        }
    }

    public override void SetNodeChanged(SGNode node)
    {
        if (!node.HasNodeId) throw new InvalidOperationException($"Không thể set changed cho node không có nodeId ({node})");
        lock (database)
        {
            hashSetNodeChanged.Add(node);
            lastTimeSetChanges = currentMillisecond;
        }
    }

    public override JsonElement? LoadDatabaseDataJson(Database database)
    {
        if (ReadRecord(FilePath_Database) is { } record) return record;
        if (ReadRecord(TwinFile.CopyOf(FilePath_Database)) is not { } copy) return null;
        Log.Warning($"{FilePath_Database} is restored from its copy");
        SetDatabaseChanged(database);
        return copy;
    }

    public override JsonElement? LoadNodeDataJson(SGNode node) => node.HasNodeId
        ? LoadNodeDataJsonNoLock(node.NodeId)
        : throw new InvalidOperationException($"Không thể load dataJson cho node không có nodeId ({node})");

    public override JsonElement? LoadNodeDataJsonNoLock(long nodeId) => ReadRecord(GetFilePath_Node(nodeId));
    public override bool HasNodeRecord(long nodeId) => File.Exists(GetFilePath_Node(nodeId));
    public override bool HasRunningProcess() => isUpdatingAllChangesToDisk;

    public override bool HasChangesNeedWriteToStorage()
    {
        lock (database) return databaseChanged || hashSetNodeChanged.Count > 0 || isUnwritten;
    }

    public string GetFilePath_Node(long nodeId) =>
        Path.Combine(rootFolderPath, string.Format(CultureInfo.InvariantCulture, nodeFileNameFormat, nodeId));

    private byte[] GetKey()
    {
        var password = Password();
        if (password.Length == 0)
        {
            Log.Exception(new InvalidDataException($"{Path.Combine(rootFolderPath, dbPassFileName)} is empty"));
            Log.Error("Get DB Pass Error -> Delete database and re-create");
            Log.Info($"The old records are kept in {SafeFile.SetAside(rootFolderPath)}");
            password = Password();
        }
        return SGAesEncrypt.GetKeyBytes(password);

        string Password() => SgPassManager.GetOrCreateDbPassInFile(Path.Combine(rootFolderPath, dbPassFileName), database.DatabaseId);
    }

    private void ThreadUpdateToDisk()
    {
        while (!isServiceClosed)
        {
            UpdateIfDue();
            Thread.Sleep(checkPerMillisecond);
            currentMillisecond += checkPerMillisecond;
        }
    }

    private void UpdateIfDue()
    {
        var now = currentMillisecond;
        var isQuiet = now - lastTimeSetChanges > checkPerMillisecond;
        var isOverdue = now - lastTimeUpdateAllChangesToDisk > maxMillisecondIgnoreSave;
        if (now < nextTry || !(isQuiet || isOverdue)) return;

        isUpdatingAllChangesToDisk = true;
        try
        {
            UpdateAllChangesToDisk(isWriter: true);
        }
        catch (Exception error)
        {
            // The marks are still there.
            Log.Exception(error);
            nextTry = now + MillisecondsToRetry;
        }
        isUpdatingAllChangesToDisk = false;
        lastTimeUpdateAllChangesToDisk = now;
    }

    private void UpdateAllChangesToDisk(bool isWriter)
    {
        Snapshot changes;
        lock (database)
        {
            if (isWriter && (isServiceClosed || !HasChangesNeedWriteToStorage())) return;
            writing.Enter();
            try
            {
                changes = TakeChanges();
            }
            catch
            {
                writing.Exit();
                throw;
            }
        }
        try
        {
            Write(changes);
        }
        finally
        {
            writing.Exit();
        }
    }

    private Snapshot TakeChanges()
    {
        hashSetNodeChanged.UnionWith(failedNodes);
        databaseChanged |= databaseFailed;
        var changes = new Snapshot(
            databaseChanged ? database.ToRecord() : null,
            [.. hashSetNodeChanged.Where(n => !n.IsDeleted).Select(n => (n, n.ToRecord()))],
            [.. hashSetNodeChanged.Where(n => n.IsDeleted)]);
        isUnwritten = databaseChanged || hashSetNodeChanged.Count > 0;
        hashSetNodeChanged.Clear();
        databaseChanged = false;
        return changes;
    }

    /// <summary>
    /// The database record goes first, because it holds the ids that are used up; files of deleted nodes go last, when no record
    /// on the disk names them any more. What fails is tried again.
    /// </summary>
    private void Write(Snapshot changes)
    {
        var wasFailing = databaseFailed || failedNodes.Count > 0;
        Exception? problem = null;
        failedNodes.Clear();
        databaseFailed = changes.Database is { } record
            && !Try(() => TwinFile.Write(FilePath_Database, SGAesEncrypt.EncryptBytes(record, dbPassBytes)));
        if (databaseFailed) failedNodes.UnionWith(changes.Nodes.Select(n => n.Node));
        else Parallel.ForEach(changes.Nodes, n => TryNode(n.Node, () =>
            SafeFile.Write(GetFilePath_Node(n.Node.NodeId), SGAesEncrypt.EncryptBytes(n.Record, dbPassBytes), flushFolder: false)));
        if (changes.Nodes.Count > 0) SafeFile.FlushFolder(rootFolderPath);

        if (problem is not null) failedNodes.UnionWith(changes.Deleted);
        else foreach (var node in changes.Deleted) TryNode(node, () => File.Delete(GetFilePath_Node(node.NodeId)));

        isUnwritten = problem is not null;
        nextTry = isUnwritten ? currentMillisecond + MillisecondsToRetry : 0;
        if (problem is not null && !wasFailing) Log.Error($"Not all changes could be saved under {rootFolderPath}, trying again until they are: {problem.Message}");
        if (problem is null && wasFailing) Log.Info($"All changes are saved again under {rootFolderPath}");

        void TryNode(SGNode node, Action write)
        {
            if (Try(write)) return;
            lock (failedNodes) failedNodes.Add(node);
        }

        bool Try(Action write)
        {
            try
            {
                write();
                return true;
            }
            catch (Exception error)
            {
                problem = error;
                return false;
            }
        }
    }

    /// <summary>None when there is no file, or none that can be read as a record; that one is kept aside.</summary>
    private JsonElement? ReadRecord(string path)
    {
        if (!File.Exists(path)) return null;
        // A disk that fails to read is the caller's to know: taking defaults would overwrite a good record.
        var cipher = File.ReadAllBytes(path);
        try
        {
            var json = SGAesEncrypt.DecryptBytes(cipher, dbPassBytes);
            // The parser lets damaged letters inside a text pass.
            if (!Utf8.IsValid(json)) throw new InvalidDataException("Not UTF-8.");
            var record = JsonElement.Parse(json);
            return record.ValueKind == JsonValueKind.Object ? record : throw new InvalidDataException("No JSON object.");
        }
        catch (Exception error) when (error is CryptographicException or ArgumentException or JsonException or InvalidDataException)
        {
            Log.Error($"{path} is damaged and is kept as {SafeFile.SetAside(path)}; what it held starts from its defaults. {error.Message}");
            return null;
        }
    }

    private sealed record Snapshot(byte[]? Database, List<(SGNode Node, byte[] Record)> Nodes, List<SGNode> Deleted);
}

/// <summary>Chooses how a database is stored.</summary>
public static class StorageServiceProvider
{
    public static StorageService Generate() => new StorageService_FileSplit();
}
