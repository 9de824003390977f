using System.Diagnostics.CodeAnalysis;
using System.Globalization;
using Nimbrel.SaveGameSystem;

namespace Nimbrel.UserEventHistorySystem;

/// <summary>Event name and parameter of a counter that has changed, both trimmed and in lower case.</summary>
public readonly record struct OnUEHChangedData(string eventName, string eventParameter);

/// <summary>Name and parameter of an event counter. Queries modify this object: they trim both and convert them to lower case.</summary>
public sealed class UEHSearchData
{
    public string? name;
    public string? parameter;
}

/// <summary>Counts the player's actions by event and parameter, per day and in total.</summary>
public static class UEHistory
{
    private const string user_event_history_key = "user_event_history";
    private const string date_key = "date";
    private const string total_key = "total";
    private const string NoParameter = "_empty";

    public static readonly Subject<OnUEHChangedData> onChanged = new();

    private static SGNode RootNode => SaveGame.Default[user_event_history_key];
    private static SGNode DateNode => RootNode[date_key];
    private static SGNode TotalNode => RootNode[total_key];

    public static void PlusAmountToday(string? eventName, float amount) => PlusAmountToday(eventName, "", amount);

    public static void PlusAmountToday(string? eventName, string? eventParameter, float amount) =>
        PlusAmountOfDate(Clock.Now, eventName, eventParameter, amount);

    public static void PlusAmountOfDate(DateTime date, string? eventName, float amount) => PlusAmountOfDate(date, eventName, "", amount);

    public static void PlusAmountOfDate(DateTime date, string? eventName, string? eventParameter, float amount)
    {
        if (!ValidateAndTryFixNameAndParameter(ref eventName, ref eventParameter)) return;
        DateNode[DateToString(date)][eventName][eventParameter].FloatValue += amount;
        TotalNode[eventName][eventParameter].FloatValue += amount;
        onChanged.Emit(new(eventName, eventParameter));
    }

    public static void SetAmountOfDate(DateTime date, string? eventName, float amount) => SetAmountOfDate(date, eventName, "", amount);

    /// <summary>Sets a counter for one day and changes its total by the difference.</summary>
    public static void SetAmountOfDate(DateTime date, string? eventName, string? eventParameter, float amount)
    {
        if (!ValidateAndTryFixNameAndParameter(ref eventName, ref eventParameter)) return;
        var day = DateNode[DateToString(date)][eventName][eventParameter];
        var oldAmount = day.FloatValue;
        day.FloatValue = amount;
        TotalNode[eventName][eventParameter].FloatValue += amount - oldAmount;
        onChanged.Emit(new(eventName, eventParameter));
    }

    public static float GetAmountOfDate(DateTime date, string? eventName, string? eventParameter = "") =>
        ValidateAndTryFixNameAndParameter(ref eventName, ref eventParameter)
            ? GetAmountOfDate(date, CreateSearchData(eventName, eventParameter)) : 0;

    public static float GetAmountOfDate(DateTime date, IEnumerable<string> listEventName) => listEventName.Sum(name => GetAmountOfDate(date, name));

    /// <summary>Returns the total of the given events on one day.</summary>
    public static float GetAmountOfDate(DateTime date, IEnumerable<UEHSearchData> listSearchData) =>
        DateNode.TryGetChild(DateToString(date), out var day) ? Sum(day, listSearchData) : 0;

    public static float GetAmountInDateRange(DateTime fromDate, DateTime toDate, string? eventName, string? eventParameter = "") =>
        GetAmountInDateRange(fromDate, toDate, CreateSearchData(eventName, eventParameter));

    public static float GetAmountInDateRange(DateTime fromDate, DateTime toDate, IEnumerable<string> listEventName) =>
        GetAmountInDateRange(fromDate, toDate, CreateSearchData(listEventName));

    /// <summary>Returns the total of the given events from the first to the last day, inclusive.</summary>
    public static float GetAmountInDateRange(DateTime fromDate, DateTime toDate, IEnumerable<UEHSearchData> listKeyToSearch)
    {
        // Validate the names only once. Sum would log an invalid name again for each day.
        var keys = listKeyToSearch.Where(key => ValidateAndTryFixNameAndParameter(ref key.name, ref key.parameter)).ToList();
        return DateNode.Where(day => StringToDate(day.Key) is var date && date >= fromDate.Date && date <= toDate.Date)
            .Sum(day => Sum(day, keys));
    }

    public static float GetTotalAmount(string? eventName, string? eventParameter = "") => GetTotalAmount(CreateSearchData(eventName, eventParameter));
    public static float GetTotalAmount(IEnumerable<string> listEventName) => GetTotalAmount(CreateSearchData(listEventName));
    public static float GetTotalAmount(IEnumerable<UEHSearchData> listSearchData) => Sum(TotalNode, listSearchData);
    public static int GetTotalAmountInt(string? eventName) => (int)GetTotalAmount(eventName);

    /// <summary>True if the node holds the counters of a day other than today. Such nodes are loaded on demand.</summary>
    internal static bool IsOtherDay(SGNode node) =>
        node.Parent is { Key: date_key, Parent: { Key: user_event_history_key, IsRoot: true } } && node.Key != DateToString(Clock.Now);

    private static UEHSearchData[] CreateSearchData(string? name, string? parameter) => [new() { name = name, parameter = parameter }];
    private static IEnumerable<UEHSearchData> CreateSearchData(IEnumerable<string> names) => names.SelectMany(name => CreateSearchData(name, ""));

    private static float Sum(SGNode counters, IEnumerable<UEHSearchData> keys)
    {
        var sum = 0f;
        foreach (var item in keys)
            if (ValidateAndTryFixNameAndParameter(ref item.name, ref item.parameter)) sum += counters[item.name][item.parameter].FloatValue;
        return sum;
    }

    private static bool ValidateAndTryFixNameAndParameter([NotNullWhen(true)] ref string? eventName, [NotNullWhen(true)] ref string? eventParameter)
    {
        if (eventName is null)
        {
            Log.Error("EventName cannot null!");
            return false;
        }
        eventName = eventName.Trim().ToLowerInvariant();
        if (eventName.Length == 0)
        {
            Log.Error("EventName cannot empty!");
            return false;
        }
        eventParameter = string.IsNullOrWhiteSpace(eventParameter) ? NoParameter : eventParameter.Trim().ToLowerInvariant();
        return true;
    }

    private static string DateToString(DateTime date) => date.ToString(DateFormats.Date, CultureInfo.InvariantCulture);
    private static DateTime StringToDate(string day) => DateTime.ParseExact(day, DateFormats.Date, CultureInfo.InvariantCulture);
}
