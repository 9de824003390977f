namespace Vantoria.Battle;

/// <summary>Brings a wave's enemies into the battle: those that its data describe, and those that stand in its template already.</summary>
public abstract class WaveSpawner : Component
{
    /// <summary>Started and not yet ended, in the order of their start.</summary>
    public static readonly List<WaveSpawner> ListWaveStartedSpawn = [];

    private readonly HashSet<SceneObject> listEnemySpawned = [];

    /// <summary>Seconds before the first enemy, for a start that asks for them.</summary>
    public float delayStartSpawn = 2f;

    /// <summary>Whoever comes next comes at once when nobody is in sight, and all others as long after him as ever.</summary>
    public bool skipsEmptySeconds;

    /// <summary>For who reads the template.</summary>
    public string description = "";

    public bool autoStartSpawnOnStart = true;
    public List<SceneObject> listAdditionalEnemy = [];

    /// <summary>Told of every enemy that was made from data.</summary>
    public Action<SceneObject>? onSpawnEnemy;

    /// <summary>Told of every enemy of the template when it is let go.</summary>
    public Action<SceneObject>? onStartAdditionEnemy;

    static WaveSpawner() => Statics.OnReset(ListWaveStartedSpawn.Clear);

    /// <summary>Stays true after a stop.</summary>
    public bool IsWaveStartedSpawn { get; private set; }

    public IReadOnlySet<SceneObject> ListEnemySpawned => listEnemySpawned;

    /// <summary>Nobody will come any more.</summary>
    public abstract bool HasReleasedAll { get; }

    /// <summary>Reads what describes its enemies. A wave that was not asked does so when it wakes, and holds up the battle.</summary>
    public virtual void ReadAhead() { }

    /// <summary>How many ends the wave waits for.</summary>
    public abstract int CountTotalEnemy();

    public bool IsEnemyOfWave(SceneObject enemy) => listEnemySpawned.Contains(enemy);

    public bool IsHasBoss() => GetBossInWave() is not null;

    /// <summary>Of those in the template; a boss never comes from data.</summary>
    public SceneObject? GetBossInWave() => listAdditionalEnemy.Find(x => x.IsAlive() && x.Tag == TagLibrary.Boss);

    public void StartSpawn(bool useDelayStartSpawn)
    {
        if (IsWaveStartedSpawn)
        {
            Log.Error("Wave đã start rồi mà!", this);
            return;
        }
        IsWaveStartedSpawn = true;
        foreach (var adder in Object.Components.OfType<AdditionalEnemyAdder>().ToArray()) adder.Add();
        foreach (var enemy in listAdditionalEnemy) AddEnemyToListSpawned(enemy);
        ExecuteStartSpawn(useDelayStartSpawn);
        ListWaveStartedSpawn.Add(this);
        GlobalStream.Battle.onWaveStart.Emit(this);
    }

    /// <summary>Brings no more; who is out stays.</summary>
    public void StopSpawn()
    {
        if (!IsWaveStartedSpawn) return;
        ExecuteStopSpawn();
        ListWaveStartedSpawn.Remove(this);
    }

    /// <summary>He waits with the wave's own until it lets him go.</summary>
    public void AddAdditionEnemy(SceneObject enemy)
    {
        if (listAdditionalEnemy.Contains(enemy)) return;
        Freeze(enemy);
        listAdditionalEnemy.Add(enemy);
    }

    public void AddEnemyToListSpawned(SceneObject enemy) => listEnemySpawned.Add(enemy);

    protected abstract void ExecuteStartSpawn(bool useDelayStartSpawn);

    protected abstract void ExecuteStopSpawn();

    protected override void OnWake()
    {
        foreach (var enemy in listAdditionalEnemy) Freeze(enemy);
    }

    protected override void OnStart()
    {
        if (autoStartSpawnOnStart && !IsWaveStartedSpawn) StartSpawn(useDelayStartSpawn: true);
    }

    protected override void OnDestroyed() => ListWaveStartedSpawn.Remove(this);

    private static void Freeze(SceneObject enemy)
    {
        foreach (var combat in enemy.GetAllInChildren<EnemyCombat>(includeInactive: true).Take(1)) combat.autoStart = false;
        foreach (var movement in enemy.GetAllInChildren<EnemyMovement>(includeInactive: true)) movement.autoStart = false;
    }
}
