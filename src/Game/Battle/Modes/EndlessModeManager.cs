using System.Collections;

namespace Vantoria.Battle;

/// <summary>Runs one stage of endless mode, with boss waves and random campaign waves.</summary>
public sealed class EndlessModeManager : ProgressModeManager
{
    private const string Where = "endless mode";
    private const int ExtraLives = 2, CoinPerKill = 20, CoinPerBoss = 1000, CoinPerWave = 200;
    private const float KeptBulletLevelFraction = 0.5f;
    private int m_currentStage = 1;

    /// <summary>Randomly chosen campaign waves without bosses, in the order of this battle. Null until the battle starts.</summary>
    public List<CampaignBattleRow>? listCampaignWaveRow { get; private set; }

    protected override GameModeType Mode => GameModeType.Endless;
    protected override int Level => m_currentStage;
    protected override int LevelCount => EndlessStageTable.Rows.Count;
    protected override string HistoryEvent => "start_endless";

    /// <summary>True as soon as the last wave starts. A player who loses in that wave therefore still gets the coins for all waves.</summary>
    private bool IsClearStage => currentWaveIndex + 1 >= GetTotalWave();

    protected override void OnWake()
    {
        m_currentStage = GlobalVariable.endlessStageSelected;
        base.OnWake();
        GlobalStream.Battle.onShipLostLife.SubscribeUntilDestroy(_ => OnShipLostLife(), this);
    }

    /// <param name="waves">Number of waves in the stage if the last one was reached, otherwise 0.</param>
    public static int CalculateCoinReward(int kills, int bosses, int waves) => kills * CoinPerKill + bosses * CoinPerBoss + waves * CoinPerWave;

    protected override IEnumerable<Template?> ChooseWaves()
    {
        listCampaignWaveRow = [];
        if (EndlessStageTable.GetRowByIdWithLog(m_currentStage) is not { } stage) yield break;
        for (var wave = 1; wave <= stage.TotalWave; wave++)
        {
            if (EndlessWaveBossTable.GetRowById(m_currentStage, wave) is { } boss) yield return boss.WaveTemplate;
            else if (CampaignWaves.Draw(stage.MinCampaignLevel, stage.MaxCampaignLevel) is { } row)
            {
                listCampaignWaveRow.Add(row);
                yield return row.WaveTemplate;
            }
        }
    }

    protected override void SaveStart() => InBattleDI.SaveForEndless(m_currentStage);

    protected override void OnShipSpawned(SceneObject spawned) =>
        spawned.Require<ObjectAttribute>().ListAttribute.PlusBaseValueRoot(AttributeId.Life, ExtraLives);

    protected override void OnWaveOver(int wave)
    {
        // Do not record the last wave yet, because the ship may still die. EmitWin records that wave.
        if (!IsClearStage) SaveWaveRecord(wave);
    }

    protected override MoneyObject RevivePrice(int reviveTimes) => ReviveRecipes.GetEndlessRevive(m_currentStage, reviveTimes);

    protected override void PrepareLosePopup()
    {
        battleStatus.totalCoin = CalculateCoinReward();
        MoneyDI.PlusCoin(battleStatus.totalCoin, Where, "lose reward");
        popupLose.energy = EndlessStageTable.GetEnergy(m_currentStage);
    }

    protected override void EmitWin()
    {
        SaveWaveRecord(GetTotalWave());
        GlobalStream.Battle.onWinEndlessMode.Emit(m_currentStage);
    }

    protected override WinInfo PayRewards()
    {
        var isFirstWin = EndlessModeDI.CurrentStage == m_currentStage;
        battleStatus.totalCoin = CalculateCoinReward();
        MoneyDI.PlusCoin(battleStatus.totalCoin, Where, "win reward");
        if (EndlessStageTable.GetReward(m_currentStage) is { amount: > 0f } reward)
        {
            battleStatus.listItemReward.Add(reward);
            GameItemDI.PlusItem(reward.id, reward.amount, Where, "win reward");
        }
        if (isFirstWin) EndlessModeDI.SetReceivedReward();
        return new WinInfo(Mode, m_currentStage, isFirstWin, []);
    }

    private int CalculateCoinReward() =>
        CalculateCoinReward(battleStatus.totalEnemyKilled, battleStatus.totalBossKilled, IsClearStage ? GetTotalWave() : 0);

    /// <summary>Records the given wave as completed, unless an earlier stage is being replayed.</summary>
    private void SaveWaveRecord(int wave)
    {
        if (EndlessModeDI.CurrentStage == m_currentStage) EndlessModeDI.IncreaseCompletedToWave(wave);
    }

    private void OnShipLostLife()
    {
        // Reduce only the ship's own bullet level, which is the raw value, not the temporary one of the super power.
        if (ship?.Require<ObjectAttribute>().ListAttribute.GetAttribute(AttributeId.BulletLevel) is { } level)
            level.RawFillValue = MathF.Ceiling(level.RawFillValue * KeptBulletLevelFraction);
    }
}

/// <summary>Picks random campaign waves for other battle modes.</summary>
public static class CampaignWaves
{
    /// <summary>Returns a random wave from the given campaign levels, but never a boss wave.</summary>
    public static CampaignBattleRow? Draw(int minLevel, int maxLevel)
    {
        var level = Rng.Range(minLevel, maxLevel + 1);
        var rows = CampaignBattleTable.GetListRowByIdWithLog(level);
        var count = BossLevels.HasBoss(level) ? rows.Count - 1 : rows.Count;
        return count > 0 ? rows[Rng.Range(0, count)] : null;
    }
}

/// <summary>Drops the items of the special mission in endless mode.</summary>
public sealed class SpecialMissionEndlessModeDropper : SpecialMissionWavesDropper
{
    public required EndlessModeManager endlessModeManager;

    protected override void OnStart() => StartRoutine(InitWithWaves());

    private IEnumerator InitWithWaves()
    {
        while (endlessModeManager.listCampaignWaveRow is null) yield return null;
        var row = SpecialMissionDropEndlessModeTable.GetRowByEndlessStage(GlobalVariable.endlessStageSelected);
        InitData(row, endlessModeManager.listCampaignWaveRow);
    }
}
