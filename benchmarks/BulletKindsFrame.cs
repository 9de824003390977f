namespace Vantoria.Benchmarks;

/// <summary>Measures a frame with 5,000 bullets of all movement types. Nothing is drawn.</summary>
public sealed class BulletKindsFrame : IBenchmark
{
    private static readonly Func<Body, BulletNormal>[] Kinds =
    [
        body => new BulletNormal { rigidbody2D = body },
        body => new BulletSine { rigidbody2D = body },
        body => new BulletSineSpecial { rigidbody2D = body, rotateSpeed = 90f },
        body => new CurveBullet { rigidbody2D = body },
        body => new BulletReverse { rigidbody2D = body },
        body => new BulletSineReverse { rigidbody2D = body },
        body => new BulletBackThenForward { rigidbody2D = body, changeDirectionAngle = 60f },
        body => new BulletReflectionToPointInScreen { rigidbody2D = body },
        body => new AimBulletAdvanced { rigidbody2D = body },
        body => new AimBulletV2 { rigidbody2D = body },
        body => new HomingBullet { rigidbody2D = body, turnSpeed = 180f, homingType = HomingType.Exactly },
        body => new HomingBulletAdvanced { rigidbody2D = body },
        body => new HomingBulletSwing { rigidbody2D = body },
        body => new HomingBulletSine { rigidbody2D = body },
        body => new BulletMine { rigidbody2D = body, targetLayer = LayerLibrary.EnemyMask },
    ];

    public IEnumerable<Figure> Measure(int effort)
    {
        using var host = new Host();
        NimbrelRx.AutoInitialize();
        LayerLibrary.SetLayerCollisions();
        var camera = new Camera();
        host.Add(new SceneObject("screen") { camera, new ScreenInWorld { camera = camera } });
        foreach (var (position, size) in new (Vector2, Vector2)[]
            { (new(5.6f, 0f), new(1f, 20f)), (new(-5.6f, 0f), new(1f, 20f)), (new(0f, 8.4f), new(20f, 1f)), (new(0f, -8.4f), new(20f, 1f)) })
            host.Add(new SceneObject("border", LayerLibrary.ScreenBorder) { new BoxCollider { Size = size } }).Transform.Position = position;

        var targets = new List<SceneObject>();
        foreach (var (position, _) in Swarm.Create(Swarm.Targets, 1f))
        {
            var stats = new ObjectAttribute { listAttributeNormal = new([new Attribute(AttributeId.Hp, 1e9f)]) };
            var target = new ObjectDamageable { objectAttribute = stats };
            targets.Add(host.Add(new SceneObject("target", LayerLibrary.Enemy)
                { stats, target, new CircleCollider { Radius = Swarm.TargetRadius } }));
            targets[^1].Transform.Position = position;
            target.ResetDamage();
        }

        var shooter = new ObjectAttribute { listAttributeNormal = new([new Attribute(AttributeId.PowerLevel, 1f)]) };
        var guns = new Guns { Shooter = shooter, Targets = targets };
        host.Add(new SceneObject("guns") { shooter, guns });

        Action frame = () => GameLoop.Frame(1.0 / 60.0);
        Timing.Repeat(900, frame);
        guns.Fired = 0;
        var best = Timing.BestFrame(effort, frame);
        if (guns.Fired == 0) throw new InvalidOperationException("No bullet ended.");
        yield return new Figure("Frame with 5000 bullets of 15 kinds, not drawn", best, 2, "ms");

        guns.Fired = 0;
        var garbage = Timing.AllocatedBytes(Timing.FramesInRound, frame);
        yield return new Figure($"Bytes allocated in that frame ({guns.Fired / Timing.FramesInRound} shots)", garbage, 2048, "B");
    }

    /// <summary>Replaces bullets that are gone, so that the number of live bullets stays constant.</summary>
    private sealed class Guns : Component
    {
        private readonly Random random = new(7);
        private Pool<Bullet>[] pools = [];

        public required ObjectAttribute Shooter;
        public required List<SceneObject> Targets;
        public int Fired;

        protected internal override void OnWake() => pools = [.. Kinds.Select(kind => PoolManager.Instance.GetOrCreatePool(CreateTemplate(kind)))];

        protected internal override void OnUpdate()
        {
            foreach (var pool in pools)
                while (pool.CountUsing < Swarm.Bullets / pools.Length) Fire(pool);
        }

        private void Fire(Pool<Bullet> pool)
        {
            var bullet = pool.GetOut((new Vector2(random.NextSingle(), random.NextSingle()) * 2f - Vector2.One) * new Vector2(3.5f, 6.3f));
            DamageMessageCreator.FillWithPowerLevel(bullet.damageMessage!, Shooter, 10f);
            bullet.bulletPool = pool;
            bullet.target = Targets[random.Next(Targets.Count)];
            var (sin, cos) = MathF.SinCos(random.NextSingle() * MathF.Tau);
            bullet.Fire(new Vector2(cos, sin));
            pool.PutIn(bullet, 30f, timeScale: true);
            Fired++;
        }

        private static Template<Bullet> CreateTemplate(Func<Body, BulletNormal> kind) => new(() =>
        {
            var body = new Body();
            var bullet = kind(body);
            bullet.bulletSpeed = 6f;
            return new SceneObject("bullet", LayerLibrary.PlayerBullet) { body, new CircleCollider { Radius = Swarm.BulletRadius }, bullet };
        });
    }
}
