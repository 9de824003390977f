using System.Collections;
using System.Text;

namespace Vantoria.Services;

/// <summary>A notification for the player at a scheduled time.</summary>
public sealed class MobileNotification
{
    public string id = "";
    public string title = "";
    public string body = "";
    public DateTime fireTime;

    /// <summary>False to cancel the notification if the game is running when it is due.</summary>
    public bool showWhenGameRunning;

    public string smallIcon = "small_icon_default";
    public string largeIcon = "large_icon_default";

    /// <summary>True to repeat the notification every day at the same time.</summary>
    public bool repeats;
}

/// <summary>Schedules notifications and cancels them by id. Notifications from earlier sessions can be cancelled, too.</summary>
public sealed class MobileNotificationCenter : Singleton<MobileNotificationCenter>, IReminders
{
    private const string ChannelId = "notify default";
    private const int DefaultImportance = 3;

    private static bool m_registeredChannelDefault;
    private static INotificationService? service;
    private readonly Dictionary<string, Routine> m_dictAndroidTimerDeleteNotification = [];
    private bool m_inited;

    static MobileNotificationCenter() => Statics.OnReset(() =>
    {
        (service as IDisposable)?.Dispose();
        (m_registeredChannelDefault, service, IReminders.Service) = (false, null, null);
    });

    public static MobileNotificationCenter Instance =>
        InstanceOrNull ?? Scenes.Current.Add(new SceneObject("Mobile Notifications Center")).Add<MobileNotificationCenter>();

    public static INotificationService Service { get => service ??= new DesktopNotifications(); set => service = value; }

    public void InitIfNot()
    {
        if (!m_inited) Init();
    }

    public void Init()
    {
        if (m_inited) return;
        m_inited = true;
        RegisterNotificationChannelDefault();
        var now = Clock.Now;
        MobileNotificationDI.DeleteAllExpiredNotification(now);
        foreach (var record in MobileNotificationDI.GetListInfoAndroidNotificationScheduled_NotShowWhenRunning())
            StartTimerDeleteAndroidNotification(record.id, now, record.fireTime);
    }

    /// <summary>Schedules a notification. Replaces an earlier one with the same id.</summary>
    public void SendNotification(MobileNotification notification)
    {
        InitIfNot();
        if (string.IsNullOrEmpty(notification.id)) throw new ArgumentException("MobileNotification: not define id!");
        DeleteNotification(notification.id);
        MobileNotificationDI.SaveInfoAndroidNotification(
            notification.id, notification.fireTime, notification.showWhenGameRunning, notification.repeats);
        Service.Send(ChannelId, GetAndroidID(notification.id), notification);
        if (!notification.showWhenGameRunning) StartTimerDeleteAndroidNotification(notification.id, Clock.Now, notification.fireTime);
        Log.Info(FormattableString.Invariant($"Schedule notification: {notification.id} - {notification.fireTime}"));
    }

    public void DeleteNotification(string notificationID)
    {
        DeleteScheduledNotification(notificationID);
        DeleteDisplayedNotification(notificationID);
    }

    public void DeleteScheduledNotification(string notificationID)
    {
        InitIfNot();
        Service.CancelScheduled(GetAndroidID(notificationID));
        MobileNotificationDI.DeleteInfoAndroidNotification(notificationID);
        DeleteTimer(notificationID);
    }

    /// <summary>Dismisses the notification if it is being displayed. If it is scheduled again, it stays scheduled.</summary>
    public void DeleteDisplayedNotification(string notificationID)
    {
        InitIfNot();
        Service.CancelDisplayed(GetAndroidID(notificationID));
    }

    public void DeleteAllNotifications()
    {
        DeleteAllScheduledNotifications();
        DeleteAllDisplayedNotifications();
    }

    public void DeleteAllScheduledNotifications()
    {
        InitIfNot();
        Service.CancelAllScheduled();
        MobileNotificationDI.DeleteAllInfoAndroidNotification();
        DeleteAllTimer();
    }

    public void DeleteAllDisplayedNotifications()
    {
        InitIfNot();
        Service.CancelAllDisplayed();
    }

    /// <summary>Converts an id to a number. The result is the same in every session and version.</summary>
    public static int GetAndroidID(string id)
    {
        var hash = 2166136261u;
        foreach (var x in Encoding.UTF8.GetBytes(id)) hash = unchecked((hash ^ x) * 16777619u);
        return unchecked((int)hash);
    }

    /// <summary>Cancels the notification one second before it is due, so that it does not appear during the game.</summary>
    public void StartTimerDeleteAndroidNotification(string notificationID, DateTime now, DateTime fireTime)
    {
        var span = fireTime - now;
        if (span > TimeSpan.Zero) m_dictAndroidTimerDeleteNotification[notificationID] = StartRoutine(DeleteBefore(notificationID, span));
    }

    public void DeleteTimer(string notificationID)
    {
        if (m_dictAndroidTimerDeleteNotification.Remove(notificationID, out var timer)) timer.Stop();
    }

    public void DeleteAllTimer()
    {
        foreach (var timer in m_dictAndroidTimerDeleteNotification.Values) timer.Stop();
        m_dictAndroidTimerDeleteNotification.Clear();
    }

    public static void RegisterNotificationChannelDefault()
    {
        if (m_registeredChannelDefault) return;
        m_registeredChannelDefault = true;
        Service.RegisterChannel(ChannelId, "Notify Default", "Notify Default Channel", DefaultImportance);
    }

    void IReminders.Send(Reminder reminder) =>
        SendNotification(new() { id = reminder.id, title = reminder.title, body = reminder.body, fireTime = reminder.fireTime });

    void IReminders.Delete(string id) => DeleteNotification(id);

    protected override string DuplicateMessage => "Chỉ nên có một Mobile Notifications Center -> Xóa";

    protected override void OnSingletonWake()
    {
        IReminders.Service = this;
        Init();
    }

    protected override void OnDestroyed()
    {
        if (IReminders.Service == this) IReminders.Service = null;
        base.OnDestroyed();
    }

    private IEnumerator DeleteBefore(string notificationID, TimeSpan span)
    {
        var seconds = (int)(span - TimeSpan.FromSeconds(1)).TotalSeconds;
        // Compare with the system clock, so that time in the background counts, too.
        var deadline = Clock.Now.AddSeconds(Math.Max(0, seconds));
        yield return new WaitUntil(() => Clock.Now >= deadline);
        // Remove the timer first. Otherwise, DeleteNotification would stop this routine.
        m_dictAndroidTimerDeleteNotification.Remove(notificationID);
        DeleteNotification(notificationID);
        Log.Info("Android: Xóa thông báo khi đang chơi game");
    }
}
