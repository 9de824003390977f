using Nimbrel.SaveGameSystem;

namespace Game.Tests.Player;

public sealed class HangarTests : IDisposable
{
    private readonly Host host = new Host().StartGame();
    private readonly List<string> events = [];

    public HangarTests()
    {
        host.Listen(ShipDI.onUnlockShip, id => events.Add("unlock " + id));
        host.Listen(ShipDI.onUpgradeShip, id => events.Add("upgrade " + id));
        host.Listen(ShipDI.onEvolveShip, id => events.Add("evolve " + id));
        host.Listen(DroneDI.onUpgradeDrone, id => events.Add("upgrade " + id));
    }

    public void Dispose() => host.Dispose();

    [Fact]
    public void A_ship_can_be_upgraded_only_after_it_is_unlocked()
    {
        var reports = new List<HangarReport>();
        host.Listen(GlobalStream.Hangar.onReport, reports.Add);
        Assert.False(ShipDI.UpgradePowerLevel("ship_2"));
        Assert.Null(ShipDI.GetShipDataUnlocked("ship_2"));
        Assert.True(ShipDI.UnlockShip("ship_2"));
        Assert.True(ShipDI.UpgradePowerLevel("ship_2"));
        Assert.True(ShipDI.UpgradeMaxBulletLevel("ship_2"));
        Assert.False(ShipDI.UnlockShip("ship_2"));
        Assert.Equal(new("ship_2", 2, 11, 1), ShipDI.GetShipDataUnlocked("ship_2"));
        while (ShipDI.Evolve("ship_2")) { }
        Assert.Equal((5, true), (ShipDI.GetEvolutionLevel("ship_2"), ShipDI.IsReachMaxEvolutionLevel("ship_2")));
        while (ShipDI.UpgradePowerLevel("ship_2")) { }
        Assert.Equal(ShipUpgradePowerTable.GetMaxPowerLevel("ship_2"), ShipDI.GetShipDataUnlocked("ship_2")!.powerLevel);
        Assert.Equal(["unlock ship_2", "upgrade ship_2", "upgrade ship_2", "evolve ship_2"], events.Take(4));
        Assert.Equal([HangarChange.UnlockShip, HangarChange.ShipPowerLevel, HangarChange.ShipMaxBulletLevel], reports.Take(3).Select(x => x.change));
        Assert.Equal(new(HangarChange.ShipMaxBulletLevel, "ship_2", 11), reports[2]);
        Assert.Empty(host.Errors);

        Assert.False(ShipDI.UnlockShip("ship_99"));
        Assert.False(ShipDI.IsShipUnlocked("ship_99"));
        Assert.Equal(new("ship_99", 0, 0, 0), ShipDI.GetShipDataUnlocked("ship_99"));
        Assert.Equal(["Ship này không có trong csdl: ship_99"], host.Errors);
    }

    [Fact]
    public void The_selected_ship_is_not_saved()
    {
        host.Listen(ShipDI.onSelectShip, id => events.Add("select " + id));
        Assert.Equal("ship_1", ShipDI.shipIdSelected);
        ShipDI.shipIdSelected = "ship_4";
        ShipDI.shipIdSelected = "ship_4";
        Assert.Equal("ship_4", ShipDI.shipIdSelected);
        Assert.Equal(["select ship_4"], events);
        Assert.Empty(SaveGame.Default["ship"]);
    }

    [Fact]
    public void A_saved_ship_without_upgrade_levels_gets_the_initial_levels()
    {
        SaveGame.Default["ship"]["list_ship_data"]["ship_1"]["unlocked"].BoolValue = true;
        Assert.Equal(new("ship_1", 1, 10, 1), ShipDI.GetShipDataUnlocked("ship_1"));
        Assert.True(ShipDI.Evolve("ship_1"));
        Assert.Equal(2, ShipDI.GetShipDataUnlocked("ship_1")!.evolutionLevel);
    }

    [Fact]
    public void Drones_can_be_upgraded_up_to_level_10()
    {
        Assert.True(DroneDI.UnlockDrone("drone_3"));
        while (DroneDI.UpgradePowerLevel("drone_3")) { }
        Assert.Equal(new("drone_3", true, 10), DroneDI.GetDroneDataUnlocked("drone_3"));
        Assert.Equal(9, events.Count);
        Assert.Null(DroneDI.GetDroneDataUnlocked("drone_1"));
        Assert.Equal(["drone_3"], DroneDI.GetListDroneUnlocked());
    }

    [Fact]
    public void Reaching_a_VIP_level_makes_more_ships_and_boosters_free_immediately()
    {
        VipTable.InitTable([new() { Level = 1, PointRequired = 10 }, new() { Level = 2, PointRequired = 20 }]);
        VipBenefitTable.InitTable(
        [
            new() { Level = 1, BenefitId = VipBenefitLibrary.free_use_more_first_x_ship, BenefitValue = 2 },
            new() { Level = 2, BenefitId = VipBenefitLibrary.free_life_booster, BenefitValue = 1 },
            .. new[] { "boom", "shield_hp", "super_power", "slow_time" }
                .Select(id => new VipBenefitRow { Level = 3, BenefitId = $"free_{id}_booster", BenefitValue = 1 }),
        ]);
        Assert.Equal(["ship_1"], ShipDI.GetListShipUseFree());
        VipDI.PlusPoint(10);
        Assert.Equal(["ship_1", "ship_2", "ship_3"], ShipDI.GetListShipUseFree());
        Assert.True(ShipDI.IsUseTicketUseShipFree("ticket_use_ship_3"));
        Assert.Empty(BoosterDI.GetListUseFree());
        VipDI.PlusPoint(10);
        Assert.True(BoosterDI.IsUseFree("life"));

        GameItemDI.PlusItem("ticket_use_ship_4", 2);
        Assert.Equal(2, ShipDI.GetTicketUseShipAmount("ship_4"));
    }
}
