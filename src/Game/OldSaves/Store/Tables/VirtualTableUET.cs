using Nimbrel.DBManagerSystem;

namespace Nimbrel.SaveGameObsSystem;

/// <summary>The table "UserEventTotal". Its totals include days that have been deleted from "UserEventDate".</summary>
public sealed class VirtualTableUET : VirtualTable
{
    private const string m_qrUpdateToDisk = "UPDATE UserEventTotal SET amount = ?, sync_status = ? WHERE event_name = ? AND event_parameter = ?";
    private const string m_qrInsertToDisk = "INSERT INTO UserEventTotal (amount, sync_status, event_name, event_parameter) VALUES(?, ?, ?, ?)";

    private readonly EventRows m_dictRow = new();

    public VirtualTableUET(DBManager dbManager) : base("UserEventTotal", dbManager, millisecondsBetweenPasses: 18)
    {
        foreach (var row in ReadAll()) m_dictRow.Add(row);
    }

    /// <param name="eventParameter">Null or empty for the total over all parameters.</param>
    public float GetAmount(string eventName, string? eventParameter) =>
        m_dictRow.GetAmount(eventName, string.IsNullOrEmpty(eventParameter) ? null : eventParameter);

    public void PlusToVirtual(string eventName, string eventParameter, float difference)
    {
        var amount = difference + m_dictRow.GetAmount(eventName, eventParameter);
        m_dictRow.Set(eventName, eventParameter, amount);
        Queue(m_qrUpdateToDisk, m_qrInsertToDisk, amount, (int)SyncStatus.NotSync, eventName, eventParameter);
    }
}
