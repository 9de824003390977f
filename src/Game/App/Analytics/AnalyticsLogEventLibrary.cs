using Nimbrel.UserEventHistorySystem;

namespace Vantoria.Services;

/// <summary>All analytics events of the game.</summary>
public static class AnalyticsLogEventLibrary
{
    static AnalyticsLogEventLibrary() => Statics.OnReset(() => Progression = new AnalyticsInLog());

    public static IProgressionAnalytics Progression { get; set; } = new AnalyticsInLog();

    public static void LogEvent(string name, bool setAllUserProperty)
    {
        if (setAllUserProperty) AnalyticsSetUserProperty.SetAll();
        AnalyticsManager.LogEvent(name);
    }

    public static void LogEvent(string name, string parameterName, int parameterValue, bool setAllUserProperty)
    {
        if (setAllUserProperty) AnalyticsSetUserProperty.SetAll();
        AnalyticsManager.LogEvent(name, parameterName, parameterValue);
    }

    public static void LogEvent(string name, string parameterName, float parameterValue, bool setAllUserProperty)
    {
        if (setAllUserProperty) AnalyticsSetUserProperty.SetAll();
        AnalyticsManager.LogEvent(name, parameterName, (double)parameterValue);
    }

    public static void LogEvent(string name, string parameterName, string? parameterValue, bool setAllUserProperty)
    {
        if (setAllUserProperty) AnalyticsSetUserProperty.SetAll();
        AnalyticsManager.LogEvent(name, parameterName, parameterValue);
    }

    public static void LogEvent(string name, Dictionary<string, object?> dictParameter, bool setAllUserProperty)
    {
        if (setAllUserProperty) AnalyticsSetUserProperty.SetAll();
        AnalyticsManager.LogEvent(name, dictParameter);
    }

    public static void InterAdsCallShow(string? where, string? reason) => LogWhereReason("inter_ads_call_show", where, reason);
    public static void InterAdsFailed(string? where, string? reason) => LogWhereReason("inter_ads_failed", where, reason);
    public static void InterAdsSkipped(string? where, string? reason) => LogWhereReason("inter_ads_skipped", where, reason);
    public static void InterAdsFinished(string? where, string? reason) => LogWhereReason("inter_ads_finished", where, reason);
    public static void RewardAdsCallShow(string? where, string? reason) => LogWhereReason("reward_ads_call_show", where, reason);
    public static void RewardAdsFailed(string? where, string? reason) => LogWhereReason("reward_ads_failed", where, reason);
    public static void RewardAdsSkipped(string? where, string? reason) => LogWhereReason("reward_ads_skipped", where, reason);
    public static void RewardAdsFinished(string? where, string? reason) => LogWhereReason("reward_ads_finished", where, reason);
    public static void BannerAdsImpression() => LogEvent("banner_ads_impression", true);

    public static void PlusCoin(float amount, string? where, string? reason) => LogMoney("plus_coin", amount, where, reason);
    public static void MinusCoin(float amount, string? where, string? reason) => LogMoney("minus_coin", amount, where, reason);
    public static void PlusGem(float amount, string? where, string? reason) => LogMoney("plus_gem", amount, where, reason);
    public static void MinusGem(float amount, string? where, string? reason) => LogMoney("minus_gem", amount, where, reason);

    public static void StartCampaignLevel(int level)
    {
        LogEvent("start_campaign_level_" + level, true);
        LogProgression(ProgressionStatus.Started, "Camp_Level_Start", level);
    }

    public static void WinCampaignLevel(int level)
    {
        LogEvent("win_campaign_level_" + level, true);
        LogProgression(ProgressionStatus.Completed, "Camp_Level_Completed", level);
    }

    public static void LoseCampaignLevel(int level)
    {
        LogEvent("lose_campaign_level_" + level, true);
        LogProgression(ProgressionStatus.Failed, "Camp_Level_Failed", level);
    }

