using System.Collections;

namespace Vantoria.Battle;

/// <summary>Each enemy comes when its own time is there.</summary>
public abstract class WaveSpawnerFromListEnemyBattleData : WaveSpawner
{
    /// <summary>Seconds between two who come to an empty sky.</summary>
    private const float Breath = 0.2f;

    private List<EnemyBattleData> m_listEnemyBattleDataCached = [];
    private bool isRead;
    private int listEnemyBattleDataCount;
    private Routine? crSpawn;
    private Routine? crStartAdditionalEnemy;
    private Routine? crSkipEmptySeconds;
    private List<EnemyBattleData> waitingData = [];
    private List<SceneObject> waitingAdditional = [];

    /// <summary>When the first ones could come; earlier after empty seconds were skipped.</summary>
    private float begin;

    /// <summary>Was let go and is not in sight yet.</summary>
    private bool isSomebodyComing;

    public override bool HasReleasedAll => crSpawn is { IsDone: true } && crStartAdditionalEnemy is { IsDone: true };

    public override int CountTotalEnemy() => listEnemyBattleDataCount + listAdditionalEnemy.Count;

    public override void ReadAhead()
    {
        if (isRead) return;
        isRead = true;
        m_listEnemyBattleDataCached = LoadListEnemyBattleData() ?? [];
    }

    /// <summary>None when the wave's files do not fit together.</summary>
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
        if (skipsEmptySeconds) crSkipEmptySeconds = StartRoutine(SkipEmptySeconds());
    }

    protected override void ExecuteStopSpawn()
    {
        crSpawn?.Stop();
        crStartAdditionalEnemy?.Stop();
        crSkipEmptySeconds?.Stop();
    }

    private IEnumerator SpawnAll(bool useDelayStartSpawn)
    {
        if (useDelayStartSpawn) yield return new WaitSeconds(delayStartSpawn);
        begin = Time.Now;
        waitingData = [.. m_listEnemyBattleDataCached];
        while (waitingData.Count > 0)
        {
            for (var i = 0; i < waitingData.Count; i++)
            {
                var data = waitingData[i];
                if (DelayOf(data) >= Time.Now - begin) continue;
                waitingData.RemoveAt(i--);
                isSomebodyComing = true;
                if (SpawnEnemy(data) is { } enemy) AddEnemyToListSpawned(enemy);
                // Whoever never came cannot leave.
                else listEnemyBattleDataCount--;
            }
            yield return WaitEndOfFrame.Instance;
        }
    }

    /// <summary>Brings one now. The wave waits for his end only when he is added to its own.</summary>
    public SceneObject? SpawnEnemy(EnemyBattleData data)
    {
        var id = data.statData?.id ?? "";
        if (EnemyTable.GetTemplate(id) is not { } template)
        {
            Log.Error($"The enemy \"{id}\" has no template; the wave goes on without it.", this);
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
            foreach (var info in InfosOf(enemy))
                if (info.statData is { } stats) info.SetStatData(stats);
        if (useDelayStartSpawn) yield return new WaitSeconds(delayStartSpawn);
        begin = Time.Now;
        waitingAdditional = listAdditionalEnemy.FindAll(x => x.IsAlive());
        while (waitingAdditional.Count > 0)
        {
            for (var i = 0; i < waitingAdditional.Count; i++)
            {
                var enemy = waitingAdditional[i];
                if (DelayOf(enemy) >= Time.Now - begin) continue;
                waitingAdditional.RemoveAt(i--);
                isSomebodyComing = true;
                if (enemy.IsAlive()) StartAdditionEnemy(enemy, enemy.GetInChildren<EnemyMovement>());
            }
            yield return WaitEndOfFrame.Instance;
        }
    }

    private IEnumerator SkipEmptySeconds()
    {
        var inSight = new List<Collider>();
        while (!HasReleasedAll)
        {
            yield return null;
            if (waitingData.Count + waitingAdditional.Count == 0) continue;
            ScreenInWorld.Instance.OverlapInScreenAll(LayerLibrary.EnemyMask, inSight);
            if (inSight.Count > 0) isSomebodyComing = false;
            if (inSight.Count > 0 || isSomebodyComing) continue;
            var next = waitingData.Select(DelayOf).Concat(waitingAdditional.Select(DelayOf)).Min();
            begin = MathF.Min(begin, Time.Now + Breath - next);
        }
    }

    private static float DelayOf(EnemyBattleData data) => data.moveData?.delayStart ?? 0f;

    /// <summary>Whoever has no way of his own does not wait.</summary>
    private static float DelayOf(SceneObject enemy) =>
        enemy.IsAlive() && enemy.GetInChildren<EnemyMovement>()?.moveDataOriginal is { } data ? data.delayStart : float.MinValue;

    private void StartAdditionEnemy(SceneObject enemy, EnemyMovement? movement)
    {
        movement?.StartMove(useDelayStart: false);
        foreach (var info in InfosOf(enemy))
        {
            if (info.statData is { } stats) info.SetStatData(stats);
            info.Object.GetInChildren<EnemyCombat>()?.StartCombat(useDelayStart: true);
            onStartAdditionEnemy?.TryInvoke(info.Object, this);
        }
    }

    /// <summary>An entry is an enemy, or a group with several below it.</summary>
    private static IEnumerable<EnemyInfo> InfosOf(SceneObject entry)
    {
        if (!entry.IsAlive()) return [];
        return entry.Get<EnemyInfo>() is { } own ? [own] : entry.Children.Select(x => x.Get<EnemyInfo>()).OfType<EnemyInfo>().ToArray();
    }
}

/// <summary>A wave of the campaign table.</summary>
public sealed class WaveSpawnerByCampaignLevel : WaveSpawnerFromListEnemyBattleData
{
    public required int level;
    public required int wave;

    protected override List<EnemyBattleData>? LoadListEnemyBattleData() => CampaignBattleTable.GetLisEnemyBattleData(level, wave);
}

/// <summary>A wave whose files all have one name.</summary>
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

/// <summary>A wave of those who stand in its template, and nobody else.</summary>
public sealed class WaveSpawnerOfTemplate : WaveSpawnerFromListEnemyBattleData
{
    protected override List<EnemyBattleData> LoadListEnemyBattleData() => [];
}
