using Nimbrel.SaveGameSystem;
using Vantoria.Pilot;

namespace Game.Tests.Save;

/// <summary>
/// Somebody lives in the game, which is killed again and again while he claims, buys and fights. VANTORIA_KILLS does it that often,
/// VANTORIA_SEED gives him another life.
/// </summary>
public sealed class LifeKillTests
{
    /// <summary>The program's start included.</summary>
    private const int MinLifeMilliseconds = 1500, MaxLifeMilliseconds = 12000;

    private static readonly int Kills = Number("VANTORIA_KILLS", 2), Seed = Number("VANTORIA_SEED", 1);

    private static int Number(string variable, int otherwise) =>
        int.TryParse(Environment.GetEnvironmentVariable(variable), out var number) ? number : otherwise;

    /// <summary>Between two frames everything fits together: who paid has his goods, and what is claimed is owned.</summary>
    [Fact]
    public async Task Whatever_moment_it_ends_the_save_is_as_it_was_between_two_frames()
    {
        var folder = Directory.CreateTempSubdirectory("vantoria-life-").FullName;
        var moments = new Random(Seed);
        var (lost, faults, before) = (0L, new List<string>(), "");
        for (var kill = 0; kill < Kills; kill++)
        {
            var states = await LiveAndDie(folder, kill, moments.Next(MinLifeMilliseconds, MaxLifeMilliseconds));
            var end = Environment.TickCount64;
            using var host = new Host(dataFolder: folder);
            var saved = SaveMarks.Of(SaveGame.Login());
            Assert.Empty(host.Errors);
            var last = states.FindLastIndex(x => x.Mark == saved);
            if (last >= 0) lost = Math.Max(lost, last < states.Count - 1 ? end - states[last + 1].Time : 0);
            else if (states.Count > 0 && saved != before)
            {
                var near = states.MinBy(x => SaveMarks.Compare(saved, x.Mark).Length);
                faults.Add($"Kill {kill}: {string.Join(", ", SaveMarks.Compare(saved, near.Mark))}, {end - near.Time} ms before the end");
            }
            before = saved;
        }
        TestContext.Current.TestOutputHelper?.WriteLine($"{Kills} kills; at most the last {lost} ms were lost.");
        Assert.True(faults.Count == 0, string.Join("\n", faults));
        Directory.Delete(folder, recursive: true);
    }

    /// <summary>All states of the save that he told of, and when each was new.</summary>
    private static async Task<List<(long Time, string Mark)>> LiveAndDie(string folder, int kill, int milliseconds)
    {
        // Each life begins on another day: were the clock set back, the first look at each date would mend it, one after the other.
        var (day, seed) = (1 + kill, Seed * 1000 + kill);
        using var life = Programs.Start(
            typeof(Life).Assembly.Location, "life", "1", "--data", folder, "--from", $"{day}", "--seed", $"{seed}", "--marks");
        var reading = life.StandardOutput.ReadToEndAsync(TestContext.Current.CancellationToken);
        await Task.Delay(milliseconds, TestContext.Current.CancellationToken);
        Assert.False(life.HasExited, $"He ended by himself on kill {kill}; his save lies in {folder}.");
        life.Kill();
        var said = await reading;
        // The first line holds the names of columns, the last one may be cut.
        var lines = said[..(said.LastIndexOf('\n') + 1)].Split('\n', StringSplitOptions.RemoveEmptyEntries).Skip(1);
        return [.. lines.Select(line => line.Split(' ', 2)).Select(line => (long.Parse(line[0]), line[1]))];
    }
}
