using Vantoria.Economy;

namespace Game.Tests.Data;

/// <summary>What the tables together mean for somebody who never pays. The program tests/Economy shows his whole way.</summary>
public sealed class EconomyTests : ContentCheck
{
    [Fact]
    public void Something_worth_wanting_is_always_near_and_needs_no_real_money()
    {
        var player = TypicalPlayer.Play(days: 60);

        var campaign = player.Waits.Where(x => x.Level < 120).ToList();
        var slow = campaign.FindAll(x => x.Battles > 3);
        var levels = string.Join(", ", slow.Select(x => x.Level).Distinct());
        Assert.True(slow.Count < campaign.Count * 0.05, $"More than 3 battles without anything new after the levels {levels}.");
        Assert.True(slow.TrueForAll(x => x.Battles <= 6), "More than 6 battles without anything new.");
        Assert.InRange(player.Gains.Find(x => x.Name == "ship_1 evolves to 2").Level, 15, 20);
        // The best ship and the best drone are for patient players too.
        Assert.True(player.Now.Ships.Single(ship => ship.Id == "ship_10").IsComplete);
        Assert.Equal(10, player.Now.Drones.Single(drone => drone.Id == "drone_10").Power);
        Assert.Empty(Host.Errors);
    }
}
