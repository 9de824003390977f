using Boss;
using static Game.Tests.Battle.FiringRange;

namespace Game.Tests.Battle.Bosses;

public sealed class BossCombatTests : IDisposable
{
    private readonly FiringRange range = new();
    private readonly List<string> events = [];

    private Host Host => range.Host;

    public void Dispose() => range.Dispose();

    /// <summary>Attack that lasts the given number of seconds and records when it starts.</summary>
    private sealed class Attack(string name, float seconds, List<string> log) : BossCombat
    {
        protected override System.Collections.IEnumerator AttackTimeline()
        {
            log.Add(string.Create(System.Globalization.CultureInfo.InvariantCulture, $"{name}{Time.Now:0}"));
            yield return new WaitSeconds(seconds);
        }
    }

    private SceneObject Body(string name, DispatchMode mode = DispatchMode.Sequence)
    {
        var attacks = new[] { "a", "b", "c" }.Select(x => new Attack(name + x, 2f, events)).ToArray();
        var dispatcher = new EnemyCombatDispatcher { dispatchMode = mode, listCombat = [.. attacks.Select(x => new CombatInfo { combat = x })] };
        return Host.Add(new SceneObject(name) { dispatcher }.With([.. attacks]));
    }

    private GunBulletNormal Gun(float fireRate = 5f) =>
        range.Add(new GunBulletNormal
        {
            objectAttribute = range.Stats, bulletTemplate = range.BulletTemplate, listBulletData = [Row()],
            fireRate = fireRate,
        });

    private T Start<T>(T combat) where T : EnemyCombat
    {
        Host.Add(new SceneObject("attack") { combat });
        Assert.True(combat.StartCombat(useDelayStart: false));
        return combat;
    }

    private float SecondsOf(ObjectEngine combat)
    {
        var start = Time.Now;
        Assert.True(Host.RunUntil(() => !combat.IsRunning));
        return MathF.Round(Time.Now - start, 1);
    }

    [Fact]
    public void Boss_attacks_run_one_after_another_with_a_pause_after_each()
    {
        var body = Body("");
        var parallel = new Attack("p", 1f, events);
        body.Add(parallel);
        var dispatcher = body.Require<EnemyCombatDispatcher>();
        dispatcher.listCombatParallel.Add(new CombatParallelInfo { combat = parallel, delayStartFirst = 1f, restTime = 6f });
        dispatcher.StartCombat(useDelayStart: false);
        Host.Run(17);
        Assert.Equal("a0 p1 b5 p8 c10 a15 p15", events.TakeAll());
    }

    [Fact]
    public void A_random_attack_cycle_contains_each_attack_once()
    {
        var dispatcher = Body("", DispatchMode.RandomNoCoincide).Require<EnemyCombatDispatcher>();
        var orders = Enumerable.Range(0, 200).Select(_ => dispatcher.GenerateListExecutionOrder()).ToList();
        Assert.All(orders, order => Assert.Equal([0, 1, 2], order.Order()));
        Assert.Equal(6, orders.Select(order => string.Join("", order)).Distinct().Count());
    }

    [Fact]
    public void Linked_bosses_continue_to_attack_in_sync_after_one_of_them_has_died()
    {
        SceneObject[] bodies = [Body("x"), Body("y"), Body("z")];
        var dispatchers = bodies.Select(x => x.Require<EnemyCombatDispatcher>()).ToList();
        Host.Add(new SceneObject("link") { new EnemyCombatDispatcherLinker { listCombatDispatcher = dispatchers } });
        foreach (var dispatcher in dispatchers) dispatcher.StartCombat(useDelayStart: false);
        Host.Run(6);
        Assert.Equal("xa0 ya0 za0 xb5 yb5 zb5", events.TakeAll());

        bodies[0].Destroy();
        Host.Run(5);
        Assert.Equal("ya6 za6", events.TakeAll());
    }

    [Fact]
    public void A_linked_boss_reports_an_attack_that_is_still_running_once_more_but_never_a_missing_one()
    {
        var dispatcher = Body("").Require<EnemyCombatDispatcher>();
        dispatcher.onStartCombat = data => events.Add($"{data.combatIndex}");
        dispatcher.listCombat.Add(new CombatInfo());
        foreach (var index in new[] { 1, 1, 3 }) dispatcher.StartCombatAt(index, useDelay: false);
        Assert.Equal("b0 1 1", events.TakeAll());
        Assert.Equal(["Cannot start when started!"], Host.Errors);
    }

