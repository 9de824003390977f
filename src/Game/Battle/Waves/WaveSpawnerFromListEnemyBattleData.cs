using System.Collections;

namespace Vantoria.Battle;

/// <summary>Base class for wave spawners that release each enemy after its own delay.</summary>
public abstract class WaveSpawnerFromListEnemyBattleData : WaveSpawner
{
    /// <summary>The next group is spawned early if at most this many enemies are visible.</summary>
    private const int FewEnemies = 6;

    /// <summary>The next enemy of a group is spawned early if at most this many enemies are visible.</summary>
    private const int VeryFewEnemies = 3;

    /// <summary>Minimum time in seconds between two groups. Enemies that follow each other sooner belong to the same group.</summary>
    private const float MinPause = 1.1f;

    /// <summary>Seconds that a spawned enemy usually needs to reach the screen.</summary>
    private const float EntrySeconds = 0.5f;

    private List<EnemyBattleData> m_listEnemyBattleDataCached = [];
    private bool isRead;
    private int listEnemyBattleDataCount;
    private Routine? crSpawn;
    private Routine? crStartAdditionalEnemy;
    private Routine? crSkipPauses;
    private List<EnemyBattleData> waitingData = [];
    private List<SceneObject> waitingAdditional = [];

    /// <summary>Time from which the enemies' delays are counted. An earlier time spawns the next enemies sooner.</summary>
    private float delayOrigin;

    /// <summary>True after a spawn, until any enemy is visible. Meanwhile, an empty screen does not mean that all enemies are dead.</summary>
    private bool isEnemyEntering;

    private float lastReleaseTime;

    public override bool HasReleasedAll => crSpawn is { IsDone: true } && crStartAdditionalEnemy is { IsDone: true };

    public override int CountTotalEnemy() => listEnemyBattleDataCount + listAdditionalEnemy.Count;

    public override void ReadAhead()
    {
        if (isRead) return;
        isRead = true;
        m_listEnemyBattleDataCached = LoadListEnemyBattleData() ?? [];
    }

    /// <summary>Returns the data of the wave's enemies. Null if the wave does not exist.</summary>
    protected abstract List<EnemyBattleData>? LoadListEnemyBattleData();

    protected override void OnWake()
    {
        base.OnWake();
        ReadAhead();
        listEnemyBattleDataCount = m_listEnemyBattleDataCached.Count;
    }

    protected override void ExecuteStartSpawn(bool useDelayStartSpawn)
    {
        ExecuteStopSpawn();
        crSpawn = StartRoutine(SpawnAll(useDelayStartSpawn));
        crStartAdditionalEnemy = StartRoutine(StartAllAdditional(useDelayStartSpawn));
        if (skipsPauses) crSkipPauses = StartRoutine(SkipPauses());
    }

    protected override void ExecuteStopSpawn()
    {
        crSpawn?.Stop();
        crStartAdditionalEnemy?.Stop();
        crSkipPauses?.Stop();
    }

    private IEnumerator SpawnAll(bool useDelayStartSpawn)
    {
        if (useDelayStartSpawn) yield return new WaitSeconds(delayStartSpawn);
        delayOrigin = Time.Now;
        waitingData = [.. m_listEnemyBattleDataCached];
        while (waitingData.Count > 0)
        {
            for (var i = 0; i < waitingData.Count; i++)
            {
                var data = waitingData[i];
                if (GetDelay(data) >= Time.Now - delayOrigin) continue;
                waitingData.RemoveAt(i--);
                OnRelease();
                if (SpawnEnemy(data) is { } enemy) AddEnemyToListSpawned(enemy);
                // An enemy that could not be spawned must not keep the wave from ending.
                else listEnemyBattleDataCount--;
            }
            yield return WaitEndOfFrame.Instance;
        }
    }

    /// <summary>Spawns an enemy at once. If the wave must wait for its death, pass it to <see cref="WaveSpawner.AddEnemyToListSpawned"/>.</summary>
    public SceneObject? SpawnEnemy(EnemyBattleData data)
    {
        var id = data.statData?.id ?? "";
        if (EnemyTable.GetTemplate(id) is not { } template)
        {
            Log.Error($"The enemy \"{id}\" has no template, so the wave continues without it.", this);
            return null;
        }
        var enemy = template.CreateObject(parent: Object);
        if (enemy.GetInChildren<EnemyMovement>() is { } movement)
        {
            movement.SetMoveData(data.moveData);
            movement.StartMove(useDelayStart: false);
        }
        if (data.statData is { } stats)
        {
            enemy.Get<EnemyInfo>()?.SetStatData(stats);
            if (enemy.Get<EnemyDrop>() is { } drop) drop.SetDropData(stats.dropData);
            else Log.Error("Enemy này không có EnemyDrop -> kiểm tra lại: " + enemy.Name, this);
        }
        if (enemy.GetInChildren<EnemyCombat>() is { } combat)
        {
            combat.SetCombatData(data.combatData);
            combat.StartCombat(useDelayStart: true);
        }
        enemy.Get<EnemyDead>()?.ResetDead();
        onSpawnEnemy?.TryInvoke(enemy, this);
        GlobalStream.Battle.onEnemySpawn.Emit(enemy);
        return enemy;
    }

