namespace Vantoria.Missions;

/// <summary>Tracks the progress of one daily mission on the days when it is active.</summary>
public abstract class DailyMissionMotor : MissionMotor
{
    protected sealed override float StoredProgress => DailyMissionDI.GetProgressPure(missionId);

    /// <summary>True if the player can reach the target within a day with what they have unlocked.</summary>
    public virtual bool CanReach(int request) => true;

    public void StopMotor()
    {
        if (!started) return;
        started = false;
        ExecuteStopMotor();
    }

    public sealed override void PlusProgress(float amount) => DailyMissionDI.PlusProgressPure(missionId, amount);

    protected virtual void ExecuteStopMotor() => disposables.Dispose();
}

/// <summary>Checks what the player has unlocked or can afford.</summary>
internal static class Availability
{
    private static int Won => CampaignLevelDI.MaxLevelCompleted;

    public static bool IsModeUnlocked(GameModeType mode) => mode switch
    {
        GameModeType.BossBattle => Won >= GameModeSelectorManager.campaignLevelToUnlockBossMode,
        GameModeType.Endless => Won >= GameModeSelectorManager.campaignLevelToUnlockEndlessMode && !EndlessModeDI.IsEveryStageWon,
        _ => true,
    };

    public static bool IsSceneUnlocked(string name) => name switch
    {
        BattleScenes.BossMode => IsModeUnlocked(GameModeType.BossBattle),
        BattleScenes.EndlessMode => IsModeUnlocked(GameModeType.Endless),
        _ => true,
    };

    /// <summary>Whether the player can already meet enemies of this type.</summary>
    public static bool CanMeetEnemy(EnemyType type) =>
        type != EnemyType.Boss || CampaignLevelTable.Rows.Exists(row => row.BossRewardAmount > 0 && row.Level <= CampaignLevelDI.MaxLevelCanPlay);

    public static bool IsDifficultyUnlocked(DifficultType difficult)
    {
        var stars = CampaignLevelDI.GetTotalStarReached();
        return CampaignLevelTable.Rows.Exists(row => row.Level <= CampaignLevelDI.MaxLevelCanPlay && stars >= difficult switch
        {
            DifficultType.Easy => 0,
            DifficultType.Medium => row.MediumRequiredStar,
            _ => row.HardRequiredStar,
        });
    }

    public static bool IsBoosterUnlocked(string id) => Won >= BoosterTable.GetCampaignLevelRequired(id);

    /// <summary>Returns how many ship upgrades can still be bought with coins, whether or not the player has enough.</summary>
    public static int CountShipUpgrades() => ShipDI.GetListShipUnlocked().Sum(ship => ShipUpgradePowerTable.GetListRowById(ship).Count(row =>
        row.PowerLevel > ShipDI.GetShipDataUnlocked(ship)!.powerLevel && row.RequiredCampaignLevel <= Won
        && row.PriceDataGameItem?.gameItemId == GameItemIdCommon.coin));

    /// <summary>True if the player has enough tickets or fragments to upgrade a drone.</summary>
    public static bool CanUpgradeDrone() => DroneDI.GetListDroneUnlocked().Exists(drone =>
        DroneDI.GetDroneDataUnlocked(drone)!.powerLevel < DroneDI.maxPowerLevel && DroneUpgradeTable.GetRowById(drone) is { } price
        && (GameItemDI.IsEnough(GameItemIdCommon.droneTicket, price.DroneTicket) || GameItemDI.IsEnough(GameItemIdCommon.fragment, price.Fragment)));

    public static bool CanOpenChest() => GachaTable.Rows.Exists(chest => GameItemDI.GetAmount(chest.Id) > 0f || MoneyDI.IsEnoughGem(chest.PriceGem));
}
