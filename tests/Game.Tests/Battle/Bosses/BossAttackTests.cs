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
        ship.Add(new SceneObject("shield", LayerLibrary.Shield) { new CircleCollider { Radius = 0.5f } });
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
