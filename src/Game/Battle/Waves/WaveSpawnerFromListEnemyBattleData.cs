using System.Collections;

namespace Vantoria.Battle;

/// <summary>Base class for wave spawners that release each enemy after its own delay.</summary>
public abstract class WaveSpawnerFromListEnemyBattleData : WaveSpawner
{
    private List<EnemyBattleData> m_listEnemyBattleDataCached = [];
    private bool isRead;
    private int listEnemyBattleDataCount;
    private Routine? crSpawn;
    private Routine? crStartAdditionalEnemy;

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
    }

    protected override void ExecuteStopSpawn()
    {
        crSpawn?.Stop();
        crStartAdditionalEnemy?.Stop();
    }

    private IEnumerator SpawnAll(bool useDelayStartSpawn)
    {
        Log.Info("Spawn Time Line", this);
        if (useDelayStartSpawn) yield return new WaitSeconds(delayStartSpawn);
        var startTime = Time.Now;
        var waiting = m_listEnemyBattleDataCached.ToList();
        while (waiting.Count > 0)
        {
            for (var i = 0; i < waiting.Count; i++)
            {
                var data = waiting[i];
                if (GetDelay(data) >= Time.Now - startTime) continue;
                waiting.RemoveAt(i--);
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
            else Log.Error("Enemy này không có EnemyDrop -> kiểm tra lại: " + enemy.Name, enemy);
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
        var startTime = Time.Now;
        var waiting = listAdditionalEnemy.FindAll(x => x.IsAlive());
        while (waiting.Count > 0)
        {
            for (var i = 0; i < waiting.Count; i++)
            {
                var enemy = waiting[i];
                if (GetDelay(enemy) >= Time.Now - startTime) continue;
                waiting.RemoveAt(i--);
                if (enemy.IsAlive()) StartAdditionEnemy(enemy, enemy.GetInChildren<EnemyMovement>());
            }
            yield return WaitEndOfFrame.Instance;
        }
    }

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
    public string dataName = "Level...";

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
