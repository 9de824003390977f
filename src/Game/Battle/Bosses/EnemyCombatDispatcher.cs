using System.Collections;

namespace Vantoria.Battle;

public enum DispatchMode
{
    /// <summary>Runs each attack once per cycle, in a new random order every time.</summary>
    RandomNoCoincide = 0,

    RandomCanCoincide = 1,
    Sequence = 2,
}

/// <summary>One of the attacks that the boss cycles through.</summary>
public sealed class CombatInfo
{
    public EnemyCombat? combat;

    /// <summary>Seconds from the end of this attack to the start of the next one.</summary>
    public float restTime = 3f;
}

/// <summary>Attack that repeats at its own intervals while the boss cycles through its other attacks.</summary>
public sealed class CombatParallelInfo
{
    public EnemyCombat? combat;
    public float delayStartFirst;
    public float restTime = 3f;
}

public readonly record struct OnStartCombatData(int combatIndex, bool useDelay);

/// <summary>Chooses a boss's attacks. Must be the boss's first <see cref="EnemyCombat"/>, because waves start only that one.</summary>
public sealed class EnemyCombatDispatcher : BossRotation
{
    private readonly List<Routine> listCrCombatParallel = [];

    public DispatchMode dispatchMode;
    public List<CombatInfo> listCombat = [];
    public List<CombatParallelInfo> listCombatParallel = [];

    /// <summary>Raised after each call that starts an attack from <see cref="listCombat"/>, even if the attack was still running.</summary>
    public Action<OnStartCombatData>? onStartCombat;

    /// <summary>True if another dispatcher chooses the attacks for this one.</summary>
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

    /// <summary>Starts the attack at the given index of <see cref="listCombat"/>. Logs an error if it is still running.</summary>
    public void StartCombatAt(int index, bool useDelay)
    {
        if (listCombat[index].combat is not { } combat) return;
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

/// <summary>Makes all bodies of a boss use the same attack. The first living body chooses it.</summary>
public sealed class EnemyCombatDispatcherLinker : Component
{
    private readonly List<EnemyCombatDispatcher> livingDispatchers = [];

    public List<EnemyCombatDispatcher> listCombatDispatcher = [];

    public EnemyCombatDispatcher? mainDispatcher { get; private set; }

    protected override void OnWake()
    {
        livingDispatchers.AddRange(listCombatDispatcher);
        foreach (var follower in livingDispatchers.Skip(1))
        {
            follower.autoStart = false;
            // If a boss consists of several objects, a wave starts the dispatcher of each, but only the leader may choose attacks.
            follower.isFollower = true;
        }
        SetLeader(livingDispatchers.FirstOrDefault());
    }

    protected override void OnUpdate()
    {
        if (mainDispatcher is null || mainDispatcher.IsAlive() && mainDispatcher.EngineState != EngineState.Stopping) return;
        livingDispatchers.RemoveAll(x => !x.IsAlive() || x.EngineState == EngineState.Stopping);
        SetLeader(livingDispatchers.FirstOrDefault());
    }

    private void SetLeader(EnemyCombatDispatcher? leader)
    {
        mainDispatcher?.onStartCombat -= OnMainStartCombat;
        mainDispatcher = leader;
        if (leader is null) return;
        leader.onStartCombat += OnMainStartCombat;
        leader.isFollower = false;
    }

    private void OnMainStartCombat(OnStartCombatData data)
    {
        foreach (var follower in livingDispatchers)
            if (follower != mainDispatcher && follower.IsAlive()) follower.StartCombatAt(data.combatIndex, data.useDelay);
    }
}
