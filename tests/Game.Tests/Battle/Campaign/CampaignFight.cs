using Nimbrel.LocalizationSystem;

namespace Game.Tests.Battle.Campaign;

/// <summary>Runs a battle for tests, without a window.</summary>
internal sealed class CampaignFight : IDisposable
{
    public CampaignFight(int level = 1, int seed = 1, DifficultType difficult = DifficultType.Easy, params List<string> boosters) : this(seed) =>
        Begin(level, difficult, boosters);

    private CampaignFight(int seed)
    {
        Host = new Host(seed).StartGame();
        LocalizationManager.SetLanguage("en");
        ShipDI.UnlockShip("ship_1");
    }

    public Host Host { get; }

    /// <summary>Starts the game without a battle. The test selects one and calls <see cref="Enter"/>.</summary>
    public static CampaignFight ForOtherMode(int seed = 1) => new(seed);

    public SceneObject Ship => PlayerShipSingleton.GetShipObject(0)!;
    public ListAttribute Stats => Ship.Require<ObjectAttribute>().ListAttribute;
    public BattleModeManager Battle => Scenes.Find<BattleModeManager>()!;
    public PopupRevive Revive => Scenes.Find<PopupRevive>(includeInactive: true)!;
    public PopupWinManager Win => Scenes.Find<PopupWinManager>(includeInactive: true)!;
    public PopupLoseManager Lose => Scenes.Find<PopupLoseManager>(includeInactive: true)!;
    public PopupPauseManager Pause => Scenes.Find<PopupPauseManager>(includeInactive: true)!;

    public void Begin(int level, DifficultType difficult = DifficultType.Easy, params List<string> boosters)
    {
        GlobalVariable.Battle.Clear();
        GlobalVariable.Battle.SetListItemEquipped([.. boosters, "ship_1"]);
        (GlobalVariable.campaignLevelSelected, GlobalVariable.Battle.difficult) = (level, difficult);
        Enter("Campaign");
    }

    /// <summary>Loads the scene of the selected battle and waits until the player can steer the ship.</summary>
    public void Enter(string scene)
    {
        Scenes.Load(scene);
        Host.Frame();
        Until(() => Ship is { ActiveInHierarchy: true } ship && ship.Require<PlayerShipInput>().Enabled, "the ship arrives");
    }

    public void Until(Func<bool> happens, string what, float seconds = 20f) =>
        Assert.True(Host.RunUntil(happens, seconds), $"Timed out after {seconds} s, waiting until {what}. {string.Join("\n", Host.Errors)}");

    /// <summary>Deals fatal damage to the ship, unless the ship is invulnerable.</summary>
    public void HitShip() => Ship.Require<ObjectDamageable>().TakeDamage(new DamageMessage { physicDamage = 1000f });

    public void Kill(SceneObject? killer)
    {
        foreach (var enemy in Scenes.FindAll<EnemyDead>()) enemy.Dead(killer);
    }

    /// <summary>Kills all enemies until the battle is won, then waits for the win popup.</summary>
    /// <param name="killer">Object that is reported as the killer. Null for the ship.</param>
    public void WinThrough(SceneObject? killer = null)
    {
        for (var i = 0; i < 400 && Battle.battleState != BattleState.Win; i++)
        {
            Kill(killer ?? Ship);
            Host.Run(0.5);
        }
        Until(() => Win.IsOpened, "the win popup opens");
    }

    public void Press(string key) => Host.Press(key);

    public void Dispose() => Host.Dispose();
}
