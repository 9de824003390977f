using Vantoria.Content.Effects;
using Vantoria.Content.Guns;

namespace Game.Tests.Battle;

public sealed class DroneTests : IDisposable
{
    private readonly Skirmish battle = new();

    private Host Host => battle.Host;

    public void Dispose() => battle.Dispose();

    [Fact]
    public void A_drone_leaves_ten_seconds_after_it_was_last_summoned()
    {
        var installed = new List<ShipInstallDroneData>();
        Host.Listen(GlobalStream.Battle.onShipInstallDrone, installed.Add);
        var drone = battle.CallDrone("drone_1");
        Host.Run(9);
        Assert.Same(drone, battle.CallDrone("drone_1"));
        Host.Run(9.9);
        Assert.True(battle.Drones.IsInstalledDroneWithId("drone_1"));
        Host.Run(0.2);
        Assert.False(battle.Drones.IsInstalledDroneWithId("drone_1"));
        Assert.True(drone.IsAlive(), "It flies off first.");
        Host.Run(0.8);
        Assert.False(drone.IsAlive());
        Assert.Equal([new(battle.Ship, drone)], installed);
    }

    [Fact]
    public void A_drone_shows_its_name_on_arrival_and_plays_sounds_when_it_arrives_and_leaves()
    {
        var drone = battle.CallDrone("drone_4");
        string? ShownName() => drone.GetInChildren<Label>()?.Text;
        bool IsPlaying(string sound) => Sounds.Playing.Any(x => x.Clip.Path.EndsWith(sound));
        Host.Frame();
        Assert.Null(ShownName());
        Assert.True(Host.RunUntil(() => IsPlaying("Drone Arrives"), 1));
        Host.Run(0.5);
        Assert.Equal("Moth", ShownName());
        Host.Run(2);
        Assert.Null(ShownName());
        Assert.True(Host.RunUntil(() => IsPlaying("Drone Leaves"), 8));
    }

    [Fact]
    public void Bullets_of_drones_do_not_turn_golden_during_a_super_power()
    {
        foreach (var gun in CraftGuns.All.Where(x => x.Craft.StartsWith("drone")))
            if (gun.Build(new ObjectAttribute()) is GunBulletNormal { bulletTemplate: var bullet })
                Assert.False(bullet.PrototypeObject.Require<ShotRenderer>().IsFromShip, gun.Craft);
    }

    [Fact]
    public void Drones_do_not_fire_with_the_louder_sounds_of_the_ship()
    {
        var loud = CraftGuns.All.Where(x => x.Craft.StartsWith("drone")
            && x.Build(new ObjectAttribute()) is GunBulletNormal { shotSFX.Reference.SoundName: var sound } && sound.StartsWith("Player Shot"));
        Assert.Equal([], loud.Select(x => x.Craft));
    }

    [Fact]
    public void A_new_drone_replaces_the_one_with_the_least_time_left()
    {
        battle.CallDrone("drone_1");
        Host.Run(1);
        battle.CallDrone("drone_2");
        Host.Run(1);
        battle.CallDrone("drone_1");
        battle.CallDrone("drone_3");
        Assert.Equal(["drone_1", "drone_3"], battle.Drones.listInstallInfo.Select(x => x.droneId));
        Assert.Null(battle.CallDrone("drone_77"));
        Assert.Equal(["Không tìm thấy drone với path: Drone/drone_77"], Host.Errors);
        Assert.Equal(["drone_1", "drone_3"], battle.Drones.listInstallInfo.Select(x => x.droneId));
    }

    [Fact]
    public void A_drone_fires_the_bullets_of_its_level_and_stops_when_the_ship_is_destroyed()
    {
        DroneDI.UnlockDrone("drone_1");
        while (DroneDI.GetDroneDataUnlocked("drone_1")!.powerLevel < 7) DroneDI.UpgradePowerLevel("drone_1");
        var drone = battle.CallDrone("drone_1");
        var gun = drone.GetInChildren<GunUseBulletData>(includeInactive: true)!;
        Assert.False(gun.IsActiveAndEnabled);
        Host.Run(1);
        Assert.True(gun.lastTimeStartFire > 0f);
        Assert.Equal(DroneBulletTable.GetListBulletData("drone_1", "normal", 7).Count, gun.listBulletData.Count);
        battle.Ship.Active = false;
        Assert.False(gun.IsActiveAndEnabled);
        Assert.Equal(1f, battle.CallDrone("drone_2").Require<ObjectAttribute>().ListAttribute.GetFillValue(AttributeId.BulletLevel));
    }

    [Theory]
    [InlineData(3.5f, 0f, -1.82f, -0.85f)]
    [InlineData(-3.5f, 0f, 1.82f, -0.85f)]
    [InlineData(0f, -6.3f, 1.32f, 0.65f)]
    public void A_drone_moves_to_another_position_if_its_own_is_off_screen(float shipX, float shipY, float x, float y)
    {
        var slot = battle.Drones.listPlaceHolder[shipX < 0f ? 0 : 1];
        var drone = new SceneObject("drone") { new DroneMovement { targetToFollow = slot } };
        Host.Add(drone);
        battle.Ship.Transform.Position = new Vector2(shipX, shipY);
        Host.Run(3);
        var goal = new Vector2(shipX + x, shipY + y);
        Assert.True(Vector2.Distance(goal, drone.Transform.Position) < 0.01f, $"It hangs at {drone.Transform.Position}.");
    }

