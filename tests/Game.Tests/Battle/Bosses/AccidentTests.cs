using Boss;
using Nimbrel.LocalizationSystem;
using Vantoria.Gallery;

namespace Game.Tests.Battle.Bosses;

/// <summary>Whatever happens in the middle of an attack, the boss goes on to the next one, or dies and is gone.</summary>
public class AccidentTests
{
    /// <summary>Queen Umbra's beam takes 14 seconds, and may come last in one round and first in the next.</summary>
    private const float MaxAttackSeconds = 45f;

    private sealed record Fight(Host Host, SceneObject Boss, EnemyCombat Attack, List<SceneObject> Ships);

    private static readonly Dictionary<string, Action<Fight>> Accidents = new()
    {
        ["nothing"] = _ => { },
        ["his bullets are shot down"] = x => Scenes.FindAll<Bullet>().ForEach(bullet => bullet.DestroyBullet()),
        ["the ship is gone"] = x => x.Ships.ForEach(ship => ship.DestroyNow()),
        ["time stands still"] = x =>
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
        ["he is switched off and on"] = x =>
        {
            x.Boss.Active = false;
            x.Host.Run(1);
            x.Boss.Active = true;
        },
        ["the attack is cut short"] = x => x.Attack.EndCombat(false),
        ["a gun breaks off"] = x => x.Attack.Object.GetInChildren<Gun>()?.Object.Destroy(),
        ["he has no guns left"] = x => (x.Attack as BossGunCombat)?.listGun.Clear(),
        ["the part that attacks is lost"] = x => x.Attack.Object.Destroy(),
    };

    public static TheoryData<string> AllAccidents => [.. Accidents.Keys];

    private static IEnumerable<string> Bosses => Templates.Paths.Where(x => x.StartsWith("Enemy/boss_", StringComparison.Ordinal));

    [Theory, MemberData(nameof(AllAccidents))]
    public void No_attack_stops_a_boss_for_good(string accident)
    {
        using var host = Begin();
        var stuck = new List<string>();
        foreach (var path in Bosses)
            for (var i = 0; i < CountAttacks(path); i++)
            {
                var fight = BringIn(host, path, i);
                var next = 0;
                Rotation(fight.Boss).Add(() => next++);
                host.Run(0.3);
                Accidents[accident](fight);
                if (!host.RunUntil(() => next > 0, MaxAttackSeconds)) stuck.Add(fight.Attack.GetType().Name);
                End(fight);
            }
        Assert.Equal([], stuck);
        // An attack cannot be paused: it says so and goes on, also when its next turn comes.
        if (accident != "the fight is paused") Assert.Equal([], host.Errors);
    }

    [Fact]
    public void An_attack_that_is_switched_off_when_its_turn_comes_lets_the_next_one_go_ahead()
    {
        using var host = Begin();
        var wrong = new List<string>();
        foreach (var path in Bosses)
            for (var i = 0; i < CountAttacks(path); i++)
            {
                var fight = BringIn(host, path, i);
                fight.Attack.Object.Active = false;
                var (next, starts) = (0, 0);
                fight.Attack.onCombatStart.Add(() => starts++);
                Rotation(fight.Boss).Add(() => next++);
                // Between the first and the third it was his turn at least once.
                if (!host.RunUntil(() => next >= 3, MaxAttackSeconds) || starts > 0) wrong.Add($"{fight.Attack.GetType().Name}: {next}, {starts}");
                End(fight);
            }
        Assert.Equal([], wrong);
        Assert.Equal([], host.Errors);
    }

    [Fact]
    public void A_boss_killed_in_any_attack_is_gone_soon_and_leaves_nothing_that_hurts()
    {
        using var host = Begin();
        var ends = new List<string>();
        host.Listen(GlobalStream.Battle.onEnemyDead, info => ends.Add(info.enemy.Name));
        foreach (var path in Bosses)
            for (var i = 0; i < CountAttacks(path); i++)
            {
                var fight = BringIn(host, path, i);
                host.Run(1);
                foreach (var body in fight.Boss.GetAllInChildren<ObjectDamageable>()) body.TakeDamage(new DamageMessage { physicDamage = 1e9f });
                Assert.Equal(fight.Boss.Name, Assert.Single(ends));
                ends.Clear();
                Assert.True(host.RunUntil(() => !fight.Boss.IsAlive(), 3), $"{fight.Attack.GetType().Name}: the boss is still there.");
                host.Run(2);
                var fired = Scenes.FindAll<Gun>().Where(x => x.IsRunning).Select(x => x.Name);
                Assert.Equal([], fired);
                End(fight);
            }
        Assert.Equal([], host.Errors);
    }