    [Theory]
    [InlineData(true, 4.5f)]
    [InlineData(false, 9.5f)]
    public void Boss_guns_can_fire_in_parallel_or_one_after_another(bool parallel, float seconds)
    {
        Gun[] guns = [Volley(), Volley(), Volley()];
        var attack = Start(new BossCombat_JustFireAdvanced { listGun = [.. guns], gunParallel = parallel });
        Assert.Equal(seconds, SecondsOf(attack), 0.15f);

        GunMultiFireBullet Volley() => range.Add(new GunMultiFireBullet
        {
            objectAttribute = range.Stats, bulletTemplate = range.BulletTemplate, listBulletData = [Row()], numberBulletPerFire = 4,
            childFireRate = 2f,
        });
    }

    [Theory]
    [InlineData(2f, -3f, false, 2f, -3f)]
    [InlineData(2f, 5f, false, 2f, -4.4f)]
    [InlineData(2f, 5f, true, 2f, 5f)]
    public void Bosses_aim_at_a_ship_above_them_only_if_they_are_configured_to(float x, float y, bool canAimBack, float aimX, float aimY)
    {
        var target = Host.Add(new SceneObject("ship").Placed(x, y));
        Assert.Equal(new Vector2(aimX, aimY), BossAimTargetUtility.GetDirectionToTarget(Vector2.Zero, target, canAimBack));
        Assert.Equal(-Vector2.UnitY, BossAimTargetUtility.GetDirectionToTarget(Vector2.Zero, null, canAimBack));
    }

    private sealed class FixedSensor(SceneObject target) : TargetSensor
    {
        public override SceneObject FindTarget() => target;
    }

    [Theory]
    [InlineData(20f)]
    [InlineData(60f)]
    public void Aimed_boss_attacks_point_at_the_ship_at_any_frame_rate(float framesPerSecond)
    {
        Host.FramesPerSecond = framesPerSecond;
        var sensor = new FixedSensor(Host.Add(new SceneObject("ship").Placed(3f, -3f)));
        Host.Add(new SceneObject("eyes") { sensor });
        Start(new BossCombat_AimThenFire { listGun = [Gun()], sensor = sensor });
        Host.Run(0.5);
        Assert.Equal(-135f, Assert.Single(range.Shots).Angle);
    }

    [Fact]
    public void The_crane_boss_fires_the_bullets_of_a_fan_one_by_one()
    {
        GunRadiateBullet Ring() => range.Add(new GunRadiateBullet { objectAttribute = range.Stats, bulletTemplate = range.BulletTemplate });
        var center = range.Add(new GunMultiBarrelBullet
        {
            objectAttribute = range.Stats, bulletTemplate = range.BulletTemplate,
            listBulletData = [Row()], numberBarrel = 1,
        });
        var attack = Start(new Boss4_Attack4 { gunRadiate1 = Ring(), gunRadiate2 = Ring(), gunCenter = center, numberFire = 4 });
        Assert.Equal(0.8f, SecondsOf(attack));
        Assert.Equal([157.5f, 172.5f, -172.5f, -157.5f], range.Shots.Select(x => x.Angle));
    }

    [Fact]
    public void A_boss_attack_that_fires_twice_plays_the_shot_sound_twice()
    {
        var boss = Templates.Require("Enemy/boss_29").CreateObject(new Vector2(0f, 3.4f));
        boss.GetInChildren<Boss29_Attack7>()!.StartCombat(useDelayStart: false);
        Assert.True(Host.RunUntil(IsShotHeard));
        Assert.True(Host.RunUntil(() => !IsShotHeard()));
        Assert.True(Host.RunUntil(IsShotHeard, 8));

        static bool IsShotHeard() => Sounds.Playing.Any(x => x.Clip.Path.Contains("Enemy Shot"));
    }

    [Fact]
    public void A_boss_laser_and_its_sound_end_with_the_attack()
    {
        SceneObject Light() => Host.Add(new SceneObject("light") { Active = false });
        SceneObject[] lights = [Light(), Light(), Light(), Light()];
        var attack = Start(new Boss20_Attack2
        {
            muzzleLeft = lights[0], laserLeft = lights[1], muzzleRight = lights[2], laserRight = lights[3],
            laserLoopSfx = new SoundData("Battle", "Boss Laser Loop"),
        });
        Host.Run(2);
        Assert.All(lights, light => Assert.True(light.Active));
        Assert.Contains(Sounds.Playing, x => x.Loop);
        attack.EndCombat(true);
        Assert.All(lights, light => Assert.False(light.Active));
        Host.Frame();
        Assert.DoesNotContain(Sounds.Playing, x => x.Loop);
    }

