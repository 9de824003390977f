using Nimbrel.SaveGameSystem;

namespace Vantoria.Missions;

/// <summary>Tracks the player's progress in one achievement or daily mission.</summary>
public abstract class MissionMotor
{
    protected readonly Disposables disposables = new();

    /// <summary>Id of the achievement or daily mission.</summary>
    public required string missionId { get; init; }

    public bool started { get; protected set; }

    protected abstract float StoredProgress { get; }

    public void StartMotor()
    {
        if (started) return;
        started = true;
        ExecuteStartMotor();
    }

    public virtual float GetProgress() => StoredProgress;

    public abstract void PlusProgress(float amount);

    protected abstract void ExecuteStartMotor();

    /// <summary>Adds progress for each event. <paramref name="getAmount"/> returns 0 for events that do not count.</summary>
    protected void Count<T>(Observable<T> stream, Func<T, float> getAmount) => disposables.Add(stream.Subscribe(value =>
    {
        if (getAmount(value) is var amount and > 0f) PlusProgress(amount);
    }));

    protected void Count<T>(Observable<T> stream, Func<T, bool> counts) => Count(stream, value => counts(value) ? 1f : 0f);

    protected void Count<T>(Observable<T> stream) => Count(stream, _ => 1f);

    protected void Count(Observable stream) => disposables.Add(stream.Subscribe(() => PlusProgress(1f)));

    protected static bool IsKill(EnemyDeadInfo dead, HashSet<EnemyType> types) =>
        dead.IsKill && types.Contains(EnemyTable.GetEnemyType(dead.enemy.Get<EnemyInfo>()?.Id ?? ""));
}

/// <summary>Stored progress of missions or achievements, by their ids. Reading creates no entries in the save.</summary>
internal sealed class GoalRecords(Func<SGNode> list)
{
    public const string progress_key = "progress";

    public float GetProgress(string id) => list().TryGetChild(out var progress, id, progress_key) ? progress.FloatValue : 0f;

    public void PlusProgress(string id, float amount)
    {
        lock (SaveGame.Default) list()[id][progress_key].FloatValue += amount;
    }
}
