namespace Game.Tests.Battle;

public class BulletTests
{
    private const float Speed = 5f;

    private static readonly Template<ParticleEmitter> Puff = new(() => new SceneObject("puff") { new ParticleEmitter() });

    /// <summary>Bullets of all types. Those that can change course do so within two seconds.</summary>
    private static readonly Dictionary<string, Func<Body, BulletNormal>> Kinds = new()
    {
        ["straight"] = body => new BulletNormal { rigidbody2D = body },
        ["sine"] = body => new BulletSine { rigidbody2D = body },
        ["slow swing"] = body => new BulletSineSpecial { rigidbody2D = body, rotateSpeed = 90f },
        ["curl"] = body => new CurveBullet { rigidbody2D = body },
        ["back again"] = body => new BulletReverse { rigidbody2D = body, reverseDelay = 0.3f },
        ["back, then ahead"] = body => new BulletBackThenForward { rigidbody2D = body, changeDirectionAngle = 60f },
        ["off the edge"] = body => new BulletReflectionToPointInScreen { rigidbody2D = body },
        ["aimed"] = body => new AimBullet { rigidbody2D = body, preparedPos = new(1f, 1f), preparedTime = 0.3f },
        ["aimed, gathering speed"] = body => new AimBulletAdvanced
        {
            rigidbody2D = body, preparedTime = 0.2f, flyToTargetAccelerationEase = Curve.Linear
        },
        ["aimed on the way"] = body => new AimBulletV2 { rigidbody2D = body, aimDelay = 0.4f, idleAfterAimDelayDuration = 0.3f },
        ["homing"] = body => new HomingBullet { rigidbody2D = body, turnSpeed = 180f, delayHoming = 0.3f, homingType = HomingType.Exactly },
        ["homing, badly"] = body => new HomingBullet { rigidbody2D = body, turnSpeed = 90f, delayHoming = 0.3f },
        ["homing, faster ahead"] = body => new HomingBulletAdvanced { rigidbody2D = body, delayHoming = 0.2f },
        ["homing after a swing"] = body => new HomingBulletSwing { rigidbody2D = body, delaySwing = 0.2f },
        ["homing and swaying"] = body => new HomingBulletSine { rigidbody2D = body, delayHoming = 0.2f },
        ["mine"] = body => new BulletMine { rigidbody2D = body, explosionDelay = 9f },
    };

    public static TheoryData<string> AllKinds => [.. Kinds.Keys];

    private static Host Battle()
    {
        var host = new Host();
        LayerLibrary.SetLayerCollisions();
        var camera = new Camera();
        host.Add(new SceneObject("screen") { camera, new ScreenInWorld { camera = camera } });
        return host;
    }

    private static Template<Bullet> Shot(Func<Body, BulletNormal> make) => new(() =>
    {
        var body = new Body();
        var bullet = make(body);
        bullet.bulletSpeed = Speed;
        bullet.destroyVfxTemplate = Puff;
        return new SceneObject("bullet", LayerLibrary.PlayerBullet) { body, new CircleCollider { Radius = 0.1f }, bullet };
    });

    private static ObjectDamageable Enemy(Host host, Vector2 at, float hp = 100f)
    {
        var attribute = new ObjectAttribute { listAttributeNormal = new ListAttribute([new Attribute(AttributeId.Hp, hp)]) };
        var enemy = new ObjectDamageable { objectAttribute = attribute };
        host.Add(new SceneObject("enemy", LayerLibrary.Enemy) { attribute, enemy, new CircleCollider { Radius = 0.4f } }).Transform.Position = at;
        enemy.ResetDamage();
        return enemy;
    }

    private static T Fire<T>(Template<Bullet> template, Vector2 direction, Vector2 from = default, SceneObject? target = null) where T : Bullet
    {
        var pool = PoolManager.Instance.GetOrCreatePool(template);
        var bullet = pool.GetOut(from);
        bullet.damageMessage!.physicDamage = 10f;
        bullet.bulletPool = pool;
        bullet.target = target;
        bullet.Fire(direction);
        return (T)bullet;
    }

