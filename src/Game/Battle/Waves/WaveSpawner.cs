namespace Vantoria.Battle;

/// <summary>Base class for components that run a wave: they spawn enemies from data and activate those already in the wave's template.</summary>
public abstract class WaveSpawner : Component
{
    /// <summary>Waves that are still running, in the order in which they started.</summary>
    public static readonly List<WaveSpawner> ListWaveStartedSpawn = [];

    private readonly HashSet<SceneObject> listEnemySpawned = [];

    /// <summary>Seconds before the first enemy, if the wave is started with a delay.</summary>
    public float delayStartSpawn = 2f;

    /// <summary>Note for developers who read the template.</summary>
    public string description = "";

    public bool autoStartSpawnOnStart = true;
    public List<SceneObject> listAdditionalEnemy = [];

    /// <summary>Raised for every enemy that is spawned from data.</summary>
    public Action<SceneObject>? onSpawnEnemy;

    /// <summary>Raised when an enemy that is built into the wave's template starts to move.</summary>
    public Action<SceneObject>? onStartAdditionEnemy;

    static WaveSpawner() => Statics.OnReset(ListWaveStartedSpawn.Clear);

    /// <summary>True once the wave has started, even if it has been stopped since then.</summary>
    public bool IsWaveStartedSpawn { get; private set; }

    public IReadOnlySet<SceneObject> ListEnemySpawned => listEnemySpawned;

    /// <summary>True once all enemies of the wave have been spawned or activated, even if some are still off screen.</summary>
    public abstract bool HasReleasedAll { get; }

    /// <summary>Loads the enemies' data in advance, to avoid a stutter when the wave starts.</summary>
    public virtual void ReadAhead() { }

    /// <summary>Returns the number of enemies that must die or leave the screen before the wave ends.</summary>
    public abstract int CountTotalEnemy();

    public bool IsEnemyOfWave(SceneObject enemy) => listEnemySpawned.Contains(enemy);

    public bool IsHasBoss() => GetBossInWave() is not null;

    /// <summary>Returns the wave's boss. Null if there is none or the boss is dead.</summary>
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

    /// <summary>Stops spawning. Enemies that are already in the battle stay.</summary>
    public void StopSpawn()
    {
        if (!IsWaveStartedSpawn) return;
        ExecuteStopSpawn();
        ListWaveStartedSpawn.Remove(this);
    }

    /// <summary>Adds an enemy that neither moves nor attacks until the wave starts it.</summary>
    public void AddAdditionEnemy(SceneObject enemy)
    {
        if (listAdditionalEnemy.Contains(enemy)) return;
        DisableAutoStart(enemy);
        listAdditionalEnemy.Add(enemy);
    }

    public void AddEnemyToListSpawned(SceneObject enemy)
    {
        if (!listEnemySpawned.Add(enemy)) return;
        if (enemy.GetInChildren<EnemyMovement>() is null) Log.Error("Enemy Movement null -> không thể add", this);
    }

    protected abstract void ExecuteStartSpawn(bool useDelayStartSpawn);

    protected abstract void ExecuteStopSpawn();

    protected override void OnWake()
    {
        foreach (var enemy in listAdditionalEnemy) DisableAutoStart(enemy);
    }

    protected override void OnStart()
    {
        if (autoStartSpawnOnStart && !IsWaveStartedSpawn) StartSpawn(useDelayStartSpawn: true);
    }

    protected override void OnDestroyed() => ListWaveStartedSpawn.Remove(this);

    private static void DisableAutoStart(SceneObject enemy)
    {
        foreach (var combat in enemy.GetAllInChildren<EnemyCombat>(includeInactive: true).Take(1)) combat.autoStart = false;
        foreach (var movement in enemy.GetAllInChildren<EnemyMovement>(includeInactive: true)) movement.autoStart = false;
    }
}
