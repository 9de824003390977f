namespace Nimbrel.Engine;

/// <summary>The calendar. Tests may set it to next Tuesday.</summary>
public static class Clock
{
    public static TimeProvider Source { get; set; } = TimeProvider.System;

    public static DateTime Now => Source.GetLocalNow().DateTime;
    public static DateTime Today => Now.Date;
}
