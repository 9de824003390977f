namespace Game.Tests;

/// <summary>Collects reminders instead of showing them.</summary>
internal sealed class Reminders : IReminders
{
    public Dictionary<string, Reminder> Pending { get; } = [];

    public void Send(Reminder reminder) => Pending[reminder.id] = reminder;

    public void Delete(string id) => Pending.Remove(id);
}
