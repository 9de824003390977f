using Vantoria.Content.Bullets;
using Vantoria.Content.Effects;
using static Vantoria.Content.Guns.GunParts;

namespace Vantoria.Content.Guns;

/// <summary>
/// Every kind of gun, equipped for a ship. Each stands on an object of its own, to be hung below the shooter whose stats it takes;
/// it gets its rows from a filler or from whoever builds it.
/// </summary>
public static class GunKinds
{
    public static GunBulletNormal Normal(ObjectAttribute shooter) => Normal(shooter, PlayerBullets.Bolt, "Player Shot");

    public static GunBulletNormal Normal(ObjectAttribute shooter, Template<Bullet> bullet, string sound, float muzzle = 0.9f) =>
        Armed(new GunBulletNormal { objectAttribute = shooter, bulletTemplate = bullet, fireRate = 8f }, sound, muzzle);

    /// <summary>A ring in all directions.</summary>
    public static GunRadiateBullet Radiate(ObjectAttribute shooter) =>
        Armed(new GunRadiateBullet { objectAttribute = shooter, bulletTemplate = PlayerBullets.Comet, numberBulletPerFire = 14, fireRate = 2.5f }, "Player Shot Plasma", 1.3f);

    public static GunGatlingBullet Gatling(ObjectAttribute shooter) =>
        Armed(new GunGatlingBullet { objectAttribute = shooter, bulletTemplate = PlayerBullets.Needle, numberBulletPerBulletData = 1, angleZRandom = 9f, maxOffsetBetweenBullet = 0.4f }, "Player Shot Light", 0.9f);

    public static GunHomingBullet Homing(ObjectAttribute shooter) =>
        Armed(new GunHomingBullet { objectAttribute = shooter, bulletTemplate = PlayerBullets.Missile, targetLayer = LayerLibrary.EnemyMask }, "Missile", 0.8f);

    /// <summary>Lays mines where the targets are.</summary>
    public static GunMoveBulletToTargetPosition Deliver(ObjectAttribute shooter)
    {
        var sensor = new TargetSensorOnScreen { targetLayer = LayerLibrary.EnemyMask };
        return Armed(new GunMoveBulletToTargetPosition { objectAttribute = shooter, bulletTemplate = PlayerBullets.Mine, sensorTarget = sensor, fireRate = 2f }, "Player Shot Heavy", 1f, sensor);
    }

    /// <summary>Sweeps a burst from side to side.</summary>
    public static GunMultiFireBullet Sweep(ObjectAttribute shooter) => Armed(new GunMultiFireBullet
    {
        objectAttribute = shooter, bulletTemplate = PlayerBullets.Twin, childFireRate = 30f, numberBulletPerFire = 12, fireRate = 8f,
        rotateConfig = new GunRotateConfig { rotateMode = GunRotateMode.InverseSequence, fromAngle = -28f, toAngle = 28f, rotateEase = Curve.EaseInOut },
    }, "Player Shot Light", 0.8f);

    public static GunMultiFireBulletCurve CurlingBurst(ObjectAttribute shooter) => Armed(new GunMultiFireBulletCurve
    {
        objectAttribute = shooter, bulletTemplate = PlayerBullets.Wing, childFireRate = 14f, numberBulletPerFire = 6, fireRate = 4f,
        overrideBulletRotateSpeed = true, listBulletRotateSpeedOverride = [70f, -70f, 35f, -35f, 100f, -100f],
    }, "Player Shot", 1f);

    public static GunMultiBarrelBullet Fan(ObjectAttribute shooter) =>
        Armed(new GunMultiBarrelBullet { objectAttribute = shooter, bulletTemplate = PlayerBullets.Wave, childFireRate = 16f, numberBarrel = 5, stepAngle = 9f, fireRate = 6f }, "Player Shot Heavy", 1.2f);

    public static GunBallShield BallShield(ObjectAttribute shooter)
    {
        var ring = new SceneObject("ring");
        return Armed(new GunBallShield { objectAttribute = shooter, bulletTemplate = PlayerBullets.Orb, ballContainer = ring.Transform, ballDistance = 1.35f, ballContainerRotateSpeed = 150f, fireTimeAfterAllBallDestroyed = 1.5f }, "Shield Up", 0f, ring);
    }

