namespace Vantoria.Battle;

/// <summary>What a boss that is hit may leave behind.</summary>
/// <param name="rate">The chance in percent…</param>
/// <param name="restTime">…which is drawn again after so many seconds.</param>
public readonly record struct BossHitDrop(float rate, float restTime, int minAmount, int maxAmount);

/// <summary>Lets enemies leave items of the special mission behind for as long as one runs.</summary>
public abstract class SpecialMissionDropper : Component
{
    public const int AmountOfDeadBoss = 2;

    public required Template<SpecialMissionItem> itemTemplate;

    protected string missionItemId { get; private set; } = "";
    protected bool isMissionRunning { get; private set; }

    /// <summary>The last draw for a boss that was hit.</summary>
    protected float lastTimeCheckBoss { get; set; }

    /// <summary>None while the battle has no rule for it.</summary>
    protected abstract BossHitDrop? BossHit { get; }

    public void Drop(int amount, Vector2 position)
    {
        // More than the level asks for would count nothing.
        if (SpecialMissionDI.CanReceiveReward) return;
        for (var i = 0; i < amount; i++)
        {
            var item = itemTemplate.Create(position);
            item.SetMissionId(missionItemId);
            item.BounceUp();
        }
    }

    protected override void OnWake()
    {
        // Nobody needs more once the last level is done.
        isMissionRunning = SpecialMissionDI.IsMissionRunning && !SpecialMissionDI.IsCompleteAllLevel;
        missionItemId = SpecialMissionDI.MissionItemId;
        if (!isMissionRunning) return;
        DamageStream.onAfterTakeDamage.SubscribeUntilDestroy(data => OnHit(data.result), this);
        GlobalStream.Battle.onEnemyDead.SubscribeUntilDestroy(data => OnDead(data.enemy), this);
    }

    /// <summary>An enemy that is no boss is gone.</summary>
    protected virtual void OnOrdinaryDead(Vector2 position) { }

    private void OnHit(DamageResult result)
    {
        if (BossHit is not { } drop || Time.Now - lastTimeCheckBoss < drop.restTime) return;
        // Any hit begins the rest anew, whoever was hit.
        lastTimeCheckBoss = Time.Now;
        if (result.resultType == DamageResultType.Dead || result.objectTakeDamage?.Get<EnemyInfo>() is not { } enemy || !IsBoss(enemy)) return;
        var roll = Rng.Range(0f, 100f);
        Log.Info("Check: " + roll);
        if (roll < drop.rate) Drop(Rng.Range(drop.minAmount, drop.maxAmount + 1), enemy.Transform.Position);
    }

    private void OnDead(SceneObject dead)
    {
        if (dead.Get<EnemyInfo>() is not { } enemy) return;
        if (IsBoss(enemy)) Drop(AmountOfDeadBoss, dead.Transform.Position);
        else OnOrdinaryDead(dead.Transform.Position);
    }

    private static bool IsBoss(EnemyInfo enemy) => EnemyTable.GetEnemyType(enemy.Id) == EnemyType.Boss;
}

/// <summary>In a battle of many waves the ordinary enemies share a small stock, so that it lasts for all of them.</summary>
public abstract class SpecialMissionWavesDropper : SpecialMissionDropper
{
    private int normalDroped;

    /// <summary>How many the ordinary enemies leave behind at most.</summary>
    public int normalDropAmount { get; private set; } = 1;

    /// <summary>The chance in percent for each of them.</summary>
    public float normalDropRate { get; private set; } = 0.01f;

    protected SpecialMissionDropWavesRow? rowData { get; private set; }

    protected sealed override BossHitDrop? BossHit =>
        rowData is { } row ? new BossHitDrop(row.BossDropRate, row.BossRestTime, row.BossMinAmount, row.BossMaxAmount) : null;

    protected void InitData(SpecialMissionDropWavesRow? row, IEnumerable<CampaignBattleRow> waves)
    {
        rowData = row;
        if (row is null) return;
        var total = waves.Sum(CountEnemies);
        normalDropAmount = Rng.Range(row.NormalMinAmount, row.NormalMaxAmount + 1);
        normalDropRate = (float)normalDropAmount / total * 100f;
        Log.Info($"Total Enemy: {total}  -   normalDropAmount: {normalDropAmount}   -   normalDropRate: {normalDropRate}");
    }

    protected sealed override void OnOrdinaryDead(Vector2 position)
    {
        if (normalDroped >= normalDropAmount || Rng.Range(0f, 100f) >= normalDropRate) return;
        normalDroped++;
        Drop(1, position);
    }

    private static int CountEnemies(CampaignBattleRow wave)
    {
        // Not its prototype, which would stay: nobody looks at a wave twice.
        var children = wave.WaveTemplate?.Build().Children ?? [];
        // The first one that is no enemy itself holds others.
        var group = children.FirstOrDefault(x => x.Get<EnemyInfo>() is null);
        return wave.ListEnemy.Count + children.Count(x => x.Get<EnemyInfo>() is not null)
            + (group?.GetAllInChildren<EnemyInfo>(includeInactive: true).Count ?? 0);
    }
}

public sealed class SpecialMissionCampaignModeDropper : SpecialMissionWavesDropper
{
    protected override void OnWake()
    {
        base.OnWake();
        if (!isMissionRunning) return;
        var level = GlobalVariable.campaignLevelSelected;
        InitData(SpecialMissionDropCampaignModeTable.GetRowByCampaignLevel(level), CampaignBattleTable.GetListRowById(level));
    }
}

/// <summary>In the boss hunt only the boss leaves something.</summary>
public sealed class SpecialMissionBossModeDroper : SpecialMissionDropper
{
    private const float QuietStart = 3f;
    private SpecialMissionDropBossModeRow? rowData;

    protected override BossHitDrop? BossHit =>
        rowData is { } row ? new BossHitDrop(row.DropRate, row.RestTime, row.MinAmount, row.MaxAmount) : null;

    protected override void OnStart()
    {
        rowData = SpecialMissionDropBossModeTable.GetRowByBossModeLevel(GlobalVariable.bossLevelSelected);
        lastTimeCheckBoss = Time.Now + QuietStart;
    }
}
