namespace Game.Tests.Battle;

public sealed class DropTests : IDisposable
{
    private static readonly Vector2 Place = new(0f, 4f);
    private readonly Skirmish battle = new();

    private static DropItemManager Drops => DropItemManager.Instance!;

    private Host Host => battle.Host;

    public void Dispose() => battle.Dispose();

    [Fact]
    public void Each_kind_rests_after_a_drop()
    {
        Assert.NotNull(Drops.DropSuperPowerWithTimePass(Place));
        Assert.NotNull(Drops.DropBulletLevelUpWithTimePass(Place));
        Host.Run(5.9);
        Assert.Null(Drops.DropBulletLevelUpWithTimePass(Place));
        Host.Run(0.1);
        Assert.NotNull(Drops.DropBulletLevelUpWithTimePass(Place));
        Host.Run(5.9);
        Assert.Null(Drops.DropSuperPowerWithTimePass(Place));
        Assert.NotNull(Drops.DropSuperPower(Place));
        Host.Run(0.2);
        Assert.Null(Drops.DropSuperPowerWithTimePass(Place));
    }

    [Fact]
    public void While_nothing_may_drop_only_ships_and_drones_rest()
    {
        DroneDI.UnlockDrone("drone_4");
        Drops.canDrop = false;
        Assert.Null(Drops.DropSuperPowerWithTimePass(Place));
        Assert.Null(Drops.DropDroneUnlockedWithTimePass(Place));
        Drops.canDrop = true;
        Assert.NotNull(Drops.DropSuperPowerWithTimePass(Place));
        Assert.Null(Drops.DropDroneUnlockedWithTimePass(Place));
        Host.Run(12);
        Assert.Equal("drone_4", Drops.DropDroneUnlockedWithTimePass(Place)!.Require<CallDroneItem>().droneId);
    }

    [Theory]
    [InlineData(7.9f, "super_power")]
    [InlineData(8.1f, "drone_4")]
    [InlineData(12.9f, "drone_4")]
    [InlineData(13.1f, "")]
    public void A_roll_that_just_misses_its_chance_calls_a_drone(float roll, string expected)
    {
        DroneDI.UnlockDrone("drone_4");
        var enemy = EnemyTable.GetTemplate("scout")!.CreateObject(Place);
        enemy.Require<EnemyInfo>().SetStatData(new EnemyStatData { hp = 10f });
        enemy.Require<EnemyDrop>().SetDropData(new EnemyDropDataClassic { isDrop = true, percentDrop = 8f, dropType = 2 });
        Rng.Source = new Die(roll / 100f);
        enemy.Require<ObjectDamageable>().TakeDamage(new DamageMessage { physicDamage = 1e6f });
        Host.Frame();
        Assert.Equal(expected, string.Join(" ", Scenes.FindAll<PickupItem>().Select(x => x.Name)));
    }

    [Fact]
    public void Only_ships_that_the_player_owns_and_does_not_fly_drop()
    {
        ShipDI.UnlockShip(GlobalVariable.StarterShip);
        Assert.Null(Drops.DropShipUnlocked(Place));
        ShipDI.UnlockShip("ship_5");
        Assert.Equal("ship_5", Drops.DropShipUnlocked(Place)!.Require<SwitchShipItem>().shipId);
        Drops.OnlyDropShipId("");
        Assert.Null(Drops.DropShipUnlocked(Place));
        Drops.OnlyDropDroneId("drone_2");
        Assert.Equal((true, false), (Drops.DropDrone("drone_1", Place) is null, Drops.DropDrone("drone_2", Place) is null));
        Drops.RemoveOnlyDropDroneId();
        Assert.Empty(Host.Errors);
        Assert.Null(Drops.DropDrone("Drone_2", Place));
        Assert.Equal(["DropItemManager không tìm thấy item drône với id: Drone_2"], Host.Errors);
    }

    [Fact]
    public void A_pickup_near_a_ship_flies_there()
    {
        var item = Drops.DropSuperPower(battle.Ship.Transform.Position + new Vector2(1.8f, 0f))!;
        Host.Run(1);
        Assert.False(item.IsAlive());
    }

    [Fact]
    public void What_nobody_catches_is_gone_below_the_screen()
    {
        battle.Ship.Transform.Position = new Vector2(-3f, 5f);
        var item = Drops.DropSuperPower(new Vector2(2f, 0f))!;
        Assert.True(Host.RunUntil(() => !item.IsAlive()));
        Assert.False(battle.Ship.GetComponentManaged<SuperPower>()!.IsRunning);
    }

    /// <summary>Always falls the same way.</summary>
    private sealed class Die(float share) : Random
    {
        public override int Next() => (int)(share * (int.MaxValue - 1));
    }
}
