using Vantoria.Content.Bullets;
using Vantoria.Content.Guns;

namespace Vantoria.Gallery;

/// <summary>A gun that the user can try, or all guns of a ship.</summary>
internal sealed record GunChoice(string Name, Func<Turret, Gun[]> Build)
{
    public GunChoice(string name, Func<Turret, Gun> build) : this(name, ship => [build(ship)]) { }

    /// <summary>Id of the ship or drone that carries the gun.</summary>
    public string Craft { get; init; } = "ship_1";

    public int MaxLevel => Craft.StartsWith("drone", StringComparison.Ordinal) ? Arsenal.MaxDroneLevel : Arsenal.MaxShipLevel;

    /// <summary>Function that returns the bullets for a gun level. Null if tables define the bullets.</summary>
    public Func<int, List<BulletData>>? Rows { get; init; } = Arsenal.Wide;
}

/// <summary>A type of bullet, in the versions that ships and enemies fire.</summary>
internal sealed record BulletChoice(string Name, Template<Bullet> Friendly, Template<Bullet> Hostile);

/// <summary>All guns and bullets to choose from.</summary>
internal static class Arsenal
{
    public const int MaxShipLevel = 15, MaxDroneLevel = 10;

    public static readonly List<GunChoice> Guns =
    [
        new("Straight", ship => GunKinds.Player.Normal(ship.stats)),
        new("Ring", ship => GunKinds.Player.Radiate(ship.stats)) { Rows = One },
        new("Gatling", ship => GunKinds.Player.Gatling(ship.stats)) { Rows = Fast },
        new("Homing", ship => GunKinds.Player.Homing(ship.stats)) { Rows = Sides },
        new("Delivery", ship => GunKinds.Player.Deliver(ship.stats)),
        new("Sweep", ship => GunKinds.Player.Sweep(ship.stats)),
        new("Curling burst", ship => GunKinds.Player.CurlingBurst(ship.stats)),
        new("Fan", ship => GunKinds.Player.Fan(ship.stats)),
        new("Ball ring", ship => GunKinds.Player.BallShield(ship.stats)) { Rows = Balls },
        new("Firing ball ring", ship => GunKinds.Player.BallShieldFireSkill(ship.stats)) { Rows = Balls },
        new("Called shield", _ => GunKinds.CallShield()) { Rows = Shield },
        new("Invulnerable", ship => GunKinds.Invulnerable(ship.damageable)) { Rows = Shield },
        new("Laser", ship => GunKinds.Player.Laser(ship.stats)) { Rows = Beam },
        new("Aimed laser", ship => GunKinds.Player.AimedLaser(ship.stats)) { Rows = Beam },
        new("Side lasers", ship => GunKinds.Player.SideLasers(ship.stats)) { Rows = Beam },
        new("Fan of lasers", ship => GunKinds.Player.FanOfLasers(ship.stats)) { Rows = Beam },
        new("Thunder", ship => GunKinds.Player.Thunder(ship.stats)),
        new("Burst", ship => GunKinds.Player.Burst(ship.stats)) { Rows = Few },
        new("Homing burst", ship => GunKinds.Player.HomingBurst(ship.stats)) { Rows = Few },
        new("Curve burst", ship => GunKinds.Player.CurveBurst(ship.stats)) { Rows = Few },
        new("Boomerang burst", ship => GunKinds.Player.ReverseBurst(ship.stats)) { Rows = One },
        new("Back and forth", ship => GunKinds.Player.BackThenForwardBurst(ship.stats)) { Rows = Few },
        new("Barrels", ship => GunKinds.Player.Barrels(ship.stats)),
        new("Reflectors", ship => GunKinds.Player.DescribedBarrels(ship.stats)),
        .. ShipTable.Rows.Select(row => new GunChoice(row.NameEn, ship => GunsOf(row.Id, ship.stats)) { Craft = row.Id, Rows = null }),
        // Drones without a gun fly at their targets instead, so they cannot be tried here.
        .. DroneTable.Rows.Where(row => CraftGuns.All.Any(gun => gun.Craft == row.Id))
            .Select(row => new GunChoice(row.NameEn, ship => GunsOf(row.Id, ship.stats)) { Craft = row.Id, Rows = null }),
    ];

