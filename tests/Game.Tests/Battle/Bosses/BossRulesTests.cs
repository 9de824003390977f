using Vantoria.Content.Effects;
using Vantoria.Gallery;

namespace Game.Tests.Battle.Bosses;

/// <summary>What every boss and mini boss must keep to, so that waves, bombs and menus can deal with him.</summary>
public class BossRulesTests
{
    /// <summary>What the highest difficulty makes of a mini boss's hit points.</summary>
    private const float Toughest = 4f;

    [Fact]
    public void Every_boss_keeps_to_the_rules()
    {
        using var host = new Host().StartGame();
        var faults = new List<string>();
        foreach (var path in Templates.Paths.Where(x => x.StartsWith("Enemy/boss_", StringComparison.Ordinal)
            || x.StartsWith("Enemy/mini_", StringComparison.Ordinal)))
        {
            void Check(bool holds, string rule)
            {
                if (!holds) faults.Add($"{path}: {rule}");
            }
            var boss = Templates.Require(path).PrototypeObject;
            Check(boss.Get<BossMusic>() is not null == (boss.Tag == TagLibrary.Boss), "music changes for bosses alone");
            Check(boss.Get<EnemyMovement>() is not null, "who moves him stands on him");
            // Each of a pair keeps to the rules.
            foreach (var info in boss.GetAllInChildren<EnemyInfo>()) CheckBody(path, info, Check);
        }
        Assert.Equal([], faults);
    }

    [Fact]
    public void Every_boss_falls_in_from_before_the_screen_and_lands()
    {
        using var host = new Host().StartGame();
        Scenes.Load("arena", new SceneTemplate(() => BattleWorld.Build()));
        host.Frame();
        foreach (var path in Templates.Paths.Where(x => x.StartsWith("Enemy/boss_", StringComparison.Ordinal)))
        {
            var boss = Templates.Require(path).CreateObject(new Vector2(0f, 9f));
            boss.GetInChildren<EnemyMovement>()!.StartMove(useDelayStart: false);
            var size = boss.GetInChildren<EnemyInfo>()!.Object.Find("kicked")!.Transform;
            host.Run(0.5);
            Assert.True(size.LocalScale.X > 1.5f, $"{path} is {size.LocalScale.X:0.00} times as large at first.");
            host.Run(2.5);
            Assert.True(size.LocalScale == Vector2.One, $"{path} stays {size.LocalScale.X:0.00} times as large.");
            boss.Destroy();
        }
    }

    [Fact]
    public void Whoever_lets_balls_fly_is_heard()
    {
        using var host = new Host { FramesPerSecond = 30f }.StartGame();
        Scenes.Load("arena", new SceneTemplate(() => BattleWorld.Build()));
        host.Frame();
        host.Add(new SceneObject("ship", LayerLibrary.Player) { new PlayerShipSingleton(), new CircleCollider { Radius = 0.01f } }.Placed(3f, -6f));
        var silent = new List<string>();
        foreach (var path in Templates.Paths.Where(x => x.StartsWith("Enemy/boss_", StringComparison.Ordinal)
            || x.StartsWith("Enemy/mini_", StringComparison.Ordinal)))
        {
            for (var (i, count) = (0, 1); i < count; i++)
            {
                var boss = Templates.Require(path).CreateObject(new Vector2(0f, 3.4f));
                var attacks = BossAttacks.Of(boss);
                count = Math.Max(1, attacks.Count);
                // A mini boss's script is his only one.
                var attack = attacks.Count > 0 ? attacks[i] : boss.GetInChildren<EnemyCombat>()!;
                BossAttacks.Start(boss, attack);
                var hasFired = false;
                var isHeard = host.RunUntil(() =>
                {
                    hasFired |= Scenes.Find<Bullet>() is not null;
                    return Sounds.Playing.Any(x => x.Clip.Path.Contains("Shot"));
                }, 9);
                if (hasFired && !isHeard) silent.Add($"{path}: {attack.GetType().Name}");
                boss.DestroyNow();
                foreach (var bullet in Scenes.FindAll<Bullet>()) bullet.DestroyBulletSilent();
                host.Run(1);
            }
        }
        Assert.Equal([], silent);
    }

