using System.Collections;

namespace Vantoria.Battle;

public enum DispatchMode
{
    /// <summary>Each attack once a cycle, in a new order every time.</summary>
    RandomNoCoincide = 0,

    RandomCanCoincide = 1,
    Sequence = 2,
}

/// <summary>An attack of the rotation.</summary>
public sealed class CombatInfo
{
    public EnemyCombat? combat;

    /// <summary>Seconds from the end of the attack to the next one.</summary>
    public float restTime = 3f;
}

/// <summary>An attack that comes again and again beside the rotation.</summary>
public sealed class CombatParallelInfo
{
    public EnemyCombat? combat;
    public float delayStartFirst;
    public float restTime = 3f;
}

public readonly record struct OnStartCombatData(int combatIndex, bool useDelay);

/// <summary>
/// Chooses a boss's attacks. It stands before them in the boss, so that a wave that looks for his combat finds this one.
/// </summary>
public sealed class EnemyCombatDispatcher : BossRotation
{
    private readonly List<Routine> listCrCombatParallel = [];

    public DispatchMode dispatchMode;
    public List<CombatInfo> listCombat = [];
    public List<CombatParallelInfo> listCombatParallel = [];

    /// <summary>Raised after every start of the rotation.</summary>
    public Action<OnStartCombatData>? onStartCombat;

    /// <summary>Another body chooses; this one only starts what it is told to.</summary>
    public bool isFollower
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            if (!IsRunning) return;
            if (value) crCombat?.Stop();
            else base.ExecuteStartCombat(useDelayStart: false);
        }
    }

    public List<int> GenerateListExecutionOrder()
    {
        var count = listCombat.Count;
        switch (dispatchMode)
        {
            case DispatchMode.RandomNoCoincide:
                var order = Enumerable.Range(0, count).ToArray();
                Rng.Source.Shuffle(order);
                return [.. order];
            case DispatchMode.RandomCanCoincide:
                return [.. Enumerable.Range(0, count).Select(_ => Rng.Range(0, count))];
            case DispatchMode.Sequence:
                return [.. Enumerable.Range(0, count)];
            default:
                Log.Info("Chưa code loại dispatch này: " + dispatchMode);
                return [];
        }
    }

    /// <summary>Starts an attack of the rotation from outside.</summary>
    public void StartCombatAt(int index, bool useDelay)
    {
        // Whoever is still busy with it when the others begin anew lets them go ahead.
        if (listCombat[index].combat is not { IsRunning: false } combat) return;
        combat.StartCombat(useDelay);
        OnStartCombat(index, useDelay);
    }

    public void OnStartCombat(int combatIndex, bool useDelay) => onStartCombat?.TryInvoke(new OnStartCombatData(combatIndex, useDelay), this);

    protected override void ExecuteStartCombat(bool useDelayStart)
    {
        if (!isFollower) base.ExecuteStartCombat(useDelayStart);
        foreach (var entry in listCombatParallel) listCrCombatParallel.Add(StartRoutine(CombatParallelRepeater(entry, useDelayStart)));
    }

    protected override void ExecuteEndCombat(bool isComplete)
    {
        base.ExecuteEndCombat(isComplete);
        foreach (var routine in listCrCombatParallel) routine.Stop();
        listCrCombatParallel.Clear();
    }

    protected override IEnumerator Rotate()
    {
        while (true)
        {
            var order = GenerateListExecutionOrder();
            if (order.Count == 0) yield return null;
            foreach (var index in order)
            {
                var entry = listCombat[index];
                Begin(entry.combat);
                OnStartCombat(index, useDelay: true);
                yield return EndOf(entry.combat);
                yield return new WaitSeconds(entry.restTime);
            }
        }
    }

    private IEnumerator CombatParallelRepeater(CombatParallelInfo entry, bool useDelayStart)
    {
        if (StartDelay(useDelayStart) is { } delay) yield return delay;
        if (entry.delayStartFirst > 0f) yield return new WaitSeconds(entry.delayStartFirst);
        while (true)
        {
            Begin(entry.combat);
            yield return EndOf(entry.combat);
            yield return new WaitSeconds(entry.restTime);
        }
    }
}

/// <summary>
/// Makes the bodies of one boss attack together: the first one chooses, and the others start the attack at the same place of their own lists.
/// When he dies, the next one leads.
/// </summary>
public sealed class EnemyCombatDispatcherLinker : Component
{
    private readonly List<EnemyCombatDispatcher> living = [];

    public List<EnemyCombatDispatcher> listCombatDispatcher = [];

    public EnemyCombatDispatcher? mainDispatcher { get; private set; }

    protected override void OnWake()
    {
        living.AddRange(listCombatDispatcher);
        foreach (var follower in living.Skip(1))
        {
            follower.autoStart = false;
            // A wave starts every body that it brings.
            follower.isFollower = true;
        }
        Follow(living.FirstOrDefault());
    }

    protected override void OnUpdate()
    {
        if (mainDispatcher is null || mainDispatcher.IsAlive() && mainDispatcher.EngineState != EngineState.Stopping) return;
        living.RemoveAll(x => !x.IsAlive() || x.EngineState == EngineState.Stopping);
        Follow(living.FirstOrDefault());
    }

    private void Follow(EnemyCombatDispatcher? leader)
    {
        mainDispatcher?.onStartCombat -= OnMainStartCombat;
        mainDispatcher = leader;
        if (leader is null) return;
        leader.onStartCombat += OnMainStartCombat;
        leader.isFollower = false;
    }

    private void OnMainStartCombat(OnStartCombatData data)
    {
        foreach (var follower in living)
            if (follower != mainDispatcher && follower.IsAlive()) follower.StartCombatAt(data.combatIndex, data.useDelay);
    }
}
