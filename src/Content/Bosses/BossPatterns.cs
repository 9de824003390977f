using Vantoria.Content.Bullets;
using Vantoria.Content.Effects;
using Vantoria.Content.Guns;
using Vantoria.Content.UI;

namespace Vantoria.Content.Bosses;

/// <summary>Muzzle position on the unscaled boss, relative to a part or to the boss's centre.</summary>
public readonly record struct Spot(string? Part, float X = 0f, float Y = 0f)
{
    public static implicit operator Spot(string part) => new(part);
    public static implicit operator Spot((float X, float Y) place) => new(null, place.X, place.Y);
}

// Guns for the attacks. Bullet counts are for the lowest difficulty; higher difficulties add ExtraBullets.
public sealed partial class BossBody
{
    public const float Slow = 3f, Middle = 4.5f, Quick = 6.5f;

    /// <summary>Builds a gun that fires a fan of bullets.</summary>
    public GunOneForAll Fan(
        int count, Spot from = default, float apart = 15f, float speed = Middle, Template<Bullet>? ball = null, float turned = 0f, int times = 1,
            float pause = 0.7f) =>
        Spokes(GunKinds.Enemy.Burst(Stats), ball ?? EnemyBullets.Orb, count + ExtraBullets, apart, speed, from, turned).Times(times, pause);

    /// <summary>Builds a gun that fires bullets in all directions.</summary>
    /// <param name="turned">Rotation as a fraction of the angle between two bullets.</param>
    public GunRadiateBullet Ring(int count, Spot from = default, float speed = Slow, Template<Bullet>? ball = null, float turned = 0f)
    {
        var gun = Mount(GunKinds.Enemy.Radiate(Stats), ball ?? plan.RingBullet ?? EnemyBullets.Orb, speed, from);
        gun.numberBulletPerFire = count + ExtraBullets;
        foreach (var row in gun.listBulletData) row.angleZ = turned * 360f / gun.numberBulletPerFire;
        return gun;
    }

    /// <summary>Builds a gun that fires several rings of bullets. Every second ring fills the gaps of the previous one.</summary>
    public GunOneForAll Rings(int count, int times, Spot from = default, float speed = Slow, float pause = 0.7f, Template<Bullet>? ball = null)
    {
        var total = count + ExtraBullets;
        return Spokes(GunKinds.Enemy.Burst(Stats), ball ?? plan.RingBullet ?? EnemyBullets.Orb, total, 360f / total, speed, from)
            .AtAngles(Enumerable.Range(0, times).Select(i => i % 2 * 180f / total), pause);
    }

    /// <summary>Builds a gun that fires a single fan of bullets, for attacks that rotate the gun themselves.</summary>
    public GunMultiBarrelBullet Volley(int count, Spot from = default, float apart = 8f, float speed = Middle)
    {
        var gun = Mount(GunKinds.Enemy.Fan(Stats), EnemyBullets.Orb, speed, from);
        (gun.numberBarrel, gun.stepAngle) = (count + ExtraBullets, apart);
        return gun;
    }

    /// <summary>Builds a gun that fires several parallel columns of bullets.</summary>
    /// <param name="rows">Number of bullets in each column.</param>
    public GunOneForAll Comb(int lanes, Spot from = default, float apart = 1f, float speed = Middle, int rows = 3, Template<Bullet>? ball = null)
    {
        lanes += ExtraBullets;
        var gun = Spokes(GunKinds.Enemy.Burst(Stats), ball ?? EnemyBullets.Orb, lanes, 0f, speed, from);
        gun.barrelConfig.offsetConfig.listOffset = [.. Enumerable.Range(0, lanes).Select(i => new Vector2((i - (lanes - 1) / 2f) * apart, 0f))];
        // Keep the muzzle flash at the muzzle. By default, it moves to the first column, which is often beside the boss.
        var effects = gun.Object.Require<GunOneForAllFireFx>();
        var flash = effects.listFireVfx[0]!;
        effects.listFireVfx.Clear();
        gun.Events.OnBarrelFire.Add(_ =>
        {
            if (!flash.IsPlaying) flash.Play();
        });
        // Fire the rows quickly. Otherwise, the boss's movement would bend the columns of bullets.
        Repeat(gun, rows, 0.14f);
        return gun;
    }

