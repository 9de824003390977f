using Nimbrel.LocalizationSystem;
using Vantoria.Gallery;

namespace Vantoria.Pilot;

/// <summary>Type of battle. Boss is the game's boss mode. Arena is a duel with a campaign boss, used only for measurements.</summary>
public enum Mode { Campaign, Boss, Endless, Arena }

/// <summary>A battle to be played by the autopilot.</summary>
/// <param name="Day">Day that determines the typical player's equipment. 0 for the day of their first attempt at this battle.</param>
/// <param name="Ship">Ship to fly. Null for the typical player's ship.</param>
public sealed record Order(Mode Mode, int Level, DifficultType Difficult, int Seed, float Skill, int Day = 0, OwnedShip? Ship = null);

/// <summary>Result of a battle.</summary>
/// <param name="Deaths">Number of deaths in each wave.</param>
/// <param name="Killers">Cause of each death: an enemy that the ship touched, or a bullet.</param>
/// <param name="Lives">Lives of the ship. The battle counts as won if the ship died fewer times than this.</param>
/// <param name="Guns">The ship's gun level at the start of the last wave.</param>
/// <param name="Seconds">Duration of each wave.</param>
/// <param name="Coins">Coins earned in the battle.</param>
/// <param name="SlowestFrame">Longest duration of a frame in milliseconds.</param>
/// <param name="Fault">Why the battle did not end, or the first error in the log.</param>
public sealed record Outcome(int[] Deaths, string[] Killers, int Lives, float Guns, float[] Seconds, int Coins, double SlowestFrame, string? Fault)
{
    /// <summary>Average number of enemies on screen.</summary>
    public float Enemies { get; init; }

    /// <summary>Number of enemies that overlapped with another one for more than a second.</summary>
    public int Covered { get; init; }

    /// <summary>Seconds from the ship's first shot until it reaches gun level 3; 0 if it never does.</summary>
    public float SecondsToGuns { get; init; }

    /// <summary>Average number of hostile bullets on screen.</summary>
    public float Shots { get; init; }

    /// <summary>Time without an enemy on screen, as a fraction of the battle.</summary>
    public float Empty { get; init; }

    /// <summary>Longest time in seconds without an enemy on screen.</summary>
    public float LongestEmpty { get; init; }

    /// <inheritdoc cref="ScreenStats.NearlyEmpty"/>
    public float NearlyEmpty { get; init; }

    /// <inheritdoc cref="ScreenStats.LongestNearlyEmpty"/>
    public float LongestNearlyEmpty { get; init; }

    /// <summary>Number of enemies on screen in each second of each wave.</summary>
    public Crowd[] Crowds { get; init; } = [];

    /// <inheritdoc cref="ScreenStats.LongestHeld"/>
    public float LongestHeld { get; init; }

    /// <summary>Median time in seconds from an enemy's first appearance to its death.</summary>
    public float EnemyLifetime { get; init; }

    /// <summary><see cref="EnemyLifetime"/> of each wave.</summary>
    public float[] EnemyLifetimes { get; init; } = [];

    /// <inheritdoc cref="Pilot.LastEnemy"/>
    public LastEnemy? LastEnemy { get; init; }

    /// <summary>Number of drones that joined the ship.</summary>
    public int Drones { get; init; }

    /// <summary>Seconds between the first and the last hit on the battle's final boss.</summary>
    public float BossSeconds { get; init; }

    /// <summary>Damage per second that the player dealt to the battle's final boss.</summary>
    public float BossDamage { get; init; }

    /// <summary>Fraction of the final boss's attacks that were used at least once.</summary>
    public float BossShown { get; init; }

    /// <summary>Seconds between the first and the last hit on a mini boss, or on a boss before the final one.</summary>
    public float EarlierBossSeconds { get; init; }

    /// <summary>Damage per second that the player dealt to a mini boss, or to a boss before the final one.</summary>
    public float EarlierBossDamage { get; init; }

    /// <summary>Common enemies that can leap, dart, dive or charge, by species.</summary>
    public SpeciesAttacks[] Attacks { get; init; } = [];

    /// <inheritdoc cref="DangerStats.LongestHarmless"/>
    public float LongestHarmless { get; init; }

    /// <inheritdoc cref="DangerStats.HarmlessWave"/>
    public int HarmlessWave { get; init; }
}

/// <summary>Plays battles with the autopilot, without a window and with a typical player's equipment.</summary>
public static class Flight
{
    public static Outcome Fly(Order order)
    {
        using var host = new Host(order.Seed) { FramesPerSecond = Autopilot.FramesPerSecond };
        Start.Install();
        LocalizationManager.SetLanguage("en");
        Scenes.Load("empty", new SceneTemplate(() => []));
        host.Frame();
        Enter(order);
        host.Frame();
        return new FlightRecorder(host, order).Fly();
    }

    /// <summary>Returns the campaign level at which a typical player reaches this battle.</summary>
    public static int CampaignLevel(Order order) => order.Mode switch
    {
        Mode.Arena => BossModeTable.GetRowByIdWithLog(order.Level)!.CampaignLevelRequire,
        Mode.Endless => Math.Min(EndlessStageTable.GetRowByIdWithLog(order.Level)!.MaxCampaignLevel + 1, CampaignLevelTable.Rows.Count),
        _ => order.Level,
    };

    /// <summary>Returns the number of battles in a mode. They are numbered from 1.</summary>
    public static int Count(Mode mode) => mode switch
    {
        Mode.Campaign => CampaignBattleTable.Rows.Max(x => x.Level),
        Mode.Endless => EndlessStageTable.Rows.Count,
        _ => BossModeTable.Rows.Count,
    };

    private static void Enter(Order order)
    {
        var owned = order switch
        {
            { Day: > 0 } => TypicalPlayer.OnDay(order.Day),
            { Mode: Mode.Boss } => TypicalPlayer.AtBoss(order.Level, order.Difficult),
            { Mode: Mode.Endless } => TypicalPlayer.AtStage(order.Level),
            _ => TypicalPlayer.At(CampaignLevel(order), order.Difficult),
        };
        if (order.Ship is { } ship) owned = owned with { Ship = ship, Ships = [ship] };
        CampaignTrial.Grant(owned);
        GlobalVariable.Battle.Clear();
        GlobalVariable.Battle.SetListItemEquipped([order is { Mode: Mode.Boss, Ship: null } ? GlobalVariable.StarterShip : owned.Ship.Id]);
        GlobalVariable.Battle.difficult = order.Difficult;
        GlobalVariable.campaignLevelSelected = GlobalVariable.bossLevelSelected = GlobalVariable.endlessStageSelected = order.Level;
        switch (order.Mode)
        {
            case Mode.Campaign: Scenes.Load(Campaign.SceneName); break;
            case Mode.Boss: Scenes.Load("BossMode"); break;
            case Mode.Endless: Scenes.Load("EndlessMode"); break;
            default: Scenes.Load("duel", Duel.Scene(order.Level)); break;
        }
    }
}
