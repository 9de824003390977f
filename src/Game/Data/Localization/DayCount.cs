using Nimbrel.Globalization;

namespace Nimbrel.LocalizationSystem;

/// <summary>Formats a number of days in the current language, which has separate texts for one day and for several.</summary>
public static class DayCount
{
    public static string ToText(int days) =>
        days == 1 ? LocalizationManager.GetText("1 day") ?? "1" : StringFormat.FormatOrKeep(LocalizationManager.GetText("x days") ?? "{0}", [days]);
}
