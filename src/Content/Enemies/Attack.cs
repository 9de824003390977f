using Vantoria.Content.Bullets;
using Vantoria.Content.Guns;

namespace Vantoria.Content.Enemies;

/// <summary>The figure that an ordinary enemy fires. How often and how fast comes with the wave.</summary>
internal sealed record Attack(Template<Bullet> Bullet, params IReadOnlyList<(float X, float Angle)> Balls)
{
    /// <summary>Turns to the ship before it fires; the others fire straight down.</summary>
    public bool Aims { get; init; }

    /// <summary>Seconds until a shot is gone that has met nothing.</summary>
    public float FizzlesAfter { get; init; } = 10f;

    /// <summary>The light before the shot.</summary>
    public Color Light { get; init; } = Color.Hex("#b6ff3a");

    /// <summary>Balls at the ship, some degrees apart.</summary>
    public static Attack At(Template<Bullet> bullet, int count = 1, float apart = 24f) => new(bullet, Spokes(count, apart)) { Aims = true };

    /// <summary>Spokes; the ship stands between two.</summary>
    public static Attack Fan(int count, float apart = 18f, Template<Bullet>? bullet = null) => new(bullet ?? EnemyBullets.Orb, Spokes(count, apart));

    /// <summary>All round.</summary>
    public static Attack Ring(int count, Template<Bullet>? bullet = null) => new(bullet ?? EnemyBullets.OrbAmber, Spokes(count, 360f / count));

    /// <summary>Parallel lanes.</summary>
    public static Attack Comb(int count, float apart = 0.55f) =>
        new(EnemyBullets.Orb, [.. Enumerable.Range(0, count).Select(i => ((i - (count - 1) / 2f) * apart, 0f))]);

    /// <summary>A row from edge to edge with a hole below the enemy.</summary>
    public static Attack Wall(int count)
    {
        const float Hole = 1.8f, Apart = 0.75f;
        var balls = Enumerable.Range(0, count + count % 2).Select(i => ((i % 2 == 0 ? 1f : -1f) * (Hole / 2f + i / 2 * Apart), 0f));
        return new Attack(EnemyBullets.Orb, [.. balls]);
    }

    public GunBulletNormal BuildGun(ObjectAttribute shooter)
    {
        var gun = Aims ? Seeking(shooter) : GunKinds.Enemy.Normal(shooter, Bullet, muzzle: 0.7f);
        gun.listBulletData = [.. Balls.Select(ball => new BulletData { posX = ball.X, angleZ = ball.Angle, physicDamage = 1f, speed = 3f })];
        return gun;
    }

    /// <summary>Its shots know the ship, so that those which stop or turn on their way can go for it.</summary>
    private GunHomingBullet Seeking(ObjectAttribute shooter) => GunKinds.Enemy.Equip(new GunHomingBullet
    {
        objectAttribute = shooter, bulletTemplate = Bullet, targetLayer = LayerLibrary.PlayerMask, bulletTimeOut = FizzlesAfter,
    });

    private static (float X, float Angle)[] Spokes(int count, float apart) =>
        [.. Enumerable.Range(0, count).Select(i => (0f, (i - (count - 1) / 2f) * apart))];
}