    private static int Puffs => PoolManager.Instance.GetOrCreatePool(Puff).CountUsing;

    [Theory]
    [InlineData("enemy", true, false, "ends, hurts, puffs")]
    [InlineData("enemy", false, false, "hurts, puffs")]
    [InlineData("rock", true, false, "ends, puffs")]
    [InlineData("border", true, false, "ends")]
    [InlineData("border", true, true, "")]
    public void Bullets_are_destroyed_by_enemies_and_obstacles_and_at_the_screen_edge(
        string other, bool destroyOnDamage, bool ignoreScreenBorder, string expected)
    {
        using var host = Battle();
        var enemy = Enemy(host, other == "enemy" ? new(0f, 2f) : new(5f, 0f));
        if (other != "enemy")
            host.Add(new SceneObject(other, other == "border" ? LayerLibrary.ScreenBorder : LayerLibrary.Enemy) { new BoxCollider() })
                .Transform.Position = new(0f, 2f);
        var bullet = Fire<BulletNormal>(Shot(body => new BulletNormal
        {
            rigidbody2D = body, destroyOnDamage = destroyOnDamage, ignoreScreenBorder = ignoreScreenBorder
        }), Vector2.UnitY);
        var hitCount = 0;
        bullet.onTakeDamageToOther += data => hitCount += data.damageable == enemy ? 1 : 100;
        host.Run(0.6);

        string[] effects = [bullet.Object.Active ? "" : "ends", enemy.CurrentHp == 90f ? "hurts" : "", Puffs == 1 ? "puffs" : ""];
        Assert.Equal(expected, string.Join(", ", effects.Where(x => x != "")));
        Assert.Equal(expected.Contains("hurts") ? 1 : 0, hitCount);
        Assert.Empty(host.Errors);
    }

    [Fact]
    public void Hit_effects_are_smaller_while_many_bullets_hit()
    {
        using var host = Battle();
        var shot = Shot(body => new BulletNormal { rigidbody2D = body });
        for (var i = 0; i < 100; i++) Fire<BulletNormal>(shot, Vector2.UnitY).DestroyBullet();
        var sizes = Scenes.FindAll<ParticleEmitter>().Select(x => x.Transform.WorldScale.X).ToList();
        Assert.Equal((100, 1f), (sizes.Count, sizes.Max()));
        Assert.InRange(sizes.Min(), 0.3f, 0.6f);
    }

    [Fact]
    public void A_bullet_is_destroyed_by_a_hit_even_if_a_damage_listener_throws()
    {
        using var host = Battle();
        Enemy(host, new(0f, 2f)).Events.OnTakeDamage.AddListener(_ => throw new InvalidOperationException("No."));
        var bullet = Fire<BulletNormal>(Shot(body => new BulletNormal { rigidbody2D = body }), Vector2.UnitY);
        host.Run(0.6);
        Assert.False(bullet.Object.Active);
        Assert.Single(host.Errors);
    }

    [Fact]
    public void Bullets_fired_from_outside_the_screen_can_enter_it()
    {
        using var host = Battle();
        foreach (var y in new[] { 8f, -8f })
            host.Add(new SceneObject("border", LayerLibrary.ScreenBorder) { new BoxCollider { Size = new(9f, 1f) } }).Transform.Position = new(0f, y);
        var bullet = Fire<BulletNormalWantInScreen>(Shot(body => new BulletNormalWantInScreen { rigidbody2D = body }), -Vector2.UnitY, new(0f, 9f));
        host.Run(2.8);
        Assert.True(bullet.Object.Active);
        host.Run(1);
        Assert.False(bullet.Object.Active);
    }

    [Theory]
    [MemberData(nameof(AllKinds))]
    public void Reused_bullets_fly_the_same_path_as_new_ones_at_any_frame_rate(string kind)
    {
        var fresh = GetPath(kind, 60f, previousFlightSeconds: 0);
        Assert.True(fresh[^1] != fresh[0], "It never moved.");
        // A reused bullet must fly the same path as a new one, whether its previous flight was interrupted or completed.
        Assert.Equal(fresh, GetPath(kind, 60f, previousFlightSeconds: 0.35));
        Assert.Equal(fresh, GetPath(kind, 60f, previousFlightSeconds: 1.9));
        Assert.Equal(fresh, GetPath(kind, 144f, previousFlightSeconds: 0));
    }

