using static Game.Tests.Battle.FiringRange;

namespace Game.Tests.Battle.Guns;

/// <summary>Tests that every gun type fires again after any kind of interruption.</summary>
public class GunEnduranceTests
{
    private static readonly Dictionary<Type, Func<FiringRange, SceneObject, Gun>> Kinds = new()
    {
        [typeof(GunBulletNormal)] = (r, _) => new GunBulletNormal { objectAttribute = r.Stats, bulletTemplate = r.BulletTemplate },
        [typeof(GunMultiFireBullet)] = (r, _) => new GunMultiFireBullet { objectAttribute = r.Stats, bulletTemplate = r.BulletTemplate },
        [typeof(GunMultiFireBulletCurve)] = (r, _) => new GunMultiFireBulletCurve { objectAttribute = r.Stats, bulletTemplate = r.BulletTemplate },
        [typeof(GunMultiBarrelBullet)] = (r, _) => new GunMultiBarrelBullet { objectAttribute = r.Stats, bulletTemplate = r.BulletTemplate },
        [typeof(GunRadiateBullet)] = (r, _) => new GunRadiateBullet { objectAttribute = r.Stats, bulletTemplate = r.BulletTemplate },
        [typeof(GunGatlingBullet)] = (r, _) => new GunGatlingBullet { objectAttribute = r.Stats, bulletTemplate = r.BulletTemplate },
        [typeof(GunHomingBullet)] = (r, _) => new GunHomingBullet
        {
            objectAttribute = r.Stats, bulletTemplate = r.BulletTemplate, targetLayer = LayerLibrary.EnemyMask
        },
        [typeof(GunMoveBulletToTargetPosition)] = (r, root) => new GunMoveBulletToTargetPosition
        {
            objectAttribute = r.Stats, bulletTemplate = r.BulletTemplate,
            sensorTarget = With(root, new TargetSensorOnScreen { targetLayer = LayerLibrary.EnemyMask }),
        },
        [typeof(GunBallShield)] = (r, root) => new GunBallShield
        {
            objectAttribute = r.Stats, bulletTemplate = r.BulletTemplate, ballContainer = Child(root).Transform
        },
        [typeof(GunBallShieldFireSkill)] = (r, root) => new GunBallShieldFireSkill
        {
            objectAttribute = r.Stats, bulletTemplate = r.BulletTemplate, ballContainer = Child(root).Transform,
            gunSkill = With(Child(root), new GunBulletNormal
            {
                objectAttribute = r.Stats, bulletTemplate = r.BulletTemplate, listBulletData = [Row()]
            }),
        },
        [typeof(GunCallShield)] = (_, root) => new GunCallShield { shieldObject = Child(root, "shield") },
        [typeof(GunShieldInvulnerable)] = (r, root) => new GunShieldInvulnerable
        {
            shipDamageable = With(root, new ObjectDamageable { objectAttribute = r.Stats })
        },
        [typeof(GunLaser)] = (r, _) => new GunLaser { objectAttribute = r.Stats, targetLayer = LayerLibrary.EnemyMask },
        [typeof(GunLaserAim)] = (r, root) => new GunLaserAim { objectAttribute = r.Stats, listLaserVisual = [Laser(root)] },
        [typeof(GunLaserV2)] = (r, root) => new GunLaserV2 { objectAttribute = r.Stats, listLaserVisual = [Laser(root)] },
        [typeof(GunLaserMulti)] = (r, _) => new GunLaserMulti
        {
            objectAttribute = r.Stats, targetMask = LayerLibrary.EnemyMask, listBarrelData = [new(1, 3)]
        },
        [typeof(GunThunder)] = (r, _) => new GunThunder
        {
            objectAttribute = r.Stats, targetLayer = LayerLibrary.EnemyMask,
            thunderLineTemplate = new(() =>
            {
                var line = new LineRenderer();
                return new SceneObject("thunder") { line, new ThunderLineEffect { lineRenderer = line } };
            }),
        },
        [typeof(Ship10Attack4)] = (r, _) => new Ship10Attack4 { objectAttribute = r.Stats, bulletTemplate = r.BulletTemplate },
        [typeof(GunOneForAll)] = (r, _) => new GunOneForAll { objectAttribute = r.Stats, bulletTemplate = r.BulletTemplate },
        [typeof(GunHomingOneForAll)] = (r, _) => new GunHomingOneForAll
        {
            objectAttribute = r.Stats, bulletTemplate = r.BulletTemplate, targetLayer = LayerLibrary.EnemyMask
        },
        [typeof(GunOneForAllCurve)] = (r, _) => new GunOneForAllCurve
        {
            objectAttribute = r.Stats, bulletTemplate = NewBullet(body => new CurveBullet { rigidbody2D = body })
        },
        [typeof(GunOneForAllReverse)] = (r, _) => new GunOneForAllReverse
        {
            objectAttribute = r.Stats, bulletTemplate = NewBullet(body => new BulletReverse { rigidbody2D = body })
        },
        [typeof(GunOneForAllBackThenForward)] = (r, _) => new GunOneForAllBackThenForward
        {
            objectAttribute = r.Stats, bulletTemplate = NewBullet(body => new BulletBackThenForward { rigidbody2D = body }),
        },
        [typeof(GunBulletMultiBarrel)] = (r, root) => new GunBulletMultiBarrel
        {
            objectAttribute = r.Stats, bulletTemplate = r.BulletTemplate, listBarrel = [Child(root).Transform]
        },
        [typeof(GunSplinters)] = (r, root) =>
        {
            root.Add(new BulletNormal { rigidbody2D = With(root, new Body()) });
            return new GunSplinters { bulletTemplate = r.BulletTemplate, listBarrel = [new(Vector2.Zero, 10f)] };
        },
        [typeof(GunBulletMultiBarrelInfo)] = (r, _) => new GunBulletMultiBarrelInfo
        {
            objectAttribute = r.Stats, bulletTemplate = r.BulletTemplate, listBarrel = [new(Vector2.Zero, 10f)]
        },
    };

