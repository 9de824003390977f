namespace Vantoria;

public static partial class GlobalStream
{
    public static class TimeOnline
    {
        public static Observable onResetDay => DayChange.onNewDay;
        public static Observable<TimeOnlineChangedData> onTimeOnlineChanged => TimeOnlineDI.onTimeOnlineChanged;
    }
}
