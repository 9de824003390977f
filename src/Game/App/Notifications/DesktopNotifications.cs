using System.Text.Json;
using System.Text.Json.Serialization;

namespace Vantoria.Services;

/// <summary>Keeps notifications until their time and shows them, also when the game does not run.</summary>
public interface INotificationService
{
    void RegisterChannel(string id, string name, string description, int importance);

    void Send(string channelId, int id, MobileNotification notification);

    /// <summary>Those whose time has not come.</summary>
    void CancelScheduled(int id);

    /// <summary>Those whose time has come.</summary>
    void CancelDisplayed(int id);

    void CancelAllScheduled();

    void CancelAllDisplayed();
}

/// <summary>
/// Keeps notifications in a file of the data folder and shows them on the desktop while the game stands in the background. Those whose
/// time came while it did not run are dropped: nobody who has just come needs to be called. What the desktop shows goes by itself.
/// </summary>
public sealed class DesktopNotifications : INotificationService, IDisposable
{
    private static readonly TimeSpan Interval = TimeSpan.FromSeconds(1);
    private readonly Lock gate = new();
    private readonly string path = Path.Combine(App.DataFolder, "notifications.json");
    private readonly List<KeptNotification> kept;
    private readonly Timer timer;
    private bool isWritingFailing;
    private bool isDisposed;

    public DesktopNotifications()
    {
        kept = Read();
        TakeDue();
        // No frame runs in the background.
        timer = new Timer(_ => ShowDueInBackground(), null, Interval, Interval);
    }

    /// <summary>A desktop has no channels.</summary>
    public void RegisterChannel(string id, string name, string description, int importance)
    {
    }

    public void Send(string channelId, int id, MobileNotification notification)
    {
        lock (gate)
        {
            kept.Add(new(id, notification.title, notification.body, notification.fireTime, notification.repeats));
            Write();
        }
    }

    public void CancelScheduled(int id) => Remove(x => x.Id == id && !x.IsDue);

    public void CancelDisplayed(int id) => Remove(x => x.Id == id && x.IsDue);

    public void CancelAllScheduled() => Remove(x => !x.IsDue);

    public void CancelAllDisplayed() => Remove(x => x.IsDue);

    /// <summary>Returns when nothing is written any more, also by a last tick of the timer.</summary>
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

    /// <summary>Those that repeat stay, for their next time.</summary>
    private List<KeptNotification> TakeDue()
    {
        lock (gate)
        {
            if (isDisposed) return [];
            var due = kept.FindAll(x => x.IsDue);
            if (due.Count == 0) return due;
            kept.RemoveAll(due.Contains);
            kept.AddRange(due.Where(x => x.Repeats).Select(x => x.Next()));
            Write();
            return due;
        }
    }

    private void Remove(Predicate<KeptNotification> match)
    {
        lock (gate)
            if (kept.RemoveAll(match) > 0) Write();
    }

    private List<KeptNotification> Read()
    {
        if (!File.Exists(path)) return [];
        try
        {
            var stored = JsonSerializer.Deserialize(File.ReadAllBytes(path), NotificationJson.Default.ListKeptNotification) ?? [];
            // A damaged file may still be JSON, and the timer's thread would take the game with it.
            return stored.FindAll(x => x is { Title: not null, Body: not null });
        }
        catch (Exception error) when (error is JsonException or IOException or UnauthorizedAccessException)
        {
            Log.Error($"{path} holds no notifications: {error.Explain()}");
            return [];
        }
    }

    private void Write()
    {
        try
        {
            SafeFile.Write(path, JsonSerializer.SerializeToUtf8Bytes(kept, NotificationJson.Default.ListKeptNotification));
            isWritingFailing = false;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            // The next ones follow at once, and a full disk is said often enough.
            if (!isWritingFailing) Log.Error($"Notifications were not kept in {path}: {error.Message}");
            isWritingFailing = true;
        }
    }
}

internal sealed record KeptNotification(int Id, string Title, string Body, DateTime FireTime, bool Repeats)
{
    [JsonIgnore]
    public bool IsDue => FireTime <= Clock.Now;

    /// <summary>The first repeat that is still to come.</summary>
    public KeptNotification Next() => this with { FireTime = FireTime.AddDays(Math.Floor((Clock.Now - FireTime).TotalDays) + 1) };
}

[JsonSerializable(typeof(List<KeptNotification>))]
internal sealed partial class NotificationJson : JsonSerializerContext;
