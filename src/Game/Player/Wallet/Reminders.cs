namespace Vantoria.Player;

/// <summary>What the player is told at some moment when he is not in the game.</summary>
public sealed record Reminder(string id, DateTime fireTime, string title, string body);

/// <summary>Keeps reminders until their time. The notifications fill <see cref="Service"/> at the start; without one, nobody is reminded.</summary>
public interface IReminders
{
    public static IReminders? Service { get; set; }

    /// <summary>Takes the place of an earlier one with the same id.</summary>
    void Send(Reminder reminder);

    void Delete(string id);
}
