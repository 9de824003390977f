namespace Vantoria.Missions;

/// <summary>Counts for one daily mission, on the days on which it is to be done.</summary>
public abstract class DailyMissionMotor : MissionMotor
{
    protected sealed override float StoredProgress => DailyMissionDI.GetProgressPure(missionId);

    /// <summary>Whether the player can do so much within a day, as far as he has come.</summary>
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

/// <summary>What is open to the player, as far as he has come.</summary>
internal static class WithinReach
{
    private static int Won => CampaignLevelDI.MaxLevelCompleted;

    public static bool Mode(GameModeType mode) => mode switch
    {
        GameModeType.BossBattle => Won >= GameModeSelectorManager.campaignLevelToUnlockBossMode,
        GameModeType.Endless => Won >= GameModeSelectorManager.campaignLevelToUnlockEndlessMode && !EndlessModeDI.IsEveryStageWon,
        _ => true,
    };

    public static bool Scene(string name) => name switch
    {
        BattleScenes.BossMode => Mode(GameModeType.BossBattle),
        BattleScenes.EndlessMode => Mode(GameModeType.Endless),
        _ => true,
    };

    /// <summary>Bosses do not wait on every level.</summary>
    public static bool Enemy(EnemyType type) =>
        type != EnemyType.Boss || CampaignLevelTable.Rows.Exists(row => row.BossRewardAmount > 0 && row.Level <= CampaignLevelDI.MaxLevelCanPlay);

    public static bool Difficulty(DifficultType difficult)
    {
        var stars = CampaignLevelDI.GetTotalStarReached();
        return CampaignLevelTable.Rows.Exists(row => row.Level <= CampaignLevelDI.MaxLevelCanPlay && stars >= difficult switch
        {
            DifficultType.Easy => 0,
            DifficultType.Medium => row.MediumRequiredStar,
            _ => row.HardRequiredStar,
        });
    }

    public static bool Booster(string id) => Won >= BoosterTable.GetCampaignLevelRequired(id);

    /// <summary>Upgrades for coins, which every battle brings.</summary>
    public static int CountShipUpgrades() => ShipDI.GetListShipUnlocked().Sum(ship => ShipUpgradePowerTable.GetListRowById(ship).Count(row =>
        row.PowerLevel > ShipDI.GetShipDataUnlocked(ship)!.powerLevel && row.RequiredCampaignLevel <= Won
        && row.PriceDataGameItem?.gameItemId == GameItemIdCommon.coin));

    /// <summary>One for which he has the tickets or the fragments.</summary>
    public static bool DroneUpgrade() => DroneDI.GetListDroneUnlocked().Exists(drone =>
        DroneDI.GetDroneDataUnlocked(drone)!.powerLevel < DroneDI.maxPowerLevel && DroneUpgradeTable.GetRowById(drone) is { } price
        && (GameItemDI.IsEnough(GameItemIdCommon.droneTicket, price.DroneTicket) || GameItemDI.IsEnough(GameItemIdCommon.fragment, price.Fragment)));

    public static bool Chest() => GachaTable.Rows.Exists(chest => GameItemDI.GetAmount(chest.Id) > 0f || MoneyDI.IsEnoughGem(chest.PriceGem));
}
