namespace Vantoria.Missions;

/// <summary>The progress trackers of all daily missions. Table rows refer to them by id.</summary>
public static class DailyMissionMotors
{
    private static readonly EnemyType[] AllTypes = [EnemyType.Monster, EnemyType.Rock, EnemyType.MiniBoss, EnemyType.Boss];
    private static readonly string[] AllScenes = [BattleScenes.Campaign, BattleScenes.BossMode, BattleScenes.EndlessMode];

    private static List<DailyMissionMotor> all = Create();

    static DailyMissionMotors() => Statics.OnReset(() => all = Create());

    public static DailyMissionMotor? Find(string id) => all.Find(motor => motor.missionId == id);

    private static List<DailyMissionMotor> Create() =>
    [
        new DailyMotor_KillXEnemyInScene { missionId = "daily_kill_1", listSceneName = [.. AllScenes], listEnemyType = [.. AllTypes] },
        new DailyMotor_KillXEnemyInScene { missionId = "daily_kill_2", listSceneName = [.. AllScenes], listEnemyType = [.. AllTypes] },
        new DailyMotor_KillXEnemyInScene
        {
            missionId = "daily_kill_endless", listSceneName = [BattleScenes.EndlessMode], listEnemyType = [.. AllTypes],
        },
        new DailyMotor_KillXEnemyInScene { missionId = "daily_kill_boss", listSceneName = [.. AllScenes], listEnemyType = [EnemyType.Boss] },
        new DailyMotor_KillXEnemyInSceneWithDifficult
        {
            missionId = "daily_kill_medium", listSceneName = [.. AllScenes], listEnemyType = [.. AllTypes], listDifficult = [DifficultType.Medium],
        },
        new DailyMotor_KillXEnemyInSceneWithDifficult
        {
            missionId = "daily_kill_hard", listSceneName = [.. AllScenes], listEnemyType = [.. AllTypes], listDifficult = [DifficultType.Hard],
        },
        new DailyMotor_WinCampaignLevel { missionId = "daily_win_1" },
        new DailyMotor_WinCampaignLevel { missionId = "daily_win_2" },
        new DailyMotor_PassXWaveInCampaignMode { missionId = "daily_wave_1" },
        new DailyMotor_PassXWaveInCampaignMode { missionId = "daily_wave_2" },
        new DailyMotor_EnterGameMode { missionId = "daily_enter_campaign", listGameMode = [GameModeType.Campaign] },
        new DailyMotor_EnterGameMode { missionId = "daily_enter_boss", listGameMode = [GameModeType.BossBattle] },
        new DailyMotor_EnterGameMode { missionId = "daily_enter_endless", listGameMode = [GameModeType.Endless] },
        new DailyMotor_EnterGameModeWithoutDefaultShip { missionId = "daily_enter_other_ship" },
        new DailyMotor_MinusMoney { missionId = "daily_spend_coin_1", moneyType = MoneyType.Coin },
        new DailyMotor_MinusMoney { missionId = "daily_spend_coin_2", moneyType = MoneyType.Coin },
        new DailyMotor_MinusMoney { missionId = "daily_spend_gem", moneyType = MoneyType.Gem },
        new DailyMotor_PlusMoneyInScene { missionId = "daily_earn_coin", moneyType = MoneyType.Coin, listSceneName = [BattleScenes.Campaign] },
        new DailyMotor_PlusXGameItem { missionId = "daily_get_boom", gameItemId = GameItemIdCommon.boom },
        new DailyMotor_UseBooster { missionId = "daily_use_booster" },
        new DailyMotor_OpenGachaChest { missionId = "daily_open_chest" },
        new DailyMotor_SpinLuckyWheel { missionId = "daily_spin_1" },
        new DailyMotor_SpinLuckyWheel { missionId = "daily_spin_2" },
        new DailyMotor_WatchRewardedAds { missionId = "daily_watch_ads" },
        new DailyMotor_UpgradeShip { missionId = "daily_upgrade_ship" },
        new DailyMotor_UpgradeDrone { missionId = "daily_upgrade_drone" },
        new DailyMotor_PlayGameXMinutes { missionId = "daily_play_1" },
        new DailyMotor_PlayGameXMinutes { missionId = "daily_play_2" },
    ];
}
