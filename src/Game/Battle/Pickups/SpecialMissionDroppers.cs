namespace Vantoria.Battle;

/// <summary>Rule for the items that a boss drops when it is hit.</summary>
/// <param name="rate">Probability of a drop in percent.</param>
/// <param name="restTime">Minimum seconds between two rolls.</param>
public readonly record struct BossHitDrop(float rate, float restTime, int minAmount, int maxAmount);

/// <summary>Base class for components that drop the items of the active special mission.</summary>
public abstract class SpecialMissionDropper : Component
{
    public const int AmountOfDeadBoss = 2;

    public required Template<SpecialMissionItem> itemTemplate;

    protected string missionItemId { get; private set; } = "";
    protected bool isMissionRunning { get; private set; }

    /// <summary>Time at which the cooldown for boss drops last started.</summary>
    protected float lastTimeCheckBoss { get; set; }

    /// <summary>Rule for the items that drop when a boss is hit. Null if none drop.</summary>
    protected abstract BossHitDrop? BossHit { get; }

    public void Drop(int amount, Vector2 position)
    {
        for (var i = 0; i < amount; i++)
        {
            var item = itemTemplate.Create(position);
            item.SetMissionId(missionItemId);
            item.BounceUp();
        }
    }

    protected override void OnWake()
    {
        isMissionRunning = SpecialMissionDI.IsMissionRunning;
        missionItemId = SpecialMissionDI.MissionItemId;
        if (!isMissionRunning) return;
        DamageStream.onAfterTakeDamage.SubscribeUntilDestroy(data => OnHit(data.result), this);
        GlobalStream.Battle.onEnemyDead.SubscribeUntilDestroy(data => OnDead(data.enemy), this);
    }

    /// <summary>Called when an enemy that is not a boss has died or left.</summary>
    protected virtual void OnOrdinaryDead(Vector2 position) { }

    private void OnHit(DamageResult result)
    {
        if (BossHit is not { } drop || Time.Now - lastTimeCheckBoss < drop.restTime) return;
        // The cooldown limits how often a drop is attempted, so restart it even if this hit drops nothing.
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

/// <summary>Base class for droppers that spread a limited number of items over all waves.</summary>
public abstract class SpecialMissionWavesDropper : SpecialMissionDropper
{
    private int normalDroped;

    /// <summary>Maximum number of items that ordinary enemies drop in this battle.</summary>
    public int normalDropAmount { get; private set; } = 1;

    /// <summary>Probability that an ordinary enemy drops an item, in percent: 0.01 means 0.01 %.</summary>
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
        // Count in a temporary copy, because the template would keep its own prototype in memory.
        var children = wave.WaveTemplate?.Build().Children ?? [];
        // Each difficulty can have its own group of enemies, but a battle uses only one. As an estimate, count the first.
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

/// <summary>Drops the items of the special mission in boss mode, where only the boss drops them.</summary>
public sealed class SpecialMissionBossModeDroper : SpecialMissionDropper
{
    private const float SecondsWithoutDrops = 3f;
    private SpecialMissionDropBossModeRow? rowData;

    protected override BossHitDrop? BossHit =>
        rowData is { } row ? new BossHitDrop(row.DropRate, row.RestTime, row.MinAmount, row.MaxAmount) : null;

    protected override void OnStart()
    {
        rowData = SpecialMissionDropBossModeTable.GetRowByBossModeLevel(GlobalVariable.bossLevelSelected);
        lastTimeCheckBoss = Time.Now + SecondsWithoutDrops;
    }
}
