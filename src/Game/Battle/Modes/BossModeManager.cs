using System.Collections;

namespace Vantoria.Battle;

/// <summary>Runs a battle in boss mode, against a boss with additional hit points.</summary>
public sealed class BossModeManager : ProgressModeManager
{
    private const string Where = "boss mode";
    private const float ExtraHpFraction = 0.2f, ReplayRewardFraction = 0.1f;

    public required IBossHpBar bossHpBarUI;
    public required SoundData chargeSfx;

    /// <summary>Seconds until the guns are charged to the maximum bullet level.</summary>
    public float chargeTime = 2f;

    protected override GameModeType Mode => GameModeType.BossBattle;
    protected override int Level => GlobalVariable.bossLevelSelected;
    protected override int LevelCount => BossModeTable.Rows.Count;
    protected override string HistoryEvent => "start_boss";
    protected override string AdReason => "back to boss mode selector";
    protected override float Progress => 1f - bossHpBarUI.hpRemainingNormalized;

    public static int CalculateCoinReward(int level, DifficultType difficult, bool isFirstWin)
    {
        var full = level * ((int)difficult + 1) * 1000;
        return isFirstWin ? full : (int)(full * ReplayRewardFraction);
    }

    protected override IEnumerable<Template?> ChooseWaves() => [BossModeTable.GetWaveTemplate(Level)];

    protected override IEnumerator BeforeFirstWave()
    {
        var level = (int)ship!.Require<ObjectAttribute>().ListAttribute.GetValue(AttributeId.BulletLevel);
        return ChargeBulletLevel(chargeSfx, chargeTime / level, level);
    }

    protected override void SaveStart() => InBattleDI.SaveForBoss(Level, GlobalVariable.Battle.difficult);

    protected override void OnSpawnEnemy(SceneObject enemy)
    {
        if (IsBoss(enemy)) IncreaseHp(enemy, "boss_mode", ExtraHpFraction);
    }

    protected override void OnStartAdditionEnemy(SceneObject enemy) => OnSpawnEnemy(enemy);

    protected override MoneyObject RevivePrice(int reviveTimes) => ReviveRecipes.GetReviveBoss(Level, reviveTimes);

    protected override void EmitWin() => GlobalStream.Battle.onWinBossMode.Emit(Level);

    protected override WinInfo PayRewards()
    {
        var difficult = GlobalVariable.Battle.difficult;
        var row = BossModeTable.GetRowByIdWithLog(Level)!;
        var won = BossModeDI.GetBossModeLevelSgData(Level);
        var isFirstWin = !won.IsCompleted(difficult);
        battleStatus.totalCoin = CalculateCoinReward(Level, difficult, isFirstWin);
        MoneyDI.PlusCoin(battleStatus.totalCoin, Where, "win reward");
        var gem = CalculateGemReward(won, row);
        if (gem.amount > 0f)
        {
            battleStatus.listItemReward.Add(gem);
            BossModeDI.PlusGemDropped(Level, difficult, (int)gem.amount);
            MoneyDI.PlusGem(gem.amount, Where, "win reward");
        }
        if (isFirstWin && row.GetReward(difficult) is { } reward)
        {
            battleStatus.listItemReward.Add(reward);
            GameItemDI.PlusItem(reward.id, reward.amount, Where, "win reward");
        }
        BossModeDI.SetLevelCompleted(Level, difficult);
        return new WinInfo(Mode, Level, isFirstWin, []);
    }

    protected override void GoHome() => Leave(toHome: true);

    /// <summary>Returns the gems for a win. The amount may be 0.</summary>
    private static GameItem CalculateGemReward(BossModeLevelSgData won, BossModeRow row)
    {
        var difficult = GlobalVariable.Battle.difficult;
        var left = row.MaxGem - won.GetGemDropped(difficult);
        var isLucky = left > 0 && Rng.Range(0f, 100f) < row.GetDropRate(difficult);
        return new GameItem(GameItemIdCommon.gem, isLucky ? Math.Min(row.GemPerDrop, left) : 0);
    }
}
