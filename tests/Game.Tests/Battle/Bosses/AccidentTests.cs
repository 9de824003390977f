using Boss;
using Nimbrel.LocalizationSystem;
using Vantoria.Gallery;

namespace Game.Tests.Battle.Bosses;

/// <summary>Interrupts boss attacks in various ways. The boss must continue with its next attack, or die and disappear.</summary>
public class AccidentTests
{
    /// <summary>Maximum seconds until a boss's next attack. The longest attack takes 28, and the rest is a margin.</summary>
    private const float MaxAttackSeconds = 45f;

    private sealed record Fight(Host Host, SceneObject Boss, EnemyCombat Attack, List<SceneObject> Ships);

    private static readonly Dictionary<string, Action<Fight>> Accidents = new()
    {
        ["nothing"] = _ => { },
        ["its bullets are destroyed"] = x => Scenes.FindAll<Bullet>().ForEach(bullet => bullet.DestroyBullet()),
        ["the ship is destroyed"] = x => x.Ships.ForEach(ship => ship.DestroyNow()),
        ["the time scale is 0"] = x =>
        {
            Time.Scale = 0f;
            x.Host.Run(1);
            Time.Scale = 1f;
        },
        ["the fight is paused"] = x =>
        {
            x.Attack.PauseCombat();
            x.Host.Run(1);
            if (x.Attack.EngineState == EngineState.Pausing) x.Attack.ResumeCombat();
        },
        ["the boss is deactivated and activated"] = x =>
        {
            x.Boss.Active = false;
            x.Host.Run(1);
            x.Boss.Active = true;
        },
        ["the attack is interrupted"] = x => x.Attack.EndCombat(false),
        ["a gun is destroyed"] = x => x.Attack.Object.GetInChildren<Gun>()?.Object.Destroy(),
        ["the attack has no guns"] = x => (x.Attack as BossGunCombat)?.listGun.Clear(),
        ["the object of the attack is destroyed"] = x => x.Attack.Object.Destroy(),
    };

    public static TheoryData<string> AllAccidents => [.. Accidents.Keys];

    private static IEnumerable<string> Bosses => Templates.Paths.Where(x => x.StartsWith("Enemy/boss_", StringComparison.Ordinal));

    [Theory, MemberData(nameof(AllAccidents))]
    public void A_boss_starts_its_next_attack_after_any_interruption(string accident)
    {
        using var host = Begin();
        var stuck = new List<string>();
        foreach (var path in Bosses)
            for (var i = 0; i < CountAttacks(path); i++)
            {
                var fight = SpawnBoss(host, path, i);
                var next = 0;
                GetDummyAttackStart(fight.Boss).Add(() => next++);
                host.Run(0.3);
                Accidents[accident](fight);
                if (!host.RunUntil(() => next > 0, MaxAttackSeconds)) stuck.Add(fight.Attack.GetType().Name);
                End(fight);
            }
        Assert.Equal([], stuck);
        // Boss attacks cannot be paused. Trying to do so logs an error, and the attack continues.
        if (accident != "the fight is paused") Assert.Equal([], host.Errors);
    }

    [Fact]
    public void A_boss_skips_an_attack_whose_object_is_inactive()
    {
        using var host = Begin();
        var wrong = new List<string>();
        foreach (var path in Bosses)
            for (var i = 0; i < CountAttacks(path); i++)
            {
                var fight = SpawnBoss(host, path, i);
                fight.Attack.Object.Active = false;
                // The second body of a boss pair would still run its own attack when the first one already starts the next.
                foreach (var follower in fight.Boss.GetAllInChildren<EnemyCombatDispatcher>().Skip(1)) follower.listCombat.ForEach(x => x.combat = null);
                var (next, starts) = (0, 0);
                fight.Attack.onCombatStart.Add(() => starts++);
                GetDummyAttackStart(fight.Boss).Add(() => next++);
                // By the dummy attack's third start, an inactive attack that was still in the rotation would have started, too.
                if (!host.RunUntil(() => next >= 3, MaxAttackSeconds) || starts > 0) wrong.Add($"{fight.Attack.GetType().Name}: {next}, {starts}");
                End(fight);
            }
        Assert.Equal([], wrong);
        Assert.Equal([], host.Errors);
    }

