using Vantoria.Gallery;

namespace Game.Tests.Data;

/// <summary>Compares the damage of guns in simulated battles.</summary>
public sealed class ContentFirepowerTests
{
    /// <summary>Largest fraction by which an upgrade may reduce the damage. Small losses can result from a new bullet pattern.</summary>
    private const float MaxLoss = 0.03f;

    /// <summary>Seconds needed to measure the average damage of ships and drones with long attack cycles, by id.</summary>
    private static readonly Dictionary<string, float> Slow = new() { ["ship_7"] = 10f, ["ship_10"] = 40f, ["drone_10"] = 100f };

    /// <summary>Seconds for which special attacks are measured, long enough to use each of them several times.</summary>
    private const float SpecialSeconds = 60f;

    /// <summary>Minimum damage that a ship must deal to a boss, relative to the next cheaper ship.</summary>
    private const float MinGain = 1.05f;

    private readonly List<string> faults = [];

    /// <summary>Damage per second that the previous, cheaper ship deals to a boss, by gun level.</summary>
    private List<float> shipBefore = [];

    [Fact]
    public void Each_upgrade_and_each_more_expensive_ship_deals_more_damage()
    {
        List<string> crafts = [.. ShipTable.Rows.Select(x => x.Id), .. DroneTable.Rows.Select(x => x.Id)];
        crafts.ForEach(Check);
        Assert.True(faults.Count == 0, "Faults in the content:\n" + string.Join("\n", faults));
    }

    [Theory, MemberData(nameof(Ships))]
    public void The_damage_of_a_ship_does_not_depend_on_the_frame_rate(string ship)
    {
        var damageAt60 = MeasureDamage(60f);
        foreach (var rate in new[] { 20f, 63f, 144f }) Assert.InRange(MeasureDamage(rate) / damageAt60, 0.98f, 1.02f);

        float MeasureDamage(float framesPerSecond)
        {
            using var trial = new GunTrial(ship, framesPerSecond);
            return trial.MeasureBossTarget(trial.MaxLevel, 2f * Slow.GetValueOrDefault(ship, 6f));
        }
    }

    public static TheoryData<string> Ships => [.. ShipTable.Rows.Select(x => x.Id)];

    private void Check(string craft)
    {
        using var trial = new GunTrial(craft);
        var seconds = Slow.GetValueOrDefault(craft, 6f);
        var before = (Small: 0f, Boss: 0f);
        var atBoss = new List<float>();
        for (var level = 1; level <= trial.MaxLevel; level++)
        {
            var now = (Small: trial.MeasureSmallTarget(level, seconds), Boss: trial.MeasureBossTarget(level, seconds));
            if (now.Small < before.Small * (1f - MaxLoss))
                faults.Add(
                    $"{craft}, gun level {level}: {now.Small:0} damage a second to a small enemy straight ahead, "
                    + $"{before.Small:0} at the level before.");
            if (now.Boss <= before.Boss)
                faults.Add($"{craft}, gun level {level}: {now.Boss:0} damage a second to a boss, {before.Boss:0} at the level before.");
            before = now;
            atBoss.Add(now.Boss);
        }
        if (!craft.StartsWith("ship", StringComparison.Ordinal)) return;
        CheckEvolutions(craft, trial);
        foreach (var (i, (now, cheaper)) in atBoss.Zip(shipBefore).Index())
            if (now < cheaper * MinGain)
                faults.Add($"{craft}, gun level {i + 1}: {now:0} damage a second to a boss, {cheaper:0} with the cheaper ship before.");
        shipBefore = atBoss;
    }

    private void CheckEvolutions(string ship, GunTrial trial)
    {
        var power = ShipUpgradePowerTable.GetMaxPowerLevel(ship);
        var before = 0f;
        for (var evolution = 1; evolution <= ShipEvolutionLevelTable.GetMaxEvolutionLevel(ship); evolution++)
        {
            trial.SetLevels(power, evolution);
            var now = trial.MeasureBossTarget(trial.MaxLevel, SpecialSeconds);
            if (now < before * (1f - MaxLoss))
                faults.Add($"{ship}, evolution {evolution}: {now:0} damage a second to a boss, {before:0} at the evolution before.");
            before = now;
        }
    }
}