    /// <summary>Builds a gun that fires a wall of bullets. Lights mark its gaps.</summary>
    public GunWall Wall(Spot from = default, int gaps = 1, float speed = Slow, int times = 1)
    {
        var brick = plan.WallBullet ?? BossBullets.Brick;
        var wall = new GunWall { objectAttribute = Stats, bulletTemplate = brick, gaps = gaps, gapWidth = GapWidth, wallCount = times };
        return Mount(GunKinds.Enemy.Equip(wall), brick, speed, from);
    }

    /// <summary>Builds a gun that fires rotating arms of bullets.</summary>
    /// <param name="turns">Number of turns. Positive is counter-clockwise.</param>
    public GunOneForAll Spiral(int arms, Spot from = default, int balls = 22, float turns = 0.8f, float speed = Slow, float pause = 0.13f,
        Template<Bullet>? ball = null)
    {
        arms += ExtraBullets;
        var gun = Spokes(GunKinds.Enemy.Burst(Stats), ball ?? EnemyBullets.Orb, arms, 360f / arms, speed, from);
        Repeat(gun, balls, pause);
        gun.barrelConfig.rotateConfig = new GunRotateConfig { rotateMode = GunRotateMode.Normal, fromAngle = 0f, toAngle = 360f * turns };
        return gun;
    }

    /// <summary>Builds a gun whose stream of bullets swings from side to side.</summary>
    public GunOneForAll Sweep(Spot from = default, float width = 80f, int swings = 3, int balls = 14, float speed = Middle)
    {
        var gun = Spokes(GunKinds.Enemy.Burst(Stats), EnemyBullets.Orb, 1, 0f, speed, from);
        Repeat(gun, balls + 2 * ExtraBullets, 0.09f);
        gun.waveConfig = new WaveConfig { numberWave = swings };
        gun.barrelConfig.rotateConfig = new GunRotateConfig
        {
            rotateMode = GunRotateMode.InverseSequence, fromAngle = -width / 2f,
            toAngle = width / 2f, rotateEase = Curve.EaseInOut,
        };
        return gun;
    }

    /// <summary>Builds a gun that fires a quick burst. It does not aim by itself, so use it in an attack that does.</summary>
    public GunOneForAll Bite(int count, Spot from = default, float speed = Quick, Template<Bullet>? ball = null, int times = 1, float pause = 0.5f)
    {
        var gun = Spokes(GunKinds.Enemy.Burst(Stats), ball ?? EnemyBullets.Orb, 1, 0f, speed, from);
        Repeat(gun, count + ExtraBullets, 0.13f);
        return gun.Times(times, pause);
    }

    /// <summary>Builds a gun that fires a long stream. Use it in an attack that keeps aiming while the gun fires.</summary>
    public GunOneForAll Hose(Spot from = default, int balls = 14, float speed = Quick)
    {
        var gun = Spokes(GunKinds.Enemy.Burst(Stats), plan.StreamBullet ?? EnemyBullets.Capsule, 1, 0f, speed, from);
        Repeat(gun, balls + 2 * ExtraBullets, 0.12f);
        return gun;
    }

    /// <summary>Builds a gun whose bullets fly out, stop, and dart at the ship.</summary>
    public GunOneForAll Stoppers(int count, Spot from = default, float apart = 30f, float speed = Middle) =>
        Chasing(EnemyBullets.Stopper, count, from, apart, speed, pause: 0.12f);

    /// <summary>Builds a gun whose bullets home in on the ship until they time out.</summary>
    public GunOneForAll Seekers(int count, Spot from = default, float apart = 35f, float speed = Slow) =>
        Homing(EnemyBullets.Homing, count, from, apart, speed);

    /// <summary>Builds a gun whose homing bullets sway from side to side.</summary>
    public GunOneForAll Bubbles(int count, Spot from = default, float apart = 35f, float speed = Slow) =>
        Homing(EnemyBullets.Bubble, count, from, apart, speed);

