using System.Globalization;
using System.Runtime.InteropServices;
using System.Security.Cryptography;
using System.Text;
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
/// A pass of several records first goes into one file, which stays until all of them are written. After a crash that file
/// counts, so that a purchase never takes the money without giving the ship.
/// </remarks>
public sealed class StorageService_FileSplit : StorageService
{
    private const string rootFolderPathFormat = "SaveGame/FileSplit/db.{0}";
    private const string dbFileName = "db.dat";
    private const string dbPassFileName = "dbp.dat";
    private const string changesFileName = "changes.dat";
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
    private readonly List<Change> failed = [];

    /// <summary>The records of the last pass before a crash, by id, until they are in their own files.</summary>
    private volatile Dictionary<long, JsonElement>? unfinished;

    /// <summary>A copy was taken that is not yet on the disk as a whole.</summary>
    private volatile bool isUnwritten;

    private volatile bool isWritingFailing;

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
    private string FilePath_Changes => Path.Combine(rootFolderPath, changesFileName);

    public override void OpenService(Database database)
    {
        this.database = database;
        rootFolderPath = Path.Combine(App.DataFolder, string.Format(rootFolderPathFormat, database.DatabaseId));
        Directory.CreateDirectory(rootFolderPath);
        SetFoldersAside();
        dbPassBytes = GetKey();
        // Before anybody plays: in the middle of the game nobody could stop for a file that cannot be read.
        foreach (var record in NodeRecords()) SafeFile.Read(record);
        unfinished = ReadRecord(FilePath_Changes)?.EnumerateObject()
            .ToDictionary(record => long.Parse(record.Name, CultureInfo.InvariantCulture), record => record.Value);
        isUnwritten = unfinished is not null;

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
        }
        // Not under the lock, for which a pause that is just being told may be waiting.
        disposables.Dispose();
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
        return TwinFile.Read(FilePath_Database, path => path == FilePath_Database ? Load(SGConstant.defaultNodeId) : RestoreFrom(path));

