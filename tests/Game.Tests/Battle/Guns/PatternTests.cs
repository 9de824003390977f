using static Game.Tests.Battle.FiringRange;

namespace Game.Tests.Battle.Guns;

public class PatternTests
{
    public sealed record Pattern(string Name, string Expected, float EndsAfter)
    {
        public required Func<FiringRange, GunUseBulletData> Gun { get; init; }
        public IReadOnlyList<BulletData> Rows { get; init; } = [Row()];
        public int Fires { get; init; } = 1;

        public override string ToString() => Name;
    }

    /// <summary>Guns and their expected volleys, written as "seconds:angle,angle".</summary>
    private static readonly Pattern[] All =
    [
        new("rows", "0:0,30,-30", 0f)
        {
            Gun = r => new GunBulletNormal { objectAttribute = r.Stats, bulletTemplate = r.BulletTemplate }, Rows = [Row(), Row(30f), Row(-30f)],
        },
        new("burst", "0:5 0.2:5 0.4:5 0.6:5 0.8:5", 1f)
        {
            Gun = r => new GunMultiFireBullet { objectAttribute = r.Stats, bulletTemplate = r.BulletTemplate }, Rows = [Row(5f)],
        },
        new("sweep there and back", "0:-30 0.1:0 0.2:30 | 0:30 0.1:0 0.2:-30 | 0:-30 0.1:0 0.2:30", 0.3f)
        {
            Gun = r => new GunMultiFireBullet
            {
                objectAttribute = r.Stats, bulletTemplate = r.BulletTemplate, childFireRate = 10f, numberBulletPerFire = 3,
                rotateConfig = { rotateMode = GunRotateMode.InverseSequence, fromAngle = -30f, toAngle = 30f },
            },
            Fires = 3,
        },
        new("nothing to send", "", 0f)
        {
            Gun = r => new GunMultiFireBullet { objectAttribute = r.Stats, bulletTemplate = r.BulletTemplate, numberBulletPerFire = 0 },
        },
        new("fans, row after row", "0:-15,-5,5,15 0.2:75,85,95,105", 0.4f)
        {
            Gun = r => new GunMultiBarrelBullet { objectAttribute = r.Stats, bulletTemplate = r.BulletTemplate, numberBarrel = 4 },
            Rows = [Row(), Row(90f)],
        },
        new("ring", "0:0,120,-120", 0f)
        {
            Gun = r => new GunRadiateBullet { objectAttribute = r.Stats, bulletTemplate = r.BulletTemplate, numberBulletPerFire = 3 },
        },
        new(
            "five streams",
            "0:-45,-22.5,0,22.5,45 0.1:-45,-22.5,0,22.5,45 0.2:-45,-22.5,0,22.5,45 0.3:-45,-22.5,0,22.5,45 0.4:-45,-22.5,0,22.5,45",
            0.5f)
        {
            Gun = r => new GunOneForAll { objectAttribute = r.Stats, bulletTemplate = r.BulletTemplate },
        },
        new("barrel after barrel", "0:0 0.1:0 0.4:10 0.5:10 0.8:20 0.9:20", 1.2f)
        {
            Gun = r => new GunOneForAll
            {
                objectAttribute = r.Stats, bulletTemplate = r.BulletTemplate, bulletConfig = { numberBullet = 2 },
                barrelConfig = { numberBarrel = 3, parallel = false, restTimeBetweenBarrel = 0.2f, fromAngle = 0f, toAngle = 20f },
            },
        },
        new("parallel waves of two rows", "0:0,0,90,90", 0.5f)
        {
            Gun = r => new GunOneForAll
            {
                objectAttribute = r.Stats, bulletTemplate = r.BulletTemplate, bulletConfig = { numberBullet = 1, restTimeBetweenBullet = 0.5f },
                bulletDataConfig = { parallel = true }, waveConfig = { numberWave = 2, parallel = true },
                barrelConfig = { numberBarrel = 1, fromAngle = 0f },
            },
            Rows = [Row(), Row(90f)],
        },
        new("one sweep for all barrels of a wave", "0:0,10 0.1:20,30 0.2:20,30 0.3:0,10", 0.4f)
        {
            Gun = r => new GunOneForAll
            {
                objectAttribute = r.Stats, bulletTemplate = r.BulletTemplate, bulletConfig = { numberBullet = 2 }, waveConfig = { numberWave = 2 },
                barrelConfig =
                {
                    numberBarrel = 2, fromAngle = 0f, toAngle = 10f,
                    rotateConfig = { rotateMode = GunRotateMode.InverseSequence, toAngle = 20f },
                },
            },
        },
    ];

    public static TheoryData<Pattern> Patterns => new(All);