    public static readonly List<BulletChoice> Bullets =
    [
        new("Straight", PlayerBullets.Bolt, EnemyBullets.Orb),
        new("From outside", PlayerBullets.Needle, EnemyBullets.Capsule),
        new("Aim", PlayerBullets.Arrow, EnemyBullets.Drop),
        new("Aim and rush", PlayerBullets.Lance, EnemyBullets.Arrow),
        new("Stop and aim", PlayerBullets.Seeker, EnemyBullets.Stopper),
        new("Sine", PlayerBullets.Wave, EnemyBullets.Sine),
        new("Slow sine", PlayerBullets.Comet, EnemyBullets.SlowSine),
        new("Curl", PlayerBullets.Wing, EnemyBullets.Star),
        new("Boomerang", PlayerBullets.Blade, EnemyBullets.Boomerang),
        new("Wobbler", PlayerBullets.Ring, EnemyBullets.Ring),
        new("Drawn back", PlayerBullets.Dart, EnemyBullets.Saw),
        new("Reflecting", PlayerBullets.Crystal, EnemyBullets.Crystal),
        new("Homing", PlayerBullets.Missile, EnemyBullets.Homing),
        new("Homing burst", PlayerBullets.Rocket, EnemyBullets.HomingBurst),
        new("Homing rush", PlayerBullets.Fire, EnemyBullets.Flame),
        new("Homing swing", PlayerBullets.Swallow, EnemyBullets.Swinger),
        new("Homing sway", PlayerBullets.Plasma, EnemyBullets.Bubble),
        new("Exploding", PlayerBullets.Bomb, EnemyBullets.Bomb),
        new("Mine", PlayerBullets.Mine, EnemyBullets.Mine),
        new("Rain", PlayerBullets.Rain, EnemyBullets.Rain),
        new("Splitting", PlayerBullets.Star, EnemyBullets.Split),
    ];

    private static readonly Template<Bullet>[] AllBullets =
        [.. Templates.Paths.Where(path => path.StartsWith("Bullet/", StringComparison.Ordinal)).Select(Templates.Find).OfType<Template<Bullet>>()];

    /// <summary>Number of live bullets of all types.</summary>
    public static int LiveBullets
    {
        get
        {
            var live = 0;
            foreach (var bullet in AllBullets) live += PoolManager.Instance.GetPool<Bullet>(bullet)?.CountUsing ?? 0;
            return live;
        }
    }

    public static void ClearBullets()
    {
        foreach (var bullet in AllBullets) PoolManager.Instance.GetPool<Bullet>(bullet)?.PutInAll();
    }

    /// <summary>Builds the ship's guns, except those that only fire during a special attack or one of its stages.</summary>
    private static Gun[] GunsOf(string ship, ObjectAttribute stats) =>
        [.. CraftGuns.All.Where(x => x.Craft == ship && x.Id is not ("shadow" or "escort" or "power_laser" or "side_laser"))
            .Select(x => x.Build(stats))];

    /// <summary>Returns bullets that are fired side by side. Every third level adds one.</summary>
    public static List<BulletData> Wide(int level) => Spread(1 + (level + 1) / 3, 0.22f, 2.2f, 14f);

    private static List<BulletData> One(int level) => Spread(1, 0f, 0f, 9f + level * 0.3f);

    private static List<BulletData> Few(int level) => Spread(1 + level / 6, 0f, 2.7f, 13f);

    private static List<BulletData> Fast(int level) => Spread(1 + level / 4, 0.3f, 0f, 17f, 0.04f);

    /// <summary>Returns a wide fan of bullets, for guns with homing bullets.</summary>
    private static List<BulletData> Sides(int level) => Spread(2 + level / 4, 0.3f, 35f, 11f, 0.35f);

    private static List<BulletData> Balls(int level) => Spread(3 + level / 2, 0f, 0f, 0f);

    private static List<BulletData> Beam(int level) =>
        [new BulletData { physicDamage = 5f + level, posY = 0.7f, size = 0.18f + 0.025f * level, fireDuration = 1.4f }];

    private static List<BulletData> Shield(int level) => [new BulletData { fireDuration = 2f + 0.3f * level }];

    private static List<BulletData> Spread(int count, float space, float angle, float speed, float fireRate = 0f)
    {
        var rows = new List<BulletData>(count);
        for (var i = 0; i < count; i++)
        {
            var offset = i - (count - 1) / 2f;
            rows.Add(new BulletData
            {
                posX = offset * space, posY = 0.7f - MathF.Abs(offset) * space * 0.6f, angleZ = -offset * angle, physicDamage = 7f, speed = speed,
                size = 1f, fireDuration = 1.4f, fireRate = fireRate,
            });
        }
        return rows;
    }
}