    [Fact]
    public void A_mini_boss_loses_its_shield_when_it_stops_fighting()
    {
        var target = range.AddTarget(new(0f, 3f));
        var gun = range.Add(new GunHomingBullet { objectAttribute = range.Stats, bulletTemplate = range.BulletTemplate });
        var effect = new ParticleEmitter();
        Host.Add(new SceneObject("shield") { effect });
        var attack = Start(new MiniBoss9_Combat { homingGun = gun, objectDamageable = target, shieldEffect = effect });
        Host.Run(5.5);
        Assert.Equal((1, true), (target.invulnerableCount, effect.Object.Active));
        attack.EndCombat(true);
        Assert.Equal((0, false), (target.invulnerableCount, effect.Object.Active));
    }

    [Theory]
    [InlineData("boss_19", typeof(Boss19_Attack6))]
    [InlineData("boss_20", typeof(Boss20_Attack3))]
    [InlineData("boss_20", typeof(Boss20_Attack5))]
    public void Each_boomerang_or_saw_flies_farther_than_the_previous_one_from_the_same_barrel(string name, Type type)
    {
        var boss = Templates.Require($"Enemy/{name}").CreateObject(new Vector2(0f, 3.4f));
        var attack = boss.GetAllInChildren<EnemyCombat>().Single(x => x.GetType() == type);
        var turnBackValues = new Dictionary<(object, int), List<float>>();
        foreach (var gun in attack.Object.GetAllInChildren<GunSystem.OneForAll.GunOneForAll>())
            gun.Events.OnCreateOneBullet.AddListener(shot =>
            {
                var (data, turnBackValue) = (shot.creationData, shot.creationData.bullet switch
                {
                    BulletReverse stick => stick.reverseDelay,
                    BulletBackThenForward saw => saw.backDistance,
                    _ => 0f,
                });
                if (!turnBackValues.TryGetValue((gun, data.barrelIndex), out var values)) turnBackValues[(gun, data.barrelIndex)] = values = [];
                values.Add(turnBackValue);
            });
        attack.StartCombat(useDelayStart: false);
        Assert.True(Host.RunUntil(() => !attack.IsRunning, 8));
        Assert.NotEmpty(turnBackValues);
        Assert.All(turnBackValues.Values, values =>
            Assert.True(values.Count > 2 && values.Zip(values.Skip(1)).All(x => x.Second > x.First), string.Join(" ", values)));
    }

    [Theory]
    [InlineData(30f)]
    [InlineData(144f)]
    public void The_cloud_mini_boss_fires_only_while_it_stands_still(float framesPerSecond)
    {
        Host.FramesPerSecond = framesPerSecond;
        var cloud = Templates.Require("Enemy/mini_8").CreateObject(new Vector2(0f, 3f));
        cloud.Require<EnemyCombat>().StartCombat(useDelayStart: false);
        Assert.False(Host.RunUntil(() =>
        {
            cloud.Transform.Position += new Vector2(Time.Delta, 0f);
            return Scenes.Find<Bullet>() is not null;
        }, 2), "The cloud must not fire while it moves.");
        Assert.True(Host.RunUntil(() => Scenes.Find<Bullet>() is not null, 0.2), "The cloud must fire when it has stopped.");
    }

    [Fact]
    public void Bullets_in_a_circle_spread_out_evenly_if_one_is_destroyed_before_the_launch()
    {
        var attack = Start(new Boss21_Attack1
        {
            objectAttribute = range.Stats, bulletTemplate = range.BulletTemplate, numberWave = 1,
            numberBullet = 5,
        });
        Host.Run(0.5);
        Scenes.FindAll<Bullet>()[2].DestroyBulletSilent();
        SecondsOf(attack);
        Assert.Equal([0f, 120f, -120f, 0f], range.Shots.Select(x => x.Angle));
        Assert.All(range.Shots, x => Assert.True(Vector2.Distance(x.Position, Boss21_Attack1.PreparePos) < 0.01f));
    }
}