    [Fact]
    public void Drones_to_the_left_of_the_ship_leave_to_the_left_and_the_others_to_the_right()
    {
        var (left, right) = (battle.CallDrone("drone_1"), battle.CallDrone("drone_2"));
        Host.Run(1);
        battle.Drones.Enabled = false;
        Host.Run(0.7);
        Assert.True(left.Transform.Position.X < -3f && right.Transform.Position.X > 3f);
        Host.Run(0.1);
        Assert.False(left.IsAlive() || right.IsAlive());
    }

    [Fact]
    public void Unloading_a_scene_while_drones_are_fighting_causes_no_errors()
    {
        foreach (var id in (string[])["drone_8", "drone_10"]) battle.CallDrone(id);
        Host.Run(2);
        battle.Next("ship_2");
        Assert.Empty(Host.Errors);
        Assert.Empty(Scenes.FindAll<DroneInstaller>());
    }

    [Theory]
    [InlineData(TagLibrary.Monster, 112.5f)]
    [InlineData(TagLibrary.Rock, 75f)]
    [InlineData(TagLibrary.Boss, 300f)]
    [InlineData("Stranger", 0f)]
    public void The_explosion_damage_of_the_mantis_drone_depends_on_the_enemy_type(string tag, float damage)
    {
        battle.Ship.Require<ShipManager>().StopAllCombat();
        var target = battle.AddEnemy(new Vector2(0f, 3f), hp: 10000f, tag: tag);
        var drone = battle.CallDrone("drone_8");
        Host.Run(0.1);
        drone.Require<ObjectAttribute>().ListAttribute.SetFillValue(AttributeId.BulletLevel, 5f);
        battle.Drones.Enabled = false;
        Assert.True(Host.RunUntil(() => !drone.IsAlive(), 3));
        Assert.Equal(damage, target.MaxHp - target.CurrentHp, 2);
    }

    [Fact]
    public void The_mantis_drone_deals_damage_in_proportion_to_the_combined_hit_points_of_a_boss_pair()
    {
        battle.Ship.Require<ShipManager>().StopAllCombat();
        var pair = Templates.Require("Enemy/mini_2").CreateObject(new Vector2(0f, 3f));
        battle.CallDrone("drone_8");
        Host.Run(0.1);
        battle.Drones.Enabled = false;
        var brothers = pair.GetAllInChildren<ObjectDamageable>();
        Assert.True(Host.RunUntil(() => brothers.Exists(x => x.CurrentHp < x.MaxHp), 3));
        var share = pair.Require<EnemyInfo>().enemyAttribute.ListAttribute.GetValue(AttributeId.Hp) * 0.02f;
        Assert.All(brothers, x => Assert.InRange(x.MaxHp - x.CurrentHp, 0f, share * 1.2f));
    }

    [Fact]
    public void The_mantis_drone_explodes_in_the_upper_half_of_the_screen_if_there_is_no_enemy()
    {
        var drone = battle.CallDrone("drone_8");
        Host.Run(1);
        battle.Drones.Enabled = false;
        Assert.Equal(new Vector2(0f, 3.2f), ((Drone8Installer)drone.Require<DroneInstaller>()).explosionPosition);
        Assert.True(Host.RunUntil(() => !drone.IsAlive(), 3));
    }

    [Theory, InlineData(0f, 3f), InlineData(-3f, -3.6f), InlineData(3.4f, -6f), InlineData(1.5f, -1f), InlineData(-1.2f, -6f), InlineData(3.4f, 6f)]
    public void The_monarch_drone_rams_enemies_anywhere_on_screen_and_returns(float x, float y)
    {
        battle.Ship.Require<ShipManager>().StopAllCombat();
        var drone = battle.CallDrone("drone_10");
        Host.Run(0.9);
        var combat = drone.Require<Drone10_Combat>();
        Host.Run(1);
        Assert.False(combat.flying, "It stays while there is nobody.");
        var target = battle.AddEnemy(new Vector2(x, y), hp: 1e6f);
        Assert.True(Host.RunUntil(() => combat.flying, 4));
        Assert.True(Host.RunUntil(() => !combat.flying, 5), "It never came back.");
        var hits = (target.MaxHp - target.CurrentHp) / combat.physicDamage;
        Assert.True(hits >= 1f && hits == MathF.Round(hits), $"It hit {hits} times.");
        Assert.Equal((0f, true), (drone.Transform.Rotation, drone.Require<DroneMovement>().Enabled));
    }

    [Fact]
    public void The_monarch_drone_calls_another_drone_from_level_2_on()
    {
        battle.CallDrone("drone_10");
        Host.Run(1);
        Assert.Equal(["drone_10", ""], battle.Drones.listInstallInfo.Select(x => x.droneId));
        battle.Drones.Enabled = false;
        battle.Drones.Enabled = true;
        DroneDI.UnlockDrone("drone_10");
        DroneDI.UpgradePowerLevel("drone_10");
        battle.CallDrone("drone_10");
        Host.Run(1);
        Assert.Equal(["drone_10", "drone_1"], battle.Drones.listInstallInfo.Select(x => x.droneId));
    }

    [Fact]
    public void The_drone_previewer_shows_a_single_drone_that_never_attacks()
    {
        var preview = DronePreviewer.Instance!;
        foreach (var id in (string[])["drone_1", "drone_10", "drone_1"]) preview.SwitchDrone(id);
        Host.Run(3);
        var drones = preview.listDroneContainer.Children;
        Assert.Equal([true, false], drones.Select(x => x.Active));
        Assert.DoesNotContain(drones, x => x.Require<DroneCombat>().IsRunning);
        Assert.Same(preview, DronePreviewer.Instance);
    }
}