    /// <summary>Each ball of the ring becomes a homing shot.</summary>
    public static GunBallShieldFireSkill BallShieldFireSkill(ObjectAttribute shooter)
    {
        var ring = new SceneObject("ring");
        var skill = Homing(shooter);
        skill.bulletTemplate = PlayerBullets.Fire;
        skill.fireRate = 3f;
        skill.listBulletData = [new BulletData { physicDamage = 30f, speed = 12f }];
        return Armed(new GunBallShieldFireSkill { objectAttribute = shooter, bulletTemplate = PlayerBullets.Orb, gunSkill = skill, ballContainer = ring.Transform, ballDistance = 1.35f, ballContainerRotateSpeed = 200f, fireTimeAfterAllBallDestroyed = 1f }, "Shield Up", 0f, ring, skill.Object);
    }

    /// <summary>A wall of light that swallows what comes from above.</summary>
    public static GunCallShield CallShield()
    {
        var wall = new SceneObject("wall", LayerLibrary.Shield)
        {
            new BoxCollider { Size = new Vector2(3.8f, 0.5f) }, new BurstsWhenOff { size = 3f },
            new SpriteRenderer { Sprite = Art.Sprite("fx/shield_arc"), Size = new Vector2(4.2f, 1.4f), Color = Glow.Cyan.Middle, Material = Material.Additive, Order = BattleOrder.Player + 1 },
        };
        wall.Active = false;
        var gun = new GunCallShield { shieldObject = wall, fireRate = 1f, shieldAppearDuration = 0.5f };
        return On(gun, new AnswerToFire { gun = gun, sound = Sound("Shield Up") }, wall);
    }

    public static GunShieldInvulnerable Invulnerable(ObjectDamageable protects)
    {
        var sparkle = new ParticleEmitter
        {
            Sprites = [Art.Sprite("fx/sparkle")], Material = Material.Additive, Order = BattleOrder.Effect, Loop = true, InWorld = false,
            Rate = 14f, Radius = 1f, Life = (0.3f, 0.6f), Speed = 0f, Size = (0.15f, 0.4f), SizeOverLife = new Curve(0f, 1f, 0f), Color = Glow.Cyan.Fading,
        };
        var bubble = new SceneObject("bubble")
        {
            sparkle, new BurstsWhenOff(), new TweenScale { scaleFrom = new Vector2(0.3f), scaleTo = Vector2.One, scaleDuration = 0.25f },
            new SceneObject("picture") { new SpriteRenderer { Sprite = Art.Sprite("fx/shield_player"), Order = BattleOrder.Player + 1 }, new Pulse() },
        };
        var gun = new GunShieldInvulnerable { shipDamageable = protects, shieldVfx = sparkle, fireRate = 1f, firstShieldAfter = 0.5f };
        return On(gun, new AnswerToFire { gun = gun, sound = Sound("Shield Up") }, bubble);
    }

    /// <summary>A steady beam upwards.</summary>
    public static GunLaser Laser(ObjectAttribute shooter)
    {
        var gun = new GunLaser { objectAttribute = shooter, targetLayer = LayerLibrary.EnemyMask, fireRate = 12f };
        var (line, muzzle, ends) = (BeamLine(Glow.Cyan), BeamMuzzle(Glow.Cyan), new SceneObject("ends"));
        var look = new GunLaserVFX { gunLaser = gun, laserLine = line, muzzleVfx = muzzle, hitEffectVfxContainer = ends.Transform, hitEffectVfxTemplate = BeamEndCyan, alwaysShowLaserLine = false, laserLineShowDuration = 0.2f };
        On(gun, look, new BeamSound { gun = gun }, line.Object, muzzle.Object, ends).Object.At = new Vector2(0f, 0.7f);
        return gun;
    }

    /// <summary>Locks onto one target after another.</summary>
    public static GunLaserAim AimedLaser(ObjectAttribute shooter) => AimedLaser(shooter, Glow.Green, BeamEndGreen);

    public static GunLaserAim AimedLaser(ObjectAttribute shooter, Glow glow, Template<ParticleEmitter> end)
    {
        var beam = Beam(glow, end, LayerLibrary.EnemyMask);
        beam.Object.At = new Vector2(0f, 0.6f);
        var gun = new GunLaserAim { objectAttribute = shooter, listLaserVisual = [beam], prioritizeOldTarget = true, fireRate = 8f };
        return On(gun, new WidthOfRow { gun = gun, beams = gun.listLaserVisual }, new BeamSound { gun = gun }, beam.Object);
    }