    [Theory, MemberData(nameof(Patterns))]
    public void Each_gun_fires_its_bullets_at_the_times_and_angles_given_by_its_data(Pattern pattern)
    {
        using var range = new FiringRange();
        var gun = range.Add(pattern.Gun(range));
        gun.listBulletData = pattern.Rows;
        var fires = new List<string>();
        for (var i = 0; i < pattern.Fires; i++)
        {
            range.Shots.Clear();
            Assert.True(gun.Fire());
            var start = gun.lastTimeStartFire;
            Assert.True(range.Host.RunUntil(() => !gun.IsRunning, 5));
            Assert.Equal(pattern.EndsAfter, gun.lastTimeEndFire - start, 0.001f);
            var volleys = range.Shots.GroupBy(shot => MathF.Round(shot.Time - start, 2));
            fires.Add(string.Join(' ', volleys.Select(volley => $"{volley.Key}:{string.Join(',', volley.Select(shot => shot.Angle))}")));
            Assert.False(gun.Fire());
            range.Host.Run(0.2);
        }
        Assert.Equal(pattern.Expected, string.Join(" | ", fires));
    }

    [Fact]
    public void A_gatling_gun_fires_at_random_angles_to_both_sides_of_its_direction()
    {
        using var range = new FiringRange();
        var gun = range.Add(new GunGatlingBullet
        {
            objectAttribute = range.Stats, bulletTemplate = range.BulletTemplate, listBulletData = [Row(90f)], numberBulletPerBulletData = 200
        });
        gun.Fire();
        Assert.InRange(range.Shots.Min(shot => shot.Angle), -10f, -8f);
        Assert.InRange(range.Shots.Max(shot => shot.Angle), 8f, 10f);
        Assert.InRange(range.Shots.Max(shot => shot.Position.Y), 0.08f, 0.1f);
    }

    [Fact]
    public void A_bullet_starts_at_its_gun_and_has_the_damage_bonuses_of_its_shooter()
    {
        using var range = new FiringRange();
        range.Stats.ListAttribute.AddAttribute(new Attribute(AttributeId.PowerLevel, 5f));
        range.Stats.ListAttribute.AddAttribute(new Attribute(AttributeId.PhysicDamageMultiplier, 2f));
        var gun = range.Add(new GunBulletNormal
        {
            objectAttribute = range.Stats, bulletTemplate = range.BulletTemplate, listBulletData = [Row(damage: 10f, speed: 6f, x: 0.5f)]
        });
        gun.Transform.SetPositionAndRotation(new Vector2(1f, 1f), 90f);
        gun.Transform.LocalScale = new Vector2(2f);
        gun.Fire();
        var shot = Assert.Single(range.Shots);
        Assert.Equal((28f, 6f, 90f), (shot.Damage, shot.Speed, shot.Angle));
        Assert.Equal(0f, Vector2.Distance(new Vector2(1f, 2f), shot.Position), 0.0001f);
    }

    [Fact]
    public void A_gun_keeps_its_fire_rate_after_six_hours_of_play()
    {
        using var range = new FiringRange(framesPerSecond: 3f);
        range.Host.Run(6 * 3600);
        range.Host.FramesPerSecond = 60f;
        range.Add(new GunBulletNormal
        {
            objectAttribute = range.Stats, bulletTemplate = range.BulletTemplate, listBulletData = [Row()], fireRate = 20f, autoFire = true,
        });
        range.Host.Run(5);
        Assert.Equal(100, range.Shots.Count);
    }

    [Fact]
    public void The_fire_rate_limits_automatic_shots_but_not_forced_ones()
    {
        using var range = new FiringRange();
        var gun = range.Add(new GunBulletNormal
        {
            objectAttribute = range.Stats, bulletTemplate = range.BulletTemplate, listBulletData = [Row()], autoFire = true
        });
        range.Host.Run(10);
        Assert.Equal(50, range.Shots.Count);
        gun.fireRate = 0f;
        Assert.False(gun.Fire());
        gun.FireForce();
        Assert.Equal(51, range.Shots.Count);
    }

    [Fact]
    public void New_bullet_data_does_not_affect_a_burst_in_progress()
    {
        using var range = new FiringRange();
        var gun = range.Add(new GunOneForAll
        {
            objectAttribute = range.Stats, bulletTemplate = range.BulletTemplate, listBulletData = [Row(1f), Row(2f), Row(3f)],
            bulletConfig = { numberBullet = 1 }, barrelConfig = { numberBarrel = 1, fromAngle = 0f },
        });
        gun.Fire();
        gun.listBulletData = [];
        range.Host.Run(1);
        Assert.Equal([1f, 2f, 3f], range.Shots.Select(shot => shot.Angle));
        Assert.Empty(range.Host.Errors);
    }

