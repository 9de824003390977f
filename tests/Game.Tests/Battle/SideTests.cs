using System.Reflection;
using Vantoria.Content.Bullets;
using Vantoria.Content.Enemies;
using Vantoria.Content.Guns;

namespace Game.Tests.Battle;

/// <summary>Tests that guns and bullets damage only the opponents of their owner.</summary>
public sealed class SideTests : IDisposable
{
    private readonly Host host = new Host().StartGame();
    private readonly EnemyBody enemy = new(Stats("gnat"), "enemy/gnat");
    private readonly CircleCollider hull = new() { Radius = 0.3f };
    private readonly ObjectDamageable ship = new() { objectAttribute = Stats("ship_1") };
    private readonly List<DamageMessage> hits = [];

    public SideTests()
    {
        foreach (var part in BattleWorld.Build()) host.Add(part);
        host.Add(new SceneObject("ship", LayerLibrary.Player) { ship.objectAttribute, ship, hull });
        host.Add(enemy.Object).Transform.Position = new Vector2(0f, 4f);
        ship.Transform.Position = new Vector2(0f, -4f);
        ship.ResetDamage();
        enemy.Damageable.ResetDamage();
        DamageStream.onAfterTakeDamage.Subscribe(data => hits.Add(data.message.Clone()));
    }

    public void Dispose() => host.Dispose();

    [Fact]
    public void Moth_bullets_stop_briefly_and_then_fly_at_the_ship_even_if_it_is_invulnerable()
    {
        ship.Object.Add(new PlayerShipSingleton());
        hull.Enabled = false;
        var moth = host.Add(Templates.Require("Enemy/moth").Build());
        moth.Transform.Position = new Vector2(2f, 4f);
        var gun = moth.GetAllInChildren<GunBulletNormal>()[0];
        gun.listBulletData = [new BulletData { speed = 3f }];
        gun.FireForce();
        host.Run(1.6);
        var lights = Scenes.FindAll<Bullet>().Select(x => x.Object.Require<Body>()).ToList();
        Assert.Equal([Vector2.Zero, Vector2.Zero], lights.Select(x => x.Velocity));
        host.Run(2);
        Assert.All(lights, light =>
            Assert.True(Vector2.Dot(light.Velocity.Normalized, (ship.Transform.Position - light.Transform.Position).Normalized) > 0.95f));
    }

    private static ObjectAttribute Stats(string id) => new()
    {
        id = id, listAttributeNormal = new(new Attribute(AttributeId.Hp, 1e6f), new Attribute(AttributeId.PhysicDamage, 5f)),
    };

    /// <summary>Names of the GunKinds methods that need only a shooter, except the ball shield, whose range is too short for this test.</summary>
    public static TheoryData<string> Guns =>
        [.. typeof(GunKinds).GetMethods(BindingFlags.Instance | BindingFlags.Public | BindingFlags.DeclaredOnly)
            .Where(x => x.GetParameters() is [var only] && only.ParameterType == typeof(ObjectAttribute) && x.ReturnType != typeof(GunBallShield))
            .Select(x => x.Name).Distinct()];

    [Theory, MemberData(nameof(Guns))]
    public void Guns_damage_only_opponents_of_their_owner(string kind)
    {
        // Large hitboxes catch bullets that would otherwise miss.
        hull.Radius = enemy.Collider.Radius = 3f;
        var make = typeof(GunKinds).GetMethod(kind, [typeof(ObjectAttribute)])!;
        foreach (var (side, shooter, victim) in new[] { (GunKinds.Enemy, enemy.Damageable, ship), (GunKinds.Player, ship, enemy.Damageable) })
        {
            var gun = (Gun)make.Invoke(side, [shooter.objectAttribute])!;
            if (gun is GunUseBulletData user)
                user.listBulletData = [new BulletData { physicDamage = 5f, speed = side == GunKinds.Enemy ? 6f : 15f, size = 0.3f }];
            gun.autoFire = true;
            shooter.Object.Add(gun.Object);
            Assert.True(host.RunUntil(() => victim.CurrentHp < victim.MaxHp, 20), $"It never hit the {victim.Name}.");
            Assert.Equal(shooter.MaxHp, shooter.CurrentHp);
            gun.Object.DestroyNow();
            host.Run(12);
            ship.ResetDamage();
            enemy.Damageable.ResetDamage();
        }
        Assert.Empty(host.Errors);
    }

    [Fact]
    public void Enemy_homing_bullets_steer_until_they_are_destroyed()
    {
        foreach (var template in new[] { EnemyBullets.Homing, EnemyBullets.HomingBurst, EnemyBullets.Flame, EnemyBullets.Swinger })
        {
            var pool = PoolManager.Instance.GetOrCreatePool(template);
            var shot = (BulletNormal)pool.Load(new Vector2(0f, 5f), enemy.Stats, 1f, 1.5f, ship.Object);
            pool.Launch(shot, -Vector2.UnitY, 30f);
            host.Run(2.1);
            ship.Transform.Position = new Vector2(3f, 3f);
            var velocity = shot.rigidbody2D.Velocity;
            host.Run(0.5);
            Assert.True(MathF.Abs(velocity.AngleTo(shot.rigidbody2D.Velocity)) > 20f, $"{template.Prototype.Name} no longer steers.");
            ship.Transform.Position = new Vector2(0f, -4f);
            shot.DestroyBulletSilent();
        }
    }

    [Fact]
    public void Damage_from_sub_bullets_is_credited_to_the_shooter_of_the_main_bullet()
    {
        // The star bullet's splinters fly sideways and hit this neighbour.
        var neighbour = new EnemyBody(Stats("beetle"), "enemy/beetle");
        host.Add(neighbour.Object).Transform.Position = new Vector2(2f, 3.8f);
        neighbour.Damageable.ResetDamage();
        // The rain bullet starts above the enemies, because its drops fall down the screen.
        foreach (var (template, from) in new[] { (PlayerBullets.Star, 2f), (PlayerBullets.Rain, 4.6f) })
        {
            hits.Clear();
            var pool = PoolManager.Instance.GetOrCreatePool(template);
            pool.Launch(pool.Load(new Vector2(0f, from), ship.objectAttribute, 20f, 3f), Vector2.UnitY, 30f);
            host.Run(2.5);
            Assert.Contains(hits, hit => hit.physicDamage == 10f);
            Assert.All(hits, hit => Assert.Same(ship.Object, hit.owner));
        }
    }

    [Fact]
    public void A_reused_bullet_has_the_scale_of_its_template()
    {
        var pool = PoolManager.Instance.GetOrCreatePool(PlayerBullets.Bolt);
        var shot = pool.Load(Vector2.Zero, ship.objectAttribute, 1f, 1f);
        shot.Transform.LocalScale = new Vector2(3f);
        pool.PutIn(shot);
        Assert.Same(shot, pool.Load(Vector2.Zero, ship.objectAttribute, 1f, 1f));
        Assert.Equal(Vector2.One, shot.Transform.LocalScale);
    }
}