    public enum Interruption
    {
        GamePause, EnginePause, LevelChange, TargetDestroyed, NoRows, Deactivated, ForcedWhileInactive, ReturnedToPool, ThrowingListener
    }

    public static TheoryData<Type, Interruption> Cases
    {
        get
        {
            var cases = new TheoryData<Type, Interruption>();
            foreach (var kind in Kinds.Keys)
                foreach (var interruption in Enum.GetValues<Interruption>())
                    cases.Add(kind, interruption);
            return cases;
        }
    }

    [Fact]
    public void Every_gun_type_has_a_test_for_interrupted_fire() =>
        // SpecialStrength only holds data and never fires.
        Assert.Equal(
            [typeof(SpecialStrength)],
            typeof(Gun).Assembly.GetTypes().Where(type => type.IsSubclassOf(typeof(Gun)) && !type.IsAbstract).Except(Kinds.Keys));

    [Theory, MemberData(nameof(Cases))]
    public void Every_gun_type_fires_again_after_an_interruption(Type kind, Interruption interruption)
    {
        using var range = new FiringRange(framesPerSecond: 30f);
        var host = range.Host;
        var target = WideTarget();
        var hits = 0;
        DamageStream.onAfterTakeDamage.Subscribe(_ => hits++);
        IReadOnlyList<BulletData> rows = [Row(), Row(10f), Row(-10f)];

        var pool = PoolManager.Instance.GetOrCreatePool(new Template<Gun>(() =>
        {
            var root = new SceneObject("gun");
            root.Add(Kinds[kind](range, root));
            return root;
        }));
        var gun = pool.GetOut();
        SetRows(rows);
        gun.autoFire = true;
        Assert.True(host.RunUntil(HasEffect, 8), "It never fired.");

        switch (interruption)
        {
            case Interruption.GamePause:
                Time.Scale = 0f;
                host.Run(1);
                Time.Scale = 1f;
                break;
            case Interruption.EnginePause:
                gun.PauseEngine(Time.Now, EngineParameters.None);
                host.Run(0.5);
                break;
            case Interruption.LevelChange:
                SetRows([Row()]);
                host.Run(0.1);
                SetRows(rows);
                break;
            case Interruption.TargetDestroyed:
                target.Object.Destroy();
                host.Run(1);
                target = WideTarget();
                break;
            case Interruption.NoRows:
                SetRows([]);
                gun.FireForce();
                host.Run(1);
                gun.FireForce();
                SetRows(rows);
                break;
            case Interruption.Deactivated:
                gun.Object.Active = false;
                host.Run(0.5);
                gun.Object.Active = true;
                break;
            case Interruption.ForcedWhileInactive:
                gun.Object.Active = false;
                gun.FireForce();
                host.Run(0.5);
                gun.Object.Active = true;
                break;
            case Interruption.ReturnedToPool:
                pool.PutIn(gun);
                host.Run(0.5);
                Assert.Same(gun, pool.GetOut());
                break;
            case Interruption.ThrowingListener:
                Action<DamageResult> fail = _ => throw new InvalidOperationException("broken listener");
                target.Events.OnTakeDamage.AddListener(fail);
                gun.FireForce();
                host.Run(1);
                target.Events.OnTakeDamage.RemoveListener(fail);
                break;
        }

        // Wait until every burst in progress has ended.
        host.Run(4);
        var resumeTime = Time.Now;
        hits = 0;
        Assert.True(host.RunUntil(() => gun.lastTimeStartFire > resumeTime && HasEffect(), 12), $"It stays silent, {gun.EngineState}.");

        bool HasEffect() => gun switch
        {
            GunCallShield shield => shield.shieldObject.ActiveInHierarchy,
            GunShieldInvulnerable shield => shield.shipDamageable.invulnerableCount == 1,
            _ => hits > 0,
        };

        void SetRows(IReadOnlyList<BulletData> to)
        {
            if (gun is GunUseBulletData user) user.listBulletData = to;
        }

        ObjectDamageable WideTarget() => range.AddTarget(new Vector2(0f, 4f), new Vector2(7f, 2f));
    }

    [Fact]
    public void Guns_allocate_no_memory_between_shots()
    {
        foreach (var (kind, make) in Kinds)
        {
            using var range = new FiringRange();
            range.AddTarget(new Vector2(0f, 4f));
            var root = new SceneObject("gun");
            var gun = make(range, root);
            root.Add(gun);
            if (gun is GunUseBulletData user) user.listBulletData = [Row(), Row()];
            range.Host.Add(root);
            gun.FireForce();
            range.Host.Run(6);
            foreach (var laser in root.GetAllInChildren<LaserVisual>()) laser.autoDraw = true;
            gun.fireRate = 0f;
            range.Host.Run(1);
            var garbage = Host.MeasureAllocatedBytes(() => range.Host.Run(0.5));
            Assert.True(garbage == 0, $"{kind.Name} left {garbage} bytes.");
        }
    }

    private static T With<T>(SceneObject root, T component) where T : Component
    {
        root.Add(component);
        return component;
    }

    private static SceneObject Child(SceneObject root, string name = "part")
    {
        var child = new SceneObject(name);
        root.Add(child);
        return child;
    }

    private static LaserVisual Laser(SceneObject root)
    {
        var laser = Child(root, "laser");
        return With(laser, new LaserVisual
        {
            lineRenderer = With(Child(laser, "line"), new LineRenderer()), targetLayerMask = LayerLibrary.EnemyMask
        });
    }
}
