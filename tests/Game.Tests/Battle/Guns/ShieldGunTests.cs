using Vantoria.Content.Bullets;
using Vantoria.Content.Guns;
using static Game.Tests.Battle.FiringRange;

namespace Game.Tests.Battle.Guns;

public class ShieldGunTests
{
    private static GunBallShield Ring(FiringRange range, Func<Transform, GunBallShield> make)
    {
        var balls = new SceneObject("balls");
        var gun = make(balls.Transform);
        gun.listBulletData = [Row(), Row(), Row(), Row()];
        return range.Add(gun, balls);
    }

    [Fact]
    public void A_shield_of_balls_reappears_after_its_last_ball_is_destroyed()
    {
        using var range = new FiringRange();
        var gun = Ring(range, balls => new GunBallShield
        {
            objectAttribute = range.Stats, bulletTemplate = range.BulletTemplate, ballContainer = balls
        });
        range.Host.Run(0.6);
        Assert.Equal(4, gun.listCurrentBullet.Count);
        var turned = gun.ballContainer.Rotation;
        Assert.Equal(30f, turned, 1f);
        for (var i = 0; i < 4; i++)
            Assert.Equal(0f, Vector2.Distance((Vector2.UnitY * 3f).Rotated(turned + 90f * i), gun.listCurrentBullet[i].Transform.Position), 0.001f);

        gun.autoFire = true;
        range.Host.Run(40);
        Assert.Equal(4, range.Shots.Count);
        foreach (var ball in gun.listCurrentBullet.ToArray()) ball.DestroyBullet();
        range.Host.Run(4.9);
        Assert.Empty(gun.listCurrentBullet);
        range.Host.Run(0.2);
        Assert.Equal(4, gun.listCurrentBullet.Count);
    }

    [Fact]
    public void A_ball_shield_blocks_hits_on_the_ship()
    {
        using var range = new FiringRange();
        var ship = new ObjectDamageable { objectAttribute = range.Stats };
        range.Stats.Object.Add(ship);
        range.Stats.Object.Add(new CircleCollider { Radius = 0.3f });
        ship.ResetDamage();
        // Use a single ball, directly above the ship.
        var shield = GunKinds.Player.BallShield(range.Stats);
        (shield.listBulletData, shield.ballContainerRotateSpeed) = ([Row()], 0f);
        range.Stats.Object.Add(shield.Object);
        var met = new List<string>();
        range.Stats.Object.Add(new SceneObject("collector", LayerLibrary.Collector)
        {
            new CircleCollider { Radius = 2f }, new TriggerEnterAdapter { onEnterTrigger = other => met.Add(other.Name) }
        });
        range.Host.Add(new SceneObject("coin", LayerLibrary.Pickup) { new CircleCollider { Radius = 0.1f } })
            .Transform.Position = new Vector2(1f, 0f);
        range.Host.Run(1);

        Shoot();
        Assert.Empty(shield.listCurrentBullet);
        Assert.Equal(0f, GetDamageTaken(ship));
        Shoot();
        Assert.Equal(5f, GetDamageTaken(ship));
        Assert.Equal(["coin"], met);

        void Shoot()
        {
            var shot = EnemyBullets.Orb.Create(new Vector2(0f, 4f));
            (shot.bulletSpeed, shot.damageMessage) = (8f, new DamageMessage { physicDamage = 5f });
            shot.Fire(-Vector2.UnitY);
            range.Host.Run(0.8);
            Assert.False(shot.IsAlive());
        }
    }

    [Fact]
    public void A_ball_shield_does_not_move_a_ball_that_was_returned_to_the_pool()
    {
        using var range = new FiringRange();
        var gun = Ring(range, balls => new GunBallShield
        {
            objectAttribute = range.Stats, bulletTemplate = range.BulletTemplate, ballContainer = balls
        });
        range.Host.Run(0.2);
        var ball = gun.listCurrentBullet[0];
        ball.DestroyBullet();
        Assert.Same(ball, PoolManager.Instance.GetOrCreatePool(range.BulletTemplate).GetOut(new Vector2(2f, 2f)));
        range.Host.Run(1);
        Assert.Equal(new Vector2(2f, 2f), ball.Transform.Position);
        Assert.Equal(3, gun.listCurrentBullet.Count);
    }

