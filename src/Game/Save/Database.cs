using System.Text.Json;

namespace Nimbrel.SaveGameSystem;

public static class SGConstant
{
    public const long defaultChildKeySeq = -1;
    public const long defaultNodeIdSeq = 100;
    public const long defaultNodeId = 0;
}

/// <summary>A save database: a tree of nodes. The object is also the lock for the whole tree.</summary>
public sealed class Database(string databaseId, StorageService storageService) : NodeHolder
{
    private long nodeIdSeq = SGConstant.defaultNodeIdSeq;

    // Steps that undo the running transaction, latest first. Null if none is running.
    private Stack<Action>? undoSteps;

    public string DatabaseId { get; } = databaseId;
    public StorageService StorageService { get; } = storageService;
    public bool IsDatabaseClosed { get; private set; }

    /// <summary>True once the stored record of any node has been loaded.</summary>
    internal bool HasLoadedNode { get; set; }

    /// <summary>The last assigned node id.</summary>
    public long NodeIdSeq
    {
        get
        {
            lock (this)
            {
                InitializeIfNot();
                return nodeIdSeq;
            }
        }
    }

    internal override Database Tree => this;

    /// <summary>True while a <see cref="Change"/> call is running. Every modification must then call <see cref="AddUndoStep"/>.</summary>
    internal bool IsUndoable => undoSteps is not null;

    /// <summary>Runs the action as a transaction. If it throws, all of its changes are undone.</summary>
    public T Change<T>(Func<T> action)
    {
        lock (this)
        {
            var outer = undoSteps;
            var steps = undoSteps = outer ?? new();
            var first = steps.Count;
            try
            {
                return action();
            }
            catch
            {
                undoSteps = null;
                // Undo only this transaction. An outer one may catch the exception and keep its own changes.
                while (steps.Count > first) steps.Pop()();
                throw;
            }
            finally
            {
                undoSteps = outer;
            }
        }
    }

    /// <inheritdoc cref="Change{T}"/>
    public void Change(Action action) => Change(() =>
    {
        action();
        return true;
    });

    internal void AddUndoStep(Action undo) => undoSteps?.Push(undo);

    public void OpenDatabase()
    {
        lock (this)
        {
            StorageService.OpenService(this);
            try
            {
                InitializeIfNot();
            }
            catch
            {
                StorageService.CloseService();
                throw;
            }
        }
    }

    /// <summary>Writes pending changes and closes the database. Later changes are not saved.</summary>
    public void CloseDatabase()
    {
        if (IsDatabaseClosed) return;
        IsDatabaseClosed = true;
        StorageService.CloseService();
    }

    public void SaveAllChangesImmediately()
    {
        if (IsDatabaseClosed) Log.Error("Cannot save because database closed");
        else StorageService.SaveAllChangesImmediately();
    }

    /// <inheritdoc cref="StorageService.CreateBackup"/>
    public string CreateBackup() => StorageService.CreateBackup();

    public bool IsStorageServiceHasRunningProcess() => StorageService.HasRunningProcess();
    public bool HasChangesNeedWriteToStorage() => StorageService.HasChangesNeedWriteToStorage();

    /// <summary>Returns a new node id. Skips ids that are already used by stored records.</summary>
    internal long IncreaseNodeIdSeq()
    {
        InitializeIfNot();
        do nodeIdSeq++;
        while (StorageService.HasNodeRecord(nodeIdSeq));
        MarkRecordChanged();
        return nodeIdSeq;
    }

    private protected override void LogUninitialized() => Log.Error("Chưa initialized, to json sẽ lấy từ disk");
    private protected override JsonElement? LoadRecord() => StorageService.LoadDatabaseDataJson(this);
    private protected override void MarkRecordChanged() => StorageService.SetDatabaseChanged(this);
    private protected override void WriteHeader(RecordWriter record) => record.Member(KeyDefine.nodeIdSequence, nodeIdSeq);

    private protected override void ReadHeader(JsonElement record) =>
        nodeIdSeq = RecordReader.Long(record, KeyDefine.nodeIdSequence, SGConstant.defaultNodeIdSeq);
}