    [Fact]
    public void A_mini_boss_ends_with_all_that_he_let_loose_and_only_the_alarm_clock_bursts()
    {
        // By then the holes of the hat spit.
        const float Busy = 8.2f;
        using var host = Begin();
        host.Add(new SceneObject("ship", LayerLibrary.Player) { new PlayerShipSingleton(), new CircleCollider { Radius = 0.01f } }.Placed(3f, -4f));
        var left = new List<string>();
        foreach (var path in Templates.Paths.Where(x => x.StartsWith("Enemy/mini_", StringComparison.Ordinal)))
        {
            var boss = Templates.Require(path).CreateObject(new Vector2(0f, 4f));
            boss.Require<EnemyInfo>().SetStatData(boss.Require<EnemyInfo>().StatData!);
            boss.Require<EnemyCombat>().StartCombat(useDelayStart: true);
            host.Run(path == "Enemy/mini_11" ? 1f : Busy);
            foreach (var body in boss.GetAllInChildren<ObjectDamageable>())
            {
                // One hides behind a shield just then.
                body.invulnerableCount = 0;
                body.TakeDamage(new DamageMessage { physicDamage = 1e9f });
            }
            host.Run(0.5);
            if (Scenes.Find<Bullet>() is not null) left.Add(path);
            foreach (var bullet in Scenes.FindAll<Bullet>()) bullet.DestroyBulletSilent();
            host.Run(3);
            Assert.True(Scenes.Find<Bullet>() is null, $"{path} fires after his death.");
        }
        Assert.Equal(["Enemy/mini_11"], left);
        Assert.Equal([], host.Errors);
    }

    [Fact]
    public void Whichever_of_the_rope_brothers_is_left_fires_on_until_he_falls()
    {
        using var host = Begin();
        foreach (var first in (int[])[0, 1])
        {
            var pair = Templates.Require("Enemy/mini_2").CreateObject(new Vector2(0f, 4f));
            pair.Require<EnemyInfo>().SetStatData(pair.Require<EnemyInfo>().StatData!);
            var brothers = pair.GetAllInChildren<ObjectDamageable>();
            host.Run(5);
            Assert.Empty(Scenes.FindAll<Bullet>());

            Fell(brothers[first]);
            Assert.True(host.RunUntil(() => Scenes.FindAll<Bullet>().Count > 0, 3), "He fires.");
            var fight = brothers[1 - first].Object.GetInChildren<MiniBossCombat_UseGun>()!;
            Fell(brothers[1 - first]);
            host.Run(0.5);
            Assert.Equal((false, false), (pair.IsAlive(), fight.gun.autoFire));
            foreach (var bullet in Scenes.FindAll<Bullet>()) bullet.DestroyBulletSilent();
            host.Run(5);
            Assert.Empty(Scenes.FindAll<Bullet>());
        }
        Assert.Equal([], host.Errors);

        static void Fell(ObjectDamageable brother) => brother.TakeDamage(new DamageMessage { physicDamage = 1e9f });
    }

    private static Host Begin()
    {
        var host = new Host { FramesPerSecond = 30f }.StartGame();
        // Mini bosses show their names.
        LocalizationManager.SetLanguage("en");
        Scenes.Load("arena", new SceneTemplate(() => BattleWorld.Build()));
        host.Frame();
        return host;
    }

    private static int CountAttacks(string path) => BossAttacks.Of(Templates.Require(path).Build()).Count;

    /// <summary>In a rotation of this one attack.</summary>
    private static Fight BringIn(Host host, string path, int index)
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
            // Whatever happens to the attack, the next one is another.
            dispatcher.listCombat.Add(new CombatInfo { combat = Pause(boss), restTime = 1f });
        }
        else
        {
            var rotation = (Boss4_Combat)combat;
            rotation.listAttack = [attack, Pause(boss)];
        }
        boss.Require<EnemyMovement>().StartMove(useDelayStart: false);
        combat.StartCombat(useDelayStart: false);
        host.RunUntil(() => attack.IsRunning, 10);
        return new Fight(host, boss, attack, [ship]);
    }

    private static BossCombat_JustFire Pause(SceneObject boss)
    {
        var pause = new BossCombat_JustFire();
        boss.Add(new SceneObject("next attack") { pause });
        return pause;
    }

    private static Listeners Rotation(SceneObject boss) => boss.Find("next attack")!.Require<EnemyCombat>().onCombatStart;

    private static void End(Fight fight)
    {
        foreach (var ship in fight.Ships)
            if (ship.IsAlive()) ship.DestroyNow();
        if (fight.Boss.IsAlive()) fight.Boss.DestroyNow();
        fight.Host.Run(0.1);
    }
}
