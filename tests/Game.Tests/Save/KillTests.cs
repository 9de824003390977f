using System.Globalization;
using Nimbrel.SaveGameSystem;
using Nimbrel.UserEventHistorySystem;
using Vantoria.Missions;

namespace Game.Tests.Save;

/// <summary>
/// Another process changes the save at full speed and is killed at any moment, again and again. Set VANTORIA_KILLS to a number
/// for a longer run than the few seconds of every day.
/// </summary>
public sealed class KillTests
{
    // Fewer may all come before the first save.
    internal static readonly int Kills = Math.Max(12, int.TryParse(Environment.GetEnvironmentVariable("VANTORIA_KILLS"), out var wanted) ? wanted : 0);

    [Fact]
    public void A_killed_game_loses_nothing_that_was_saved()
    {
        var folder = Directory.CreateTempSubdirectory("vantoria-kill-").FullName;
        var moments = new Random(1);
        // The rounds of which the writer said that they are on the disk.
        var saved = new List<int>();
        var round = 0;
        for (var kill = 0; kill < Kills; kill++)
        {
            var isEarly = kill % 3 == 0;
            saved.AddRange(WriteAndKill(isEarly, moments.Next(isEarly ? 400 : 150), folder, Resources.Root).Select(int.Parse));
            var newest = saved.LastOrDefault();
            using var host = new Host(dataFolder: folder);
            var tree = SaveGame.Login();
            Assert.InRange(tree["round"].IntValue, Math.Max(round, newest), int.MaxValue);
            round = tree["round"].IntValue;

            if (newest > 0) Assert.Equal(5, tree["pairs"].ChildCount);
            // What was changed together comes back together, though each pair has a file of its own.
            var text = string.Concat(Enumerable.Repeat(round.ToString(CultureInfo.InvariantCulture) + "đ", round % 300));
            foreach (var pair in tree["pairs"]) Assert.Equal((round, text), (pair["round"].IntValue, pair["text"].StringValue));
            var bought = GameItemDI.GetAmountInt("boom");
            if (newest > 0) Assert.Equal((1000000 - 7 * bought, 7 * bought), ((int)MoneyDI.Coin, UEHistory.GetTotalAmountInt(UEHLibrary.minus_coin)));
            Assert.Empty(saved.Except(tree["kept"].Select(k => k.IntValue)));
            var ids = tree.SelectMany(Ids).ToList();
            Assert.Equal(ids.Distinct(), ids);
            Assert.Empty(host.Errors);
            Assert.False(SaveGame.IsPartLost);
        }
        Assert.NotEmpty(saved);
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public void Whoever_has_paid_has_his_goods_once_whenever_the_game_is_killed()
    {
        var folder = Directory.CreateTempSubdirectory("vantoria-kill-").FullName;
        var moments = new Random(2);
        var bought = 0;
        for (var kill = 0; kill < Kills; kill++)
        {
            var said = WriteAndKill(isEarly: false, moments.Next(60), folder, Resources.Root, "purchases");
            using var host = new Host(dataFolder: folder).StartGame();
            PaidPurchases.GrantLate();
            var purchases = UEHistory.GetTotalAmountInt(UEHLibrary.muaIAP);
            // One more may have been paid before it could say so.
            Assert.InRange(purchases, int.Parse(said[^1]), int.Parse(said[^1]) + 1);
            Assert.True(purchases > bought);
            bought = purchases;
            Assert.Equal((210f * bought, VipPoints.Of(1.99f, 1.99f) * bought), (MoneyDI.Gem, VipDI.GetCurrentPoint()));
            Assert.Empty(host.Errors);
            Assert.False(SaveGame.IsPartLost);
        }
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public void Who_is_killed_while_he_claims_spins_or_opens_a_chest_has_paid_and_got_both_or_neither()
    {
        var folder = Directory.CreateTempSubdirectory("vantoria-kill-").FullName;
        var moments = new Random(2);
        var day = 0;
        for (var kill = 0; kill < Kills; kill++)
        {
            var isEarly = kill % 4 == 0;
            var said = WriteAndKill(isEarly, moments.Next(isEarly ? 500 : 120), folder, Resources.Root, "rewards");
            using var host = new Host(dataFolder: folder);
            var tree = SaveGame.Login();
            if (!tree["begun"].BoolValue) continue;
            Assert.InRange(DailyRewardDI.ReceivedToDay, Math.Max(day, said.Length > 0 ? int.Parse(said[^1]) : 0), int.MaxValue);
            day = DailyRewardDI.ReceivedToDay;
            Assert.Equal(day, GameItemDI.GetAmountInt("boom"));
            Assert.Equal(RewardsWriter.Chests, GameItemDI.GetAmountInt("chest_1") + GameItemDI.GetAmountInt("slow_time"));
            var collected = CampaignPassDI.GetPassUrDM(1).listNormalRewardReceived.Count;
            var achieved = AchievementDI.GetReceivedRewardLevel(RewardsWriter.Achievement);
            Assert.Equal(RewardsWriter.Gems, (int)MoneyDI.Gem + RewardsWriter.SpinPrice * GameItemDI.GetAmountInt("shield_hp") - collected - achieved);
            Assert.Equal(SpecialMissionDI.CurrentLevel - 1, GameItemDI.GetAmountInt("drone_ticket"));
            var missionDays = tree["mission_days"].IntValue;
            Assert.Equal(2 * Math.Max(0, missionDays - 1) + DailyMissionDI.CountMissionRewardReceivedToday(), (int)MoneyDI.Coin);
            Assert.InRange(collected, Math.Max(0, day - 1), day);
            Assert.Empty(host.Errors);
            Assert.False(SaveGame.IsPartLost);
        }
        Assert.True(day > 0, "The writer never got to its work.");
        Directory.Delete(folder, recursive: true);
    }

    private static IEnumerable<long> Ids(SGNode node) => (node.HasNodeId ? [node.NodeId] : Array.Empty<long>()).Concat(node.SelectMany(Ids));

    /// <summary>All whole lines that the writer said.</summary>
    internal static string[] WriteAndKill(bool isEarly, int milliseconds, params string[] arguments)
    {
        using var writer = Programs.Start(Path.Combine(AppContext.BaseDirectory, "SaveWriter.dll"), arguments);
        // Some die while they start, the others at full speed.
        var first = isEarly ? null : writer.StandardOutput.ReadLine() + "\n";
        // Read all the time, or a full pipe would stop the writer.
        var rest = writer.StandardOutput.ReadToEndAsync();
        Thread.Sleep(milliseconds);
        Assert.False(writer.HasExited, "The writer ended by itself.");
        writer.Kill();
        var said = first + rest.Result;
        writer.WaitForExit();
        // The last line may be cut.
        return said[..(said.LastIndexOf('\n') + 1)].Split('\n', StringSplitOptions.RemoveEmptyEntries);
    }
}
