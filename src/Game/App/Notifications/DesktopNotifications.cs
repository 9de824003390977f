using System.Text.Json;
using System.Text.Json.Serialization;

namespace Vantoria.Services;

/// <summary>Stores notifications and shows them when they are due.</summary>
public interface INotificationService
{
    void RegisterChannel(string id, string name, string description, int importance);

    void Send(string channelId, int id, MobileNotification notification);

    /// <summary>Cancels the notification if it is not due yet.</summary>
    void CancelScheduled(int id);

    /// <summary>Removes the notification if it has already been shown.</summary>
    void CancelDisplayed(int id);

    void CancelAllScheduled();

    void CancelAllDisplayed();
}

/// <summary>Shows notifications on the desktop while the game is in the background.</summary>
public sealed class DesktopNotifications : INotificationService, IDisposable
{
    private static readonly TimeSpan Interval = TimeSpan.FromSeconds(1);
    private readonly Lock gate = new();
    private readonly string path = Path.Combine(App.DataFolder, "notifications.json");
    private readonly List<ScheduledNotification> notifications;
    private readonly Timer timer;
    private bool isWritingFailing;
    private bool isDisposed;

    public DesktopNotifications()
    {
        notifications = Read();
        // Drop the notifications that became due while the game was closed.
        TakeDue();
        // Use a timer, because no frames run in the background.
        timer = new Timer(_ => ShowDueInBackground(), null, Interval, Interval);
    }

    /// <summary>Does nothing, because desktops have no notification channels.</summary>
    public void RegisterChannel(string id, string name, string description, int importance)
    {
    }

    public void Send(string channelId, int id, MobileNotification notification)
    {
        lock (gate)
        {
            notifications.Add(new(id, notification.title, notification.body, notification.fireTime, notification.repeats));
            Write();
        }
    }

    public void CancelScheduled(int id) => Remove(x => x.Id == id && !x.IsDue);

    public void CancelDisplayed(int id) => Remove(x => x.Id == id && x.IsDue);

    public void CancelAllScheduled() => Remove(x => !x.IsDue);

    public void CancelAllDisplayed() => Remove(x => x.IsDue);

    /// <summary>Stops the timer. Waits for a timer callback that is still writing the file.</summary>
    public void Dispose()
    {
        timer.Dispose();
        lock (gate) isDisposed = true;
    }

    internal void ShowDueInBackground()
    {
        if (App.IsFocused && !App.IsPaused) return;
        foreach (var notification in TakeDue()) Desktop.Current.Notify(notification.Title, notification.Body);
    }

    /// <summary>Removes the notifications that are due and returns them. Repeating ones are scheduled again.</summary>
    private List<ScheduledNotification> TakeDue()
    {
        lock (gate)
        {
            if (isDisposed) return [];
            var due = notifications.FindAll(x => x.IsDue);
            if (due.Count == 0) return due;
            notifications.RemoveAll(due.Contains);
            notifications.AddRange(due.Where(x => x.Repeats).Select(x => x.Next()));
            Write();
            return due;
        }
    }

    private void Remove(Predicate<ScheduledNotification> match)
    {
        lock (gate)
            if (notifications.RemoveAll(match) > 0) Write();
    }

    private List<ScheduledNotification> Read()
    {
        if (!File.Exists(path)) return [];
        try
        {
            var stored = JsonSerializer.Deserialize(File.ReadAllBytes(path), NotificationJson.Default.ListScheduledNotification) ?? [];
            // A notification without a title or body would later crash the game, on the timer's thread.
            return stored.FindAll(x => x is { Title: not null, Body: not null });
        }
        catch (Exception error) when (error is JsonException or IOException or UnauthorizedAccessException)
        {
            Log.Error($"Cannot read the scheduled notifications in {path}, so they are dropped: {error.Explain()}");
            return [];
        }
    }

    private void Write()
    {
        try
        {
            SafeFile.Write(path, JsonSerializer.SerializeToUtf8Bytes(notifications, NotificationJson.Default.ListScheduledNotification));
            isWritingFailing = false;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            // Each change writes the file again, so only the first failure is logged.
            if (!isWritingFailing) Log.Error($"Cannot write the scheduled notifications to {path}: {error.Message}");
            isWritingFailing = true;
        }
    }
}

internal sealed record ScheduledNotification(int Id, string Title, string Body, DateTime FireTime, bool Repeats)
{
    [JsonIgnore]
    public bool IsDue => FireTime <= Clock.Now;

    /// <summary>Returns the next repetition that is not due yet.</summary>
    public ScheduledNotification Next() => this with { FireTime = FireTime.AddDays(Math.Floor((Clock.Now - FireTime).TotalDays) + 1) };
}

[JsonSerializable(typeof(List<ScheduledNotification>))]
internal sealed partial class NotificationJson : JsonSerializerContext;
