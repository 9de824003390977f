using Boss;
using Vantoria.Content.Bosses;
using Vantoria.Gallery;

namespace Game.Tests.Battle.Bosses;

/// <summary>Checks what players see of a boss's attacks: animations, markers, thrown parts, and bullets that come close to the ship.</summary>
public sealed class BossAttackTests : IDisposable
{
    private readonly Host host = new Host { FramesPerSecond = 30f }.StartGame();

    public BossAttackTests()
    {
        Scenes.Load("arena", new SceneTemplate(() => [.. BattleWorld.Build(),
            new SceneObject("ship", LayerLibrary.Player) { new PlayerShipSingleton(), new CircleCollider { Radius = 0.01f } }.Placed(3f, -6f)]));
        host.Frame();
    }

    public void Dispose() => host.Dispose();

    [Fact]
    public void Every_boss_strikes_when_the_first_shot_of_its_attack_leaves()
    {
        const float Tolerance = 0.1f;
        var wrong = new List<string>();
        // Not in the centre, because one attack starts with a flight to it.
        foreach (var (boss, attack) in BossRulesTests.SpawnForEachAttack(new Vector2(1.2f, 3.4f)))
        {
            var guns = attack.Object.GetAllInChildren<Gun>(includeInactive: true);
            var (start, strike, shot) = (Time.Now, float.NaN, float.NaN);
            boss.GetInChildren<Skeleton>()!.EventFired += name =>
            {
                if (name == BossClips.FireEvent && float.IsNaN(strike)) strike = Time.Now;
            };
            BossAttacks.Start(boss, attack);
            host.RunUntil(() =>
            {
                if (float.IsNaN(shot) && (Scenes.Find<Bullet>() is not null || guns.Exists(x => x.lastTimeStartFire > start))) shot = Time.Now;
                return !float.IsNaN(strike + shot);
            }, 5);
            // Attacks that run in parallel with others have no animation, so the difference is NaN.
            if (MathF.Abs(shot - strike) > Tolerance) wrong.Add($"{attack.GetType().Name}: {shot - strike:0.00} seconds");
        }
        Assert.Equal([], wrong);
    }

    [Theory]
    [InlineData("boss_1")]
    // When one boss of a pair dies, the attack of the other is interrupted.
    [InlineData("boss_15")]
    public void Lights_that_announce_an_attack_go_out_when_a_boss_dies(string id)
    {
        var boss = Spawn(id);
        BossAttacks.Start(boss, BossAttacks.Of(boss)[0]);
        host.Run(1);
        boss.GetInChildren<BossDead>()!.Dead(null);
        host.Run(0.4);
        Assert.DoesNotContain(boss.GetAllInChildren<SpriteRenderer>(), x => x.Name == "charge" && x.Alpha > 0f);
    }

    [Fact]
    public void All_bullets_of_an_echo_reach_the_screen()
    {
        var attack = Spawn("boss_29").GetInChildren<Boss13_Attack1>()!;
        host.Frame();
        attack.StartCombat(useDelayStart: false);
        // The attack ends when its own bullets have left the screen. The echo follows.
        Assert.True(host.RunUntil(() => !attack.IsRunning, 10));
        var echo = new HashSet<Bullet>();
        host.RunUntil(() =>
        {
            echo.UnionWith(Scenes.FindAll<Bullet>().Where(x => ScreenInWorld.Instance.IsInScreen(x.Transform.Position)));
            return false;
        }, 6);
        Assert.Equal(attack.gun.barrelConfig.numberBarrel, echo.Count);
    }

    [Fact]
    public void The_light_of_a_nest_shines_until_the_last_eggs_hatch()
    {
        GlobalVariable.Battle.difficult = DifficultType.Hard;
        var attack = Spawn("boss_21").GetInChildren<Boss21_Attack1>()!;
        attack.StartCombat(useDelayStart: false);
        host.Run(attack.waitAtPreparePosDuration + (attack.numberWave - 1) * attack.restTimeBetweenWave);
        Assert.Contains(Scenes.FindAll<ParticleEmitter>(), x => x.Name.Contains("nest") && x.LiveCount > 0);
    }

