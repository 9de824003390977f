namespace Vantoria.Player;

/// <summary>A notification that reaches the player while the game is closed.</summary>
public sealed record Reminder(string id, DateTime fireTime, string title, string body);

/// <summary>Schedules reminders. <see cref="Service"/> is null until the notification centre exists.</summary>
public interface IReminders
{
    public static IReminders? Service { get; set; }

    /// <summary>Schedules a reminder. Replaces an earlier one with the same id.</summary>
    void Send(Reminder reminder);

    void Delete(string id);
}
