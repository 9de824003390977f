using System.Globalization;
using Nimbrel.DataTableSystem.SqliteTableSystem;
using Nimbrel.DBManagerSystem;

namespace Nimbrel.SaveGameObsSystem;

/// <summary>The table "UserEventDate", with event counters per day.</summary>
public sealed class VirtualTableUED : VirtualTable
{
    private const string m_qrUpdateToDisk =
        "UPDATE UserEventDate SET amount = ?, sync_status = ? WHERE date = ? AND event_name = ? AND event_parameter = ?";
    private const string m_qrInsertToDisk =
        "INSERT INTO UserEventDate (amount, sync_status, date, event_name, event_parameter) VALUES(?, ?, ?, ?, ?)";
    private const string m_qrDeleteOneDay = "DELETE FROM UserEventDate Where date = ?";

    private readonly Dictionary<DateTime, EventRows> m_dictRow = [];

    public VirtualTableUED(DBManager dbManager) : base("UserEventDate", dbManager, millisecondsBetweenPasses: 17)
    {
        foreach (var row in ReadAll())
            GetOrAddRows(DateTime.ParseExact(row.GetString("date"), DateFormats.Date, CultureInfo.InvariantCulture)).Add(row);
    }

    /// <param name="eventParameter">Null for all parameters. Empty to count only events without one.</param>
    public float GetAmountOfDate(DateTime date, string eventName, string? eventParameter) =>
        m_dictRow.GetValueOrDefault(date.Date)?.GetAmount(eventName, eventParameter) ?? 0f;

    /// <summary>Returns the total amount of an event from the first to the last day, inclusive.</summary>
    public float GetAmountInDateRange(DateTime from, DateTime to, string eventName, string? eventParameter) =>
        m_dictRow.Where(day => day.Key >= from.Date && day.Key <= to.Date).Sum(day => day.Value.GetAmount(eventName, eventParameter));

    public void SaveToVirtual(DateTime date, string eventName, string eventParameter, float amount)
    {
        GetOrAddRows(date.Date).Set(eventName, eventParameter, amount);
        Queue(m_qrUpdateToDisk, m_qrInsertToDisk, amount, (int)SyncStatus.NotSync, TextOf(date), eventName, eventParameter);
    }

    /// <summary>Deletes all days except the newest <paramref name="dayCapacity"/>. Returns the number of deleted days.</summary>
    public int DeleteAllDayOutCapacityToVirtual(int dayCapacity)
    {
        var oldest = m_dictRow.Keys.Order().SkipLast(dayCapacity).ToList();
        foreach (var day in oldest)
        {
            m_dictRow.Remove(day);
            Queue(m_qrDeleteOneDay, null, TextOf(day));
        }
        return oldest.Count;
    }

    private static string TextOf(DateTime date) => date.ToString(DateFormats.Date, CultureInfo.InvariantCulture);

    private EventRows GetOrAddRows(DateTime day)
    {
        if (!m_dictRow.TryGetValue(day, out var rows)) m_dictRow[day] = rows = new();
        return rows;
    }
}
