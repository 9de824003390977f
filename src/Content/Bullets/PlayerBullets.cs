using Vantoria.Content.Effects;

namespace Vantoria.Content.Bullets;

/// <summary>Bullets of ships and drones: light without outlines, mostly cyan and never red.</summary>
public static class PlayerBullets
{
    /// <summary>Tint of the drones' bullets. It also colours their core, so only the ship's bullets have a white one.</summary>
    private static readonly Color DroneTint = new(0.55f, 0.85f, 1f, 0.56f);

    private static readonly ShotLook MissileLook = new("player_missile", HitEffects.Blast) { Radius = 0.13f, Scale = 0.8f, Trail = 0.2f };

    [Template("Bullet/player/bolt")]
    public static readonly Template<Bullet> Bolt = Of(new("player_bolt", HitEffects.Spark), Flight.Straight);

    [Template("Bullet/player/needle")]
    public static readonly Template<Bullet> Needle = OfDrone(new("player_needle", HitEffects.Spark), Flight.FromOutside);

    [Template("Bullet/player/arrow")]
    public static readonly Template<Bullet> Arrow = Of(new("player_arrow", HitEffects.Lance) { FacesVelocity = true }, Flight.Aim);

    [Template("Bullet/player/lance")]
    public static readonly Template<Bullet> Lance =
        Of(new("player_lance", HitEffects.Lance) { FacesVelocity = true, Trail = 0.16f }, Flight.AimAndRush);

    [Template("Bullet/player/twin")]
    public static readonly Template<Bullet> Twin = Of(new("player_twin", HitEffects.Spark), Flight.Straight);

    [Template("Bullet/player/seeker")]
    public static readonly Template<Bullet> Seeker =
        Of(new("player_seeker", HitEffects.Ring) { Radius = 0.15f, FacesVelocity = true, Trail = 0.14f }, Flight.StopAndAim);

    [Template("Bullet/player/wave")]
    public static readonly Template<Bullet> Wave = Of(new("player_wave", HitEffects.Splash) { Radius = 0.18f, Scale = 0.8f }, Flight.Sine);

    [Template("Bullet/player/comet")]
    public static readonly Template<Bullet> Comet = Of(new("player_comet", HitEffects.Splash) { Radius = 0.12f, Trail = 0.2f }, Flight.SlowSine);

    [Template("Bullet/player/wing")]
    public static readonly Template<Bullet> Wing = Of(new("player_wing", HitEffects.Blade) { Radius = 0.16f }, Flight.Curl);

    [Template("Bullet/player/blade")]
    public static readonly Template<Bullet> Blade =
        Of(new("player_blade", HitEffects.Blade) { Radius = 0.2f, Scale = 0.7f, Spin = 900f }, Flight.Boomerang);

    [Template("Bullet/player/ring")]
    public static readonly Template<Bullet> Ring =
        Of(new("player_ring", HitEffects.Ring) { Radius = 0.18f, Scale = 0.65f }, Flight.WobblingBoomerang);

    [Template("Bullet/player/dart")]
    public static readonly Template<Bullet> Dart =
        Of(new("player_dart", HitEffects.Lance) { Radius = 0.12f, Scale = 0.8f, Trail = 0.14f }, Flight.BackThenForward);

    [Template("Bullet/player/crystal")]
    public static readonly Template<Bullet> Crystal =
        Of(new("player_crystal", HitEffects.Crystal) { Radius = 0.14f, FacesVelocity = true, Trail = 0.16f }, Flight.Reflect);

    [Template("Bullet/player/missile")]
    public static readonly Template<Bullet> Missile = Of(MissileLook, Flight.HomeAndRush);

    /// <summary>A drone's missile. It is as large as the ship's, but does not turn golden during a super power.</summary>
    [Template("Bullet/player/drone missile")]
    public static readonly Template<Bullet> DroneMissile = Of(MissileLook with { IsFromDrone = true }, Flight.HomeAndRush);

    [Template("Bullet/player/rocket")]
    public static readonly Template<Bullet> Rocket =
        Of(new("player_rocket", HitEffects.Blast) { Radius = 0.18f, Scale = 0.85f, Trail = 0.3f }, Flight.HomeAndBurst);

