using Vantoria.Economy;

namespace Game.Tests.Data;

/// <summary>What the tables together mean for somebody who never pays. The program tests/Economy shows his whole way.</summary>
public sealed class EconomyTests : ContentCheck
{
    [Fact]
    public void Something_worth_wanting_is_always_near_and_needs_no_real_money()
    {
        var player = TypicalPlayer.Play(days: 60);

        var campaign = player.Waits.Where(x => x.Level < CampaignLevelTable.Rows.Count).ToList();
        var slow = campaign.FindAll(x => x.Battles > 3);
        var levels = string.Join(", ", slow.Select(x => x.Level).Distinct());
        Assert.True(slow.Count < campaign.Count * 0.05, $"More than 3 battles without anything new after the levels {levels}.");
        Assert.True(slow.TrueForAll(x => x.Battles <= 6), "More than 6 battles without anything new.");
        var evolves = player.Gains.Find(x => x.Name == "ship_1 evolves to 2").Level;
        Assert.True(evolves is >= 15 and <= 20, $"The first ship evolves on level {evolves}, not between 15 and 20: its upgrades or stones are too cheap or too dear.");
        var (ship, drone) = (player.Now.Ships.Single(x => x.Id == "ship_10"), player.Now.Drones.Single(x => x.Id == "drone_10"));
        Assert.True(ship.IsComplete && drone.Power == 10, $"The best ship and the best drone are for patient players too, but after 60 days he has {ship} and {drone}.");
        Assert.Empty(Host.Errors);
    }
}
