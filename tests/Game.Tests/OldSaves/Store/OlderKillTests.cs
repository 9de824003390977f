using System.Diagnostics;
using System.Globalization;
using Game.Tests.Save;
using Nimbrel.SaveGameObsSystem;

namespace Game.Tests.OldSaves.Store;

/// <summary>Like <see cref="KillTests"/>, but for the legacy save, which must survive when the game is killed.</summary>
public sealed class OlderKillTests : OlderStore
{
    [Fact]
    public void Killing_the_game_loses_only_the_latest_changes_to_the_legacy_save()
    {
        Login();
        var moments = new Random(1);
        for (var kill = 0; kill < Math.Max(3, KillTests.Kills / 4); kill++)
        {
            var maxWriteDelay = MeasureMaxWriteDelay();
            Host.Dispose();
            var output = KillTests.WriteAndKill(isEarly: false, maxWriteDelay + 100 + moments.Next(400), App.DataFolder, Resources.Root, Password)
                .Select(line => Array.ConvertAll(line.Split(' '), long.Parse)).ToList();
            var due = output.Last(x => x[1] <= output[^1][1] - maxWriteDelay)[0];
            Restart();
            Login();
            float[] found =
            [
                UR.GetFirst("round", "round")!.amount,
                float.Parse(UD.Load<object>("round")!.ToString()!, CultureInfo.InvariantCulture),
                UE.GetAmountOfDate(DateTime.Today, "round"),
                UE.GetTotalAmount("round"),
            ];
            Assert.All(found, round => Assert.True(round >= due, $"Round {round} was saved, but at least {due} was expected."));
            Assert.Equal(["ok"], Rows("PRAGMA integrity_check"));
        }
    }

    /// <summary>Returns the milliseconds within which a change must be saved. Slow disks get more time.</summary>
    private static int MeasureMaxWriteDelay()
    {
        var watch = Stopwatch.StartNew();
        UD.Save("patience", watch.ElapsedTicks);
        UE.PlusAmountToday("patience", 1f);
        SaveGameObs.Logout();
        return 3000 + 4 * (int)watch.ElapsedMilliseconds;
    }
}
