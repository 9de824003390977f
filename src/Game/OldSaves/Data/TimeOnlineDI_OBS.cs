namespace Vantoria.OldSaves;

public sealed class TimeOnlineDM
{
    public int timeOnlineInDay;
    public string dayOfRecord = OldTime.NeverDate;
}

/// <summary>Reads and writes the legacy save's record of the seconds played today.</summary>
public static class TimeOnlineDI_OBS
{
    public const string udPath = "time_online";

    public static readonly Subject<TimeOnlineChangedData> onTimeOnlineChanged = new();

    private static readonly OldDocument<TimeOnlineDM> Document = new(udPath, CreateDefaultData);

    public static TimeOnlineDM Load() => Document.Load();

    public static void Save(TimeOnlineDM dataModel) => Document.Save(dataModel);

    public static TimeOnlineDM CreateDefaultData() => new();

    public static int GetSecondsOnline() => Load().timeOnlineInDay;

    public static void PlusTimeOnline(int seconds)
    {
        var now = Document.Change(data => data.timeOnlineInDay += seconds).timeOnlineInDay;
        onTimeOnlineChanged.Emit(new(now - seconds, now));
    }

    public static void ResetTimeOnline() => Save(new() { dayOfRecord = OldTime.WriteDate(Clock.Today) });

    public static DateTime GetDayOfRecord() => OldTime.Read(Load().dayOfRecord);
}
