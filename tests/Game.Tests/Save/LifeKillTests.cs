using Nimbrel.SaveGameSystem;
using Vantoria.Pilot;

namespace Game.Tests.Save;

/// <summary>Kills the game at random times while a simulated player uses it. The environment variable VANTORIA_KILLS sets how often.</summary>
public sealed class LifeKillTests
{
    /// <summary>Shortest and longest time that the game runs before it is killed.</summary>
    private const int MinLifeMilliseconds = 1500, MaxLifeMilliseconds = 12000;

    private static readonly int Kills = GetNumber("VANTORIA_KILLS", 2), Seed = GetNumber("VANTORIA_SEED", 1);

    private static int GetNumber(string variable, int defaultValue) =>
        int.TryParse(Environment.GetEnvironmentVariable(variable), out var number) ? number : defaultValue;

    /// <summary>The save must never contain a payment without its item, or the reverse.</summary>
    [Fact]
    public async Task Killing_the_game_never_leaves_an_inconsistent_save()
    {
        var folder = Directory.CreateTempSubdirectory("vantoria-life-").FullName;
        var random = new Random(Seed);
        var (lost, faults, before) = (0L, new List<string>(), "");
        for (var kill = 0; kill < Kills; kill++)
        {
            var states = await RunAndKill(folder, kill, random.Next(MinLifeMilliseconds, MaxLifeMilliseconds));
            var end = Environment.TickCount64;
            using var host = new Host(dataFolder: folder);
            var saved = SaveMarks.Of(SaveGame.Login());
            Assert.Empty(host.Errors);
            var last = states.FindLastIndex(x => x.Mark == saved);
            if (last >= 0) lost = Math.Max(lost, last < states.Count - 1 ? end - states[last + 1].Time : 0);
            else if (states.Count > 0 && saved != before)
            {
                var nearest = states.MinBy(x => SaveMarks.Compare(saved, x.Mark).Length);
                var differences = SaveMarks.Compare(saved, nearest.Mark);
                // The game may have saved a purchase in its last frame, but not printed that state. Then both the payment and the item are new.
                if (nearest != states[^1] || differences.Length == 1)
                    faults.Add($"Kill {kill}: {string.Join(", ", differences)}, {end - nearest.Time} ms before the end");
            }
            before = saved;
        }
        TestContext.Current.TestOutputHelper?.WriteLine($"{Kills} kills; at most the last {lost} ms were lost.");
        Assert.True(faults.Count == 0, string.Join("\n", faults));
        Directory.Delete(folder, recursive: true);
    }

    /// <summary>Runs the game, kills it after the given time and returns the printed states.</summary>
    /// <param name="kill">Number of earlier kills. It determines the date and the random seed.</param>
    private static async Task<List<(long Time, string Mark)>> RunAndKill(string folder, int kill, int milliseconds)
    {
        // The game corrects the save if the clock goes back, so each run starts a day after the last.
        var (day, seed) = (1 + kill, Seed * 1000 + kill);
        using var life = Programs.Start(
            typeof(Life).Assembly.Location, "life", "1", "--data", folder, "--from", $"{day}", "--seed", $"{seed}", "--marks");
        var reading = life.StandardOutput.ReadToEndAsync(TestContext.Current.CancellationToken);
        await Task.Delay(milliseconds, TestContext.Current.CancellationToken);
        Assert.False(life.HasExited, $"The game exited before kill {kill}. Its save is in {folder}.");
        life.Kill();
        var output = await reading;
        // The first line has the column names, and the last one may be incomplete.
        var lines = output[..(output.LastIndexOf('\n') + 1)].Split('\n', StringSplitOptions.RemoveEmptyEntries).Skip(1);
        return [.. lines.Select(line => line.Split(' ', 2)).Select(line => (long.Parse(line[0]), line[1]))];
    }
}
