using Vantoria.Content.Bullets;
using Vantoria.Content.Effects;

namespace Vantoria.Content.Guns;

/// <summary>A gun of one ship or drone. The bullet tables describe its bullets.</summary>
public sealed record CraftGun(string Craft, string Id, Func<ObjectAttribute, GunUseBulletData> Kind)
{
    /// <summary>Builds the gun on its own scene object. The caller adds that object to the ship or drone.</summary>
    public GunUseBulletData Build(ObjectAttribute owner)
    {
        var gun = Kind(owner);
        if (Craft.StartsWith("drone", StringComparison.Ordinal))
        {
            gun.Object.Add(new AutoFillDroneGunData { objectAttribute = owner, droneId = Craft, gunId = Id, gun = gun });
            // By default, a muzzle flash is at the nose of a ship, but drones are smaller.
            if (gun is GunBulletNormal { muzzleVfx: { } flash }) flash.Object.At = new Vector2(0f, 0.6f);
            return gun;
        }
        gun.Object.Add(new AutoFillShipGunData { objectAttribute = owner, shipId = Craft, combatId = Id, gun = gun });
        if (gun is GunBulletNormal { shotSFX.Reference.SoundName: var sound } shooter && sound.StartsWith("Player Shot", StringComparison.Ordinal))
            gun.Object.Add(new ShotSoundByLevel
            {
                objectAttribute = owner, gun = shooter,
                sounds = [shooter.shotSFX, new SoundData("Battle", $"{sound} 2"), new SoundData("Battle", $"{sound} 3")],
            });
        return gun;
    }
}

/// <summary>The guns of all ships and drones. The bullet tables contain their muzzle positions.</summary>
public static class CraftGuns
{
    // Volleys per second. Slightly above 60 / 3, 60 / 4 and 60 / 6, to allow for rounding errors.
    private const float EveryThirdFrame = 20.5f, EveryFourthFrame = 15.5f, EverySixthFrame = 10.2f;

    public static readonly IReadOnlyList<CraftGun> All =
    [
        new("ship_1", "normal", x => GunKinds.Player.Normal(x)),
        new("ship_1", "special", x => GunKinds.Player.Normal(x, PlayerBullets.Feather, "Player Shot Heavy")),

        new("ship_2", "twin", x => GunKinds.Player.Normal(x, PlayerBullets.Glider, "Player Shot Light")),
        new("ship_2", "dive", x => GunKinds.Player.Normal(x, PlayerBullets.Diver, "Player Shot Heavy", 1.1f)),
        new("ship_2", "special", x => GunKinds.Player.Homing(x)),

        new("ship_3", "wave_left", x => GunKinds.Player.Normal(x, PlayerBullets.BraidLeft, "Player Shot Wave")),
        new("ship_3", "wave_right", x => GunKinds.Player.Normal(x, PlayerBullets.BraidRight, "Player Shot Wave")),
        new("ship_3", "special", x => Ring(x, PlayerBullets.SnowStar)),

        new("ship_4", "burst", x => Volleys(x, PlayerBullets.Dagger, 4, EveryThirdFrame, "Player Shot Dagger")),
        new("ship_4", "shadow", x => GunKinds.Player.Normal(x, PlayerBullets.ShadowDagger, "Player Shot Shadow", 0.6f)),

        new("ship_5", "normal", x => GunKinds.Player.Normal(x, PlayerBullets.Spark, "Player Shot Electric")),
        new("ship_5", "thunder", x => GunKinds.Player.Thunder(x)),
        new("ship_5", "special", _ => Strength()),

        new("ship_6", "normal", x => GunKinds.Player.Normal(x, PlayerBullets.HeavyOrb, "Player Shot Star", 1.1f)),
        new("ship_6", "homing", x => Homing(x, PlayerBullets.Flock)),
        new("ship_6", "escort", x => GunKinds.Player.AimedLaser(x, Glow.Cyan)),

        new("ship_7", "normal", x => GunKinds.Player.Normal(x, PlayerBullets.Spearhead, "Player Shot Plasma", 1.3f)),
        new("ship_7", "ball_shield", BallShield),
        new("ship_7", "special", _ => Strength()),

        new("ship_8", "blade_left", x => Sweeping(x, PlayerBullets.PiercingScissor, -5f, 5f, 4, EverySixthFrame, "Player Shot Blade")),
        new("ship_8", "blade_right", x => Sweeping(x, PlayerBullets.PiercingScissor, 5f, -5f, 4, EverySixthFrame, "Player Shot Blade")),
        new("ship_8", "special", _ => Strength()),

        new("ship_9", "laser", StandingLaser),
        new("ship_9", "cannon", x => GunKinds.Player.Normal(x, PlayerBullets.CannonLance, "Player Shot Heavy")),
        new("ship_9", "special", x => Homing(x, PlayerBullets.LightArrow)),

        new("ship_10", "fire", x => GunKinds.Player.Normal(x, PlayerBullets.FireBall, "Player Shot Fire", 1.1f)),
        new("ship_10", "aim_laser", x => GunKinds.Player.AimedLaser(x, Glow.Cyan)),
        new("ship_10", "laser", x => GunKinds.Player.PiercingLaser(x, Glow.Cyan)),
        new("ship_10", "power_laser", x => GunKinds.Player.MightyLaser(x, Glow.Cyan)),
        new("ship_10", "side_laser", x => GunKinds.Player.PiercingLaser(x, Glow.Cyan)),
        new("ship_10", "feather", Feathers),
        new("ship_10", "special", _ => Strength()),
        new("ship_10", "special_homing", _ => Strength()),

        new("drone_1", "normal", x => Drone(x, PlayerBullets.DroneBolt)),
        new("drone_2", "normal", x => Drone(x, PlayerBullets.FatPlasma, "Drone Shot Plasma")),
        new("drone_3", "normal", x => Drone(x, PlayerBullets.Needle)),
        new("drone_4", "normal", x => Drone(x, PlayerBullets.DroneBraid, "Drone Shot Plasma")),
        new("drone_5", "normal", x => GunKinds.Player.Thunder(x)),
        new("drone_6", "normal", x => Ring(x, PlayerBullets.SmallStar, "Drone Shot Plasma")),
        new("drone_7", "normal", x => Drone(x, PlayerBullets.Charger, "Drone Shot Blade")),
        new("drone_8", "normal", x => Sweeping(x, PlayerBullets.Scissor, -14f, 14f, 5, EveryFourthFrame, "Drone Shot Blade")),
        new("drone_9", "normal", x => Homing(x, PlayerBullets.DroneMissile)),
    ];