    /// <summary>Returns a bullet's positions after each of a hundred physics steps.</summary>
    private static List<Vector2> GetPath(string kind, float framesPerSecond, double previousFlightSeconds)
    {
        using var host = Battle();
        host.FramesPerSecond = framesPerSecond;
        var target = host.Add(new SceneObject("target") { At = new(2f, 4f) });
        var template = Shot(Kinds[kind]);
        // Reuse a bullet that has already flown.
        if (previousFlightSeconds > 0)
        {
            var previous = Fire<Bullet>(template, new(1f, -1f), new(-2f, -3f), target);
            host.Run(previousFlightSeconds);
            previous.DestroyBullet();
            host.Run(0.1);
        }
        var recorder = new PathRecorder { bullet = Fire<Bullet>(template, Vector2.UnitY, default, target) };
        host.Add(new SceneObject("recorder") { recorder });
        host.Run(2.2);
        return recorder.positions[1..101];
    }

    private sealed class PathRecorder : Component
    {
        public required Bullet bullet;
        public readonly List<Vector2> positions = [];

        protected override void OnPhysicsStep() => positions.Add(bullet.Transform.Position);
    }

    [Fact]
    public void Steered_bullets_change_course_at_the_configured_times()
    {
        using var host = Battle();
        var back = Fire<BulletReverse>(Shot(body => new BulletReverse { rigidbody2D = body, rotateSpeed = 0f }), Vector2.UnitY);
        var backFirst = Fire<BulletBackThenForward>(Shot(body => new BulletBackThenForward { rigidbody2D = body }), Vector2.UnitY);
        var sine = Fire<BulletSine>(Shot(body => new BulletSine { rigidbody2D = body }), Vector2.UnitY);
        float Y(Bullet x) => x.Transform.Position.Y;

        host.Run(0.04);
        Assert.InRange(sine.Transform.Rotation, 40f, 45f);
        host.Run(0.13);
        Assert.Equal(-0.5f, Y(backFirst), 0.05f);
        host.Run(0.4);
        Assert.Equal(Speed, backFirst.rigidbody2D.Velocity.Y, 0.001f);
        host.Run(0.93);
        Assert.Equal(0f, back.rigidbody2D.Velocity.Y, 0.3f);
        host.Run(1.5);
        Assert.Equal(0f, Y(back), 0.2f);
    }

    [Fact]
    public void A_boomerang_turns_back_on_time_even_if_the_physics_step_changes()
    {
        using var host = Battle();
        var bullet = Fire<BulletReverse>(Shot(body => new BulletReverse { rigidbody2D = body, rotateSpeed = 0f }), Vector2.UnitY);
        host.Run(1.5);
        Time.PhysicsStep /= 4f;
        host.Run(0.04);
        Assert.Equal(0f, bullet.rigidbody2D.Velocity.Y, 0.7f);
    }

    [Fact]
    public void A_delayed_bullet_aims_when_its_delay_ends()
    {
        using var host = Battle();
        var target = host.Add(new SceneObject("target") { At = new(-3f, 0f) });
        var bullet = Fire<AimBullet>(Shot(body => new AimBullet { rigidbody2D = body }), Vector2.UnitY, new(0f, -3f), target);
        bullet.FireWithPreparedPos(Vector2.UnitY, Vector2.Zero);
        host.Run(0.6);
        Assert.Equal(Vector2.Zero, bullet.Transform.Position);
        target.Transform.Position = new Vector2(3f, 0f);
        host.Run(1.2);
        Assert.True(bullet.Transform.Position is { X: > 1f, Y: 0f });
        target.Transform.Position = new Vector2(0f, 9f);
        host.Run(0.2);
        Assert.Equal(new Vector2(Speed, 0f), bullet.rigidbody2D.Velocity);
    }

