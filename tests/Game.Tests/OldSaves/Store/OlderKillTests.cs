using System.Diagnostics;
using System.Globalization;
using Game.Tests.Save;
using Nimbrel.SaveGameObsSystem;

namespace Game.Tests.OldSaves.Store;

/// <summary>As <see cref="KillTests"/>, for the older store.</summary>
public sealed class OlderKillTests : OlderStore
{
    [Fact]
    public void A_killed_game_misses_only_what_it_did_last()
    {
        Login();
        var moments = new Random(1);
        for (var kill = 0; kill < Math.Max(3, KillTests.Kills / 4); kill++)
        {
            var patience = MeasurePatience();
            Host.Dispose();
            var said = KillTests.WriteAndKill(isEarly: false, patience + 100 + moments.Next(400), App.DataFolder, Resources.Root, Password)
                .Select(line => Array.ConvertAll(line.Split(' '), long.Parse)).ToList();
            var due = said.Last(x => x[1] <= said[^1][1] - patience)[0];
            Restart();
            Login();
            float[] found =
            [
                UR.GetFirst("round", "round")!.amount,
                float.Parse(UD.Load<object>("round")!.ToString()!, CultureInfo.InvariantCulture),
                UE.GetAmountOfDate(DateTime.Today, "round"),
                UE.GetTotalAmount("round"),
            ];
            Assert.All(found, round => Assert.True(round >= due, $"Round {round} is there, {due} should be."));
            Assert.Equal(["ok"], Rows("PRAGMA integrity_check"));
        }
    }

    /// <summary>How late a change may reach the disk, in milliseconds: a second on a quiet machine, more on a busy one, and with a slow disk.</summary>
    private static int MeasurePatience()
    {
        var watch = Stopwatch.StartNew();
        UD.Save("patience", watch.ElapsedTicks);
        UE.PlusAmountToday("patience", 1f);
        SaveGameObs.Logout();
        return 3000 + 4 * (int)watch.ElapsedMilliseconds;
    }
}