    public static void LeaveCampaignLevel(int level) => LogProgression(ProgressionStatus.Failed, "Camp_Level_Leave", level);
    public static void StartBossLevel(int level) => LogProgression(ProgressionStatus.Started, "Boss_Level_Start", level);
    public static void WinBossLevel(int level) => LogProgression(ProgressionStatus.Completed, "Boss_Level_Completed", level);
    public static void LoseBossLevel(int level) => LogProgression(ProgressionStatus.Failed, "Boss_Level_Failed", level);
    public static void LeaveBossLevel(int level) => LogProgression(ProgressionStatus.Failed, "Boss_Level_Leave", level);
    public static void StartEndlessLevel(int level) => LogProgression(ProgressionStatus.Started, "Endless_Level_Start", level);
    public static void WinEndlessLevel(int level) => LogProgression(ProgressionStatus.Completed, "Endless_Level_Completed", level);
    public static void LoseEndlessLevel(int level) => LogProgression(ProgressionStatus.Failed, "Endless_Level_Failed", level);
    public static void LeaveEndlessLevel(int level) => LogProgression(ProgressionStatus.Failed, "Endless_Level_Leave", level);

    public static void UnlockShip(string shipId) => LogEvent("unlock_ship", "ship_id", shipId, true);
    public static void UpgradeShip_MaxBulletLevel(string shipId, int maxBulletLevel) =>
        LogLevel("upgrade_ship_max_bullet_level", "ship_id", shipId, "max_bullet_level", maxBulletLevel);
    public static void UpgradeShip_PowerLevel(string shipId, int powerLevel) =>
        LogLevel("upgrade_ship_power_level", "ship_id", shipId, "power_level", powerLevel);
    public static void EvolveShip(string shipId, int evolutionLevel) => LogLevel("evolve_ship", "ship_id", shipId, "evolution_level", evolutionLevel);
    public static void UnlockDrone(string droneId) => LogEvent("unlock_drone", "drone_id", droneId, true);
    public static void UpgradeDrone_PowerLevel(string droneId, int powerLevel) =>
        LogLevel("upgrade_drone_power_level", "drone_id", droneId, "power_level", powerLevel);

    public static void DailyRewardAds_ClaimReward(string id) => LogEvent("daily_reward_ads_claim_reward", "reward_id", id, true);
    public static void OpenGachaChest(string chestId) => LogEvent("open_gacha_chest", "gacha_chest_id", chestId, true);
    public static void StartAdditionEnemyError(string waveName) => LogEvent("start_add_e_er_" + waveName.ToLowerInvariant().Replace('-', '_'), true);

    public static string NumberToStringWith0(int number) => number <= 9 ? "0" + number : number.ToString();

    public static Dictionary<string, object?> GenerateAppMetricalParametersBase_Level_Campaign(int level, DifficultType difficultType) =>
        LevelParameters(level, "camp", UEHLibrary.start_camp, difficultType, BossLevels.HasBoss(level) ? "boss" : "normal", "campaign");

    public static Dictionary<string, object?> GenerateAppMetricalParametersBase_Level_Boss(int level, DifficultType difficultType) =>
        LevelParameters(level, "boss", UEHLibrary.start_boss, difficultType, "normal", "boss");

    public static Dictionary<string, object?> GenerateAppMetricalParametersBase_Level_Endless(int level) =>
        LevelParameters(level, "endless", UEHLibrary.start_endless, null, "normal", "endless");

    private static Dictionary<string, object?> LevelParameters(
        int level, string suffix, string startEvent, DifficultType? difficult, string type, string mode)
    {
        var parameters = new Dictionary<string, object?>
        {
            ["level_number"] = level,
            ["level_name"] = $"{NumberToStringWith0(level)}_{suffix}",
            ["level_count"] = UEHistory.GetTotalAmountInt(startEvent),
        };
        if (difficult is { } value) parameters["level_diff"] = value.ToString();
        parameters["level_type"] = type;
        parameters["game_mode"] = mode;
        return parameters;
    }

    private static void LogWhereReason(string name, string? where, string? reason) =>
        LogEvent(name, new() { ["where"] = where, ["reason"] = reason }, true);

    private static void LogMoney(string name, float amount, string? where, string? reason) =>
        LogEvent(name, new() { ["where"] = where, ["reason"] = reason, ["amount"] = (int)amount }, true);

    private static void LogLevel(string name, string idName, string id, string levelName, int level) =>
        LogEvent(name, new() { [idName] = id, [levelName] = level }, true);

    private static void LogProgression(ProgressionStatus status, string environment, int level) =>
        Progression.LogProgression(status, environment, "Level" + level);
}