    [Template("Bullet/player/fire")]
    public static readonly Template<Bullet> Fire =
        Of(new("player_fire", HitEffects.Fire) { Radius = 0.16f, Scale = 0.6f, Trail = 0.2f }, Flight.Home);

    [Template("Bullet/player/swallow")]
    public static readonly Template<Bullet> Swallow =
        Of(new("player_swallow", HitEffects.Blade) { Radius = 0.16f, Scale = 0.7f, Trail = 0.16f }, Flight.SwingAndHome);

    [Template("Bullet/player/plasma")]
    public static readonly Template<Bullet> Plasma =
        Of(new("player_plasma", HitEffects.Splash) { Radius = 0.14f, Trail = 0.18f }, Flight.SwayAndHome);

    [Template("Bullet/player/bomb")]
    public static readonly Template<Bullet> Bomb = Of(new("player_bomb", HitEffects.Nova) { Radius = 0.2f, Spin = 240f }, Flight.Explode);

    [Template("Bullet/player/mine")]
    public static readonly Template<Bullet> Mine = Of(new("player_mine", HitEffects.Nova) { Radius = 0.24f, Spin = 120f }, Flight.Mine);

    [Template("Bullet/player/drop")]
    public static readonly Template<Bullet> Drop = Of(new("player_plasma", HitEffects.Spark) { Scale = 0.6f }, Flight.Straight);

    [Template("Bullet/player/rain")]
    public static readonly Template<Bullet> Rain = Of(new("player_rain", HitEffects.Splash) { Radius = 0.2f }, Flight.Rain(Drop));

    [Template("Bullet/player/splinter")]
    public static readonly Template<Bullet> Splinter = Of(new("player_star", HitEffects.Spark) { Scale = 0.5f, Spin = 700f }, Flight.Straight);

    [Template("Bullet/player/star")]
    public static readonly Template<Bullet> Star = Of(new("player_star", HitEffects.Star) { Radius = 0.18f, Spin = 500f }, Flight.Split(Splinter));

    /// <summary>Bullet that circles the ship as a shield and stops enemy bullets.</summary>
    [Template("Bullet/player/orb")]
    public static readonly Template<Bullet> Orb = Shot.Of(
        Side.Player with { BulletLayer = LayerLibrary.Shield },
        new("player_orb", HitEffects.Ring) { Radius = 0.24f, Spin = 160f, Tint = Color.White.WithAlpha(0.45f) },
        Flight.Straight);

    // Bullets specific to certain ships and drones. They reuse the sprites of the bullets above.

    [Template("Bullet/player/feather")]
    public static readonly Template<Bullet> Feather = Of(new("player_wing", HitEffects.Blade) { Radius = 0.16f, Scale = 0.85f }, Flight.Straight);

    [Template("Bullet/player/spark")]
    public static readonly Template<Bullet> Spark = Of(new("player_seeker", HitEffects.Star) { Scale = 0.6f, Trail = 0.12f }, Flight.Straight);

    [Template("Bullet/player/light arrow")]
    public static readonly Template<Bullet> LightArrow = Of(new("player_crystal", HitEffects.Crystal) { Radius = 0.14f, Trail = 0.3f }, Flight.Home);

    [Template("Bullet/player/braid left")]
    public static readonly Template<Bullet> BraidLeft =
        Of(new("player_wave", HitEffects.Splash) { Radius = 0.16f, Scale = 0.7f }, Flight.Braid(11f, 24f));

    [Template("Bullet/player/braid right")]
    public static readonly Template<Bullet> BraidRight =
        Of(new("player_wave", HitEffects.Splash) { Radius = 0.16f, Scale = 0.7f }, Flight.Braid(11f, -24f));

    [Template("Bullet/player/small star")]
    public static readonly Template<Bullet> SmallStar =
        OfDrone(new("player_star", HitEffects.Star) { Radius = 0.14f, Scale = 0.75f, Spin = 500f }, Flight.Straight);

