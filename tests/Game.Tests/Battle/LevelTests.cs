using Vantoria.Gallery;

namespace Game.Tests.Battle;

public class LevelTests
{
    /// <summary>Set the environment variable VANTORIA_LEVELS to 1-120 to test all levels instead of one per chapter.</summary>
    [Fact]
    public void Every_wave_runs_without_errors_and_can_be_completed()
    {
        var requestedLevels = Environment.GetEnvironmentVariable("VANTORIA_LEVELS")?.Split('-').Select(int.Parse).ToArray();
        var levels = requestedLevels is null
            ? [3, 17, 30, 46, 54, 70, 79, 94, 106, 119]
            : Enumerable.Range(requestedLevels[0], requestedLevels[^1] - requestedLevels[0] + 1);
        using var run = new LevelRun();
        var faults = new List<string>();
        foreach (var level in levels)
        {
            var waves = CampaignBattleTable.GetListRowById(level);
            if (waves.Count == 0) faults.Add($"There is no level {level}.");
            var results = waves.ConvertAll(wave => run.Play(level, wave.Wave, FirePower(level)));
            faults.AddRange(results.Index().Where(x => x.Item.Left.Length > 0)
                .Select(x => $"Level {level}, wave {x.Index + 1} does not end: {x.Item.Left}"));
            if (requestedLevels is not null)
                TestContext.Current.TestOutputHelper!.WriteLine(
                    $"level {level}: {results.Sum(x => x.Seconds):0} s; enemies in seconds, wave by wave: {string.Join(", ", results.Select(x =>
                        $"{x.Enemies} in {x.Seconds:0}"))}");
        }
        Assert.Equal([], faults);
        Assert.Equal([], run.Errors);
    }

    [Fact]
    public void Enemies_placed_in_a_wave_template_fly_down_to_their_positions()
    {
        using var run = new LevelRun();
        // Use any wave with turrets in its template.
        var template = CampaignBattleTable.Rows.Select(x => x.WaveTemplate!)
            .First(x => x.PrototypeObject.Require<WaveSpawner>().listAdditionalEnemy.Exists(y => y.Name == "turret"));
        var wave = template.CreateObject().Require<WaveSpawner>();
        run.Wait(12f);
        var turrets = wave.ListEnemySpawned.Where(x => x.Name == "turret").ToList();
        Assert.NotEmpty(turrets);
        Assert.All(turrets, x => Assert.InRange(x.Transform.Position.Y, -2.6f, 6f));
    }

    /// <summary>Damage per second of a typical player who reaches this level on the hard difficulty.</summary>
    private static float FirePower(int level) => TypicalPlayer.At(level, DifficultType.Hard).Ship.Damage;
}
