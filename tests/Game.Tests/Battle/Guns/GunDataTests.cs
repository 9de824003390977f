using Vantoria.Content.Guns;
using static Game.Tests.Battle.FiringRange;

namespace Game.Tests.Battle.Guns;

/// <summary>Tests which bullet data a gun uses at each gun level.</summary>
public class GunDataTests
{
    private static GunBulletNormal Gun(FiringRange range) => new() { objectAttribute = range.Stats, bulletTemplate = range.BulletTemplate };

    private static void FillTables()
    {
        ShipBulletTable.InitTable([.. from level in new[] { 1, 2, 15 } from index in Enumerable.Range(0, 3) select new ShipBulletRow
        {
            ShipId = "ship", CombatId = "normal", GunLevel = level, BulletIndex = index, FireRate = 0.25f,
            PosX = index, PosY = 2f, PhysicDamage = level, Speed = 10f, AngleZ = 5f,
        }]);
        DroneBulletTable.InitTable([new DroneBulletRow { DroneId = "drone_1", GunId = "normal", GunLevel = 2, FireRate = 0f, PhysicDamage = 3f }]);
    }

    [Fact]
    public void A_gun_level_above_the_maximum_uses_the_data_of_the_maximum_level()
    {
        using var range = new FiringRange();
        FillTables();
        var gun = range.Add(Gun(range));
        gun.Object.SetParent(range.Stats.Object);
        var level = range.Stats.ListAttribute.GetAttribute(AttributeId.BulletLevel)!;
        level.FillValue = 1.9f;
        gun.Object.Add(new AutoFillShipGunData { shipId = "ship", combatId = "normal", gun = gun });
        Assert.Equal((3, 1f, 4f), (gun.listBulletData.Count, gun.listBulletData[0].physicDamage, gun.fireRate));
        level.FillValue = 18f;
        Assert.Equal(15f, gun.listBulletData[0].physicDamage);
        level.FillValue = 7f;
        Assert.Equal((0, 4f), (gun.listBulletData.Count, gun.fireRate));

        level.FillValue = 2f;
        gun.Object.Add(new AutoFillDroneGunData { objectAttribute = range.Stats, droneId = "drone_1", gun = gun });
        Assert.Equal((3f, 0f), (gun.listBulletData[0].physicDamage, gun.fireRate));
    }

    [Fact]
    public void Guns_can_multiply_or_override_the_bullet_data_of_their_ship()
    {
        using var range = new FiringRange();
        FillTables();
        range.Stats.ListAttribute.SetFillValue(AttributeId.BulletLevel, 2f);
        var gun = range.Add(Gun(range));
        gun.Object.Add(new AutoFillShipGunDataAdvanced
        {
            objectAttribute = range.Stats, shipId = "ship", combatId = "normal", gun = gun, onlyFillFirstBulletData = true,
            fireRate_ModValue = 2f, physicDamage_ModValue = 3f, speed_ModType = AutoFillShipGunDataAdvanced.ModType.Override, speed_ModValue = 1f,
        });
        var row = Assert.Single(gun.listBulletData);
        Assert.Equal((8f, 6f, 1f, 2f), (gun.fireRate, row.physicDamage, row.speed, row.posY));

        var second = range.Add(Gun(range));
        second.listBulletData = [Row(speed: 5f), Row(speed: 5f)];
        second.Object.Add(new AutoFillShipGunDataSelective
        {
            objectAttribute = range.Stats, shipId = "ship", combatId = "normal", gun = second,
            physicDamage_FillConfig = new(true, 2f), posX_FillConfig = new(true, 1f),
        });
        Assert.Equal([(4f, 5f, 0f, 0f), (4f, 5f, 1f, 0f)], second.listBulletData.Select(x => (x.physicDamage, x.speed, x.posX, x.angleZ)));
        Assert.Equal(5f, second.fireRate);
    }

    [Fact]
    public void A_ships_gun_sounds_heavier_from_level_5_and_again_from_level_10()
    {
        using var range = new FiringRange();
        var gun = (GunBulletNormal)CraftGuns.Build("ship_1", "normal", range.Stats);
        range.Stats.Object.Add(gun.Object);
        var level = range.Stats.ListAttribute.GetAttribute(AttributeId.BulletLevel)!;
        string SoundAt(float bulletLevel)
        {
            level.FillValue = bulletLevel;
            return gun.shotSFX!.Reference!.SoundName;
        }
        Assert.Equal(
            ["Player Shot", "Player Shot", "Player Shot 2", "Player Shot 2", "Player Shot 3", "Player Shot 3"],
            new[] { 1f, 4f, 5f, 9f, 10f, 15f }.Select(SoundAt));
    }

    [Fact]
    public void A_new_gun_level_does_not_reset_the_time_until_the_next_shot()
    {
        using var range = new FiringRange();
        var guns = new[] { 1, 2, 3, 5 }.ToDictionary(level => level, _ => range.Add(Gun(range)));
        foreach (var gun in guns.Values) (gun.autoFire, gun.fireRate, gun.listBulletData) = (true, 1f, [Row()]);
        var level = range.Stats.ListAttribute.GetAttribute(AttributeId.BulletLevel)!;
        level.FillValue = 2f;
        range.Host.Add(new SceneObject("switcher")
        {
            new GunSwitcher { objectAttribute = range.Stats, listGunInfo = [.. guns.Select(pair => new GunSwitcher.GunInfo(pair.Key, pair.Value))] }
        });
        range.Host.Run(0.5);
        Assert.Single(range.Shots);

        level.FillValue = 4f;
        Assert.Equal([3], Shown());
        range.Host.Run(0.45);
        Assert.Single(range.Shots);
        range.Host.Run(0.1);
        Assert.Equal(2, range.Shots.Count);

        level.FillValue = 0f;
        Assert.Empty(Shown());
        level.FillValue = 7f;
        Assert.Equal([5], Shown());

        IEnumerable<int> Shown() => guns.Where(pair => pair.Value.Object.Active).Select(pair => pair.Key);
    }
}