    /// <summary>Star that freezes ordinary enemies for a moment, so that they neither move nor fire.</summary>
    [Template("Bullet/player/snow star")]
    public static readonly Template<Bullet> SnowStar = new(() =>
        Of(new("player_crystal", HitEffects.Crystal) { Radius = 0.14f, Spin = 300f, Trail = 0.14f }, Flight.Straight).Build()
            .With(new FreezeMonster { freezeDuration = 1.5f }));

    [Template("Bullet/player/flock")]
    public static readonly Template<Bullet> Flock =
        Of(new("player_star", HitEffects.Star) { Radius = 0.14f, Scale = 0.75f, Spin = 500f, Trail = 0.14f }, Flight.HomeAndRush);

    [Template("Bullet/player/dagger")]
    public static readonly Template<Bullet> Dagger = Of(new("player_arrow", HitEffects.Spark) { Radius = 0.12f }, Flight.Straight);

    [Template("Bullet/player/shadow dagger")]
    public static readonly Template<Bullet> ShadowDagger =
        Of(new("player_arrow", HitEffects.Spark) { Radius = 0.12f, Tint = new Color(0.85f, 0.6f, 1f, 0.55f) }, Flight.Straight);

    [Template("Bullet/player/star dust")]
    public static readonly Template<Bullet> StarDust = Of(new("player_star", HitEffects.Spark) { Scale = 0.35f, Spin = 700f },
        (body, _) => new Ship6SubBullet { rigidbody2D = body, bulletSpeed = 7f });

    /// <summary>Bursts into a ring of stardust on every hit.</summary>
    [Template("Bullet/player/heavy orb")]
    public static readonly Template<Bullet> HeavyOrb = Of(new("player_orb", HitEffects.Splash) { Radius = 0.2f, Scale = 0.75f, Spin = 160f },
        (body, _) => new Ship6BulletMain { rigidbody2D = body, subBulletTemplate = StarDust });

    [Template("Bullet/player/fat plasma")]
    public static readonly Template<Bullet> FatPlasma =
        OfDrone(new("player_plasma", HitEffects.Lance) { Radius = 0.2f, Scale = 0.75f }, Flight.Straight);

    [Template("Bullet/player/spearhead")]
    public static readonly Template<Bullet> Spearhead =
        Of(new("player_spearhead", HitEffects.Lance) { Radius = 0.2f, Scale = 0.75f }, Flight.Straight);

    [Template("Bullet/player/glider")]
    public static readonly Template<Bullet> Glider = Of(new("player_dart", HitEffects.Spark) { Scale = 0.6f }, Flight.Straight);

    [Template("Bullet/player/down feather")]
    public static readonly Template<Bullet> DownFeather =
        Of(new("player_swallow", HitEffects.Spark) { Scale = 0.5f, FacesVelocity = true, Trail = 0.1f },
            (body, _) => new Feather { rigidbody2D = body });

    /// <summary>Hits one enemy, then releases feathers that fly at the enemies around it.</summary>
    [Template("Bullet/player/diver")]
    public static readonly Template<Bullet> Diver = new(() =>
    {
        var diver = Of(new("player_swallow", HitEffects.Star) { Radius = 0.2f, Scale = 1.1f, Trail = 0.26f }, Flight.Straight).Build();
        return diver.With(new ExplosionSubBulletAndSelectTarget_WhenTakeDamageToOther
        {
            bullet = diver.Require<Bullet>(), subBulletTemplate = DownFeather, numberSubBullet = 4,
            targetLayer = LayerLibrary.EnemyMask, physicDamageMultiplier = 0.7f,
            // The feathers themselves ignore the enemy that was hit. With a delay, they would also fly through its neighbours.
            ignoreCauseDamageInSeconds = 0f,
            inheritSpeed = true, subBulletTimeOut = 2f,
        });
    });

    [Template("Bullet/player/scissor")]
    public static readonly Template<Bullet> Scissor =
        OfDrone(new("player_blade", HitEffects.Blade) { Radius = 0.15f, Scale = 0.65f }, Flight.Straight);

    /// <summary>Scissor blade that pierces all enemies in its path.</summary>
    [Template("Bullet/player/piercing scissor")]
    public static readonly Template<Bullet> PiercingScissor =
        Piercing(Of(new("player_blade", HitEffects.Blade) { Radius = 0.24f, Scale = 1f }, Flight.Straight));