    [Theory]
    [InlineData("boss_10", "hat")]
    [InlineData("boss_17", "horse")]
    [InlineData("boss_30", "star")]
    public void Parts_that_a_boss_has_thrown_stay_hidden_until_its_bullets_are_gone(string id, string part)
    {
        var boss = Spawn(id);
        var parts = boss.GetInChildren<Skeleton>()!.Object.GetAllInChildren<SpriteRenderer>().FindAll(x => x.Name.Contains(part));
        // These bosses throw parts in their last attack.
        var attacks = BossAttacks.Of(boss);
        attacks[^1].StartCombat(useDelayStart: false);
        host.Frame();
        var thrown = Scenes.FindAll<Bullet>();
        // The next attack has an animation of its own.
        attacks[0].StartCombat(useDelayStart: true);
        Assert.True(host.RunUntil(() => !thrown.Exists(x => x.Object.ActiveInHierarchy) || parts.Exists(x => x.Alpha > 0f)));
        Assert.All(parts, x => Assert.Equal(0f, x.Alpha));
        host.Run(0.5);
        Assert.All(parts, x => Assert.Equal(1f, x.Alpha));
    }

    [Fact]
    public void Stars_that_Queen_Umbra_has_lost_stay_dark_when_she_fires()
    {
        var queen = Templates.Require("Enemy/boss_30").CreateObject(new Vector2(0f, 1.6f));
        var body = queen.Require<ObjectDamageable>();
        body.ResetDamage();
        host.Frame();
        body.TakeDamage(new DamageMessage { physicDamage = body.MaxHp * 0.55f });
        queen.GetInChildren<Boss30_Attack1>()!.StartCombat(useDelayStart: false);
        host.Run(3);
        Assert.Equal(5, queen.GetAllInChildren<SpriteRenderer>().Count(x => x.Name.StartsWith("star", StringComparison.Ordinal) && x.Color.B < 0.7f));
    }

    [Fact]
    public void Parts_that_a_boss_has_thrown_do_not_reappear_when_they_break_off()
    {
        var boss = Spawn("boss_17");
        BossAttacks.Of(boss).OfType<BossGunCombat>().First(x => x.listGun[0] is GunOneForAllReverse).StartCombat(useDelayStart: true);
        Assert.True(host.RunUntil(() => Scenes.Find<BulletReverse>() is not null, 4));
        var body = boss.Require<ObjectDamageable>();
        body.TakeDamage(new DamageMessage { physicDamage = body.MaxHp * 0.7f });
        host.Frame();
        var pieces = Scenes.FindAll<SpriteRenderer>().FindAll(x => x.Name == "broken part" && x.Sprite!.Name.Contains("horse"));
        Assert.Equal([0f, 0f], pieces.Select(x => x.Alpha));
    }

    [Fact]
    public void Parts_that_a_boss_throws_again_as_they_reappear_are_hidden()
    {
        var boss = Spawn("boss_30");
        var star = boss.GetAllInChildren<SpriteRenderer>().Find(x => x.Name == "star1 left")!;
        for (var i = 0; i < 2; i++)
        {
            boss.GetInChildren<GunOneForAllReverse>()!.FireForce();
            host.Run(0.5);
            Assert.Equal(0f, star.Alpha);
            Bullet.DestroyAll(LayerLibrary.EnemyBulletMask);
            host.Run(0.1);
        }
    }

    [Fact]
    public void The_arrows_that_mark_gaps_disappear_if_the_boss_dies()
    {
        var boss = Spawn("boss_23");
        BossAttacks.Start(boss, boss.GetInChildren<Boss23_Attack3>()!);
        Assert.True(host.RunUntil(AreGapsMarked, 4));
        boss.Require<BossDead>().Dead(null);
        Assert.False(AreGapsMarked());

        static bool AreGapsMarked() => Scenes.FindAll<ParticleEmitter>().Exists(x => x.Name == "boss lamp" && x.LiveCount > 0);
    }

    [Fact]
    public void Every_mini_boss_plays_its_attack_animation()
    {
        // The alarm clock does not attack. It explodes.
        foreach (var path in Templates.Paths.Where(x => x.StartsWith("Enemy/mini_", StringComparison.Ordinal) && x != "Enemy/mini_11"))
        {
            var boss = Templates.Require(path).CreateObject(new Vector2(0f, 3.4f));
            boss.GetInChildren<EnemyCombat>()!.StartCombat(useDelayStart: false);
            var look = boss.GetInChildren<Skeleton>()!;
            Assert.True(host.RunUntil(() => look.PlayingClip == BossClips.Attack, 6), path);
            boss.DestroyNow();
        }
    }

    [Theory]
    [InlineData(7, false)]
    [InlineData(31, true)]
    public void After_the_first_chapter_a_mini_boss_adds_rings_to_its_later_shots(int level, bool hasRings)
    {
        var boss = BossBody.BuildFor(level, Templates.Require("Enemy/mini_3")).Placed(0f, 3.4f);
        host.Add(boss);
        boss.Require<EnemyCombat>().StartCombat(useDelayStart: false);
        host.Run(2);
        Assert.False(HasRing());
        Assert.Equal(hasRings, host.RunUntil(HasRing, 5));

        // The mini boss's own bullets are boomerangs.
        static bool HasRing() => Scenes.FindAll<Bullet>().Count(x => x is not BulletReverse) >= 6;
    }

