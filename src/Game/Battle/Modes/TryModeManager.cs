using System.Collections;

namespace Vantoria.Battle;

public enum TryModeType { Ship = 0, Drone = 1 }

/// <summary>Runs a battle in which the player can try a ship or drone without owning it.</summary>
public sealed class TryModeManager : PracticeModeManager
{
    public const string SceneName = "TryMode";
    public const int MAX_WAVE = 7, WAVE_HAS_BOSS_1 = 4, WAVE_HAS_BOSS_2 = 7;

    /// <summary>Highest bullet level of the ship, whatever the player has unlocked.</summary>
    public const int ShipBulletLevel = 11;

    private const int BulletLevelWithDrone = 5, DroneBulletLevel = 10;
    private const float BossHp1 = 500f, BossHp2 = 1000f;
    private const int FROM_CAMPAIGN_LEVEL = 1, TO_CAMPAIGN_LEVEL = 4;
    private const string FirstDrone = "drone_1";
    private const float SecondsBetweenDrones = 10f;

    /// <summary>The drone that was last sent to the ship. Null or destroyed while no drone flies with the ship.</summary>
    private SceneObject? currentDrone;

    private float lastTimeDropCallDroneItem;

    static TryModeManager() => Statics.OnReset(() => (tryModeType, droneIdToTry) = (TryModeType.Drone, FirstDrone));

    public static TryModeType tryModeType { get; set; } = TryModeType.Drone;
    public static string droneIdToTry { get; set; } = FirstDrone;

    public required Template waveBoss1;
    public required Template waveBoss2;
    public required SoundData chargeSfx;

    /// <summary>Seconds until the ship reaches its maximum bullet level.</summary>
    public float chargeTime = 2f;

    protected override string Where => "try mode";

    private ListAttribute ShipStats => ship!.Require<ObjectAttribute>().ListAttribute;

    public static void TryShip(string shipId) => StartTry(TryModeType.Ship, shipId);

    public static void TryDrone(string droneId)
    {
        droneIdToTry = droneId;
        StartTry(TryModeType.Drone, GlobalVariable.StarterShip);
    }

    protected override void OnWake()
    {
        base.OnWake();
        GlobalStream.Battle.onShipInstallDrone.SubscribeUntilDestroy(OnShipInstallDrone, this);
        popupWin.nextLevel += BackMainMenuAndOpenUpgrade;
        popupWin.replay += BackMainMenuAndOpenUpgrade;
        popupWin.returnToMainMenu += BackMainMenuAndOpenUpgrade;
        popupPause.returnToMainMenu += BackMainMenuAndOpenUpgrade;
    }

    protected override void OnStart()
    {
        base.OnStart();
        if (tryModeType == TryModeType.Ship) DropItemManager.Instance?.OnlyDropShipId("");
        else DropItemManager.Instance?.OnlyDropDroneId(droneIdToTry);
    }

    protected override IEnumerable<Template?> ChooseWaves()
    {
        for (var wave = 1; wave <= MAX_WAVE; wave++)
        {
            yield return wave switch
            {
                WAVE_HAS_BOSS_1 => waveBoss1,
                WAVE_HAS_BOSS_2 => waveBoss2,
                _ => CampaignWaves.Draw(FROM_CAMPAIGN_LEVEL, TO_CAMPAIGN_LEVEL - 1)?.WaveTemplate,
            };
        }
    }

    protected override IEnumerator BeforeFirstWave()
    {
        ShipStats.SetBaseValueRoot(AttributeId.BulletLevel, ShipBulletLevel);
        if (tryModeType == TryModeType.Drone) CallDrone();
        var level = tryModeType == TryModeType.Drone ? BulletLevelWithDrone : ShipBulletLevel;
        return ChargeBulletLevel(chargeSfx, chargeTime / ShipStats.GetValue(AttributeId.BulletLevel), level);
    }

    protected override float? GetBossHp(int wave) => wave switch
    {
        WAVE_HAS_BOSS_1 => BossHp1,
        WAVE_HAS_BOSS_2 => BossHp2,
        _ => null,
    };

    /// <summary>If the drone has left, the killed enemy drops a pickup that calls the drone back.</summary>
    protected override void OnKill(SceneObject enemy)
    {
        if (tryModeType != TryModeType.Drone || currentDrone.IsAlive()) return;
        if (Time.Now - lastTimeDropCallDroneItem <= SecondsBetweenDrones) return;
        DropItemManager.Instance?.DropDrone(droneIdToTry, enemy.Transform.Position);
        lastTimeDropCallDroneItem = Time.Now;
    }

    private static void StartTry(TryModeType type, string shipId)
    {
        GlobalVariable.Battle.Clear();
        GlobalVariable.Battle.SetListItemEquipped([shipId]);
        tryModeType = type;
        SceneTransitioner.Default.LoadSceneAsync(SceneName);
    }

    private static void BackMainMenuAndOpenUpgrade() =>
        BattleExits.leaveTry?.Invoke(tryModeType, tryModeType == TryModeType.Ship ? GlobalVariable.Battle.GetShipIdEquipped()! : droneIdToTry);

    private void CallDrone() =>
        DroneSpawner.Instance.SpawnAndInstallOrResetDroneLifeTime(droneIdToTry, ship!.GetComponentManaged<DroneManager>()!);

    private void OnShipInstallDrone(ShipInstallDroneData data)
    {
        currentDrone = data.drone;
        data.drone.Require<ObjectAttribute>().ListAttribute.SetFillValue(AttributeId.BulletLevel, DroneBulletLevel);
    }
}
