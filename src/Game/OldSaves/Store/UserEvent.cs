using System.Diagnostics.CodeAnalysis;
using Nimbrel.DBManagerSystem;

namespace Nimbrel.SaveGameObsSystem;

/// <summary>Event name and parameter of a counter that has changed, both trimmed and in lower case.</summary>
public readonly record struct UEChangedData(string eventName, string eventParameter);

/// <summary>Name and parameter of an event counter. Queries trim both strings in this object and convert them to lower case.</summary>
public sealed class UserEventKey
{
    public string? name;
    public string? parameter;
}

/// <summary>Counts the logged-in player's actions by event and parameter, per day and in total.</summary>
public sealed class UserEvent : UserTable
{
    private readonly VirtualTableUED m_virtualTableUED;
    private readonly VirtualTableUET m_virtualTableUET;

    public static readonly Subject<UEChangedData> onChanged = new();

    // Loads both tables before the base constructor starts their background threads.
    public UserEvent(DBManager dbManager) : this(new VirtualTableUED(dbManager), new VirtualTableUET(dbManager)) { }

    private UserEvent(VirtualTableUED days, VirtualTableUET totals) : base(days, totals)
    {
        m_virtualTableUED = days;
        m_virtualTableUET = totals;
    }

    public static void PostOnChanged(string eventName, string eventParameter) => onChanged.Emit(new(eventName, eventParameter));

    public void PlusAmountToday(string? eventName, float amount) => PlusAmountToday(eventName, "", amount);

    public void PlusAmountToday(string? eventName, string? eventParameter, float amount) =>
        PlusAmountOfDate(Clock.Now, eventName, eventParameter, amount);

    public void PlusAmountOfDate(DateTime date, string? eventName, float amount) => PlusAmountOfDate(date, eventName, "", amount);

    public void PlusAmountOfDate(DateTime date, string? eventName, string? eventParameter, float amount)
    {
        if (!ValidateAndTryFixNameAndParameter(ref eventName, ref eventParameter)) return;
        m_virtualTableUED.SaveToVirtual(date, eventName, eventParameter, m_virtualTableUED.GetAmountOfDate(date, eventName, eventParameter) + amount);
        m_virtualTableUET.PlusToVirtual(eventName, eventParameter, amount);
        PostOnChanged(eventName, eventParameter);
    }

    public void SetAmountOfDate(DateTime date, string? eventName, float amount) => SetAmountOfDate(date, eventName, "", amount);

    /// <summary>Sets an event's counter for one day, and adjusts its total over all days.</summary>
    public void SetAmountOfDate(DateTime date, string? eventName, string? eventParameter, float amount)
    {
        if (!ValidateAndTryFixNameAndParameter(ref eventName, ref eventParameter)) return;
        var oldAmount = m_virtualTableUED.GetAmountOfDate(date, eventName, eventParameter);
        m_virtualTableUED.SaveToVirtual(date, eventName, eventParameter, amount);
        m_virtualTableUET.PlusToVirtual(eventName, eventParameter, amount - oldAmount);
        PostOnChanged(eventName, eventParameter);
    }

    /// <param name="eventParameter">Null to count the event with any parameter, or an empty string to count it only without a parameter.</param>
    public float GetAmountOfDate(DateTime date, string? eventName, string? eventParameter = null) =>
        TryNormalize(ref eventName, ref eventParameter) ? m_virtualTableUED.GetAmountOfDate(date, eventName, eventParameter) : 0f;

    public float GetAmountOfDate(DateTime date, IEnumerable<string> names) => names.Sum(name => GetAmountOfDate(date, name));

    /// <summary>Returns the sum of the counters for one day. Skips keys without a name.</summary>
    public float GetAmountOfDate(DateTime date, IEnumerable<UserEventKey> keys) =>
        keys.Sum(key => TryNormalize(ref key.name, ref key.parameter) ? m_virtualTableUED.GetAmountOfDate(date, key.name, key.parameter) : 0f);

    /// <summary>Returns the amount counted for an event between two days, inclusive.</summary>
    public float GetAmountInDateRange(DateTime from, DateTime to, string? eventName, string? eventParameter = null) =>
        TryNormalize(ref eventName, ref eventParameter) ? m_virtualTableUED.GetAmountInDateRange(from, to, eventName, eventParameter) : 0f;

    public float GetAmountInDateRange(DateTime from, DateTime to, IEnumerable<string> names) => GetAmountInDateRange(from, to, CreateKeys(names));

    /// <summary>Returns the total of several events between two days, inclusive, or 0 if any event has no name.</summary>
    public float GetAmountInDateRange(DateTime from, DateTime to, IEnumerable<UserEventKey> keys) =>
        SumOrZero(keys, (name, parameter) => m_virtualTableUED.GetAmountInDateRange(from, to, name, parameter));

    public float GetTotalAmount(string? eventName, string? eventParameter = null) =>
        TryNormalize(ref eventName, ref eventParameter) ? m_virtualTableUET.GetAmount(eventName, eventParameter) : 0f;

    public float GetTotalAmount(IEnumerable<string> names) => GetTotalAmount(CreateKeys(names));

    /// <summary>Returns the total of several events over all days, or 0 if any event has no name.</summary>
    public float GetTotalAmount(IEnumerable<UserEventKey> keys) => SumOrZero(keys, m_virtualTableUET.GetAmount);

    /// <summary>Deletes the counters of all but the newest <paramref name="dayCapacity"/> days. Keeps the totals.</summary>
    public int DeleteAllDayOutOfCapacity(int dayCapacity) => m_virtualTableUED.DeleteAllDayOutCapacityToVirtual(dayCapacity);

    public static bool ValidateAndTryFixNameAndParameter([NotNullWhen(true)] ref string? eventName, [NotNull] ref string? eventParameter)
    {
        eventParameter ??= "";
        return TryNormalize(ref eventName, ref eventParameter!);
    }

    public static bool ValidateAndTryFixName([NotNullWhen(true)] ref string? eventName)
    {
        if (eventName is null)
        {
            Log.Error("EventName cannot null!");
            return false;
        }
        eventName = eventName.Trim().ToLowerInvariant();
        if (eventName.Length == 0) Log.Error("EventName cannot empty!");
        return eventName.Length > 0;
    }

    /// <summary>Trims the strings and converts them to lower case. Returns false if the name is missing.</summary>
    private static bool TryNormalize([NotNullWhen(true)] ref string? eventName, ref string? eventParameter)
    {
        eventParameter = eventParameter?.Trim().ToLowerInvariant();
        return ValidateAndTryFixName(ref eventName);
    }

    private static IEnumerable<UserEventKey> CreateKeys(IEnumerable<string> names) => names.Select(name => new UserEventKey { name = name });

    private static float SumOrZero(IEnumerable<UserEventKey> keys, Func<string, string?, float> getAmount)
    {
        var sum = 0f;
        foreach (var key in keys)
        {
            if (!TryNormalize(ref key.name, ref key.parameter)) return 0f;
            sum += getAmount(key.name, key.parameter);
        }
        return sum;
    }
}