    [Fact]
    public void A_mini_boss_is_announced_once_when_it_enters_the_screen()
    {
        var boss = Templates.Require("Enemy/mini_1").CreateObject(new Vector2(0f, 12f));
        host.Run(0.5);
        Assert.Equal(0, CountWarnings());
        boss.At = new Vector2(0f, 5f);
        host.Run(0.5);
        Assert.Equal(1, CountWarnings());
        host.Run(3);
        Assert.Equal(0, CountWarnings());

        static int CountWarnings() => Scenes.FindAll<Canvas>().Count(x => x.Name == "opponent warning");
    }

    [Fact]
    public void The_name_of_the_Rope_Brothers_moves_above_the_last_brother()
    {
        var pair = Spawn("mini_2");
        var brothers = pair.GetAllInChildren<ObjectDamageable>();
        brothers[0].TakeDamage(new DamageMessage { physicDamage = 1e9f });
        host.Run(0.1);
        Assert.Equal(brothers[1].Transform.Position.X, pair.Find("name")!.Transform.Position.X, 0.1f);
    }

    [Theory]
    [InlineData("boss_14", 3, 1)]
    [InlineData("boss_20", 2, 12)]
    [InlineData("boss_25", 0, 1)]
    public void Mines_and_saws_come_close_to_the_ship(string id, int index, int expectedCount)
    {
        const float ShipHeight = -3.8f;
        var boss = Spawn(id);
        BossAttacks.Start(boss, BossAttacks.Of(boss)[index]);
        var close = new HashSet<Bullet>();
        host.RunUntil(() =>
        {
            close.UnionWith(Scenes.FindAll<Bullet>().Where(x => ScreenInWorld.Instance.IsInScreen(x.Transform.Position)
                && x.Transform.Position.Y - ((x as BulletExplosion)?.explosionRadius ?? 0f) < ShipHeight));
            return false;
        }, 9);
        Assert.Equal(expectedCount, close.Count);
    }

    [Fact]
    public void Bullets_that_stop_before_they_dart_at_the_ship_do_not_hover_if_the_ship_was_destroyed_when_they_were_fired()
    {
        var (boss, ship) = (Spawn("boss_13"), PlayerShipSingleton.GetShipObject(0)!);
        ship.Active = false;
        BossAttacks.Start(boss, boss.GetInChildren<Boss13_Attack5>()!);
        Assert.True(host.RunUntil(() => Scenes.Find<AimBulletV2>() is not null, 4));
        ship.Active = true;
        host.Run(10);
        Assert.Null(Scenes.Find<AimBulletV2>());
    }

    [Fact]
    public void A_boss_aims_at_the_ship_even_while_the_ship_recovers_from_a_hit()
    {
        PlayerShipSingleton.GetShipObject(0)!.Require<Collider>().Enabled = false;
        var attack = Spawn("boss_2").GetInChildren<Boss2_Attack3>()!;
        attack.StartCombat(useDelayStart: false);
        Assert.True(host.RunUntil(() => Scenes.Find<Bullet>() is not null, 2));
        Assert.InRange(attack.listGun[0].Transform.Up.X, 0.2f, 0.5f);
    }

    [Theory]
    [InlineData("mini_4")]
    [InlineData("mini_9")]
    public void Bullets_of_a_mini_boss_chase_the_ship_even_while_the_ship_recovers_from_a_hit(string id)
    {
        var ship = PlayerShipSingleton.GetShipObject(0)!;
        ship.At = new Vector2(3f, -4f);
        ship.Require<Collider>().Enabled = false;
        ship.Add(new SceneObject("collector", LayerLibrary.Collector) { new CircleCollider { Radius = 0.5f } });
        // Ship 7 is surrounded by balls.
        ship.Add(new SceneObject("ball", LayerLibrary.Shield) { new CircleCollider { Radius = 0.2f } }.Placed(-1.3f, 0f));
        Spawn(id).Require<EnemyCombat>().StartCombat(useDelayStart: false);
        Assert.True(host.RunUntil(() => Scenes.Find<Bullet>() is not null, 2));
        Assert.Equal(ship.At, Scenes.Find<Bullet>()!.target?.Transform.Position);
    }

    private static SceneObject Spawn(string id)
    {
        var boss = Templates.Require($"Enemy/{id}").CreateObject(new Vector2(0f, 3.4f));
        foreach (var body in boss.GetAllInChildren<ObjectDamageable>()) body.ResetDamage();
        return boss;
    }
}
