namespace Nimbrel.SaveGameObsSystem;

/// <summary>Base class for the tables of the logged-in player. Saves changes in the background, and immediately on a pause, quit or logout.</summary>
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

    /// <summary>Stops saving in the background, and returns once all changes are saved. Later changes are kept only in memory.</summary>
    internal void Logout()
    {
        m_loggedOut = true;
        saveOnLeave.Dispose();
        foreach (var table in tables) table.StopThreadUpdateToDisk();
    }
}
