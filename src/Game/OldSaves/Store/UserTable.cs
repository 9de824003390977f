namespace Nimbrel.SaveGameObsSystem;

/// <summary>Base class for the logged-in player's tables. Saves changes in the background.</summary>
public abstract class UserTable
{
    private readonly VirtualTable[] tables;
    private readonly SaveOnLeave saveOnLeave;

    private protected UserTable(params VirtualTable[] tables)
    {
        this.tables = tables;
        foreach (var table in tables) table.StartThreadUpdateToDisk();
        saveOnLeave = new(GetType().Name, "Update all changed to disk", () =>
        {
            foreach (var table in tables) table.UpdateAllChangedToDisk();
        });
    }

    private protected bool m_loggedOut { get; private set; }

    /// <summary>Saves all changes and stops the background threads. Later changes are not saved.</summary>
    internal void Logout()
    {
        m_loggedOut = true;
        saveOnLeave.Dispose();
        foreach (var table in tables) table.StopThreadUpdateToDisk();
    }
}
