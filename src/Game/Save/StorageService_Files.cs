using System.Text.Json;
using Nimbrel.SaveGameSystem.Security;
using Nimbrel.UserEventHistorySystem;

namespace Nimbrel.SaveGameSystem.StorageServices;

/// <summary>
/// Decides when the changes of a tree are written into its folder; how is up to each layout. A writer in the background looks every few
/// milliseconds for changes and writes them once it has been quiet for a moment, or after a while when it never is. What the disk refuses is
/// tried again.
/// </summary>
/// <remarks>
/// A pass copies all changed records at one moment under the database lock and takes the writing lock before it lets go of
/// that one. So files receive their records in the order of the copies, and whoever writes never waits for the tree.
/// </remarks>
/// <param name="rootFolderPathFormat">Below the data folder; {0} is the id of the database.</param>
/// <param name="checkPerMillisecond">Between two looks.</param>
/// <param name="quietMilliseconds">A pass waits until changes have paused for longer than this.</param>
/// <param name="maxMillisecondIgnoreSave">When they never pause, a pass comes when this is over since the last one.</param>
public abstract class StorageService_Files(
    string rootFolderPathFormat, int checkPerMillisecond, int quietMilliseconds, int maxMillisecondIgnoreSave) : StorageService
{
    protected const string dbFileName = "db.dat";
    private const string dbPassFileName = "dbp.dat";
    private const int MillisecondsToRetry = 1000;
    private const int MillisecondsBetweenGlances = 1000;

    // Under the database lock:
    private readonly HashSet<SGNode> hashSetNodeChanged = [];
    private readonly Disposables disposables = new();
    private bool databaseChanged;
    private bool isServiceClosed;

    // Under the writing lock: what the last pass could not write.
    private readonly Lock writing = new();
    private readonly List<Change> failed = [];

    /// <summary>A copy was taken that is not yet on the disk as a whole.</summary>
    private volatile bool isUnwritten;

    private volatile bool isWritingFailing;

    /// <summary>Counts the writer's sleeps, in milliseconds; slower than a clock by what the passes take.</summary>
    private long currentMillisecond;
    private long lastTimeSetChanges;
    private long lastTimeUpdateAllChangesToDisk;
    private long nextTry;
    private long nextGlance;

    private volatile bool isUpdatingAllChangesToDisk;
    private Database database = null!;

    private string password = "";

    protected byte[] dbPassBytes { get; private set; } = [];
    protected string rootFolderPath { get; private set; } = "";
    protected string FilePath_Database => Path.Combine(rootFolderPath, dbFileName);
    private string FilePath_Password => Path.Combine(rootFolderPath, dbPassFileName);

    /// <summary>All files that the password has to open, the surest first.</summary>
    protected virtual IEnumerable<string> Records => [];

    public override void OpenService(Database database)
    {
        this.database = database;
        rootFolderPath = Path.Combine(App.DataFolder, string.Format(rootFolderPathFormat, database.DatabaseId));
        Directory.CreateDirectory(rootFolderPath);
        // Also those that the writing itself would stumble over.
        foreach (var folder in Directory.GetDirectories(rootFolderPath))
            if (Path.GetExtension(folder) is ".dat" or ".copy" or ".new") SafeFile.SetFolderAside(folder);
        password = GetPassword();
        dbPassBytes = SGAesEncrypt.GetKeyBytes(password);
        isUnwritten = Open();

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

    public override JsonElement? LoadNodeDataJson(SGNode node) => node.HasNodeId
        ? LoadNodeDataJsonNoLock(node.NodeId)
        : throw new InvalidOperationException($"Không thể load dataJson cho node không có nodeId ({node})");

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

    /// <summary>Looks at what is there, and answers whether something of it is still to be written.</summary>
    protected abstract bool Open();

    /// <summary>Writes the changes, in this order where there are several files.</summary>
    /// <param name="failed">Receives those that have to be written again.</param>
    /// <returns>Why they failed; none when all is on the disk.</returns>
    protected abstract Exception? Write(List<Change> changes, List<Change> failed);

    protected byte[] Encrypt(byte[] record) => SGAesEncrypt.EncryptBytes(record, dbPassBytes);

    private string GetPassword()
    {
        if (Find() is { Length: > 0 } found) return found;
        Log.Exception(new InvalidDataException($"{FilePath_Password} is empty"));
        Log.Error("Get DB Pass Error -> Delete database and re-create");
        Log.Info($"The old records are kept in {SafeFile.SetAside(rootFolderPath)}");
        SaveGame.MarkPartLost();
        Directory.CreateDirectory(rootFolderPath);
        return Find();

        string Find() => SgPassManager.GetOrCreateDbPassInFile(FilePath_Password, database.DatabaseId, Records);
    }

    /// <summary>Without it, no record could be read again.</summary>
    private Exception? KeepPassword()
    {
        if (File.Exists(FilePath_Password)) return null;
        try
        {
            SgPassManager.KeepDbPassInFile(FilePath_Password, database.DatabaseId, password);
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
        var isQuiet = currentMillisecond - lastTimeSetChanges > quietMilliseconds;
        var isOverdue = currentMillisecond - lastTimeUpdateAllChangesToDisk > maxMillisecondIgnoreSave;
        if (isServiceClosed || currentMillisecond < nextTry || !(isQuiet || isOverdue)) return false;
        lastTimeUpdateAllChangesToDisk = currentMillisecond;
        return HasChangesNeedWriteToStorage() || IsFolderCleaned();
    }

    /// <summary>While nobody plays nothing changes, and yet all may be gone. Asked now and then.</summary>
    private bool IsFolderCleaned()
    {
        if (currentMillisecond < nextGlance) return false;
        nextGlance = currentMillisecond + MillisecondsBetweenGlances;
        return !File.Exists(FilePath_Password);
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
        MarkRemoved();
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

    /// <summary>A cleaning tool may take the files of a running game. What they held is still in memory.</summary>
    private void MarkRemoved()
    {
        if (!database.IsInitialized) return;
        databaseChanged |= !File.Exists(FilePath_Database);
        // After years there are thousands of files for past days: they are only asked for when more is gone.
        var read = database.FindRead(except: File.Exists(FilePath_Password) ? UEHistory.IsOtherDay : _ => false);
        hashSetNodeChanged.UnionWith(read.Where(node => !HasNodeRecord(node.NodeId)));
    }

    /// <summary>What fails is tried again, with whatever changed until then.</summary>
    private void Write(List<Change> changes)
    {
        failed.Clear();
        var problem = KeepPassword();
        if (problem is null) problem = Write(changes, failed);
        else failed.AddRange(changes);
        isUnwritten = problem is not null;
        var wasFailing = isWritingFailing;
        isWritingFailing = isUnwritten;
        nextTry = isUnwritten ? currentMillisecond + MillisecondsToRetry : 0;
        if (problem is not null && !wasFailing)
            Log.Error($"Not all changes could be saved under {rootFolderPath}, trying again until they are: {problem.Message}");
        if (problem is null && wasFailing) Log.Info($"All changes are saved again under {rootFolderPath}");
    }

    /// <summary>A record to be written, or to be removed when there is none; without a node, that of the database.</summary>
    protected sealed record Change(SGNode? Node, byte[]? Record)
    {
        public long Id => Node?.NodeId ?? SGConstant.defaultNodeId;

        /// <summary>First the ids that are used up, last the files that no record names any more.</summary>
        public int Turn => Node is null ? 0 : Record is not null ? 1 : 2;
    }
}
