using Nimbrel.SaveGameObsSystem;

namespace Vantoria.OldSaves;

public sealed class AndroidNotificationInfo
{
    public string id = "";
    public string fireTime = OldTime.Never(9, 15);
    public bool showWhenGameRunning;
    public bool repeats;
}

public sealed class MobileNotificationDM
{
    public List<AndroidNotificationInfo> listAndroidScheduled = [];
}

/// <summary>Reads and writes the legacy list of scheduled notifications. Schedules nothing itself.</summary>
public static class MobileNotificationDI_OBS
{
    public const string m_path = "mobile notification";

    public static MobileNotificationDM Load() => SaveGameObs.PlayerPrefs.LoadObject(m_path, CreateDefaultData)!;

    public static void Save(MobileNotificationDM dataModel) => SaveGameObs.PlayerPrefs.SaveObject(m_path, dataModel);

    public static MobileNotificationDM CreateDefaultData() => new();

    public static List<AndroidNotificationInfo> GetListInfoAndroidNotificationScheduled() => Load().listAndroidScheduled;

    public static List<AndroidNotificationInfo> GetListInfoAndroidNotificationScheduled_NotShowWhenRunning() =>
        GetListInfoAndroidNotificationScheduled().FindAll(info => !info.showWhenGameRunning);

    /// <summary>Deletes expired notifications and returns their number.</summary>
    public static int DeleteAllExpiredNotification(DateTime now)
    {
        var deleted = 0;
        Change(list => deleted = list.RemoveAll(info => !info.repeats && OldTime.Read(info.fireTime) <= now));
        return deleted;
    }

    /// <summary>Adds a notification, or updates the one with the same id.</summary>
    public static void SaveInfoAndroidNotification(string id, DateTime fireTime, bool showWhenGameRunning, bool repeats) => Change(list =>
    {
        var info = list.Find(x => x.id == id);
        if (info is null) list.Add(info = new() { id = id });
        (info.fireTime, info.showWhenGameRunning, info.repeats) = (OldTime.Write(fireTime), showWhenGameRunning, repeats);
    });

    public static void DeleteInfoAndroidNotification(string id) => Change(list => list.RemoveAll(info => info.id == id));

    public static void DeleteAllInfoAndroidNotification() => Change(list => list.Clear());

    private static void Change(Action<List<AndroidNotificationInfo>> change)
    {
        var data = Load();
        change(data.listAndroidScheduled);
        Save(data);
    }
}