    private IEnumerator StartAllAdditional(bool useDelayStartSpawn)
    {
        foreach (var enemy in listAdditionalEnemy)
            foreach (var info in GetEnemyInfos(enemy))
                if (info.statData is { } stats) info.SetStatData(stats);
        if (useDelayStartSpawn) yield return new WaitSeconds(delayStartSpawn);
        delayOrigin = Time.Now;
        waitingAdditional = listAdditionalEnemy.FindAll(x => x.IsAlive());
        while (waitingAdditional.Count > 0)
        {
            for (var i = 0; i < waitingAdditional.Count; i++)
            {
                var enemy = waitingAdditional[i];
                if (GetDelay(enemy) >= Time.Now - delayOrigin) continue;
                waitingAdditional.RemoveAt(i--);
                OnRelease();
                if (enemy.IsAlive()) StartAdditionEnemy(enemy, enemy.GetInChildren<EnemyMovement>());
            }
            yield return WaitEndOfFrame.Instance;
        }
    }

    private void OnRelease()
    {
        isEnemyEntering = true;
        lastReleaseTime = Time.Now;
    }

    /// <summary>Spawns the next enemies early once few are visible. While the wave's boss or mini boss is alive, waits until none are.</summary>
    private IEnumerator SkipPauses()
    {
        var visibleEnemies = new List<Collider>();
        while (!HasReleasedAll)
        {
            yield return null;
            if (waitingData.Count + waitingAdditional.Count == 0) continue;
            ScreenInWorld.Instance.OverlapInScreenAll(LayerLibrary.EnemyMask, visibleEnemies);
            if (visibleEnemies.Count > 0) isEnemyEntering = false;
            var next = waitingData.Select(GetDelay).Concat(waitingAdditional.Select(GetDelay)).Min();
            var isGroup = delayOrigin + next - lastReleaseTime >= MinPause;
            var areFewLeft = visibleEnemies.Count <= (isGroup ? FewEnemies : VeryFewEnemies) && Time.Now - lastReleaseTime >= EntrySeconds;
            var canSkip = visibleEnemies.Count == 0 ? !isEnemyEntering : areFewLeft && !HasBossOrMiniBoss();
            if (canSkip) delayOrigin = MathF.Min(delayOrigin, Time.Now - next);
        }
    }

    private bool HasBossOrMiniBoss() => listAdditionalEnemy.Exists(x => x.IsAlive() && x.Tag is TagLibrary.Boss or TagLibrary.MiniBoss);

    private static float GetDelay(EnemyBattleData data) => data.moveData?.delayStart ?? 0f;

    /// <summary>Returns an enemy's delay before its first movement, in seconds. float.MinValue if it is dead or never moves.</summary>
    private static float GetDelay(SceneObject enemy) =>
        enemy.IsAlive() && enemy.GetInChildren<EnemyMovement>()?.moveDataOriginal is { } data ? data.delayStart : float.MinValue;

    private void StartAdditionEnemy(SceneObject enemy, EnemyMovement? movement)
    {
        movement?.StartMove(useDelayStart: false);
        foreach (var info in GetEnemyInfos(enemy))
        {
            if (info.statData is { } stats) info.SetStatData(stats);
            info.Object.GetInChildren<EnemyCombat>()?.StartCombat(useDelayStart: true);
            onStartAdditionEnemy?.TryInvoke(info.Object, this);
        }
    }

    /// <summary>Returns the enemies of an entry, which is either a single enemy or a group.</summary>
    private static IEnumerable<EnemyInfo> GetEnemyInfos(SceneObject entry)
    {
        if (!entry.IsAlive()) return [];
        return entry.Get<EnemyInfo>() is { } own ? [own] : entry.Children.Select(x => x.Get<EnemyInfo>()).OfType<EnemyInfo>().ToArray();
    }
}

/// <summary>Wave spawner for a single wave of a campaign level.</summary>
public sealed class WaveSpawnerByCampaignLevel : WaveSpawnerFromListEnemyBattleData
{
    public required int level;
    public required int wave;

    protected override List<EnemyBattleData>? LoadListEnemyBattleData() => CampaignBattleTable.GetLisEnemyBattleData(level, wave);
}

/// <summary>Wave spawner that loads the files called <see cref="dataName"/> from the folders of <see cref="EnemyBattleFiles"/>.</summary>
public sealed class WaveSpawnerByDataName : WaveSpawnerFromListEnemyBattleData
{
    public string dataName = "";

    protected override List<EnemyBattleData>? LoadListEnemyBattleData()
    {
        if (dataName.Length > 0) return EnemyBattleFiles.Load(dataName, dataName, dataName);
        Log.Info("Level này ko có dataName!", this);
        return [];
    }
}

/// <summary>Wave spawner for a wave that consists only of the enemies in its template.</summary>
public sealed class WaveSpawnerOfTemplate : WaveSpawnerFromListEnemyBattleData
{
    protected override List<EnemyBattleData> LoadListEnemyBattleData() => [];
}