    [Fact]
    public void The_balls_of_a_shield_shrink_with_the_ship()
    {
        using var range = new FiringRange();
        var gun = Ring(range, balls => new GunBallShield
        {
            objectAttribute = range.Stats, bulletTemplate = range.BulletTemplate, ballContainer = balls
        });
        gun.Transform.LocalScale = new Vector2(1.5f);
        range.Host.Run(0.2);
        gun.Transform.LocalScale = Vector2.One;
        Assert.Equal(Vector2.One, gun.listCurrentBullet[0].Transform.WorldScale);
    }

    [Fact]
    public void Each_shot_fired_by_a_ball_shield_uses_up_one_of_its_balls()
    {
        using var range = new FiringRange();
        var skill = range.Add(new GunBulletNormal
        {
            objectAttribute = range.Stats, bulletTemplate = range.BulletTemplate, listBulletData = [Row(speed: 1f)], fireRate = 1f
        });
        var gun = (GunBallShieldFireSkill)Ring(range, balls => new GunBallShieldFireSkill
        {
            objectAttribute = range.Stats, bulletTemplate = range.BulletTemplate, ballContainer = balls, gunSkill = skill,
        });
        var left = new List<int>();
        range.Host.Run(0.5);
        for (var i = 0; i < 5; i++)
        {
            left.Add(gun.listCurrentBullet.Count);
            range.Host.Run(1);
        }
        Assert.Equal([4, 3, 2, 1, 0], left);
        Assert.All(range.Shots.Where(shot => shot.Speed == 1f), shot => Assert.Equal(3f, shot.Position.Length(), 0.01f));
    }

    /// <summary>Shields start at 0 s and 5 s, then 10 s after both have ended.</summary>
    /// <param name="seconds">Duration of each shield.</param>
    /// <param name="expected">Times with at least one active shield, in seconds.</param>
    [Theory]
    [InlineData(3f, "0-3 5-8 18-21")]
    [InlineData(7f, "0-12 22-29")]
    public void The_ship_is_invulnerable_while_at_least_one_invulnerability_shield_is_active(float seconds, string expected)
    {
        using var range = new FiringRange();
        var ship = new ObjectDamageable { objectAttribute = range.Stats };
        range.Host.Add(new SceneObject("ship") { ship });
        var gun = range.Add(new GunShieldInvulnerable
        {
            shipDamageable = ship, listBulletData = [new() { fireDuration = seconds, fireRate = 10f }], fireRate = 0.1f
        });
        var start = Time.Now;
        var spans = "";
        var previousCount = 0;
        while (Time.Now - start < 29.5f)
        {
            range.Host.Frame();
            if (ship.invulnerableCount == previousCount) continue;
            previousCount = ship.invulnerableCount;
            spans += $"{MathF.Round(Time.Now - start)}{(previousCount == 1 ? "-" : " ")}";
        }
        Assert.Equal(expected, spans.Trim());

        gun.FireForce();
        gun.listBulletData = [];
        range.Host.Frame();
        Assert.Equal(0, ship.invulnerableCount);
    }

    [Fact]
    public void A_launched_shield_returns_to_its_gun_unless_the_gun_is_destroyed()
    {
        using var range = new FiringRange();
        var shield = new SceneObject("shield") { Active = false };
        var gun = range.Add(new GunCallShield { shieldObject = shield, listBulletData = [new() { fireDuration = 2f }] }, shield);
        gun.Fire();
        range.Host.Run(1.1);
        Assert.Equal((null, new Vector2(0f, -3.2f), Vector2.One), (shield.Parent, shield.Transform.Position, shield.Transform.LocalScale));
        range.Host.Run(1);
        Assert.Equal((gun.Object, false), (shield.Parent, shield.Active));

        range.Host.Run(0.2);
        Assert.True(gun.Fire());
        Assert.Null(shield.Parent);
        gun.Object.Destroy();
        range.Host.Frame();
        Assert.False(shield.IsAlive());
        Assert.Empty(range.Host.Errors);
    }
}
