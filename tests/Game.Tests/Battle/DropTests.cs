namespace Game.Tests.Battle;

public sealed class DropTests : IDisposable
{
    private static readonly Vector2 DropPosition = new(0f, 4f);
    private readonly Skirmish battle = new();

    private static DropItemManager Drops => DropItemManager.Instance!;

    private Host Host => battle.Host;

    public void Dispose() => battle.Dispose();

    [Fact]
    public void Each_type_of_pickup_has_its_own_cooldown_after_a_drop()
    {
        Assert.NotNull(Drops.DropSuperPowerWithTimePass(DropPosition));
        Assert.NotNull(Drops.DropBulletLevelUpWithTimePass(DropPosition));
        Host.Run(5.9);
        Assert.Null(Drops.DropBulletLevelUpWithTimePass(DropPosition));
        Host.Run(0.1);
        Assert.NotNull(Drops.DropBulletLevelUpWithTimePass(DropPosition));
        Host.Run(5.9);
        Assert.Null(Drops.DropSuperPowerWithTimePass(DropPosition));
        Assert.NotNull(Drops.DropSuperPower(DropPosition));
        Host.Run(0.2);
        Assert.Null(Drops.DropSuperPowerWithTimePass(DropPosition));
    }

    [Fact]
    public void A_pickup_is_small_from_its_first_frame_on() =>
        Assert.InRange(Drops.DropSuperPower(DropPosition)!.Transform.LocalScale.X, 0.1f, 0.3f);

    [Fact]
    public void The_cooldown_for_drone_pickups_starts_even_if_drops_are_disabled()
    {
        DroneDI.UnlockDrone("drone_4");
        Drops.canDrop = false;
        Assert.Null(Drops.DropSuperPowerWithTimePass(DropPosition));
        Assert.Null(Drops.DropDroneUnlockedWithTimePass(DropPosition));
        Drops.canDrop = true;
        Assert.NotNull(Drops.DropSuperPowerWithTimePass(DropPosition));
        Assert.Null(Drops.DropDroneUnlockedWithTimePass(DropPosition));
        Host.Run(12);
        Assert.Equal("drone_4", Drops.DropDroneUnlockedWithTimePass(DropPosition)!.Require<CallDroneItem>().droneId);
    }

    [Theory]
    [InlineData(7.9f, "super_power")]
    [InlineData(8.1f, "drone_4")]
    [InlineData(12.9f, "drone_4")]
    [InlineData(13.1f, "")]
    public void An_enemy_that_drops_no_other_pickup_may_drop_a_drone(float roll, string expected)
    {
        DroneDI.UnlockDrone("drone_4");
        var enemy = EnemyTable.GetTemplate("scout")!.CreateObject(DropPosition);
        enemy.Require<EnemyInfo>().SetStatData(new EnemyStatData { hp = 10f });
        enemy.Require<EnemyDrop>().SetDropData(new EnemyDropDataClassic { isDrop = true, percentDrop = 8f, dropType = 2 });
        Rng.Source = new Die(roll / 100f);
        enemy.Require<ObjectDamageable>().TakeDamage(new DamageMessage { physicDamage = 1e6f });
        Host.Frame();
        Assert.Equal(expected, string.Join(" ", Scenes.FindAll<PickupItem>().Select(x => x.Name)));
    }

    [Fact]
    public void Pickups_that_switch_the_ship_offer_only_other_unlocked_ships()
    {
        ShipDI.UnlockShip(GlobalVariable.StarterShip);
        Assert.Null(Drops.DropShipUnlocked(DropPosition));
        ShipDI.UnlockShip("ship_5");
        Assert.Equal("ship_5", Drops.DropShipUnlocked(DropPosition)!.Require<SwitchShipItem>().shipId);
        Drops.OnlyDropShipId("");
        Assert.Null(Drops.DropShipUnlocked(DropPosition));
        Drops.OnlyDropDroneId("drone_2");
        Assert.Equal((true, false), (Drops.DropDrone("drone_1", DropPosition) is null, Drops.DropDrone("drone_2", DropPosition) is null));
        Drops.RemoveOnlyDropDroneId();
        Assert.Empty(Host.Errors);
        Assert.Null(Drops.DropDrone("Drone_2", DropPosition));
        Assert.Equal(["DropItemManager không tìm thấy item drône với id: Drone_2"], Host.Errors);
    }

    [Fact]
    public void Pickups_near_the_ship_fly_towards_it()
    {
        var item = Drops.DropSuperPower(battle.Ship.Transform.Position + new Vector2(1.8f, 0f))!;
        Host.Run(1);
        Assert.False(item.IsAlive());
    }

    [Fact]
    public void Missed_pickups_are_destroyed_below_the_screen()
    {
        battle.Ship.Transform.Position = new Vector2(-3f, 5f);
        var item = Drops.DropSuperPower(new Vector2(2f, 0f))!;
        Assert.True(Host.RunUntil(() => !item.IsAlive()));
        Assert.False(battle.Ship.GetComponentManaged<SuperPower>()!.IsRunning);
    }

    /// <summary>Random source that always returns the same number.</summary>
    private sealed class Die(float fraction) : Random
    {
        public override int Next() => (int)(fraction * (int.MaxValue - 1));
    }
}
