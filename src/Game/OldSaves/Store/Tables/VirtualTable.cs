using Nimbrel.DBManagerSystem;

namespace Nimbrel.SaveGameObsSystem;

/// <summary>In-memory copy of a player's table, for the main thread only. Changes are saved in the background.</summary>
public abstract class VirtualTable
{
    private readonly DBManager m_dbManager;
    private readonly ChangeQueue<DataChange> changes;

    private protected VirtualTable(string name, DBManager dbManager, int millisecondsBetweenPasses)
    {
        m_dbManager = dbManager;
        changes = new(name, millisecondsBetweenPasses, UpdateAllChangedToDisk);
        Name = name;
    }

    protected string Name { get; }

    internal void StartThreadUpdateToDisk() => changes.Start();

    /// <summary>Saves all changes made so far.</summary>
    internal void UpdateAllChangedToDisk() => changes.Flush();

    internal void StopThreadUpdateToDisk() => changes.Stop();

    /// <summary>Runs the action and writes all of its changes in one transaction.</summary>
    internal void ChangeTogether(Action change) => changes.AddTogether(change);

    private protected List<ResultRow> ReadAll()
    {
        // Take the lock, because other tables may already be writing to the file on their own threads.
        lock (m_dbManager) return m_dbManager.GetData($"SELECT * FROM {Name}").Rows;
    }

    private protected T? ReadValue<T>(string query) where T : struct
    {
        lock (m_dbManager) return m_dbManager.GetObject(query) as T?;
    }

    /// <summary>Queues a statement with the given values.</summary>
    /// <param name="insert">Statement to run with the same values if the first one changed no row.</param>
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
                // After some errors, SQLite has already rolled back the transaction.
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
