using System.Text.Json;
using Nimbrel.SaveGameSystem.Security;
using Nimbrel.UserEventHistorySystem;

namespace Nimbrel.SaveGameSystem.StorageServices;

/// <summary>Writes the changes in a save tree to files, on a background thread. Retries failed writes.</summary>
/// <param name="rootFolderPathFormat">Folder of the save in the data folder. {0} is the database id.</param>
/// <param name="checkPerMillisecond">Interval between checks for changes, in milliseconds.</param>
/// <param name="quietMilliseconds">Milliseconds without changes after which the save is written.</param>
/// <param name="maxMillisecondIgnoreSave">Maximum milliseconds between two writes during constant changes.</param>
public abstract class StorageService_Files(
    string rootFolderPathFormat, int checkPerMillisecond, int quietMilliseconds, int maxMillisecondIgnoreSave) : StorageService
{
    protected const string dbFileName = "db.dat";
    private const string dbPassFileName = "dbp.dat";
    private const int RetryMilliseconds = 1000;
    private const int FolderCheckMilliseconds = 1000;

    private readonly Disposables disposables = new();

    // The next three fields are changed only under the database lock.
    private readonly HashSet<SGNode> hashSetNodeChanged = [];
    private bool databaseChanged;
    private bool isServiceClosed;

    // Held while files are written. Its holder must never wait for the database lock.
    private readonly Lock writeLock = new();
    private readonly List<Change> failed = [];

    /// <summary>True while the last snapshot of the changes has not been fully written to disk.</summary>
    private volatile bool hasUnwrittenCopy;

    private volatile bool isWritingFailing;

    /// <summary>Milliseconds that the background thread has slept: a clock that is accurate enough for the intervals between writes.</summary>
    private long currentMillisecond;
    private long lastTimeSetChanges;
    private long lastTimeUpdateAllChangesToDisk;
    private long nextRetry;
    private long nextFolderCheck;

    private volatile bool isUpdatingAllChangesToDisk;
    private Database database = null!;

    private string password = "";

    protected byte[] dbPassBytes { get; private set; } = [];
    protected string rootFolderPath { get; private set; } = "";
    protected string FilePath_Database => Path.Combine(rootFolderPath, dbFileName);
    private string FilePath_Password => Path.Combine(rootFolderPath, dbPassFileName);

    /// <summary>Files encrypted with the password, and used to check it. The most reliable file comes first.</summary>
    protected virtual IEnumerable<string> Records => [];

    public override void OpenService(Database database)
    {
        this.database = database;
        rootFolderPath = Path.Combine(App.DataFolder, string.Format(rootFolderPathFormat, database.DatabaseId));
        Directory.CreateDirectory(rootFolderPath);
        // A folder with the same name as a save file would prevent that file from being written, so rename the folder.
        foreach (var folder in Directory.GetDirectories(rootFolderPath))
            if (Path.GetExtension(folder) is ".dat" or ".copy" or ".new") SafeFile.RenameBlockingFolder(folder);
        password = GetPassword();
        dbPassBytes = SGAesEncrypt.GetKeyBytes(password);
        hasUnwrittenCopy = Open();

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
            // The background thread checks this flag under the same lock, so it does not start another write.
            isServiceClosed = true;
        }
        // Do not hold the database lock here: Dispose waits for event handlers that may need it.
        disposables.Dispose();
        SaveAllChangesImmediately();
    }

    /// <summary>Writes all changes. Returns once they have been written to disk, or writing has failed.</summary>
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

    public override JsonElement? LoadNodeDataJson(SGNode node) => node.HasNodeId
        ? LoadNodeDataJsonNoLock(node.NodeId)
        : throw new InvalidOperationException($"Không thể load dataJson cho node không có nodeId ({node})");

    public override bool IsWritingFailing() => isWritingFailing;
    public override bool HasRunningProcess() => isUpdatingAllChangesToDisk;

    public override bool HasChangesNeedWriteToStorage()
    {
        lock (database) return databaseChanged || hashSetNodeChanged.Count > 0 || hasUnwrittenCopy;
    }

    public override string CreateBackup()
    {
        SaveAllChangesImmediately();
        if (isWritingFailing) throw new IOException($"Cannot create a backup of {rootFolderPath}, because not all changes could be saved.");
        lock (writeLock)
        {
            var tempFolder = rootFolderPath + ".copying";
            // The folder may be left over from an interrupted backup.
            if (Directory.Exists(tempFolder)) Directory.Delete(tempFolder, recursive: true);
            Directory.CreateDirectory(tempFolder);
            foreach (var file in Directory.GetFiles(rootFolderPath))
                SafeFile.Write(Path.Combine(tempFolder, Path.GetFileName(file)), File.ReadAllBytes(file), flushFolder: false);
            SafeFile.FlushFolder(tempFolder);
            var backupFolder = SafeFile.GetFreePath(rootFolderPath + ".kept");
            Directory.Move(tempFolder, backupFolder);
            SafeFile.FlushFolder(Path.GetDirectoryName(backupFolder)!);
            return backupFolder;
        }
    }

    /// <summary>Opens the storage. Returns true if changes from an interrupted write were recovered and must be written again.</summary>
    protected abstract bool Open();

    /// <summary>True if neither the node's record nor its copy is missing.</summary>
    protected virtual bool HasNodeRecordAndCopy(long nodeId) => HasNodeRecord(nodeId);

    /// <summary>Writes the changes to the files.</summary>
    /// <param name="failed">Receives the changes that could not be written, for another attempt.</param>
    /// <returns>The error, or null on success.</returns>
    protected abstract Exception? Write(List<Change> changes, List<Change> failed);

    protected byte[] Encrypt(byte[] record) => SGAesEncrypt.EncryptBytes(record, dbPassBytes);

    private string GetPassword()
    {
        if (ReadPassword() is { Length: > 0 } found) return found;
        Log.Exception(new InvalidDataException($"{FilePath_Password} is empty"));
        Log.Error("Get DB Pass Error -> Delete database and re-create");
        Log.Info($"The old records were moved to {SafeFile.RenameDamaged(rootFolderPath)}");
        SaveGame.MarkDataLost();
        Directory.CreateDirectory(rootFolderPath);
        return ReadPassword();

        string ReadPassword() => SgPassManager.GetOrCreateDbPassInFile(FilePath_Password, database.DatabaseId, Records);
    }

    /// <summary>Writes the password file if it is missing. Returns the error, or null on success.</summary>
    private Exception? EnsurePasswordFile()
    {
        if (File.Exists(FilePath_Password)) return null;
        // Without this file, no record could be decrypted after a restart.
        try
        {
            SgPassManager.WriteDbPassToFile(FilePath_Password, database.DatabaseId, password);
            return null;
        }
        catch (Exception error)
        {
            return error;
        }
    }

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
                // The changes are still marked as unsaved, so the next write includes them.
                Log.Exception(error);
                nextRetry = currentMillisecond + RetryMilliseconds;
            }
            isUpdatingAllChangesToDisk = false;
            Thread.Sleep(checkPerMillisecond);
            currentMillisecond += checkPerMillisecond;
        }
    }

    /// <summary>True if the background thread should write now.</summary>
    private bool IsWriteDue()
    {
        lock (database)
        {
            var isQuiet = currentMillisecond - lastTimeSetChanges > quietMilliseconds;
            var isOverdue = currentMillisecond - lastTimeUpdateAllChangesToDisk > maxMillisecondIgnoreSave;
            if (currentMillisecond < nextRetry || !(isQuiet || isOverdue)) return false;
            lastTimeUpdateAllChangesToDisk = currentMillisecond;
            if (HasChangesNeedWriteToStorage()) return true;
        }
        return WereFilesDeleted();
    }

    /// <summary>True if the password file is missing, which suggests that all save files were deleted. False between two checks.</summary>
    private bool WereFilesDeleted()
    {
        if (currentMillisecond < nextFolderCheck) return false;
        nextFolderCheck = currentMillisecond + FolderCheckMilliseconds;
        return !File.Exists(FilePath_Password);
    }

    private void UpdateAllChangesToDisk(bool isWriter)
    {
        if (isWriter && !IsWriteDue()) return;
        var missing = FindMissingRecords();
        List<Change> changes;
        lock (database)
        {
            // A closed save may be open again, with newer files.
            if (isWriter && isServiceClosed) return;
            // Enter writeLock before leaving the database lock, so that older snapshots are written before newer ones.
            writeLock.Enter();
            try
            {
                changes = TakeChanges(missing);
            }
            catch
            {
                writeLock.Exit();
                throw;
            }
        }
        try
        {
            Write(changes);
        }
        finally
        {
            writeLock.Exit();
        }
        // Called outside the locks, because a listener may change the save.
        SaveGame.UpdateWritingFailing(database);
    }

    /// <summary>Returns a snapshot of all unsaved records. Requires both locks.</summary>
    /// <param name="missing">The result of <see cref="FindMissingRecords"/>.</param>
    private List<Change> TakeChanges(List<SGNode?> missing)
    {
        // Another thread may have written some of the missing records in the meantime.
        SGNode?[] unsaved = [.. failed.Select(change => change.Node), .. missing.Except(hashSetNodeChanged).Where(IsRecordMissing)];
        databaseChanged |= unsaved.Contains(null);
        hashSetNodeChanged.UnionWith(unsaved.OfType<SGNode>());
        var changes = new List<Change>();
        if (databaseChanged) changes.Add(new(null, database.ToRecord()));
        foreach (var node in hashSetNodeChanged) changes.Add(new(node, node.IsDeleted ? null : node.ToRecord()));

        hasUnwrittenCopy = true;
        hashSetNodeChanged.Clear();
        databaseChanged = false;
        return changes;
    }

    /// <summary>Returns the nodes whose record or its copy is missing, so that both are written again. Null stands for the root of the save.</summary>
    private List<SGNode?> FindMissingRecords()
    {
        // Checking the event history of past days is slow, so skip it unless the password file is missing.
        // In that case, the whole folder was probably deleted.
        Func<SGNode, bool> except = File.Exists(FilePath_Password) ? UEHistory.IsOtherDay : _ => false;
        List<SGNode> loadedNodes;
        lock (database)
        {
            if (!database.IsInitialized) return [];
            loadedNodes = [.. database.FindLoadedNodes(except)];
        }
        // Access files only without the lock, because the game waits for it.
        return [.. loadedNodes.Prepend(null).Where(IsRecordMissing)];
    }

    private bool IsRecordMissing(SGNode? node) =>
        !(node is null ? TwinFile.IsComplete(FilePath_Database) : HasNodeRecordAndCopy(node.NodeId));

    /// <summary>Writes the changes. Failed writes are retried later, together with newer changes.</summary>
    private void Write(List<Change> changes)
    {
        failed.Clear();
        var failure = EnsurePasswordFile();
        if (failure is null) failure = Write(changes, failed);
        else failed.AddRange(changes);
        hasUnwrittenCopy = failure is not null;
        var wasFailing = isWritingFailing;
        isWritingFailing = hasUnwrittenCopy;
        nextRetry = hasUnwrittenCopy ? currentMillisecond + RetryMilliseconds : 0;
        if (failure is not null && !wasFailing)
            Log.Error($"Cannot save all changes under {rootFolderPath}, retrying until it succeeds: {failure.Message}");
        if (failure is null && wasFailing) Log.Info($"Saving works again: all changes are stored under {rootFolderPath}");
    }

    /// <summary>A pending change to a node's file. If Record is null, the file is deleted. A null Node stands for the root of the save.</summary>
    protected sealed record Change(SGNode? Node, byte[]? Record)
    {
        public long Id => Node?.NodeId ?? SGConstant.defaultNodeId;

        /// <summary>Order of writing: the root (0), changed nodes (1), then deletions (2).</summary>
        public int WriteOrder => Node is null ? 0 : Record is not null ? 1 : 2;
    }
}