    [Fact]
    public void EndFire_cancels_the_remaining_bullets_of_a_burst()
    {
        using var range = new FiringRange();
        var gun = range.Add(new GunOneForAll { objectAttribute = range.Stats, bulletTemplate = range.BulletTemplate, listBulletData = [Row()] });
        gun.Fire();
        range.Host.Run(0.15);
        gun.EndFire();
        range.Host.Run(1);
        Assert.Equal(10, range.Shots.Count);
    }

    [Theory]
    [InlineData(false, 1)]
    [InlineData(true, 3)]
    public void A_homing_burst_can_attack_one_target_or_several(bool findMultiTarget, int different)
    {
        using var range = new FiringRange();
        for (var i = -1; i <= 1; i++) range.AddTarget(new Vector2(2f * i, 4f));
        var gun = range.Add(new GunHomingOneForAll
        {
            objectAttribute = range.Stats, bulletTemplate = range.BulletTemplate, listBulletData = [Row()],
            targetLayer = LayerLibrary.EnemyMask, findMultiTarget = findMultiTarget,
        });
        gun.Fire();
        range.Host.Run(1);
        Assert.Equal(25, range.Shots.Count(shot => shot.Target is not null));
        Assert.Equal(different, range.Shots.DistinctBy(shot => shot.Target).Count());
    }

    [Fact]
    public void A_gun_does_not_move_a_bullet_that_was_returned_to_the_pool()
    {
        using var range = new FiringRange();
        var goal = range.AddTarget(new Vector2(0f, 5f));
        var sensor = new TargetSensorOnScreen { targetLayer = LayerLibrary.EnemyMask };
        range.Host.Add(new SceneObject("sensor") { sensor });
        var gun = range.Add(new GunMoveBulletToTargetPosition
        {
            objectAttribute = range.Stats, bulletTemplate = range.BulletTemplate, sensorTarget = sensor,
            randomOffsetRadius = 0f, listBulletData = [Row(speed: 2f)],
        });
        gun.Fire();
        range.Host.Run(0.5);
        var pool = PoolManager.Instance.GetOrCreatePool(range.BulletTemplate);
        var bullet = Scenes.Find<Bullet>()!;
        Assert.Equal(1f, bullet.Transform.Position.Y, 0.1f);
        bullet.DestroyBullet();

        Assert.Same(bullet, pool.GetOut(new Vector2(-3f, 0f)));
        range.Host.Run(1);
        Assert.Equal(new Vector2(-3f, 0f), bullet.Transform.Position);
        Assert.Empty(range.Shots);

        gun.Fire();
        range.Host.Run(3);
        Assert.Equal(1f, GetDamageTaken(goal));
    }

    [Fact]
    public void The_flight_settings_of_one_gun_do_not_affect_the_bullets_of_other_guns()
    {
        using var range = new FiringRange();
        var template = NewBullet(body => new CurveBullet { rigidbody2D = body, rotateSpeed = 20f });
        var curveGun = range.Add(new GunOneForAllCurve
        {
            objectAttribute = range.Stats, bulletTemplate = template, rotateSpeed = 90f, listBulletData = [Row()]
        });
        var normalGun = range.Add(new GunBulletNormal { objectAttribute = range.Stats, bulletTemplate = template, listBulletData = [Row()] });
        curveGun.Fire();
        var bullet = Scenes.Find<CurveBullet>()!;
        Assert.Equal(90f, bullet.rotateSpeed);
        PoolManager.Instance.GetOrCreatePool(template).PutInAll();
        normalGun.Fire();
        Assert.Equal((true, 20f), (bullet.Object.Active, bullet.rotateSpeed));
    }

    [Fact]
    public void A_burst_shows_a_single_muzzle_flash()
    {
        using var range = new FiringRange();
        var flash = new ParticleEmitter { Bursts = [new Burst(0f, 1)], PlayOnEnable = false, Life = 10f };
        var gun = new GunOneForAll
        {
            objectAttribute = range.Stats, bulletTemplate = range.BulletTemplate, listBulletData = [Row(30f)], bulletConfig = { numberBullet = 1 }
        };
        range.Host.Add(new SceneObject("gun") { gun, new GunOneForAllFireFxHybrid { listFireVfx = [flash] }, new SceneObject("flash") { flash } });
        var waves = 0;
        gun.Events.OnWaveFire.AddListener(_ => waves++);
        gun.Events.OnBarrelFire.AddListener(_ => throw new InvalidOperationException("broken listener"));
        gun.Fire();
        range.Host.Run(0.1);
        Assert.Equal((5, 5, 1), (waves, range.Shots.Count, flash.LiveCount));
        Assert.Equal(30f, flash.Transform.Rotation, 0.001f);
    }
}
