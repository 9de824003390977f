namespace Nimbrel.Engine;

/// <summary>The current date and time. Tests can replace the source.</summary>
public static class Clock
{
    public static TimeProvider Source { get; set; } = TimeProvider.System;

    public static DateTime Now => Source.GetLocalNow().DateTime;
    public static DateTime Today => Now.Date;
}