    [Fact]
    public void A_boss_killed_during_any_attack_stops_firing_and_disappears()
    {
        using var host = Begin();
        var ends = new List<string>();
        host.Listen(GlobalStream.Battle.onEnemyDead, info => ends.Add(info.enemy.Name));
        foreach (var path in Bosses)
            for (var i = 0; i < CountAttacks(path); i++)
            {
                var fight = SpawnBoss(host, path, i);
                host.Run(1);
                var bodies = fight.Boss.GetAllInChildren<ObjectDamageable>();
                foreach (var body in bodies) body.TakeDamage(new DamageMessage { physicDamage = 1e9f });
                Assert.Equal(bodies.Select(_ => fight.Boss.Name), ends);
                ends.Clear();
                Assert.True(host.RunUntil(() => !fight.Boss.IsAlive(), 3), $"{fight.Attack.GetType().Name}: the boss still exists after 3 seconds.");
                host.Run(2);
                var fired = Scenes.FindAll<Gun>().Where(x => x.IsRunning).Select(x => x.Name);
                Assert.Equal([], fired);
                End(fight);
            }
        Assert.Equal([], host.Errors);
    }

    [Fact]
    public void All_mini_bosses_except_the_alarm_clock_stop_firing_when_they_are_killed()
    {
        // The top hat (mini_5) needs this many seconds to fire its black holes.
        const float FightSeconds = 8.2f;
        using var host = Begin();
        host.Add(new SceneObject("ship", LayerLibrary.Player) { new PlayerShipSingleton(), new CircleCollider { Radius = 0.01f } }.Placed(3f, -4f));
        var left = new List<string>();
        foreach (var path in Templates.Paths.Where(x => x.StartsWith("Enemy/mini_", StringComparison.Ordinal)))
        {
            var boss = Templates.Require(path).CreateObject(new Vector2(0f, 4f));
            boss.Require<EnemyInfo>().SetStatData(boss.Require<EnemyInfo>().StatData!);
            boss.Require<EnemyCombat>().StartCombat(useDelayStart: true);
            host.Run(path == "Enemy/mini_11" ? 1f : FightSeconds);
            foreach (var body in boss.GetAllInChildren<ObjectDamageable>())
            {
                // Remove the shield that one of the mini bosses has at this moment.
                body.invulnerableCount = 0;
                body.TakeDamage(new DamageMessage { physicDamage = 1e9f });
            }
            host.Run(0.5);
            if (Scenes.Find<Bullet>() is not null) left.Add(path);
            foreach (var bullet in Scenes.FindAll<Bullet>()) bullet.DestroyBulletSilent();
            host.Run(3);
            Assert.True(Scenes.Find<Bullet>() is null, $"{path} fires after its death.");
        }
        Assert.Equal(["Enemy/mini_11"], left);
        Assert.Equal([], host.Errors);
    }

    private static Host Begin()
    {
        var host = new Host { FramesPerSecond = 30f }.StartGame();
        // The names of mini bosses are displayed, which requires a language.
        LocalizationManager.SetLanguage("en");
        Scenes.Load("arena", new SceneTemplate(() => BattleWorld.Build()));
        host.Frame();
        return host;
    }

    private static int CountAttacks(string path) => BossAttacks.Of(Templates.Require(path).Build()).Count;

    /// <summary>Spawns a boss that alternates between the attack at the given index and a dummy attack.</summary>
    private static Fight SpawnBoss(Host host, string path, int index)
    {
        var ship = host.Add(new SceneObject("ship", LayerLibrary.Player) { new PlayerShipSingleton(),
            new CircleCollider { Radius = 0.1f } }.Placed(1f, -4f));
        var boss = Templates.Require(path).CreateObject(new Vector2(0f, 4f));
        boss.GetAllInChildren<EnemyDead>().ForEach(x => x.ResetDead());
        var attack = BossAttacks.Of(boss)[index];
        var combat = boss.GetInChildren<EnemyCombat>()!;
        if (combat is EnemyCombatDispatcher dispatcher)
        {
            dispatcher.listCombat.RemoveAll(x => x.combat != attack);
            dispatcher.listCombatParallel.Clear();
            // The dummy attack shows whether the boss continues after the tested attack.
            dispatcher.listCombat.Add(new CombatInfo { combat = AddDummyAttack(boss), restTime = 1f });
        }
        else
        {
            var rotation = (Boss4_Combat)combat;
            rotation.listAttack = [attack, AddDummyAttack(boss)];
        }
        boss.Require<EnemyMovement>().StartMove(useDelayStart: false);
        combat.StartCombat(useDelayStart: false);
        host.RunUntil(() => attack.IsRunning, 10);
        return new Fight(host, boss, attack, [ship]);
    }

    private static BossCombat_JustFire AddDummyAttack(SceneObject boss)
    {
        var pause = new BossCombat_JustFire();
        boss.Add(new SceneObject("next attack") { pause });
        return pause;
    }

    private static Listeners GetDummyAttackStart(SceneObject boss) => boss.Find("next attack")!.Require<EnemyCombat>().onCombatStart;

    private static void End(Fight fight)
    {
        foreach (var ship in fight.Ships)
            if (ship.IsAlive()) ship.DestroyNow();
        if (fight.Boss.IsAlive()) fight.Boss.DestroyNow();
        fight.Host.Run(0.1);
    }
}
