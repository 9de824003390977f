using System.Globalization;
using Nimbrel.Engine.Window;
using Vantoria.Content.Pickups;
using Vantoria.Gallery;

namespace Vantoria.Desktop;

/// <summary>What is filmed, in seconds since the battle's beginning.</summary>
internal sealed record FilmPlan(string Folder)
{
    public double From { get; init; }
    public double Until { get; init; } = 300.0;
    public double Every { get; init; } = 2.0;

    /// <summary>"12:kill, 20:die": at such a second everybody in sight falls, or the ship is hit; any other word is a pickup that the ship gets.</summary>
    public string? Moments { get; init; }
}

/// <summary>
/// Lets the autopilot fly a battle, and saves pictures of it. Steps and chance are always the same, so two versions of the game can be laid
/// side by side, picture by picture.
/// </summary>
internal sealed class Film
{
    private const int Seed = 1;

    /// <summary>After a win the ship flies out.</summary>
    private const double Farewell = 5.0;

    private readonly GameWindow window;
    private readonly FilmPlan plan;
    private readonly List<(double At, string What)> moments;

    public Film(GameWindow window, FilmPlan plan)
    {
        (this.window, this.plan) = (window, plan);
        moments = [.. (plan.Moments ?? "").Split(',', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries).Select(MomentOf)];
    }

    public void Run()
    {
        const double Step = 1.0 / Autopilot.FramesPerSecond;
        Rng.Seed(Seed);
        while (!App.IsQuitting && Scenes.Current.Name != Campaign.SceneName) window.Step(Step, shows: true);
        var battle = Scenes.Find<BattleModeManager>()!;
        var pilot = new Autopilot(new Skill(0.5f), new Random(Seed));
        var (next, end) = (plan.From, plan.Until);
        for (var frame = 0; !App.IsQuitting && frame * Step <= end; frame++)
        {
            var now = frame * Step;
            Cause(now);
            window.Step(Step, shows: now >= next);
            if (now >= next)
            {
                window.TakeScreenshot(Path.Combine(plan.Folder, now.ToString("000.00", CultureInfo.InvariantCulture) + ".png"));
                next += plan.Every;
            }
            KeepAlive();
            pilot.Steer();
            if (battle.battleState == BattleState.Win) end = Math.Min(end, now + Farewell);
        }
        App.Quit();
        App.SendQuit();
    }

    private static (double, string) MomentOf(string text)
    {
        if (text.Split(':') is [var at, var what] && double.TryParse(at, CultureInfo.InvariantCulture, out var second)
            && (what is "kill" or "die" || PickupNamed(what) is not null)) return (second, what);
        throw new StartException($"\"{text}\" is no moment; expected something like \"12:kill\", \"20:die\" or, with the name of a pickup, \"5:boom\".");
    }

    /// <summary>Also "drone_4" or "ship_2".</summary>
    private static Template? PickupNamed(string name) =>
        Templates.Find("Pickup/" + name) ?? Pickups.Drones.Concat(Pickups.Ships).FirstOrDefault(x => x.id == name).template;

    private void Cause(double now)
    {
        foreach (var (_, what) in moments.Where(x => x.At <= now))
        {
            if (PlayerShipSingleton.GetShipObject(0) is not { } ship) continue;
            if (what == "die") Strike(ship, ship);
            else if (PickupNamed(what) is { } pickup) pickup.CreateObject(ship.Transform.Position);
            else foreach (var enemy in Scenes.FindAll<EnemyInfo>().Where(x => ScreenInWorld.Instance.IsInScreen(x.Transform.Position))) Strike(ship, enemy.Object);
        }
        moments.RemoveAll(x => x.At <= now);
    }

    private static void Strike(SceneObject ship, SceneObject victim) =>
        victim.Get<ObjectDamageable>()?.TakeDamage(new DamageMessage { owner = ship, sender = ship, trueDamage = 1e9f });

    /// <summary>A film goes on after each lost life.</summary>
    private static void KeepAlive()
    {
        if (PlayerShipSingleton.GetShipObject(0)?.Require<ObjectAttribute>().ListAttribute is { } stats && stats.GetValue(AttributeId.Life) < 2f)
            stats.SetBaseValueRootForce(AttributeId.Life, 2f);
    }
}
