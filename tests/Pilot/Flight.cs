using Nimbrel.LocalizationSystem;
using Vantoria.Gallery;

namespace Vantoria.Pilot;

/// <summary>Kind of battle. Arena is a single boss at its campaign strength, against the ship that a typical player has there.</summary>
public enum Mode { Campaign, Boss, Endless, Arena }

/// <summary>A battle for the autopilot to fly.</summary>
/// <param name="Day">Use what a typical player owns at the end of this day. 0 for the moment when they first reach this battle.</param>
/// <param name="Ship">Ship to fly instead of the typical player's. Null for that one.</param>
public sealed record Order(Mode Mode, int Level, DifficultType Difficult, int Seed, float Skill, int Day = 0, OwnedShip? Ship = null);

/// <summary>Result of a battle.</summary>
/// <param name="Deaths">Number of deaths in each wave.</param>
/// <param name="Killers">Cause of each death: an enemy that the ship touched, or a bullet.</param>
/// <param name="Lives">Number of lives of the ship. The battle is won if there were fewer deaths.</param>
/// <param name="Guns">Gun level at the start of the last wave.</param>
/// <param name="Seconds">Duration of each wave.</param>
/// <param name="Fault">Why the battle did not end, or the first error in the log. Null if there was none.</param>
public sealed record Outcome(int[] Deaths, string[] Killers, int Lives, float Guns, float[] Seconds, int Coins, double SlowestFrame, string? Fault)
{
    /// <summary>Average number of enemies on screen.</summary>
    public float Enemies { get; init; }

    /// <summary>Number of enemies that overlapped with another one for more than a second.</summary>
    public int Covered { get; init; }

    /// <summary>Seconds from the ship's first shot to its third gun level; 0 if it never got that far.</summary>
    public float SecondsToGuns { get; init; }

    /// <summary>Average number of hostile bullets on screen.</summary>
    public float Shots { get; init; }

    /// <summary>Fraction of the time without an enemy on screen.</summary>
    public float Empty { get; init; }

    /// <summary>Longest time in seconds without an enemy on screen.</summary>
    public float LongestEmpty { get; init; }

    /// <summary>Median time in seconds from an enemy's first appearance to its death.</summary>
    public float EnemyLives { get; init; }

    /// <summary>Number of drones that joined the ship.</summary>
    public int Drones { get; init; }

    /// <summary>Seconds from the first to the last hit on the last boss.</summary>
    public float BossSeconds { get; init; }

    /// <summary>Damage per second to the last boss.</summary>
    public float BossDamage { get; init; }

    /// <summary>Fraction of its attacks that the last boss has started.</summary>
    public float BossShown { get; init; }
}

/// <summary>Starts a battle without a window, with a typical player's equipment, and lets the autopilot fly it to its end.</summary>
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

    /// <summary>Returns the number of battles of a kind. They are numbered from 1.</summary>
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