    /// <summary>One beam that goes through everything.</summary>
    public static GunLaserV2 PiercingLaser(ObjectAttribute shooter, Glow glow, Template<ParticleEmitter> end) => Lasers(shooter, glow, end, (0f, 0.6f, 0f));

    /// <summary>Beams to both sides that go through everything.</summary>
    public static GunLaserV2 SideLasers(ObjectAttribute shooter) => Lasers(shooter, Glow.Violet, BeamEndViolet, (-0.55f, -0.3f, 7f), (0.55f, -0.3f, -7f));

    private static GunLaserV2 Lasers(ObjectAttribute shooter, Glow glow, Template<ParticleEmitter> end, params (float X, float Y, float Angle)[] places)
    {
        var gun = new GunLaserV2 { objectAttribute = shooter, keepDrawLaserVisualWhenEnableAutoFire = true, fireRate = 10f };
        On(gun, new WidthOfRow { gun = gun, beams = gun.listLaserVisual }, new BeamSound { gun = gun });
        foreach (var (x, y, angle) in places)
        {
            var beam = Beam(glow, end, LayerLibrary.EnemyMask, through: true);
            beam.Object.At = new Vector2(x, y);
            beam.Transform.LocalRotation = angle;
            gun.listLaserVisual.Add(beam);
            gun.Object.Add(beam.Object);
        }
        return gun;
    }

    /// <summary>A fan of thin beams; their number grows with the bullet level.</summary>
    public static GunLaserMulti FanOfLasers(ObjectAttribute shooter)
    {
        const int Most = 7;
        var gun = new GunLaserMulti
        {
            objectAttribute = shooter, targetMask = LayerLibrary.EnemyMask, fireRate = 10f, barrelSpace = 0.16f, barrelStepAngle = -5f, laserWidth = 0.06f,
            listBarrelData = [new(1, 1), new(3, 2), new(5, 3), new(7, 4), new(9, 5), new(12, 6), new(15, Most)],
        };
        var fan = On(gun, new BeamSound { gun = gun });
        for (var i = 0; i < Most; i++)
        {
            var line = BeamLine(Glow.Amber);
            line.WidthFactor = 0.3f;
            var end = BeamEndAmber.Build().Need<ParticleEmitter>();
            end.Object.Transform.LocalScale = new Vector2(0.5f);
            var beam = new GunLaserVfxSimple { lineRenderer = line, hitEffect = end };
            gun.listLineLaserVfx.Add(beam);
            fan.Object.Add(new SceneObject("beam") { beam, line.Object, end.Object });
        }
        return fan;
    }

    public static GunThunder Thunder(ObjectAttribute shooter) =>
        On(new GunThunder { objectAttribute = shooter, targetLayer = LayerLibrary.EnemyMask, thunderLineTemplate = Lightning, thunderLineDuration = 0.22f, fireRate = 3f, shotSFX = Sound("Lightning") });

    /// <summary>Waves of widening fans.</summary>
    public static GunOneForAll Burst(ObjectAttribute shooter) => Burst(new GunOneForAll
    {
        objectAttribute = shooter, bulletTemplate = PlayerBullets.Bolt, fireRate = 5f,
        barrelConfig = new() { numberBarrel = 5, fromAngle = -16f, toAngle = 16f }, bulletConfig = new() { numberBullet = 3, restTimeBetweenBullet = 0.05f },
    }, "Player Shot");

    public static GunHomingOneForAll HomingBurst(ObjectAttribute shooter) => Burst(new GunHomingOneForAll
    {
        objectAttribute = shooter, bulletTemplate = PlayerBullets.Plasma, fireRate = 2.5f, targetLayer = LayerLibrary.EnemyMask, findMultiTarget = true,
        barrelConfig = new() { numberBarrel = 4, fromAngle = -70f, toAngle = 70f }, bulletConfig = new() { numberBullet = 1, restTimeBetweenBullet = 0f },
    }, "Player Shot Plasma");