        JsonElement? RestoreFrom(string copy)
        {
            if (ReadRecord(copy) is not { } record) return null;
            Log.Warning($"{FilePath_Database} is restored from its copy");
            SetDatabaseChanged(database);
            return record;
        }
    }

    public override JsonElement? LoadNodeDataJson(SGNode node) => node.HasNodeId
        ? LoadNodeDataJsonNoLock(node.NodeId)
        : throw new InvalidOperationException($"Không thể load dataJson cho node không có nodeId ({node})");

    public override JsonElement? LoadNodeDataJsonNoLock(long nodeId) => Load(nodeId);
    public override bool HasNodeRecord(long nodeId) => File.Exists(GetFilePath_Node(nodeId));
    public override bool IsWritingFailing() => isWritingFailing;
    public override bool HasRunningProcess() => isUpdatingAllChangesToDisk;

    public override bool HasChangesNeedWriteToStorage()
    {
        lock (database) return databaseChanged || hashSetNodeChanged.Count > 0 || isUnwritten;
    }

    public override string KeepCopy()
    {
        SaveAllChangesImmediately();
        if (isWritingFailing) throw new IOException($"Not all changes could be saved under {rootFolderPath}.");
        lock (writing)
        {
            var copying = rootFolderPath + ".copying";
            // From a run that was cut off.
            if (Directory.Exists(copying)) Directory.Delete(copying, recursive: true);
            Directory.CreateDirectory(copying);
            foreach (var file in Directory.GetFiles(rootFolderPath))
                SafeFile.Write(Path.Combine(copying, Path.GetFileName(file)), File.ReadAllBytes(file), flushFolder: false);
            SafeFile.FlushFolder(copying);
            var kept = SafeFile.FreeName(rootFolderPath + ".kept");
            Directory.Move(copying, kept);
            SafeFile.FlushFolder(Path.GetDirectoryName(kept)!);
            return kept;
        }
    }

    public string GetFilePath_Node(long nodeId) =>
        Path.Combine(rootFolderPath, string.Format(CultureInfo.InvariantCulture, nodeFileNameFormat, nodeId));

    private string FilePathOf(long id) => id == SGConstant.defaultNodeId ? FilePath_Database : GetFilePath_Node(id);

    /// <summary>A folder under the name of a file would stop every write for good.</summary>
    private void SetFoldersAside()
    {
        foreach (var folder in Directory.GetDirectories(rootFolderPath))
            if (Path.GetExtension(folder) is ".dat" or ".copy" or ".new")
                Log.Error($"{folder} is damaged: a folder lies where a file belongs. It is kept as {SafeFile.SetAside(folder)}");
    }

    private byte[] GetKey()
    {
        var password = Password();
        if (password.Length == 0)
        {
            Log.Exception(new InvalidDataException($"{Path.Combine(rootFolderPath, dbPassFileName)} is empty"));
            Log.Error("Get DB Pass Error -> Delete database and re-create");
            Log.Info($"The old records are kept in {SafeFile.SetAside(rootFolderPath)}");
            Directory.CreateDirectory(rootFolderPath);
            password = Password();
        }
        return SGAesEncrypt.GetKeyBytes(password);

        string Password() => SgPassManager.GetOrCreateDbPassInFile(Path.Combine(rootFolderPath, dbPassFileName), database.DatabaseId, Records());
    }

    /// <summary>All files that the password has to open, the surest first.</summary>
    private IEnumerable<string> Records() =>
        [FilePath_Database, TwinFile.CopyOf(FilePath_Database), FilePath_Changes, .. NodeRecords()];

    private string[] NodeRecords() => Directory.GetFiles(rootFolderPath, string.Format(nodeFileNameFormat, "*"));

    private void ThreadUpdateToDisk()
    {
        while (!isServiceClosed)
        {
            isUpdatingAllChangesToDisk = true;
            try
            {
                UpdateAllChangesToDisk(isWriter: true);
            }
            catch (Exception error)
            {
                // The marks are still there.
                Log.Exception(error);
                nextTry = currentMillisecond + MillisecondsToRetry;
            }
            isUpdatingAllChangesToDisk = false;
            Thread.Sleep(checkPerMillisecond);
            currentMillisecond += checkPerMillisecond;
        }
    }

    /// <summary>Asked under the database lock, so that a first change is seen and the pass waits for those that follow it.</summary>
    private bool IsPassDue()
    {
        var isQuiet = currentMillisecond - lastTimeSetChanges > checkPerMillisecond;
        var isOverdue = currentMillisecond - lastTimeUpdateAllChangesToDisk > maxMillisecondIgnoreSave;
        if (isServiceClosed || currentMillisecond < nextTry || !(isQuiet || isOverdue)) return false;
        lastTimeUpdateAllChangesToDisk = currentMillisecond;
        return HasChangesNeedWriteToStorage();
    }

    private void UpdateAllChangesToDisk(bool isWriter)
    {
        List<Change> changes;
        lock (database)
        {
            if (isWriter && !IsPassDue()) return;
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
        // Whoever hears of it may want to save something.
        SaveGame.CheckWriting(database);
    }

    private List<Change> TakeChanges()
    {
        databaseChanged |= failed.Exists(change => change.Node is null);
        hashSetNodeChanged.UnionWith(failed.Select(change => change.Node).OfType<SGNode>());
        var changes = new List<Change>();
        if (databaseChanged) changes.Add(new(null, database.ToRecord()));
        foreach (var node in hashSetNodeChanged) changes.Add(new(node, node.IsDeleted ? null : node.ToRecord()));

        isUnwritten = true;
        hashSetNodeChanged.Clear();
        databaseChanged = false;
        return changes;
    }

    /// <summary>What fails is tried again, with whatever changed until then.</summary>
    private void Write(List<Change> changes)
    {
        failed.Clear();
        Exception? problem = null;
        if (unfinished is not null) Try(changes, FinishLastPass);
        if (problem is null && changes.Count > 1) Try(changes, () => SafeFile.Write(FilePath_Changes, Encrypt(Together(changes))));
        foreach (var turn in changes.GroupBy(change => change.Turn).OrderBy(turn => turn.Key))
        {
            if (problem is not null) failed.AddRange(turn);
            else Parallel.ForEach(turn, change => Try([change], () => Store(change.Id, change.Record)));
        }
        if (problem is null && changes.Count > 0) Try(changes, EndPass);

        isUnwritten = problem is not null;
        var wasFailing = isWritingFailing;
        isWritingFailing = isUnwritten;
        nextTry = isUnwritten ? currentMillisecond + MillisecondsToRetry : 0;
        if (problem is not null && !wasFailing)
            Log.Error($"Not all changes could be saved under {rootFolderPath}, trying again until they are: {problem.Message}");
        if (problem is null && wasFailing) Log.Info($"All changes are saved again under {rootFolderPath}");

        void Try(List<Change> concerned, Action write)
        {
            try
            {
                write();
            }
            catch (Exception error)
            {
                lock (failed) failed.AddRange(concerned);
                problem = error;
            }
        }
    }

    private void Store(long id, byte[]? record)
    {
        var path = FilePathOf(id);
        if (record is null) File.Delete(path);
        else if (path == FilePath_Database) TwinFile.Write(path, Encrypt(record));
        else SafeFile.Write(path, Encrypt(WithId(id, record)), flushFolder: false);
    }

    /// <summary>The record says whose it is, so that a file that lies under another's name is not taken for it.</summary>
    private static byte[] WithId(long id, byte[] record) =>
        [.. Encoding.ASCII.GetBytes(string.Create(CultureInfo.InvariantCulture, $"{{\"nId\":{id},")), .. record.AsSpan(1)];

    /// <summary>One object with all records by id; none stands for a record to be removed.</summary>
    private static byte[] Together(List<Change> changes)
    {
        using var all = new MemoryStream();
        foreach (var change in changes)
        {
            all.Write(Encoding.UTF8.GetBytes(string.Create(CultureInfo.InvariantCulture, $"{(all.Length == 0 ? '{' : ',')}\"{change.Id}\":")));
            all.Write(change.Record ?? "null"u8);
        }
        all.WriteByte((byte)'}');
        return all.ToArray();
    }

    /// <summary>The records must be on the disk before the file with all of them goes, and that before anything newer comes.</summary>
    private void EndPass()
    {
        SafeFile.FlushFolder(rootFolderPath);
        if (!File.Exists(FilePath_Changes)) return;
        File.Delete(FilePath_Changes);
        SafeFile.FlushFolder(rootFolderPath);
    }

    private void FinishLastPass()
    {
        foreach (var (id, record) in unfinished!)
            Store(id, record.ValueKind == JsonValueKind.Null ? null : JsonMarshal.GetRawUtf8Value(record).ToArray());
        EndPass();
        unfinished = null;
    }

    private JsonElement? Load(long id)
    {
        if (unfinished is not { } last || !last.TryGetValue(id, out var record)) return ReadRecord(FilePathOf(id));
        return record.ValueKind == JsonValueKind.Null ? null : record;
    }

    private byte[] Encrypt(byte[] record) => SGAesEncrypt.EncryptBytes(record, dbPassBytes);

    /// <summary>None when there is no file, or none that can be read as a record; that one is kept aside.</summary>
    private JsonElement? ReadRecord(string path)
    {
        if (SafeFile.Read(path) is not { } cipher) return null;
        try
        {
            var json = SGAesEncrypt.DecryptBytes(cipher, dbPassBytes);
            // The parser lets damaged letters inside a text pass.
            if (!Utf8.IsValid(json)) throw new InvalidDataException("Not UTF-8.");
            var record = JsonElement.Parse(json);
            if (record.ValueKind != JsonValueKind.Object) throw new InvalidDataException("No JSON object.");
            var isOfDatabase = record.TryGetProperty(KeyDefine.nodeIdSequence, out _);
            var isOther = isOfDatabase != path.StartsWith(FilePath_Database, StringComparison.Ordinal)
                // Older saves do not say whose their records are.
                || (record.TryGetProperty(KeyDefine.nodeId, out var id) && path != GetFilePath_Node(RecordReader.Long(id)));
            // Changes of several records stand under their ids.
            isOther |= path == FilePath_Changes && record.EnumerateObject().Any(member => !long.TryParse(member.Name, out _));
            return isOther ? throw new InvalidDataException("The record of something else.") : record;
        }
        catch (Exception error) when (error is CryptographicException or ArgumentException or JsonException or InvalidDataException)
        {
            Log.Error($"{path} is damaged and is kept as {SafeFile.SetAside(path)}; what it held starts from its defaults. {error.Message}");
            return null;
        }
    }

    /// <summary>A record to be written, or to be removed when there is none; without a node, that of the database.</summary>
    private sealed record Change(SGNode? Node, byte[]? Record)
    {
        public long Id => Node?.NodeId ?? SGConstant.defaultNodeId;

        /// <summary>First the ids that are used up, last the files that no record names any more.</summary>
        public int Turn => Node is null ? 0 : Record is not null ? 1 : 2;
    }
}

/// <summary>Chooses how a database is stored.</summary>
public static class StorageServiceProvider
{
    public static StorageService Generate() => new StorageService_FileSplit();
}
