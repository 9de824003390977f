namespace Vantoria.Battle;

/// <summary>Runs a battle in campaign mode, with the waves of one campaign level.</summary>
public sealed class CampaignModeManager : ProgressModeManager
{
    private const string Where = "campaign mode";
    private int m_currentLevel = 1;

    /// <summary>Returns the number of coins for winning a level again.</summary>
    public static int GetReplayCoins(CampaignLevelRow row, DifficultType difficult, int lastWaveIndex, int kills) =>
        (int)(row.GetRewardByDifficult(difficult) / 10f + (lastWaveIndex * 100 + kills * 10) * MathF.Ceiling(row.Level * 0.25f));

    protected override GameModeType Mode => GameModeType.Campaign;
    protected override int Level => m_currentLevel;
    protected override int LevelCount => CampaignLevelTable.Rows.Count;
    protected override string HistoryEvent => "start_camp";

    protected override void OnWake()
    {
        m_currentLevel = GlobalVariable.campaignLevelSelected;
        maxReviveTimes += (int)VipDI.GetBenefitValue(VipBenefitLibrary.increase_revive);
        base.OnWake();
    }

    protected override IEnumerable<Template?> ChooseWaves() => CampaignBattleTable.GetListWaveTemplate(m_currentLevel);

    protected override void SaveStart() => InBattleDI.SaveForCampaign(m_currentLevel, GlobalVariable.Battle.difficult);

    /// <summary>Returns the price of a revive. Null in the first level, where revives are free.</summary>
    protected override MoneyObject? RevivePrice(int reviveTimes) =>
        m_currentLevel == 1 ? null : ReviveRecipes.GetCampaignRevive(m_currentLevel, GlobalVariable.Battle.difficult, reviveTimes);

    protected override void PrepareLosePopup() => popupLose.energy = CampaignLevelDI.GetEnergyOfLevel(m_currentLevel);

    protected override void EmitWin() => GlobalStream.Battle.onWinCampaignLevel.Emit(m_currentLevel);

    protected override WinInfo PayRewards()
    {
        var difficult = GlobalVariable.Battle.difficult;
        var row = CampaignLevelTable.GetRowById(m_currentLevel)!;
        var isFirstWin = !CampaignLevelDI.GetLevelCompleted(m_currentLevel, difficult);
        battleStatus.totalCoin = CalculateCoinReward(row, isFirstWin);
        MoneyDI.PlusCoin(battleStatus.totalCoin, Where, "win reward");
        var firstWin = isFirstWin ? PayFirstWin(row) : [];
        CampaignLevelDI.SetLevelCompleted(m_currentLevel, difficult);
        return new WinInfo(Mode, m_currentLevel, isFirstWin, firstWin);
    }

    private int CalculateCoinReward(CampaignLevelRow row, bool isFirstWin)
    {
        var difficult = GlobalVariable.Battle.difficult;
        if (!isFirstWin) return GetReplayCoins(row, difficult, currentWaveIndex, battleStatus.totalEnemyKilled);
        var reward = row.GetRewardByDifficult(difficult);
        var multiplier = battleStatus.hasBossKilled ? VipDI.GetBenefitValue(VipBenefitLibrary.multi_coin_when_defeat_boss_first) : 0f;
        return multiplier > 0f ? (int)(multiplier * reward) : reward;
    }

    private List<GameItem> PayFirstWin(CampaignLevelRow row)
    {
        if (battleStatus.hasBossKilled)
        {
            var trophy = new GameItem(row.BossReward, row.BossRewardAmount);
            battleStatus.listItemReward.Add(trophy);
            GameItemDI.PlusItem(trophy.id, trophy.amount, Where, "first win boss reward");
        }
        List<GameItem> items = [.. CampaignLevelTable.GetListFirstWinReward(m_currentLevel)?.Select(x => x.Clone()) ?? []];
        var gems = battleStatus.hasBossKilled ? (int)VipDI.GetBenefitValue(VipBenefitLibrary.gem_when_defeat_boss_first) : 0;
        if (items.Count > 0 && gems > 0) items.Add(new GameItem(GameItemIdCommon.gem, gems));
        foreach (var item in items) GameItemDI.PlusItem(item.id, item.amount, Where, "first win reward");
        return items;
    }
}
