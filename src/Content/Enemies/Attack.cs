using Vantoria.Content.Bullets;
using Vantoria.Content.Guns;

namespace Vantoria.Content.Enemies;

/// <summary>The bullet pattern of an ordinary enemy. The wave sets the fire rate and the speed of the bullets.</summary>
internal sealed record Attack(Template<Bullet> Bullet, params IReadOnlyList<(float X, float Angle)> Balls)
{
    /// <summary>True if the enemy aims at the ship. Otherwise it fires straight down.</summary>
    public bool Aims { get; init; }

    /// <summary>Seconds after which a bullet that has hit nothing is removed.</summary>
    public float BulletLifetimeSeconds { get; init; } = 10f;

    /// <summary>Colour of the light that announces a shot.</summary>
    public Color FlareColor { get; init; } = Color.Hex("#b6ff3a");

    /// <summary>Returns a pattern of bullets that are aimed at the ship.</summary>
    /// <param name="apart">Degrees between two bullets.</param>
    public static Attack At(Template<Bullet> bullet, int count = 1, float apart = 24f) => new(bullet, Spokes(count, apart)) { Aims = true };

    /// <summary>Returns a pattern with a fan of bullets that points straight down.</summary>
    public static Attack Fan(int count, float apart = 18f, Template<Bullet>? bullet = null) => new(bullet ?? EnemyBullets.Orb, Spokes(count, apart));

    /// <summary>Returns a pattern with bullets in all directions.</summary>
    public static Attack Ring(int count, Template<Bullet>? bullet = null) => new(bullet ?? EnemyBullets.Orb, Spokes(count, 360f / count));

    /// <summary>Returns a pattern with bullets in parallel lanes.</summary>
    public static Attack Comb(int count, float apart = 0.55f) =>
        new(EnemyBullets.Orb, [.. Enumerable.Range(0, count).Select(i => ((i - (count - 1) / 2f) * apart, 0f))]);

    /// <summary>Returns a pattern with a row of bullets across the screen that has a gap below the enemy.</summary>
    public static Attack Wall(int count)
    {
        const float Gap = 1.8f, Spacing = 0.75f;
        var balls = Enumerable.Range(0, count + count % 2).Select(i => ((i % 2 == 0 ? 1f : -1f) * (Gap / 2f + i / 2 * Spacing), 0f));
        return new Attack(EnemyBullets.Orb, [.. balls]);
    }

    /// <summary>Builds the enemy's gun. Its bullet data is added by <see cref="EnemyCombatClassic.SetCombatData"/>.</summary>
    public GunBulletNormal BuildGun(ObjectAttribute shooter)
    {
        var gun = new PatternGun { objectAttribute = shooter, bulletTemplate = Bullet, attack = this };
        if (Aims) gun.bulletTimeOut = BulletLifetimeSeconds;
        return GunKinds.Enemy.Equip(gun, Aims ? 0.9f : 0.7f);
    }

    private static (float X, float Angle)[] Spokes(int count, float apart) =>
        [.. Enumerable.Range(0, count).Select(i => (0f, (i - (count - 1) / 2f) * apart))];
}

/// <summary>Gun that fires the whole pattern of an <see cref="Attack"/> for each row of its bullet data.</summary>
internal sealed class PatternGun : GunBulletNormal
{
    public required Attack attack;

    protected override void FireRow(BulletData row)
    {
        // Bullets that stop or turn in flight need the ship as their target, even while it is invulnerable.
        var target = attack.Aims ? PlayerShipSingleton.GetShipObjectRandom() : null;
        foreach (var (x, angle) in attack.Balls)
            FireBullet(row, Transform.TransformPoint(row.GetLocalPosition() + new Vector2(x, 0f)), row.GetDirectionUp(Transform).Rotated(angle), target);
    }
}