    [Fact]
    public void A_beam_hurts_what_its_warning_covers_and_nothing_beside_it()
    {
        // Beams and bosses move a little within a frame.
        const float Below = 3f, Near = 0.04f;
        using var host = new Host().StartGame();
        Scenes.Load("arena", new SceneTemplate(() => BattleWorld.Build()));
        host.Frame();
        var picture = Art.Sprite("fx/beam_warning");
        foreach (var id in (string[])["boss_20", "boss_26", "boss_27", "boss_30", "mini_2"])
        {
            var boss = Templates.Require($"Enemy/{id}").CreateObject(new Vector2(0f, 3.4f));
            boss.Require<EnemyMovement>().StartMove(useDelayStart: false);
            // A mini boss's script is his only attack.
            BossAttacks.Start(boss, BossAttacks.Of(boss).Find(x => x is Boss.BossLaserCombat) ?? boss.GetInChildren<EnemyCombat>()!);
            var spots = (
                from line in boss.GetAllInChildren<LineRenderer>(includeInactive: true)
                where line.Sprite == picture
                from side in new[] { -1f, 1f }
                from beside in new[] { -Near, Near }
                let place = new Vector2(side * (line.Width.At(0f) / 2f + beside), Below * MathF.Sign(line.Points[1].Y))
                select (Line: line, Place: place, IsCovered: beside < 0f, Victim: Victim(host))).ToList();
            for (var end = Time.Now + 9f; Time.Now < end; host.Frame())
            {
                foreach (var bullet in Scenes.FindAll<Bullet>()) bullet.DestroyBulletSilent();
                foreach (var spot in spots) spot.Victim.Transform.Position = spot.Line.Transform.TransformPoint(spot.Place);
            }
            Assert.NotEmpty(spots);
            Assert.All(spots, x => Assert.True(x.IsCovered == x.Victim.CurrentHp < x.Victim.MaxHp, $"{id} at {x.Place}"));
            boss.DestroyNow();
            foreach (var spot in spots) spot.Victim.Object.DestroyNow();
        }
    }

    private static ObjectDamageable Victim(Host host)
    {
        var stats = new ObjectAttribute { id = "ship_1", listAttributeNormal = new(new Attribute(AttributeId.Hp, 1e6f)) };
        var victim = new ObjectDamageable { objectAttribute = stats };
        host.Add(new SceneObject("victim", LayerLibrary.Player) { stats, victim, new CircleCollider { Radius = 0.01f } });
        victim.ResetDamage();
        return victim;
    }

    private static void CheckBody(string path, EnemyInfo info, Action<bool, string> check)
    {
        var (boss, id) = (info.Object, info.Id);
        check(path == $"Enemy/{id}" && info.StatData is { hp: > 0f }, "his record gives his id and hit points");
        check(EnemyTable.GetEnemyType(id) == (boss.Tag == TagLibrary.Boss ? EnemyType.Boss : EnemyType.MiniBoss),
            "the enemy table knows him by his tag");
        check(EnemyTable.GetUIPreviewTemplate(id) is not null, "menus have a picture of him");

        var colliders = boss.GetAllInChildren<Collider>(includeInactive: true).Where(x => x.Object.Layer == LayerLibrary.Enemy).ToList();
        check(colliders.TrueForAll(x => x.Object.Get<ObjectDamageable>() is not null), "what can be hit carries its collider itself");
        if (boss.Get<EnemyDeadMultiPart>() is { } parts)
        {
            check(boss.Get<Collider>() is null, "one of several parts has no collider of his own");
            var share = info.StatData!.hp * Toughest / parts.listPartInfo.Count;
            check(parts.listPartInfo.TrueForAll(x => x.damageable.MaxHp > share), "a part falls by its share, not by its own hit points");
        }
        else
        {
            check(colliders is [var only] && only.Object == boss, "he has one collider: a bomb hits once for each");
        }
        check(boss.GetAllInChildren<GunOneForAll>(includeInactive: true).TrueForAll(x => !FiresQuickly(x) || ShotOf(x) == BattleSounds.EnemyShot),
            "balls close behind one another sound light");
        var combats = boss.GetAllInChildren<EnemyCombat>(includeInactive: true);
        check(combats[0].Object == boss, "who leads his fight stands before the attacks");
        check(combats.Skip(1).All(x => !x.autoStart), "no attack starts by itself");
    }

    private static SoundData? ShotOf(GunOneForAll gun) => gun.Object.Require<GunOneForAllFireFx>().fireSfx;

    private static bool FiresQuickly(GunOneForAll gun) =>
        gun.bulletConfig is { numberBullet: > 1, restTimeBetweenBullet: < 0.3f }
        || gun.barrelConfig is { numberBarrel: > 1, restTimeBetweenBarrel: > 0f and < 0.3f };
}
