using System.Globalization;
using Nimbrel.Engine.Window;
using Vantoria.Content.Pickups;
using Vantoria.Gallery;

namespace Vantoria.Desktop;

/// <summary>Options for filming a battle. All times are in seconds since its start.</summary>
internal sealed record FilmPlan(string Folder)
{
    public double From { get; init; }
    public double Until { get; init; } = 300.0;
    public double Every { get; init; } = 2.0;

    /// <summary>Comma-separated events: "12:kill" destroys all enemies at 12 s, "20:die" costs a life, "25:ship_2" grants a pickup.</summary>
    public string? Moments { get; init; }
}

/// <summary>Saves screenshots of an autopilot's battle. Every run is the same, so versions can be compared.</summary>
internal sealed class Film
{
    private const int Seed = 1;

    /// <summary>Seconds to film after a win, while the ship leaves the screen.</summary>
    private const double SecondsAfterWin = 5.0;

    private readonly GameWindow window;
    private readonly FilmPlan plan;
    private readonly List<(double At, string What)> moments;

    public Film(GameWindow window, FilmPlan plan)
    {
        (this.window, this.plan) = (window, plan);
        moments = [.. (plan.Moments ?? "").Split(',', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries).Select(ParseMoment)];
    }

    public void Run()
    {
        const double Step = 1.0 / Autopilot.FramesPerSecond;
        Rng.Seed(Seed);
        while (!App.IsQuitting && Scenes.Current.Name != Campaign.SceneName) window.Step(Step, shows: true);
        var battle = Scenes.Find<BattleModeManager>()!;
        var pilot = new Autopilot(new Skill(0.5f), new Random(Seed));
        var (nextScreenshotAt, end) = (plan.From, plan.Until);
        for (var frame = 0; !App.IsQuitting && frame * Step <= end; frame++)
        {
            var now = frame * Step;
            RunMoments(now);
            window.Step(Step, shows: now >= nextScreenshotAt);
            if (now >= nextScreenshotAt)
            {
                window.TakeScreenshot(Path.Combine(plan.Folder, now.ToString("000.00", CultureInfo.InvariantCulture) + ".png"));
                nextScreenshotAt += plan.Every;
            }
            KeepAlive();
            pilot.Steer();
            if (battle.battleState == BattleState.Win) end = Math.Min(end, now + SecondsAfterWin);
        }
        App.Quit();
        App.SendQuit();
    }

    private static (double, string) ParseMoment(string text)
    {
        if (text.Split(':') is [var time, var what] && double.TryParse(time, CultureInfo.InvariantCulture, out var second)
            && (what is "kill" or "die" || FindPickup(what) is not null)) return (second, what);
        throw new StartException(
            $"Cannot read \"{text}\" in --moments. Write \"12:kill\", \"20:die\" or, with the name of a pickup, \"5:boom\".");
    }

    /// <summary>Finds the template of a pickup by its name, such as "boom", or by the id of a drone or ship, such as "ship_2".</summary>
    private static Template? FindPickup(string name) =>
        Templates.Find("Pickup/" + name) ?? Pickups.Drones.Concat(Pickups.Ships).FirstOrDefault(x => x.id == name).template;

    private void RunMoments(double now)
    {
        foreach (var (_, what) in moments.Where(x => x.At <= now))
        {
            if (PlayerShipSingleton.GetShipObject(0) is not { } ship) continue;
            if (what == "die") Kill(ship, ship);
            else if (FindPickup(what) is { } pickup) pickup.CreateObject(ship.Transform.Position);
            else
                foreach (var enemy in Scenes.FindAll<EnemyInfo>().Where(x => ScreenInWorld.Instance.IsInScreen(x.Transform.Position)))
                    Kill(ship, enemy.Object);
        }
        moments.RemoveAll(x => x.At <= now);
    }

    private static void Kill(SceneObject ship, SceneObject victim) =>
        victim.Get<ObjectDamageable>()?.TakeDamage(new DamageMessage { owner = ship, sender = ship, trueDamage = 1e9f });

    /// <summary>Keeps the ship from losing its last life, so that the film continues.</summary>
    private static void KeepAlive()
    {
        if (PlayerShipSingleton.GetShipObject(0)?.Require<ObjectAttribute>().ListAttribute is { } stats && stats.GetValue(AttributeId.Life) < 2f)
            stats.SetBaseValueRootForce(AttributeId.Life, 2f);
    }
}