    /// <summary>Builds a gun whose bullets stop and fly back to the boss.</summary>
    public GunOneForAllReverse Boomerangs(int count, Spot from = default, float apart = 30f, float speed = 4.5f, Template<Bullet>? ball = null)
    {
        var gun = Spokes(GunKinds.Enemy.ReverseBurst(Stats), ball ?? EnemyBullets.Boomerang, count + ExtraBullets, apart, speed, from);
        gun.reverseDelay *= ReachFactor;
        gun.reverseDuration *= ReachFactor;
        gun.rotateSpeed = 6f;
        return gun;
    }

    /// <summary>Builds a gun whose bullets draw back, then lunge.</summary>
    public GunOneForAllBackThenForward Saws(int count, Spot from = default, float apart = 20f, float speed = Middle)
    {
        var gun = Spokes(GunKinds.Enemy.BackThenForwardBurst(Stats), EnemyBullets.Saw, count + ExtraBullets, apart, speed, from);
        // By default, the bullets turn left in flight. Half of them would leave the screen above the ship.
        gun.changeDirectionAngle = 0f;
        return gun;
    }

    /// <summary>Builds a gun whose bullets fly along a curve.</summary>
    /// <param name="bend">Degrees per second, counter-clockwise.</param>
    public GunOneForAllCurve Curls(int count, Spot from = default, float apart = 18f, float speed = Slow, float bend = 16f)
    {
        var gun = Spokes(GunKinds.Enemy.CurveBurst(Stats), EnemyBullets.Star, count + ExtraBullets, apart, speed, from);
        gun.rotateSpeed = bend;
        return gun;
    }

    /// <summary>Builds a gun whose bullets bounce off the edges of the screen and meet below the screen's centre.</summary>
    public GunOneForAll Crystals(int count, Spot from = default, float apart = 24f, float speed = Middle) =>
        Fan(count, from, apart, speed, EnemyBullets.Crystal);

    /// <summary>Builds a gun whose mines roll out, swell and explode.</summary>
    public GunOneForAll Mines(int count, Spot from = default, float apart = 28f, float speed = 5f) =>
        Fan(count, from, apart, speed * ReachFactor, EnemyBullets.Mine);

    /// <summary>Builds a gun whose bullets stop high up and drop smaller ones.</summary>
    public GunOneForAll Rain(int count, Spot from = default, float apart = 55f, float speed = 2f) =>
        Fan(count, from, apart, speed, BossBullets.Dumpling);

    /// <summary>Builds a gun that fires at random angles and speeds.</summary>
    public GunOneForAll Popcorn(int count, Spot from = default, float width = 150f, float speed = Slow, Template<Bullet>? ball = null)
    {
        var gun = Spokes(GunKinds.Enemy.Burst(Stats), ball ?? EnemyBullets.SlowSine, 1, 0f, speed, from);
        Repeat(gun, count + 3 * ExtraBullets, 0.07f);
        gun.barrelConfig.rotateConfig = new GunRotateConfig
        {
            rotateMode = GunRotateMode.RandomAngleInRange, fromAngle = -width / 2f,
            toAngle = width / 2f,
        };
        gun.bulletConfig.increaseSpeedConfig = new GunIncreaseSpeedConfig { increaseSpeedMode = GunIncreaseSpeedMode.Random, increaseSpeed = 2f };
        return gun;
    }

    /// <summary>Builds a gun that fires a single homing bullet per shot. The attack sets the bullet's initial direction.</summary>
    public GunHomingBullet Seeker(Spot from = default, float speed = Slow)
    {
        var gun = Mount(GunKinds.Enemy.Homing(Stats), EnemyBullets.Homing, speed, from);
        (gun.bulletTimeOut, gun.targetLayer) = (4f, ShipMask);
        return WithLightSound(gun);
    }

    /// <summary>Builds a gun that fires the bullets of a fan one after another. Use it in an attack that aims the gun.</summary>
    public GunMultiFireBullet Flick(int count, Spot from = default, float width = 60f, float speed = Middle)
    {
        var gun = Mount(GunKinds.Enemy.Sweep(Stats), EnemyBullets.Orb, speed, from);
        gun.numberBulletPerFire = count + ExtraBullets;
        gun.rotateConfig = new GunRotateConfig { rotateMode = GunRotateMode.InverseSequence, fromAngle = -width / 2f, toAngle = width / 2f };
        return WithLightSound(gun);
    }

