namespace Vantoria.Missions;

/// <summary>The progress trackers ("motors") of all achievements. Table rows refer to them by id.</summary>
public static class AchievementMotors
{
    private static List<AchievementMotor> all = Create();

    static AchievementMotors() => Statics.OnReset(() => all = Create());

    public static AchievementMotor? Find(string id) => all.Find(motor => motor.missionId == id);

    private static List<AchievementMotor> Create() =>
    [
        new AchieMotor_KillEnemy
        {
            missionId = "achie_kill", listEnemyType = [EnemyType.Monster, EnemyType.Rock, EnemyType.MiniBoss, EnemyType.Boss],
        },
        new AchieMotor_KillEnemy { missionId = "achie_kill_boss", listEnemyType = [EnemyType.Boss] },
        new AchieMotor_WinCampaignLevel { missionId = "achie_win" },
        new AchieMotor_PassXWaveInCampaignMode { missionId = "achie_wave" },
        new AchieMotor_PassXCampaignLevel { missionId = "achie_level" },
        new AchieMotor_ReachXStarInCampaignMode { missionId = "achie_star" },
        new AchieMotor_WinXCampaignLevelWith3Star { missionId = "achie_three_stars" },
        new AchieMotor_KillBossLevelXInBossMode { missionId = "achie_hunt_easy", difficult = DifficultType.Easy },
        new AchieMotor_KillBossLevelXInBossMode { missionId = "achie_hunt_medium", difficult = DifficultType.Medium },
        new AchieMotor_KillBossLevelXInBossMode { missionId = "achie_hunt_hard", difficult = DifficultType.Hard },
        new AchieMotor_UnlockDrone { missionId = "achie_drone" },
        new AchieMotor_UpgradeShip { missionId = "achie_upgrade_ship" },
        new AchieMotor_PassXStageInEndlessMode { missionId = "achie_endless" },
        new AchieMotor_SpinLuckyWheel { missionId = "achie_spin" },
        new AchieMotor_UseBooster { missionId = "achie_booster" },
        new AchieMotor_CollectSpecialMissionItem { missionId = "achie_mission_item" },
        new AchieMotor_EnterGameMode { missionId = "achie_other_modes", listGameMode = [GameModeType.BossBattle, GameModeType.Endless] },
    ];
}