    /// <summary>Long needle that pierces all enemies in its path.</summary>
    [Template("Bullet/player/cannon lance")]
    public static readonly Template<Bullet> CannonLance =
        Piercing(Of(new("player_needle", HitEffects.Lance) { Radius = 0.12f, Scale = 1.25f }, Flight.Straight));

    [Template("Bullet/player/fire ball")]
    public static readonly Template<Bullet> FireBall =
        Of(new("player_fire", HitEffects.Fire) { Radius = 0.18f, Scale = 0.65f }, Flight.Straight);

    /// <summary>Bullet that fades in and waits until its whole row is complete, then flies off.</summary>
    [Template("Bullet/player/fire feather")]
    public static readonly Template<Bullet> FireFeather =
        Of(new("player_wing", HitEffects.Fire) { Radius = 0.12f, Scale = 0.7f, Material = new Material { Shader = "dissolve" } }, (body, _) =>
            new Ship10BulletAttack4
            {
                rigidbody2D = body, spawnVfxTemplate = SpecialEffects.FeatherAppears,
                fireVfxTemplate = SpecialEffects.FeatherFlies,
            });

    [Template("Bullet/player/ember")]
    public static readonly Template<Bullet> Ember = Of(new("player_fire", HitEffects.Fire) { Scale = 0.45f, Trail = 0.12f },
        (body, _) =>
            new HomingBullet { rigidbody2D = body, bulletSpeed = 10f, delayHoming = 0.2f, turnSpeed = 420f, homingType = HomingType.Exactly });

    /// <summary>Fireball that releases homing embers as it flies.</summary>
    [Template("Bullet/player/homing fire ball")]
    public static readonly Template<Bullet> HomingFireBall = Of(new("player_fire", HitEffects.Blast) { Radius = 0.3f, Scale = 1f, Trail = 0.3f },
        (body, side) => new Ship10_Bullet_BallFireHoming
        {
            rigidbody2D = body, bulletSpeed = 5f, homingBulletTemplate = Ember,
            homingTargetLayer = side.TargetMask,
        });

    [Template("Bullet/player/charger")]
    public static readonly Template<Bullet> Charger = OfDrone(new("player_wing", HitEffects.Blade) { Radius = 0.14f, Scale = 0.7f }, Flight.DrawBack);

    [Template("Bullet/player/drone bolt")]
    public static readonly Template<Bullet> DroneBolt = OfDrone(new("player_bolt", HitEffects.Spark), Flight.Straight);

    [Template("Bullet/player/drone braid")]
    public static readonly Template<Bullet> DroneBraid =
        OfDrone(new("player_wave", HitEffects.Splash) { Radius = 0.16f, Scale = 0.7f }, Flight.Braid(11f, 24f));

    private static Template<Bullet> Piercing(Template<Bullet> bullet) => new(() =>
    {
        var piercing = bullet.Build();
        piercing.Require<Bullet>().destroyOnDamage = false;
        return piercing;
    });

    private static Template<Bullet> Of(ShotLook look, Func<Body, Side, BulletNormal> flight) => Shot.Of(Side.Player, look, flight);

    /// <summary>Builds a drone's bullet. Its sprite is smaller and fainter, so that the ship's bullets stand out. The hitbox is unchanged.</summary>
    private static Template<Bullet> OfDrone(ShotLook look, Func<Body, Side, BulletNormal> flight) =>
        Of(look with { Scale = 0.7f * look.Scale, Tint = look.Tint * DroneTint, IsFromDrone = true }, flight);
}

/// <summary>Bullet that does not hit the enemy inside which it starts.</summary>
internal sealed class Feather : BulletNormal
{
    private readonly List<Collider> startColliders = [];

    public override void Fire(Vector2 direction)
    {
        Contacts.FindInCircle(Transform.Position, 0f, LayerLibrary.EnemyMask, startColliders);
        base.Fire(direction);
    }

    protected override void OnTriggerEnter(Collider other)
    {
        if (!startColliders.Contains(other)) base.OnTriggerEnter(other);
    }
}
