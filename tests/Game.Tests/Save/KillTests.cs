using System.Globalization;
using Nimbrel.SaveGameSystem;
using Nimbrel.UserEventHistorySystem;
using Vantoria.Missions;

namespace Game.Tests.Save;

/// <summary>Kills the process at random times while it writes a save. The environment variable VANTORIA_KILLS sets the number of kills.</summary>
public sealed class KillTests
{
    // With fewer than 12 random kills, every process might be killed before its first save.
    internal static readonly int Kills = Math.Max(12, int.TryParse(Environment.GetEnvironmentVariable("VANTORIA_KILLS"), out var count) ? count : 0);

    [Fact]
    public void Changes_reported_as_saved_survive_when_the_game_is_killed()
    {
        var folder = Directory.CreateTempSubdirectory("vantoria-kill-").FullName;
        var random = new Random(1);
        // Numbers of the rounds that SaveWriter has reported as saved.
        var saved = new List<int>();
        var round = 0;
        for (var kill = 0; kill < Kills; kill++)
        {
            var isEarly = kill % 3 == 0;
            saved.AddRange(WriteAndKill(isEarly, random.Next(isEarly ? 400 : 150), folder, Resources.Root).Select(int.Parse));
            var newest = saved.LastOrDefault();
            using var host = new Host(dataFolder: folder);
            var tree = SaveGame.Login();
            Assert.InRange(tree["round"].IntValue, Math.Max(round, newest), int.MaxValue);
            round = tree["round"].IntValue;

            if (newest > 0) Assert.Equal(5, tree["pairs"].ChildCount);
            // Each pair of a number and a text has its own file. Even so, a kill must not mix pairs from different rounds.
            var text = string.Concat(Enumerable.Repeat(round.ToString(CultureInfo.InvariantCulture) + "đ", round % 300));
            foreach (var pair in tree["pairs"]) Assert.Equal((round, text), (pair["round"].IntValue, pair["text"].StringValue));
            var bought = GameItemDI.GetAmountInt("boom");
            if (newest > 0) Assert.Equal((1000000 - 7 * bought, 7 * bought), ((int)MoneyDI.Coin, UEHistory.GetTotalAmountInt(UEHLibrary.minus_coin)));
            Assert.Empty(saved.Except(tree["kept"].Select(k => k.IntValue)));
            var ids = tree.SelectMany(Ids).ToList();
            Assert.Equal(ids.Distinct(), ids);
            Assert.Empty(host.Errors);
            Assert.False(SaveGame.HasLostData);
        }
        Assert.NotEmpty(saved);
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public void Every_purchase_is_granted_exactly_once_even_if_the_game_is_killed()
    {
        var folder = Directory.CreateTempSubdirectory("vantoria-kill-").FullName;
        var random = new Random(2);
        var bought = 0;
        for (var kill = 0; kill < Kills; kill++)
        {
            var output = WriteAndKill(isEarly: false, random.Next(60), folder, Resources.Root, "purchases");
            using var host = new Host(dataFolder: folder).StartGame();
            PaidPurchases.GrantPending();
            var purchases = UEHistory.GetTotalAmountInt(UEHLibrary.muaIAP);
            // The process may have been killed after a purchase, but before it could report the purchase.
            Assert.InRange(purchases, int.Parse(output[^1]), int.Parse(output[^1]) + 1);
            Assert.True(purchases > bought);
            bought = purchases;
            Assert.Equal((210f * bought, VipPoints.GetPoints(1.99f, 1.99f) * bought), (MoneyDI.Gem, VipDI.GetCurrentPoint()));
            Assert.Empty(host.Errors);
            Assert.False(SaveGame.HasLostData);
        }
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public void A_payment_is_never_saved_without_its_reward_when_the_game_is_killed()
    {
        var folder = Directory.CreateTempSubdirectory("vantoria-kill-").FullName;
        var random = new Random(2);
        var day = 0;
        for (var kill = 0; kill < Kills; kill++)
        {
            var isEarly = kill % 4 == 0;
            var output = WriteAndKill(isEarly, random.Next(isEarly ? 500 : 120), folder, Resources.Root, "rewards");
            using var host = new Host(dataFolder: folder);
            var tree = SaveGame.Login();
            if (!tree["begun"].BoolValue) continue;
            Assert.InRange(DailyRewardDI.ReceivedToDay, Math.Max(day, output.Length > 0 ? int.Parse(output[^1]) : 0), int.MaxValue);
            day = DailyRewardDI.ReceivedToDay;
            Assert.Equal(day, GameItemDI.GetAmountInt("boom"));
            Assert.Equal(RewardsWriter.Chests, GameItemDI.GetAmountInt("chest_1") + GameItemDI.GetAmountInt("slow_time"));
            var collected = CampaignPassDI.GetPassUrDM(1).listNormalRewardReceived.Count;
            var achieved = AchievementDI.GetReceivedRewardLevel(RewardsWriter.Achievement);
            Assert.Equal(
                RewardsWriter.Gems, (int)MoneyDI.Gem + RewardsWriter.SpinPrice * GameItemDI.GetAmountInt("shield_hp") - collected - achieved);
            Assert.Equal(SpecialMissionDI.CurrentLevel - 1, GameItemDI.GetAmountInt("drone_ticket"));
            var missionDays = tree["mission_days"].IntValue;
            Assert.Equal(2 * Math.Max(0, missionDays - 1) + DailyMissionDI.CountMissionRewardReceivedToday(), (int)MoneyDI.Coin);
            Assert.InRange(collected, Math.Max(0, day - 1), day);
            Assert.Empty(host.Errors);
            Assert.False(SaveGame.HasLostData);
        }
        Assert.True(day > 0, "Every process was killed before its first save.");
        Directory.Delete(folder, recursive: true);
    }

    private static IEnumerable<long> Ids(SGNode node) => (node.HasNodeId ? [node.NodeId] : Array.Empty<long>()).Concat(node.SelectMany(Ids));

    /// <summary>Starts SaveWriter, kills it after the given time, and returns all complete lines that it has printed.</summary>
    /// <param name="isEarly">True to measure the time from the start of the process, false from its first line of output.</param>
    internal static string[] WriteAndKill(bool isEarly, int milliseconds, params string[] arguments)
    {
        using var writer = Programs.Start(Path.Combine(AppContext.BaseDirectory, "SaveWriter.dll"), arguments);
        var first = isEarly ? null : writer.StandardOutput.ReadLine() + "\n";
        // The output must be read continuously, because a full pipe would block the process.
        var rest = writer.StandardOutput.ReadToEndAsync();
        Thread.Sleep(milliseconds);
        Assert.False(writer.HasExited, "The process exited before it was killed.");
        writer.Kill();
        var output = first + rest.Result;
        writer.WaitForExit();
        // The last line may be incomplete.
        return output[..(output.LastIndexOf('\n') + 1)].Split('\n', StringSplitOptions.RemoveEmptyEntries);
    }
}
