using Nimbrel.Globalization;

namespace Nimbrel.LocalizationSystem;

/// <summary>Formats a number of days in the current language. The singular and the plural are separate texts.</summary>
public static class DayCount
{
    public static string ToText(int days) =>
        days == 1 ? LocalizationManager.GetText("1 day") ?? "1" : StringFormat.FormatOrKeep(LocalizationManager.GetText("x days") ?? "{0}", [days]);
}
