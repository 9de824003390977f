using System.Text.Json;

namespace Nimbrel.SaveGameSystem;

/// <summary>Stores the records of a save tree. Decides when and how changes are written.</summary>
public abstract class StorageService
{
    public abstract void OpenService(Database database);

    /// <summary>Writes pending changes and closes the service. Later changes are not written.</summary>
    public abstract void CloseService();

    public abstract void SaveAllChangesImmediately();
    public abstract JsonElement? LoadDatabaseDataJson(Database database);
    public abstract void SetDatabaseChanged(Database database);
    public abstract JsonElement? LoadNodeDataJson(SGNode node);

    /// <summary>Loads a record without the database lock, so that worker threads can load in parallel. Not supported by default.</summary>
    public virtual JsonElement? LoadNodeDataJsonNoLock(long nodeId) => throw new NotSupportedException(
        "InitializeAllChild will use LoadNodeDataJsonNoLock, but storage service in use not implement this method");

    /// <summary>Called after a node has been changed or deleted. Implementations must remove the record of a deleted node.</summary>
    public abstract void SetNodeChanged(SGNode node);

    public virtual bool HasRunningProcess() => false;
    public virtual bool HasChangesNeedWriteToStorage() => false;

    /// <summary>True if the last write has failed and its changes are waiting for the next attempt.</summary>
    public virtual bool IsWritingFailing() => false;

    /// <summary>Copies all stored data to a new folder and returns its path. Throws on failure.</summary>
    public virtual string CreateBackup() => throw new NotSupportedException("This storage service cannot create backups.");

    /// <summary>True if a stored record already has the id. A new node must then get another id.</summary>
    public virtual bool HasNodeRecord(long nodeId) => false;
}
