using System.Text.Json;

namespace Nimbrel.SaveGameSystem;

public static class SGConstant
{
    public const long defaultChildKeySeq = -1;
    public const long defaultNodeIdSeq = 100;
    public const long defaultNodeId = 0;
}

/// <summary>One save tree: its top-level nodes, the ids of its records, and, as an object, the lock of all of them.</summary>
public sealed class Database(string databaseId, StorageService storageService) : NodeHolder
{
    private long nodeIdSeq = SGConstant.defaultNodeIdSeq;

    // Each one undoes a step of the running change, the latest on top. Null while no change is running.
    private Stack<Action>? undoSteps;

    public string DatabaseId { get; } = databaseId;
    public StorageService StorageService { get; } = storageService;
    public bool IsDatabaseClosed { get; private set; }

    /// <summary>The last node id that was handed out.</summary>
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

    /// <summary>True while a <see cref="Change"/> is running and needs an <see cref="AddUndoStep"/> for whatever is changed.</summary>
    internal bool IsUndoable => undoSteps is not null;

    /// <summary>
    /// Runs the action under the lock of the tree, so that all of its changes reach the disk together. If it throws, they are undone and the
    /// exception is passed on. Changes may be nested: an outer one that catches the exception keeps its own steps.
    /// </summary>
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

    /// <summary>Writes what is pending. The tree can still be used afterwards, but nothing more is stored.</summary>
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

    /// <inheritdoc cref="StorageService.KeepCopy"/>
    public string KeepCopy() => StorageService.KeepCopy();

    public bool IsStorageServiceHasRunningProcess() => StorageService.HasRunningProcess();
    public bool HasChangesNeedWriteToStorage() => StorageService.HasChangesNeedWriteToStorage();

    /// <summary>The id for a node that gets its first child. One under which something is stored is never handed out again.</summary>
    internal long IncreaseNodeIdSeq()
    {
        InitializeIfNot();
        do nodeIdSeq++;
        while (StorageService.HasNodeRecord(nodeIdSeq));
        MarkRecordChanged();
        return nodeIdSeq;
    }

    private protected override JsonElement? LoadRecord() => StorageService.LoadDatabaseDataJson(this);
    private protected override void MarkRecordChanged() => StorageService.SetDatabaseChanged(this);
    private protected override void WriteHead(RecordWriter record) => record.Member(KeyDefine.nodeIdSequence, nodeIdSeq);

    private protected override void ReadHead(JsonElement record) =>
        nodeIdSeq = RecordReader.Long(record, KeyDefine.nodeIdSequence, SGConstant.defaultNodeIdSeq);
}
