using System.Diagnostics.CodeAnalysis;
using Nimbrel.DBManagerSystem;

namespace Nimbrel.SaveGameObsSystem;

/// <summary>A counter that changed, with its texts as they are stored.</summary>
public readonly record struct UEChangedData(string eventName, string eventParameter);

/// <summary>One counter to look up. A query brings its texts into their stored form.</summary>
public sealed class UserEventKey
{
    public string? name;
    public string? parameter;
}

/// <summary>
/// Counts what the logged-in player does, by event and parameter, for each day and in all. Case and blanks around the texts make
/// no difference. A query without a parameter sums all of them; an empty one asks a day for the event without a parameter, and a
/// total for all again.
/// </summary>
public sealed class UserEvent : UserTable
{
    private readonly VirtualTableUED m_virtualTableUED;
    private readonly VirtualTableUET m_virtualTableUET;

    public static readonly Subject<UEChangedData> onChanged = new();

    // Both tables are read before the first of them starts its thread.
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

    /// <summary>Corrects a day; the total moves by the difference.</summary>
    public void SetAmountOfDate(DateTime date, string? eventName, string? eventParameter, float amount)
    {
        if (!ValidateAndTryFixNameAndParameter(ref eventName, ref eventParameter)) return;
        var old = m_virtualTableUED.GetAmountOfDate(date, eventName, eventParameter);
        m_virtualTableUED.SaveToVirtual(date, eventName, eventParameter, amount);
        m_virtualTableUET.PlusToVirtual(eventName, eventParameter, amount - old);
        PostOnChanged(eventName, eventParameter);
    }

    public float GetAmountOfDate(DateTime date, string? eventName, string? eventParameter = null) =>
        TryFix(ref eventName, ref eventParameter) ? m_virtualTableUED.GetAmountOfDate(date, eventName, eventParameter) : 0f;

    public float GetAmountOfDate(DateTime date, IEnumerable<string> names) => names.Sum(name => GetAmountOfDate(date, name));

    /// <summary>A key without a name counts nothing.</summary>
    public float GetAmountOfDate(DateTime date, IEnumerable<UserEventKey> keys) =>
        keys.Sum(key => TryFix(ref key.name, ref key.parameter) ? m_virtualTableUED.GetAmountOfDate(date, key.name, key.parameter) : 0f);

    /// <summary>Both days are included.</summary>
    public float GetAmountInDateRange(DateTime from, DateTime to, string? eventName, string? eventParameter = null) =>
        TryFix(ref eventName, ref eventParameter) ? m_virtualTableUED.GetAmountInDateRange(from, to, eventName, eventParameter) : 0f;

    public float GetAmountInDateRange(DateTime from, DateTime to, IEnumerable<string> names) => GetAmountInDateRange(from, to, KeysOf(names));

    /// <summary>0 as soon as one key has no name.</summary>
    public float GetAmountInDateRange(DateTime from, DateTime to, IEnumerable<UserEventKey> keys) =>
        SumOrNothing(keys, (name, parameter) => m_virtualTableUED.GetAmountInDateRange(from, to, name, parameter));

    public float GetTotalAmount(string? eventName, string? eventParameter = null) =>
        TryFix(ref eventName, ref eventParameter) ? m_virtualTableUET.GetAmount(eventName, eventParameter) : 0f;

    public float GetTotalAmount(IEnumerable<string> names) => GetTotalAmount(KeysOf(names));

    /// <summary>0 as soon as one key has no name.</summary>
    public float GetTotalAmount(IEnumerable<UserEventKey> keys) => SumOrNothing(keys, m_virtualTableUET.GetAmount);

    /// <summary>Keeps only the newest days and answers how many went. The totals stay.</summary>
    public int DeleteAllDayOutOfCapacity(int dayCapacity) => m_virtualTableUED.DeleteAllDayOutCapacityToVirtual(dayCapacity);

    public static bool ValidateAndTryFixNameAndParameter([NotNullWhen(true)] ref string? eventName, [NotNull] ref string? eventParameter)
    {
        eventParameter ??= "";
        return TryFix(ref eventName, ref eventParameter!);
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

    /// <summary>For queries, in which no parameter means all of them.</summary>
    private static bool TryFix([NotNullWhen(true)] ref string? eventName, ref string? eventParameter)
    {
        eventParameter = eventParameter?.Trim().ToLowerInvariant();
        return ValidateAndTryFixName(ref eventName);
    }

    private static IEnumerable<UserEventKey> KeysOf(IEnumerable<string> names) => names.Select(name => new UserEventKey { name = name });

    private static float SumOrNothing(IEnumerable<UserEventKey> keys, Func<string, string?, float> getAmount)
    {
        var sum = 0f;
        foreach (var key in keys)
        {
            if (!TryFix(ref key.name, ref key.parameter)) return 0f;
            sum += getAmount(key.name, key.parameter);
        }
        return sum;
    }
}
