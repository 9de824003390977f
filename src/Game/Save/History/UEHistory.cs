using System.Diagnostics.CodeAnalysis;
using System.Globalization;
using Nimbrel.SaveGameSystem;

namespace Nimbrel.UserEventHistorySystem;

/// <summary>A counter that changed, with its texts as they are stored.</summary>
public readonly record struct OnUEHChangedData(string eventName, string eventParameter);

/// <summary>One counter to look up. Reading a list brings the texts of its entries into their stored form.</summary>
public sealed class UEHSearchData
{
    public string? name;
    public string? parameter;
}

/// <summary>
/// Counts what the player does, by event and parameter, for each day and in all. Case and blanks around the texts make no
/// difference; an event without a name counts nothing and reads 0.
/// </summary>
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

    /// <summary>Corrects a day; the total moves by the difference.</summary>
    public static void SetAmountOfDate(DateTime date, string? eventName, string? eventParameter, float amount)
    {
        if (!ValidateAndTryFixNameAndParameter(ref eventName, ref eventParameter)) return;
        var day = DateNode[DateToString(date)][eventName][eventParameter];
        var old = day.FloatValue;
        day.FloatValue = amount;
        TotalNode[eventName][eventParameter].FloatValue += amount - old;
        onChanged.Emit(new(eventName, eventParameter));
    }

    public static float GetAmountOfDate(DateTime date, string? eventName, string? eventParameter = "") =>
        GetAmountOfDate(date, One(eventName, eventParameter));

    public static float GetAmountOfDate(DateTime date, IEnumerable<string> listEventName) => GetAmountOfDate(date, Each(listEventName));

    /// <summary>A day on which nothing was counted stays out of the save.</summary>
    public static float GetAmountOfDate(DateTime date, IEnumerable<UEHSearchData> listSearchData) =>
        DateNode.TryGetChild(DateToString(date), out var day) ? Sum(day, listSearchData) : 0;

    public static float GetAmountInDateRange(DateTime fromDate, DateTime toDate, string? eventName, string? eventParameter = "") =>
        GetAmountInDateRange(fromDate, toDate, One(eventName, eventParameter));

    public static float GetAmountInDateRange(DateTime fromDate, DateTime toDate, IEnumerable<string> listEventName) =>
        GetAmountInDateRange(fromDate, toDate, Each(listEventName));

    /// <summary>Both days are included.</summary>
    public static float GetAmountInDateRange(DateTime fromDate, DateTime toDate, IEnumerable<UEHSearchData> listKeyToSearch)
    {
        var wanted = listKeyToSearch.ToList();
        return DateNode.Where(day => StringToDate(day.Key) is var date && date >= fromDate.Date && date <= toDate.Date).Sum(day => Sum(day, wanted));
    }

    public static float GetTotalAmount(string? eventName, string? eventParameter = "") => GetTotalAmount(One(eventName, eventParameter));
    public static float GetTotalAmount(IEnumerable<string> listEventName) => GetTotalAmount(Each(listEventName));
    public static float GetTotalAmount(IEnumerable<UEHSearchData> listSearchData) => Sum(TotalNode, listSearchData);
    public static int GetTotalAmountInt(string? eventName) => (int)GetTotalAmount(eventName);

    /// <summary>What was counted on any day but today. It grows with every day, and hardly anybody asks for it: it is read when somebody does.</summary>
    internal static bool IsOtherDay(SGNode node) =>
        node.Parent is { Key: date_key, Parent: { Key: user_event_history_key, IsRoot: true } } && node.Key != DateToString(Clock.Now);

    private static UEHSearchData[] One(string? name, string? parameter) => [new() { name = name, parameter = parameter }];
    private static IEnumerable<UEHSearchData> Each(IEnumerable<string> names) => names.SelectMany(name => One(name, ""));

    private static float Sum(SGNode counters, IEnumerable<UEHSearchData> wanted)
    {
        var sum = 0f;
        foreach (var one in wanted)
            if (ValidateAndTryFixNameAndParameter(ref one.name, ref one.parameter)) sum += counters[one.name][one.parameter].FloatValue;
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
