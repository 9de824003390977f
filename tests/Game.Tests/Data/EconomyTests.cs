using Vantoria.Gallery;

namespace Game.Tests.Data;

/// <summary>Tests the progress of a simulated player who never pays. The program tests/Economy prints that progress.</summary>
public sealed class EconomyTests : ContentCheck
{
    [Fact]
    public void Players_who_never_pay_wait_at_most_six_battles_for_an_upgrade_or_reward()
    {
        var player = TypicalPlayer.Play(days: 60);

        var campaign = player.Waits.Where(x => x.Level < CampaignLevelTable.Rows.Count).ToList();
        var slow = campaign.FindAll(x => x.Battles > 3);
        var levels = string.Join(", ", slow.Select(x => x.Level).Distinct());
        Assert.True(slow.Count < campaign.Count * 0.05, $"More than 3 battles without anything new after the levels {levels}.");
        Assert.True(slow.TrueForAll(x => x.Battles <= 6), "More than 6 battles without anything new.");
        var evolves = player.Gains.Find(x => x.Name == "ship_1 evolves to 2").Level;
        Assert.True(
            evolves is >= 15 and <= 20,
            $"The first ship evolves on level {evolves}, not between 15 and 20: its upgrades or stones are too cheap or too expensive.");
        var best = player.Now.Ships.Single(x => x.Id == ShipTable.Rows[^1].Id);
        Assert.True(best.IsComplete && player.Now.Drones.Count == DroneTable.Rows.Count,
            $"After 60 days, a player should have the best ship completed and every drone, but has {best} and {player.Now.Drones.Count} drones.");
        Assert.Empty(Host.Errors);
    }

    /// <summary>Simulates a player who claims all rewards and never pays.</summary>
    /// <param name="minutes">Playing time per day.</param>
    [Theory]
    [InlineData(5)]
    [InlineData(15)]
    [InlineData(40)]
    public void Players_can_unlock_something_new_at_least_every_two_weeks_for_ninety_days(int minutes)
    {
        var days = TypicalPlayer.Play(days: 90, minutes).Days;
        var weeksWithoutNews = days.Chunk(7).Where(week => !week.Any(day => day.IsNewsNear)).Select(week => week[0].Day).ToList();
        Assert.True(
            weeksWithoutNews.Count == 0,
            $"No new ship, drone or evolution is close in the weeks that start on day {string.Join(", ", weeksWithoutNews)}.");
        var daysWithoutPurchase = days.FindAll(day => !day.CanBuy);
        Assert.True(
            daysWithoutPurchase.Count <= 5,
            $"No permanent upgrade can be bought on day {string.Join(", ", daysWithoutPurchase.Select(day => day.Day))}.");
        foreach (var day in (int[])[45, 90])
        {
            var income = days[(day - 20)..day].Average(x => x.CoinsEarned);
            Assert.True(
                days[day - 1].Coins < income * 10,
                $"On day {day}, the player has {days[day - 1].Coins:#,##0} unspent coins, the income of more than ten days.");
        }
        Assert.Empty(Host.Errors);
    }

    [Fact]
    public void The_lucky_wheel_and_chests_never_return_more_gems_than_they_cost()
    {
        foreach (var vip in VipTable.Rows)
        {
            VipDI.PlusPoint(vip.PointRequired - VipDI.GetCurrentPoint());
            foreach (var (wheel, slots) in LuckyWheelTable.DictRow)
            {
                var won = slots.Values.Where(slot => slot.Item.id == GameItemIdCommon.gem).Sum(slot => slot.Item.amount * slot.Probability / 100f);
                Assert.True(
                    won < LuckyWheelDI.priceGem / 2f, $"The wheel \"{wheel}\" gives {won} gems for {LuckyWheelDI.priceGem} at VIP {vip.Level}.");
            }
        }
        foreach (var chest in GachaTable.Rows)
        {
            var won = GachaSlotTable.GetListSlot(chest.Id).Sum(slot => slot.Probability / 100f
                * slot.ListItem.Where(item => item.id == GameItemIdCommon.gem).Sum(item => item.amount * item.probability)
                / slot.ListItem.Sum(item => item.probability));
            Assert.True(won < chest.PriceGem / 2f, $"{chest.Id} gives {won} gems for {chest.PriceGem}.");
        }
    }
}
