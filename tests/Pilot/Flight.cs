using Nimbrel.LocalizationSystem;
using Vantoria.Gallery;

namespace Vantoria.Pilot;

/// <summary>The game's battles, and the arena: a boss alone as on his campaign level, against the ship that a player has there.</summary>
public enum Mode { Campaign, Boss, Endless, Arena }

/// <summary>One battle to be flown.</summary>
/// <param name="Day">The pilot has what a typical player owns at the end of that day; 0: when he first comes to this battle.</param>
/// <param name="Ship">Flown instead of the typical player's.</param>
public sealed record Order(Mode Mode, int Level, DifficultType Difficult, int Seed, float Skill, int Day = 0, OwnedShip? Ship = null);

/// <summary>How it went.</summary>
/// <param name="Deaths">In each wave.</param>
/// <param name="Killers">Whoever took a life: an enemy that the ship touched, or a shot.</param>
/// <param name="Lives">That the ship had; the battle is won when there were fewer deaths.</param>
/// <param name="Guns">The bullet level when the last wave began.</param>
/// <param name="Seconds">That each wave took.</param>
/// <param name="Fault">Why it did not end, or what the game complained of.</param>
public sealed record Outcome(int[] Deaths, string[] Killers, int Lives, float Guns, float[] Seconds, int Coins, double SlowestFrame, string? Fault)
{
    /// <summary>In sight, on average.</summary>
    public float Enemies { get; init; }

    /// <summary>Number of enemies that covered others, or were covered, for a while.</summary>
    public int Covered { get; init; }

    /// <summary>Seconds from the ship's first shot to its third gun level; 0 if it never got that far.</summary>
    public float SecondsToGuns { get; init; }

    /// <summary>Hostile ones in sight, on average.</summary>
    public float Shots { get; init; }

    /// <summary>The part of the time with nobody in sight.</summary>
    public float Empty { get; init; }

    /// <summary>Seconds of its longest stretch.</summary>
    public float LongestEmpty { get; init; }

    /// <summary>Seconds from first sight to the end, for half of the enemies.</summary>
    public float EnemyLives { get; init; }

    /// <summary>That came to the ship.</summary>
    public int Drones { get; init; }

    /// <summary>That the last boss stood under fire.</summary>
    public float BossSeconds { get; init; }

    /// <summary>That he took in a second.</summary>
    public float BossDamage { get; init; }

    /// <summary>The part of his attacks that he came to.</summary>
    public float BossShown { get; init; }
}

/// <summary>Begins a battle without a window, with what a typical player owns by then, and has it flown to its end.</summary>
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
        return new Cockpit(host, order).Fly();
    }

    /// <summary>The level of the campaign at which a typical player comes to this battle.</summary>
    public static int CampaignLevel(Order order) => order.Mode switch
    {
        Mode.Arena => BossModeTable.GetRowByIdWithLog(order.Level)!.CampaignLevelRequire,
        Mode.Endless => Math.Min(EndlessStageTable.GetRowByIdWithLog(order.Level)!.MaxCampaignLevel + 1, CampaignLevelTable.Rows.Count),
        _ => order.Level,
    };

    /// <summary>How many battles of a kind there are; they are counted from 1.</summary>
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
