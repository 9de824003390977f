using Nimbrel.DBManagerSystem;

namespace Nimbrel.SaveGameObsSystem;

/// <summary>
/// A table of a logged-in user. It is read whole at the login; from then on its rows live in memory, and what changes is also
/// queued for the file. Only the main thread touches the rows.
/// </summary>
public abstract class VirtualTable
{
    private readonly DBManager m_dbManager;
    private readonly ChangeQueue<DataChange> changes;

    private protected VirtualTable(string name, DBManager dbManager)
    {
        m_dbManager = dbManager;
        changes = new(name, UpdateAllChangedToDisk);
        Name = name;
    }

    protected string Name { get; }

    internal void StartThreadUpdateToDisk() => changes.Start();

    /// <summary>Saves what has changed until now.</summary>
    internal void UpdateAllChangedToDisk() => changes.Flush();

    internal void StopThreadUpdateToDisk() => changes.End();

    /// <summary>All changes made meanwhile reach the file together or, after a crash, not at all.</summary>
    internal void ChangeTogether(Action change) => changes.Together(change);

    private protected List<ResultRow> ReadAll()
    {
        // Workers of other tables may be writing already.
        lock (m_dbManager) return m_dbManager.GetData($"SELECT * FROM {Name}").Rows;
    }

    private protected T? ReadValue<T>(string query) where T : struct
    {
        lock (m_dbManager) return m_dbManager.GetObject(query) as T?;
    }

    /// <summary>Queues a statement with the values as they are now.</summary>
    /// <param name="insert">Runs with the same values when the first statement found no row.</param>
    private protected void Queue(string query, string? insert, params object?[] values) => changes.Add(new(query, insert, values));

    private void UpdateAllChangedToDisk(List<DataChange> batch, bool isLastTry)
    {
        lock (m_dbManager)
        {
            m_dbManager.SetData("BEGIN IMMEDIATE");
            try
            {
                foreach (var change in batch) SaveToDisk(change, isLastTry);
                m_dbManager.SetData("COMMIT");
            }
            catch
            {
                // Some errors end the transaction by themselves.
                if (m_dbManager.IsBusy) m_dbManager.SetData("ROLLBACK");
                throw;
            }
        }
    }

    private void SaveToDisk(DataChange change, bool isLastTry)
    {
        try
        {
            var changed = m_dbManager.SetData(change.Query, change.Values);
            if (changed == 0 && change.Insert is not null) m_dbManager.SetData(change.Insert, change.Values);
        }
        catch (SqliteException error) when (isLastTry && !error.IsTransient)
        {
            Log.Error($"{Name}: a change is lost, because it cannot be saved: {error.Message}");
        }
    }

    private sealed record DataChange(string Query, string? Insert, object?[] Values);
}