    /// <summary>
    /// Makes the boss wind up before each shot of a gun. Only for custom scripts: standard attacks wind up already. After the first chapter,
    /// the guns of mini bosses add a second bullet pattern to every other shot.
    /// </summary>
    public GunWithWindUp WithWindUp(Gun gun, string clip = BossClips.Attack)
    {
        var announced = new GunWithWindUp { gun = gun, delaySeconds = WindUpSeconds, fireRate = gun.fireRate };
        unattached.Add(new SceneObject("announced") { announced });
        behaviour.Watch(announced, clip);
        if (plan.HasName && Level > Chapters.Levels) AddSecondPattern(announced);
        return announced;
    }

    private void AddSecondPattern(GunWithWindUp announced)
    {
        // Shared by all guns, because some scripts fire two at once.
        secondGun ??= BuildSecondGun();
        secondGun.fireRate = 1f;
        var shots = 0;
        announced.onFired += () =>
        {
            shots++;
            if (shots % 2 == 0) secondGun.Fire();
        };
    }

    /// <summary>Builds the gun for a mini boss's second bullet pattern. Each chapter has another one, because mini bosses return.</summary>
    private Gun BuildSecondGun() => ((Chapters.GetChapter(Level) + Chapters.GetChapter(plan.Level)) % 6) switch
    {
        0 => Ring(6 + Level / 20),
        1 => Spiral(2, balls: 11, turns: 0.4f),
        2 => Sweep(width: 110f, swings: 1, balls: 12, speed: Slow),
        3 => Curls(6, apart: 40f),
        4 => Crystals(6, apart: 44f, speed: Slow),
        _ => Comb(4, apart: 1.2f, speed: Slow),
    };

    /// <summary>Hides the parts that a gun throws, such as a hat, until all its bullets are gone.</summary>
    public T WithThrownParts<T>(T gun, params string[] names) where T : GunOneForAll
    {
        // The next attack begins while the bullets fly, and interrupts the animation of this one. So the animation cannot hide the parts.
        var parts = names.Select(FindPart).ToList();
        var bulletsInFlight = 0;
        gun.Events.OnBarrelFire.Add(shot =>
        {
            bulletsInFlight++;
            foreach (var part in parts)
            {
                // The part may still be fading in after the previous throw.
                Tweens.Kill(part);
                part.Alpha = 0f;
            }
            shot.creationData.bullet!.onBackInPoolOnce = _ =>
            {
                if (--bulletsInFlight > 0 || Death.IsDead) return;
                foreach (var part in parts) part.DoFade(1f, 0.2f);
            };
        });
        return gun;
    }

    /// <summary>Gives a gun a soft sound. Use it for guns whose shots are less than 0.3 seconds apart.</summary>
    public static T WithLightSound<T>(T gun) where T : GunUseBulletData => WithSound(gun, BattleSounds.EnemyShot);

    /// <summary>Returns a beam and its warning line. Both are inactive until an attack activates them.</summary>
    public (SceneObject Line, SceneObject Beam) Beam(Spot from = default)
    {
        // All attacks with beams wait for a second after they activate the warning line.
        const float Width = 0.5f, WarningSeconds = 1f;
        var gun = GunKinds.Enemy.PiercingLaser(Stats, Glow.Red);
        gun.listBulletData = [new BulletData { physicDamage = 1f, size = Width }];
        gun.autoFire = true;
        gun.Object.At = Vector2.Zero;
        gun.Transform.LocalRotation = 0f;
        foreach (var visual in gun.listLaserVisual)
        {
            // The hit test starts some way ahead of the muzzle, but the beam is drawn from the muzzle itself.
            visual.drawnStart = -visual.Object.At;
            visual.muzzleVfx!.Object.At = visual.drawnStart;
        }
        var line = new SceneObject("line")
        {
            AimLine.BuildForBeam(Width, new Vector2(0f, 0.3f), new Vector2(0f, 14f), WarningSeconds),
            new LifetimeSounds { start = BossSounds.BeamCharge },
        };
        var beam = new SceneObject("beam") { gun.Object, new LifetimeSounds { end = BossSounds.BeamEnd } };
        // The line and the beam point up by default, but the boss fires down.
        line.Transform.LocalRotation = beam.Transform.LocalRotation = 180f;
        line.Active = beam.Active = false;
        var position = GetMuzzlePosition(from);
        (line.At, beam.At) = (position, position);
        unattached.Add(line);
        unattached.Add(beam);
        return (line, beam);
    }

