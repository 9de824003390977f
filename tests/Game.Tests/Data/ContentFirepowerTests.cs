using Vantoria.Gallery;

namespace Game.Tests.Data;

/// <summary>
/// An upgrade that was paid for never hits less, a dearer ship hits harder, and the hangar promises what the guns do. All of it is measured in flight.
/// </summary>
public sealed class ContentFirepowerTests
{
    /// <summary>A small enemy may lose so much to another pattern of the same gun.</summary>
    private const float MaxLoss = 0.03f;

    /// <summary>Between what the hangar shows and what a boss takes.</summary>
    private const float MaxError = 0.1f;

    /// <summary>Its ways of firing take turns, or it flies at its victims itself: seconds until it has shown all.</summary>
    private static readonly Dictionary<string, float> Slow = new() { ["ship_7"] = 10f, ["ship_10"] = 40f, ["drone_10"] = 100f };

    /// <summary>Within them every special has come several times.</summary>
    private const float SpecialSeconds = 60f;

    /// <summary>Each ship deals at least so many times what the cheaper one before it deals to a boss.</summary>
    private const float MinGain = 1.05f;

    private readonly List<string> faults = [];

    /// <summary>By its gun levels.</summary>
    private List<float> shipBefore = [];

    [Fact]
    public void Guns_do_what_the_hangar_promises()
    {
        List<string> crafts = [.. ShipTable.Rows.Select(x => x.Id), .. DroneTable.Rows.Select(x => x.Id)];
        crafts.ForEach(Check);
        Assert.True(faults.Count == 0, "Faults in the content:\n" + string.Join("\n", faults));
    }

    [Theory, MemberData(nameof(Ships))]
    public void A_ship_deals_the_same_at_any_frame_rate(string ship)
    {
        var usual = DealtAt(60f);
        foreach (var rate in new[] { 20f, 63f, 144f }) Assert.InRange(DealtAt(rate) / usual, 0.98f, 1.02f);

        float DealtAt(float framesPerSecond)
        {
            using var trial = new GunTrial(ship, framesPerSecond);
            return trial.AtBoss(trial.MaxLevel, 2f * Slow.GetValueOrDefault(ship, 6f));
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
            var now = (Small: trial.AtSmall(level, seconds), Boss: trial.AtBoss(level, seconds));
            var promised = FirepowerTable.GetRowById(craft, level)?.Damage ?? 0f;
            if (now.Small < before.Small * (1f - MaxLoss))
                faults.Add($"{craft}, gun level {level}: a small enemy straight ahead takes {now.Small:0} a second, {before.Small:0} at the level before.");
            if (now.Boss <= before.Boss)
                faults.Add($"{craft}, gun level {level}: a boss takes {now.Boss:0} a second, {before.Boss:0} at the level before.");
            if (MathF.Abs(promised - now.Boss) > now.Boss * MaxError)
                faults.Add($"FirepowerTable, {craft}, gunLevel {level}, damage: promises {promised:0}, measured {now.Boss:0}.");
            before = now;
            atBoss.Add(now.Boss);
        }
        if (!craft.StartsWith("ship", StringComparison.Ordinal)) return;
        CheckEvolutions(craft, trial);
        foreach (var (i, (now, cheaper)) in atBoss.Zip(shipBefore).Index())
            if (now < cheaper * MinGain) faults.Add($"{craft}, gun level {i + 1}: a boss takes {now:0} a second, {cheaper:0} by the ship before.");
        shipBefore = atBoss;
    }

    private void CheckEvolutions(string ship, GunTrial trial)
    {
        var power = ShipUpgradePowerTable.GetMaxPowerLevel(ship);
        for (var evolution = 2; evolution <= ShipEvolutionLevelTable.GetMaxEvolutionLevel(ship); evolution++)
        {
            trial.Grow(power, evolution);
            var (promised, now) = (Firepower.OfShip(ship, trial.MaxLevel, power, evolution), trial.AtBoss(trial.MaxLevel, SpecialSeconds));
            if (MathF.Abs(promised - now) > now * MaxError)
                faults.Add($"Ship Evolution Level, {ship}, evolutionLevel {evolution - 1}, firepowerAfter: promises {promised:0}, measured {now:0}.");
        }
    }
}
