using Nimbrel.SaveGameSystem;

namespace Vantoria.Gallery;

/// <summary>Plays campaign battles with the gallery's own save. Leaving a battle returns to the gallery.</summary>
public sealed class CampaignTrial : Component, IWaveInfoProvider
{
    private const string PlayerId = "campaign player";

    /// <summary>Number of gun-level pickups that a player usually collects in each wave.</summary>
    private const int GunLevelsPerWave = 2;

    private readonly (Action<GameModeType, int>? Prepare, Action<GameModeType, bool>? Leave) originalExits = (BattleExits.prepare, BattleExits.leave);
    private bool hasBegun;

    static CampaignTrial() => Statics.OnReset(() => difficult = DifficultType.Easy);

    /// <summary>Difficulty of all following battles.</summary>
    public static DifficultType difficult { get; set; }

    /// <summary>Number of waves at the start of the current level that <see cref="Play"/> has removed.</summary>
    private static int SkippedWaves => CampaignBattleTable.GetListRowById(GlobalVariable.campaignLevelSelected)[0].Wave - 1;

    /// <summary>Starts the given level with the equipment that a typical player has at that level.</summary>
    /// <param name="firstWave">Wave to start with. Earlier waves are removed from the loaded table.</param>
    public static void Play(int level, int firstWave = 1)
    {
        if (firstWave > 1) CampaignBattleTable.InitTable(CampaignBattleTable.Rows.FindAll(x => x.Level != level || x.Wave >= firstWave));
        if (Scenes.Find<CampaignTrial>() is null) Scenes.Persistent.Add(new SceneObject("campaign trial") { new CampaignTrial() });
        var owned = TypicalPlayer.At(level, difficult);
        Grant(owned);
        GlobalVariable.Battle.Clear();
        GlobalVariable.Battle.SetListItemEquipped([GameItemIdCommon.boom, GameItemIdCommon.shieldHp, GameItemIdCommon.slowTime, owned.Ship.Id]);
        (GlobalVariable.campaignLevelSelected, GlobalVariable.Battle.difficult) = (level, difficult);
        SceneTransitioner.Default.LoadSceneAsync(Campaign.SceneName);
    }

    // The wave banner includes the skipped waves in both numbers, so that it shows "Wave 3/5" if the battle starts with wave 3.
    public int GetCurrentWaveIndex() => SkippedWaves + Scenes.Find<BattleModeManager>()!.GetCurrentWaveIndex();

    public int GetTotalWave() => SkippedWaves + Scenes.Find<BattleModeManager>()!.GetTotalWave();

    protected override void OnWake()
    {
        SaveGame.Login(PlayerId);
        SaveGame.SetDefaultDatabase(PlayerId);
        SaveGame.Default.DeleteAllChild();
        BattleExits.prepare = (_, level) => Play(level);
        BattleExits.leave = (_, _) => SceneTransitioner.Default.LoadSceneAsync(CampaignPage.SceneName);
        Scenes.Loaded += OnSceneLoaded;
        GlobalStream.Battle.onWaveStart.SubscribeUntilDestroy(_ => AddSkippedGunLevels(), this);
    }

    protected override void OnDestroyed()
    {
        Scenes.Loaded -= OnSceneLoaded;
        (BattleExits.prepare, BattleExits.leave) = originalExits;
        SaveGame.Logout(PlayerId);
    }

    private static void AddSkippedGunLevels()
    {
        if (Scenes.Find<BattleModeManager>()?.GetCurrentWaveIndex() != 0) return;
        var stats = PlayerShipSingleton.GetShipObject(0)!.Require<ObjectAttribute>().ListAttribute;
        var found = stats.GetFillValue(AttributeId.BulletLevel) + SkippedWaves * GunLevelsPerWave;
        stats.SetFillValue(AttributeId.BulletLevel, MathF.Min(found, stats.GetValue(AttributeId.BulletLevel)));
    }

    private void OnSceneLoaded(Scene scene)
    {
        if (scene.Name == Campaign.SceneName)
        {
            hasBegun = true;
            Scenes.Find<WaveInfoDisplayer>()!.waveInfoProvider = this;
        }
        else if (hasBegun) Object.DestroyNow();
    }

    /// <summary>Gives the current player the ships and drones in <paramref name="owned"/>, and replaces the player's coins and gems.</summary>
    public static void Grant(Owned owned)
    {
        MoneyDI.Coin = (float)Math.Floor(owned.Amount(GameItemIdCommon.coin));
        MoneyDI.Gem = (float)Math.Floor(owned.Amount(GameItemIdCommon.gem));
        foreach (var ship in owned.Ships)
        {
            ShipDI.UnlockShip(ship.Id);
            while (ShipDI.GetShipDataUnlocked(ship.Id)!.powerLevel < ship.Power && ShipDI.UpgradePowerLevel(ship.Id)) { }
            while (ShipDI.GetShipDataUnlocked(ship.Id)!.maxBulletLevel < ship.BulletLevel && ShipDI.UpgradeMaxBulletLevel(ship.Id)) { }
            while (ShipDI.GetEvolutionLevel(ship.Id) < ship.Evolution && ShipDI.Evolve(ship.Id)) { }
        }
        foreach (var drone in owned.Drones)
        {
            DroneDI.UnlockDrone(drone.Id);
            while (DroneDI.GetDroneDataUnlocked(drone.Id)!.powerLevel < drone.Power && DroneDI.UpgradePowerLevel(drone.Id)) { }
        }
        // Start a special mission, so that its items drop in battle.
        if (owned.Level >= SpecialMissionDI.campaignLevelRequired) SpecialMissionDI.ResetMission();
    }
}