    /// <summary>Builds a gun of a ship or drone.</summary>
    /// <param name="craft">Id of the ship or drone.</param>
    /// <param name="id">Id of the gun in the bullet tables.</param>
    public static GunUseBulletData Build(string craft, string id, ObjectAttribute owner)
    {
        foreach (var gun in All)
            if (gun.Craft == craft && gun.Id == id) return gun.Build(owner);
        var known = All.Where(x => x.Craft == craft).Select(x => x.Id);
        throw new ArgumentException($"\"{craft}\" has no gun \"{id}\"; it has: {string.Join(", ", known)}.");
    }

    private static GunBulletNormal Drone(ObjectAttribute owner, Template<Bullet> bullet, string sound = "Drone Shot") =>
        GunKinds.Player.Normal(owner, bullet, sound, 0.6f);

    private static GunRadiateBullet Ring(ObjectAttribute owner, Template<Bullet> bullet, string sound = "Player Shot Plasma")
    {
        var gun = GunKinds.Player.Radiate(owner);
        gun.bulletTemplate = bullet;
        gun.numberBulletPerFire = 12;
        gun.shotSFX = new SoundData("Battle", sound);
        return gun;
    }

    private static GunHomingBullet Homing(ObjectAttribute owner, Template<Bullet> bullet)
    {
        var gun = GunKinds.Player.Homing(owner);
        gun.bulletTemplate = bullet;
        return gun;
    }

    private static GunMultiFireBullet Volleys(ObjectAttribute owner, Template<Bullet> bullet, int volleys, float volleysPerSecond, string sound)
    {
        var gun = GunKinds.Player.Sweep(owner);
        gun.bulletTemplate = bullet;
        gun.numberBulletPerFire = volleys;
        gun.childFireRate = volleysPerSecond;
        gun.rotateConfig = new GunRotateConfig();
        gun.shotSFX = new SoundData("Battle", sound);
        return gun;
    }

    private static GunMultiFireBullet Sweeping(
        ObjectAttribute owner, Template<Bullet> bullet, float from, float to, int volleys, float volleysPerSecond, string sound)
    {
        var gun = Volleys(owner, bullet, volleys, volleysPerSecond, sound);
        gun.rotateConfig = new GunRotateConfig
        {
            rotateMode = GunRotateMode.InverseSequence,
            fromAngle = from,
            toAngle = to,
            // Most blades fly nearly straight ahead. Evenly spread blades would miss small enemies.
            rotateEase = new Curve(0f, 0.46f, 0.5f, 0.54f, 1f),
        };
        return gun;
    }

    private static Ship10Attack4 Feathers(ObjectAttribute owner)
    {
        var gun = new Ship10Attack4
        {
            objectAttribute = owner,
            bulletTemplate = PlayerBullets.FireFeather,
            shotSFX = new SoundData("Battle", "Player Shot Fire"),
        };
        _ = new SceneObject("feathers") { gun };
        return gun;
    }

    private static SpecialStrength Strength()
    {
        var strength = new SpecialStrength();
        _ = new SceneObject("strength") { strength };
        return strength;
    }

    private static GunBallShield BallShield(ObjectAttribute owner)
    {
        var gun = GunKinds.Player.BallShield(owner);
        gun.ballDistance = 1.3f;
        gun.ballContainerRotateSpeed = 90f;
        gun.fireTimeAfterAllBallDestroyed = 5f;
        return gun;
    }

    private static GunLaserMulti StandingLaser(ObjectAttribute owner)
    {
        var gun = GunKinds.Player.FanOfLasers(owner);
        gun.listBarrelData = [new(1, 1), new(4, 2), new(7, 3), new(10, 4), new(13, 5)];
        gun.barrelSpace = 0.14f;
        gun.barrelStepAngle = -1f;
        foreach (var beam in gun.listLineLaserVfx) beam.lineRenderer.WidthFactor = 0.2f;
        return gun;
    }
}
