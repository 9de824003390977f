using Vantoria.Content.Pickups;

namespace Game.Tests.Battle;

public sealed class EventItemTests : IDisposable
{
    private const string Boss = "boss_1";
    private readonly Skirmish battle = new();

    public EventItemTests() => battle.Ship.Require<ShipManager>().StopAllCombat();

    private Host Host => battle.Host;

    private static List<SceneObject> DroppedItems => [.. Scenes.FindAll<EventItem>().Select(x => x.Object)];

    public void Dispose() => battle.Dispose();

    [Theory]
    [InlineData(0f, 1f)]
    [InlineData(19.2f, 1f)]
    [InlineData(19.8f, 0f)]
    public void An_evolution_stone_is_lost_unless_it_reaches_the_ship_within_twenty_seconds(float touchedAt, float counted)
    {
        var stone = EventItems.EvolutionStone.Create(new Vector2(-2f, 3f));
        stone.SetId("evolution_stone_3");
        Host.Run(touchedAt);
        Assert.True(stone.Collect(battle.Ship));
        battle.Ship.Transform.Position = stone.Transform.Position + new Vector2(3f, 0f);
        Host.Run(0.1);
        Assert.Equal(0f, GameItemDI.GetAmount("evolution_stone_3"));
        Host.Run(0.9);
        Assert.Equal((counted, false), (GameItemDI.GetAmount("evolution_stone_3"), stone.IsAlive()));
    }

    [Fact]
    public void Evolution_stones_drift_down_until_the_ship_collects_them()
    {
        var stone = EventItems.EvolutionStone.Create(new Vector2(3.5f, 5f));
        stone.SetId("evolution_stone_3");
        stone.BounceUp();
        Host.Run(0.5);
        Assert.True(stone.Transform.Position is { X: <= 2.601f, Y: > 5.5f }, $"It is at {stone.Transform.Position}.");
        Host.Run(2);
        Assert.Equal(new Vector2(0f, -1.2f), stone.rigidbody2D.Velocity);
        battle.Ship.Transform.Position = stone.Transform.Position - new Vector2(0f, 1.5f);
        Host.Run(1);
        Assert.Equal(1f, GameItemDI.GetAmount("evolution_stone_3"));
    }

    [Fact]
    public void No_mission_items_are_dropped_while_no_mission_is_running()
    {
        AddDropper(new SpecialMissionCampaignModeDropper { itemTemplate = EventItems.SpecialMission });
        Kill(Boss, 5);
        Assert.Empty(DroppedItems);
    }

    [Fact]
    public void Bosses_drop_two_mission_items_even_after_the_drop_limit_for_ordinary_enemies_is_reached()
    {
        SpecialMissionDI.ResetMission();
        var dropper = AddDropper(new SpecialMissionCampaignModeDropper { itemTemplate = EventItems.SpecialMission });
        Assert.InRange(dropper.normalDropRate, 0.1f, 50f);
        // With the lowest possible roll, every death drops an item until the limit is reached.
        Rng.Source = new FixedRandom(0);
        Kill("scout", 20);
        Assert.Equal(dropper.normalDropAmount, DroppedItems.Count);
        Kill(Boss, 1);
        Assert.Equal(dropper.normalDropAmount + 2, DroppedItems.Count);
        DroppedItems[0].Require<EventItem>().Collect(battle.Ship);
        DroppedItems[0].Transform.Position = battle.Ship.Transform.Position;
        Host.Run(0.1);
        Assert.Equal(1, SpecialMissionDI.Progress);
    }

    [Fact]
    public void After_a_hit_on_any_enemy_a_boss_drops_no_mission_items_for_a_while()
    {
        SpecialMissionDI.ResetMission();
        AddDropper(new SpecialMissionBossModeDroper { itemTemplate = EventItems.SpecialMission });
        var row = SpecialMissionDropBossModeTable.GetRowByBossModeLevel(1)!;
        var (boss, scout) = (battle.AddEnemy(new Vector2(0f, 3f), Boss, 1e6f, TagLibrary.Boss), battle.AddEnemy(new Vector2(2f, 3f), hp: 1e6f));
        Host.Frame();
        Rng.Source = new FixedRandom(0);
        int DropsOf(ObjectDamageable hit)
        {
            var before = DroppedItems.Count;
            hit.TakeDamage(new DamageMessage { physicDamage = 1f });
            return DroppedItems.Count - before;
        }
        Assert.Equal(0, DropsOf(boss));
        Host.Run(3.1 + row.RestTime);
        Assert.Equal((row.MinAmount, 0), (DropsOf(boss), DropsOf(boss)));
        Host.Run(row.RestTime + 0.1);
        // The scout never drops items, but hitting it starts the cooldown between drops, so the boss drops nothing either.
        Assert.Equal((0, 0), (DropsOf(scout), DropsOf(boss)));
    }

    [Theory]
    [InlineData("ship_3", 0.5, "evolution_stone_3")]
    [InlineData("ship_10", 0.45, "evolution_stone_10")]
    [InlineData("ship_10", 0.6, "others")]
    [InlineData("ship_3", 0.95, "others")]
    public void Most_evolution_stones_dropped_by_enemies_are_for_the_current_ship(string shipId, double roll, string expected)
    {
        battle.Ship.Require<ShipManager>().SwitchToShip(shipId, startCombat: false);
        // At this level, every boss drops a stone.
        GlobalVariable.campaignLevelSelected = 90;
        AddDropper(new EvolutionStoneCampaignModeDropper { itemTemplate = EventItems.EvolutionStone });
        Rng.Source = new FixedRandom(roll);
        Kill(Boss, 1);
        var stone = Assert.Single(DroppedItems);
        stone.Require<EventItem>().Collect(battle.Ship);
        stone.Transform.Position = battle.Ship.Transform.Position;
        Host.Run(0.1);
        var got = Assert.Single(ShipTable.Rows.Select(x => x.EvolutionStoneId), id => GameItemDI.GetAmount(id) > 0f);
        string[] excluded = ["evolution_stone_10", shipId.Replace("ship", "evolution_stone")];
        if (expected == "others") Assert.DoesNotContain(got, excluded);
        else Assert.Equal(expected, got);
    }

    private T AddDropper<T>(T dropper) where T : Component
    {
        Host.Add(new SceneObject("dropper") { dropper });
        Host.Frame();
        return dropper;
    }

    private void Kill(string id, int count)
    {
        for (var i = 0; i < count; i++) battle.AddEnemy(new Vector2(0f, 3f), id, 1f).TakeDamage(new DamageMessage { physicDamage = 10f });
        Host.Frame();
    }
}
