using Vantoria.Content.Bosses;

namespace Game.Tests.Battle.Bosses;

/// <summary>Tests for the Mirror Sisters, a boss with two bodies.</summary>
public sealed class PairTests : IDisposable
{
    private readonly Host host = new Host { FramesPerSecond = 30f }.StartGame();
    private readonly List<string> events = [];
    private readonly SceneObject pair;
    private readonly List<ObjectDamageable> sisters;

    public PairTests()
    {
        Scenes.Load("battle", new SceneTemplate(() =>
            [.. BattleWorld.Build(), new SceneObject("ship", LayerLibrary.Player) { new PlayerShipSingleton() }.Placed(3f, -4.5f)]));
        host.Frame();
        host.Listen(GlobalStream.Battle.onEnemyDead, info => events.Add($"{info.enemy.Name} beaten"));
        host.Listen(GlobalStream.Battle.onWaveEnd, _ => events.Add("wave over"));
        var wave = BossWaves.Of("boss_15").CreateObject().Require<WaveSpawner>();
        wave.StartSpawn(useDelayStartSpawn: false);
        host.Run(3);
        pair = wave.GetBossInWave()!;
        sisters = pair.GetAllInChildren<ObjectDamageable>();
    }

    public void Dispose() => host.Dispose();

    private static void Kill(ObjectDamageable sister) => sister.TakeDamage(new DamageMessage { physicDamage = 1e9f });

    private static int BulletsOf(ObjectDamageable sister) => Scenes.FindAll<Bullet>().Count(x => x.damageMessage?.owner == sister.Object);

    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    public void A_wave_with_the_Mirror_Sisters_continues_until_both_are_dead(int first)
    {
        var (one, other) = (sisters[first], sisters[1 - first]);
        Assert.Equal(BossHitPointsOf(60), one.MaxHp + other.MaxHp, 2f);
        Assert.True(host.RunUntil(() => BulletsOf(one) > 0 && BulletsOf(other) > 0, 10), "Both sisters must fire.");

        Kill(one);
        host.Frame();
        Assert.Equal((false, true, 0), (one.IsAlive(), BulletsOf(other) > 0, BulletsOf(one)));
        host.Run(2);
        Assert.Equal((0f, 1f), (MathF.Round(other.Transform.LocalPosition.X, 2), other.CurrentHpNormalized));
        foreach (var bullet in Scenes.FindAll<Bullet>()) bullet.DestroyBulletSilent();
        Assert.True(host.RunUntil(() => BulletsOf(other) > 0, 10), "The last sister must keep firing.");
        Assert.Equal(["boss_15 beaten"], events);

        Kill(other);
        Assert.True(other.Object.Require<BossDead>().IsDying);
        host.Run(5);
        Assert.Equal((false, "boss_15 beaten, boss_15 beaten, wave over"), (pair.IsAlive(), string.Join(", ", events)));
        Assert.Equal([], host.Errors);
    }

    [Theory]
    [InlineData(0f, BossClips.Idle)]
    // Nearly beaten, so the other's death does not start a new phase.
    [InlineData(0.8f, BossClips.Attack)]
    public void The_last_Mirror_Sister_does_not_strike_without_a_shot_if_the_other_dies_before_an_attack(float lostHp, string clip)
    {
        var (last, strikes) = (sisters[0], 0);
        last.TakeDamage(new DamageMessage { physicDamage = lostHp * last.MaxHp });
        var look = last.Object.GetInChildren<Skeleton>()!;
        look.EventFired += name => strikes += name == BossClips.FireEvent ? 1 : 0;
        Assert.True(host.RunUntil(() => last.Object.GetInChildren<BossCombat>()!.IsRunning && look.PlayingClip == clip, 5));
        Kill(sisters[1]);
        Assert.True(host.RunUntil(() => BulletsOf(last) > 0, 10));
        host.Run(0.1);
        Assert.Equal(1, strikes);
    }

    [Theory]
    [InlineData(3f, false)]
    [InlineData(30f, false)]
    [InlineData(3f, true)]
    public void The_wave_ends_only_once_even_if_both_Mirror_Sisters_die_in_the_same_frame(float height, bool silently)
    {
        pair.At = new Vector2(0f, height);
        if (silently) pair.GetAllInChildren<EnemyDead>().ForEach(x => x.DeadSilent(null));
        else sisters.ForEach(Kill);
        host.Run(5);
        Assert.Equal((false, "boss_15 beaten, boss_15 beaten, wave over"), (pair.IsAlive(), string.Join(", ", events)));
        Assert.Equal([], host.Errors);
    }

    private static float BossHitPointsOf(int level) => new BossPlan("", Boss15.Look, level).HpAt(level, GlobalVariable.Battle.difficult);
}