    [Theory]
    [InlineData("homing")]
    [InlineData("homing, badly")]
    [InlineData("homing, faster ahead")]
    [InlineData("homing after a swing")]
    [InlineData("homing and swaying")]
    public void Homing_bullets_hit_targets_that_are_not_straight_ahead(string kind)
    {
        using var host = Battle();
        var enemy = Enemy(host, new(2.5f, 3f));
        var bullet = Fire<Bullet>(Shot(Kinds[kind]), Vector2.UnitY, new(0f, -3f), enemy.Object);
        Assert.True(host.RunUntil(() => !bullet.Object.Active, 8));
        Assert.Equal(90f, enemy.CurrentHp);
    }

    [Fact]
    public void A_homing_bullet_keeps_its_course_when_its_target_is_destroyed()
    {
        using var host = Battle();
        var target = host.Add(new SceneObject("target") { At = new(0f, 20f) });
        var bullet = Fire<HomingBulletAdvanced>(Shot(body => new HomingBulletAdvanced { rigidbody2D = body }), Vector2.UnitY, default, target);
        host.Run(0.5);
        Assert.Equal(4f * Speed, bullet.rigidbody2D.Velocity.Y, 0.001f);
        target.DestroyNow();
        host.Run(0.5);
        Assert.Equal(4f * Speed, bullet.rigidbody2D.Velocity.Y, 0.001f);
        Assert.Empty(host.Errors);
    }

    [Fact]
    public void An_exploding_homing_bullet_deals_splash_damage_to_its_target_and_neighbours()
    {
        using var host = Battle();
        ObjectDamageable[] enemies = [Enemy(host, new(0f, 2f)), Enemy(host, new(1.5f, 2f)), Enemy(host, new(3.5f, 2f))];
        Fire<Bullet>(Shot(body => new HomingBulletExplosion { rigidbody2D = body }), Vector2.UnitY);
        host.Run(0.6);
        Assert.Equal([85f, 95f, 100f], enemies.Select(x => x.CurrentHp));
    }

    [Theory]
    [InlineData(0f, 90f)]
    [InlineData(2.5f, 100f)]
    public void A_mine_explodes_after_its_delay_but_disappears_without_exploding_if_it_hits_an_enemy(float firstHitAtX, float otherHp)
    {
        using var host = Battle();
        var (first, other) = (Enemy(host, new(firstHitAtX - 2.5f, 1f)), Enemy(host, new(1f, 3f)));
        var bullet = Fire<BulletMine>(Shot(body => new BulletMine { rigidbody2D = body, targetLayer = LayerLibrary.EnemyMask }), Vector2.UnitY);
        host.Run(1.9);
        Assert.Equal(firstHitAtX == 0f, bullet.Object.Active);
        host.Run(0.2);
        Assert.False(bullet.Object.Active);
        Assert.Equal(otherHp, other.CurrentHp);
        Assert.Equal(firstHitAtX == 0f ? 100f : 90f, first.CurrentHp);
    }

    [Fact]
    public void Sub_bullets_of_a_rain_bullet_return_to_their_pool()
    {
        using var host = Battle();
        var drop = Shot(body => new BulletNormal { rigidbody2D = body });
        var drops = PoolManager.Instance.GetOrCreatePool(drop);
        var enemy = Enemy(host, new(0f, -1f), hp: 1000f);
        var cloud = Fire<BulletRainy>(Shot(body => new BulletRainy
        {
            rigidbody2D = body, subBulletTemplate = drop, physicDamageMultiplier = 0.5f
        }), Vector2.UnitY);
        host.Run(1.95);
        Assert.True(cloud.Object.Active);
        Assert.Equal(Speed, cloud.Transform.Position.Y, 0.2f);
        host.Run(0.15);
        Assert.False(cloud.Object.Active);
        host.Run(1.5);
        Assert.Equal(950f, enemy.CurrentHp);
        Assert.Equal((0, drops.CountAll), (drops.CountUsing, drops.CountNotUsing));
    }
}