    /// <summary>Width of each gap in a wall of bullets, in units. Narrower from level 37 on.</summary>
    private float GapWidth => plan.Level switch { <= 36 => 1.9f, _ => 1.6f };

    /// <summary>Factor for bullets with a fixed flight time. They would fall short in boss hunts, where bullets are slower.</summary>
    private float ReachFactor => plan.Pace / pace;

    private GunOneForAll Homing(Template<Bullet> ball, int count, Spot from, float apart, float speed)
    {
        var gun = Chasing(ball, count, from, apart, speed, pause: 0.1f);
        gun.bulletTimeOut = 4f * ReachFactor;
        return gun;
    }

    /// <summary>Builds a gun whose bullets have the ship as their target.</summary>
    private GunOneForAll Chasing(Template<Bullet> ball, int count, Spot from, float apart, float speed, float pause)
    {
        var gun = Spokes(GunKinds.Enemy.HomingBurst(Stats), ball, count + ExtraBullets, apart, speed, from, pause: pause);
        // The gun itself cannot find a ship that is destroyed or recovers from a hit. Without a target, some bullets would hover for 30 seconds.
        gun.Events.OnCreateOneBullet.Add(shot => shot.creationData.bullet!.target = Sensor.FindTarget());
        return WithLightSound(gun);
    }

    private T Spokes<T>(T gun, Template<Bullet> ball, int count, float apart, float speed, Spot from, float turned = 0f,
        float pause = 0f) where T : GunOneForAll
    {
        Mount(gun, ball, speed, from);
        var half = apart * (count - 1) / 2f;
        gun.barrelConfig = new BarrelConfig
        {
            numberBarrel = count, fromAngle = turned - half, toAngle = turned + half,
            restTimeBetweenBarrel = pause,
        };
        gun.bulletConfig = new BulletConfig { numberBullet = 1, restTimeBetweenBullet = 0f };
        return gun;
    }

    private static void Repeat(GunOneForAll gun, int balls, float pause) =>
        WithLightSound(gun).bulletConfig = new BulletConfig { numberBullet = balls, restTimeBetweenBullet = pause };

    private static T WithSound<T>(T gun, SoundData shot) where T : GunUseBulletData
    {
        if (gun is GunBulletNormal single) single.shotSFX = shot;
        else gun.Object.Require<GunOneForAllFireFx>().fireSfx = shot;
        return gun;
    }

    private T Mount<T>(T gun, Template<Bullet> ball, float speed, Spot from) where T : GunUseBulletData, IBulletGun
    {
        gun.bulletTemplate = ball;
        gun.listBulletData = [new BulletData { physicDamage = 1f, speed = speed * pace }];
        gun.Object.At = GetMuzzlePosition(from);
        unattached.Add(gun.Object);
        return WithSound(gun, BattleSounds.EnemyShotBig);
    }

    /// <summary>Returns a muzzle's position relative to the boss, ignoring animations.</summary>
    private Vector2 GetMuzzlePosition(Spot spot)
    {
        var position = new Vector2(spot.X, spot.Y);
        if (spot.Part is { } name)
            for (var x = FindPart(name).Object; x != look.Object; x = x.Parent!) position += x.At;
        return position * new Vector2(Side, 1f) * plan.ScaleInBattle;
    }

    private SpriteRenderer FindPart(string name) =>
        look.Object.GetAllInChildren<SpriteRenderer>(includeInactive: true).Find(x => x.Name == name)
        ?? throw new ArgumentException($"\"{plan.Id}\" has no part \"{name}\".");

    private static SceneObject AddAimLine(Gun gun, float seconds)
    {
        var line = AimLine.Build(seconds);
        gun.Object.Add(line);
        return line;
    }
}