    public static GunOneForAllCurve CurveBurst(ObjectAttribute shooter) => Burst(new GunOneForAllCurve
    {
        objectAttribute = shooter, bulletTemplate = PlayerBullets.Wing, fireRate = 3f, rotateSpeed = 60f,
        barrelConfig = new() { numberBarrel = 6, fromAngle = -75f, toAngle = 35f }, bulletConfig = new() { numberBullet = 2, restTimeBetweenBullet = 0.08f },
    }, "Player Shot");

    public static GunOneForAllReverse ReverseBurst(ObjectAttribute shooter) => Burst(new GunOneForAllReverse
    {
        objectAttribute = shooter, bulletTemplate = PlayerBullets.Blade, fireRate = 2f, reverseDelay = 0.35f, reverseDuration = 0.6f, rotateSpeed = 25f,
        barrelConfig = new() { numberBarrel = 4, fromAngle = -50f, toAngle = 40f }, bulletConfig = new() { numberBullet = 1, restTimeBetweenBullet = 0f },
    }, "Player Shot Heavy");

    public static GunOneForAllBackThenForward BackThenForwardBurst(ObjectAttribute shooter) => Burst(new GunOneForAllBackThenForward
    {
        objectAttribute = shooter, bulletTemplate = PlayerBullets.Dart, fireRate = 2.5f, backDistance = 0.8f, backDuration = 0.25f, changeDirectionDelay = 0.5f, changeDirectionAngle = 40f, changeDirectionDuration = 0.4f,
        barrelConfig = new() { numberBarrel = 7, fromAngle = -50f, toAngle = 50f, restTimeBetweenBarrel = 0.03f }, bulletConfig = new() { numberBullet = 1, restTimeBetweenBullet = 0f },
    }, "Player Shot Heavy");

    /// <summary>Barrels that are objects, and may be moved.</summary>
    public static GunBulletMultiBarrel Barrels(ObjectAttribute shooter)
    {
        SceneObject[] barrels = [new SceneObject("barrel").Placed(-0.5f, 0.1f), new SceneObject("barrel").Placed(0f, 0.6f), new SceneObject("barrel").Placed(0.5f, 0.1f)];
        return WithFlash(new GunBulletMultiBarrel { objectAttribute = shooter, bulletTemplate = PlayerBullets.Twin, listBarrel = [.. barrels.Select(x => x.Transform)], fireRate = 8f }, "Player Shot Light", barrels);
    }

    /// <summary>Barrels that are only described.</summary>
    public static GunBulletMultiBarrelInfo DescribedBarrels(ObjectAttribute shooter) => WithFlash(new GunBulletMultiBarrelInfo
    {
        objectAttribute = shooter, bulletTemplate = PlayerBullets.Crystal, fireRate = 6f,
        listBarrel = [new(new(-0.4f, 0.2f), 35f), new(new(-0.2f, 0.4f), 12f), new(new(0.2f, 0.4f), -12f), new(new(0.4f, 0.2f), -35f)],
    }, "Player Shot");

    private static SoundData Sound(string name) => new("Battle", name);

    /// <param name="muzzle">Size of the muzzle flash; 0 for none.</param>
    private static T Armed<T>(T gun, string sound, float muzzle, params ReadOnlySpan<EngineObject> parts) where T : GunBulletNormal
    {
        gun.shotSFX = Sound(sound);
        On(gun, parts);
        if (muzzle <= 0f) return gun;
        gun.muzzleVfx = Muzzle(Glow.Cyan, muzzle);
        gun.Object.Add(gun.muzzleVfx.Object);
        return gun;
    }

    private static T Burst<T>(T gun, string sound) where T : GunOneForAll
    {
        var flash = Muzzle(Glow.Cyan);
        gun.bulletDataConfig.parallel = true;
        return On(gun, new GunOneForAllFireFxHybrid { fireSfx = Sound(sound), listFireVfx = [flash] }, flash.Object);
    }

    private static T WithFlash<T>(T gun, string sound, params ReadOnlySpan<EngineObject> parts) where T : BarrelGun
    {
        var flash = Muzzle(Glow.Cyan);
        gun.shotSFX = Sound(sound);
        return On(gun, [.. parts, new AnswerToFire { gun = gun, flash = flash }, flash.Object]);
    }

    private static T On<T>(T gun, params ReadOnlySpan<EngineObject> parts) where T : Gun
    {
        new SceneObject("gun") { gun }.With(parts);
        return gun;
    }
}
