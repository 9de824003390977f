using Nimbrel.SaveGameSystem;
using Vantoria.Pilot;

namespace Game.Tests.Save;

/// <summary>
/// Somebody lives in the game, which is killed again and again while he claims, buys and fights. VANTORIA_KILLS does it that often,
/// VANTORIA_SEED gives him another life.
/// </summary>
public sealed class LifeKillTests
{
    private const int KillsADay = 4;

    /// <summary>The program's start included.</summary>
    private const int ShortestLife = 1500, LongestLife = 12000;

    private static readonly int Kills = Number("VANTORIA_KILLS", 2), Seed = Number("VANTORIA_SEED", 1);

    private static int Number(string variable, int otherwise) =>
        int.TryParse(Environment.GetEnvironmentVariable(variable), out var number) ? number : otherwise;

    /// <summary>Between two frames everything fits together: who paid has his goods, and what is claimed is owned.</summary>
    [Fact]
    public async Task Whatever_moment_it_ends_the_save_is_as_it_was_between_two_frames()
    {
        var folder = Directory.CreateTempSubdirectory("vantoria-life-").FullName;
        var moments = new Random(Seed);
        var (known, oldest, faults) = (new List<(long Time, string Mark)>(), 0L, new List<string>());
        for (var kill = 0; kill < Kills; kill++)
        {
            using var life = Programs.Start(typeof(Life).Assembly.Location, "life", "1", "--data", folder, "--from", $"{1 + kill / KillsADay}",
                "--seed", $"{Seed * 1000 + kill}", "--marks");
            var reading = life.StandardOutput.ReadToEndAsync(TestContext.Current.CancellationToken);
            await Task.Delay(moments.Next(ShortestLife, LongestLife), TestContext.Current.CancellationToken);
            Assert.False(life.HasExited, $"He ended by himself on kill {kill}; his save lies in {folder}.");
            life.Kill();
            var end = Environment.TickCount64;
            var said = await reading;
            // The last line may be cut, the first one holds the names of columns.
            foreach (var line in said[..(said.LastIndexOf('\n') + 1)].Split('\n', StringSplitOptions.RemoveEmptyEntries).Skip(1))
                if (line.Split(' ', 2) is [var time, var state]) known.Add((long.Parse(time), state));

            using var host = new Host(dataFolder: folder);
            var mark = SaveMarks.Of(SaveGame.Login());
            Assert.Empty(host.Errors);
            var found = known.FindLastIndex(x => x.Mark == mark);
            if (found >= 0) oldest = Math.Max(oldest, found == known.Count - 1 ? 0 : end - known[found + 1].Time);
            else if (known.Count > 0)
            {
                var near = known.MinBy(x => SaveMarks.Compare(mark, x.Mark).Length);
                faults.Add($"Kill {kill}: {string.Join(", ", SaveMarks.Compare(mark, near.Mark))}, {end - near.Time} ms before the end");
            }
            known.RemoveRange(0, Math.Max(0, known.Count - 1));
            known.Add((end, mark));
        }
        TestContext.Current.TestOutputHelper?.WriteLine($"{Kills} kills; at most the last {oldest} ms were lost.");
        Assert.True(faults.Count == 0, string.Join("\n", faults));
        Directory.Delete(folder, recursive: true);
    }
}
