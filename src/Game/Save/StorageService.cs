using System.Text.Json;

namespace Nimbrel.SaveGameSystem;

/// <summary>
/// Where a save tree keeps its records. The tree asks for a record when it is first touched and reports every change;
/// when and how they are written is the service's business. A load that answers none means "nothing stored yet".
/// </summary>
public abstract class StorageService
{
    public abstract void OpenService(Database database);

    /// <summary>Writes what is pending; nothing is written afterwards.</summary>
    public abstract void CloseService();

    public abstract void SaveAllChangesImmediately();
    public abstract JsonElement? LoadDatabaseDataJson(Database database);
    public abstract void SetDatabaseChanged(Database database);
    public abstract JsonElement? LoadNodeDataJson(SGNode node);

    /// <summary>For loading many records side by side: called on worker threads, without the database lock.</summary>
    public virtual JsonElement? LoadNodeDataJsonNoLock(long nodeId) => throw new NotSupportedException(
        "InitializeAllChild will use LoadNodeDataJsonNoLock, but storage service in use not implement this method");

    /// <summary>Also called for a deleted node, whose record is then to be removed.</summary>
    public abstract void SetNodeChanged(SGNode node);

    public virtual bool HasRunningProcess() => false;
    public virtual bool HasChangesNeedWriteToStorage() => false;

    /// <summary>Whether the last attempt to write has failed, so that changes are waiting for the next one.</summary>
    public virtual bool IsWritingFailing() => false;

    /// <summary>Puts a copy of all that is stored beside it, and answers where. An error when that is not possible.</summary>
    public virtual string KeepCopy() => throw new NotSupportedException("This storage keeps no copies.");

    /// <summary>Whether something is stored under this id, so that no new node may have it.</summary>
    public virtual bool HasNodeRecord(long nodeId) => false;
}
