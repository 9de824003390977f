using Boss;
using Vantoria.Content.Bosses;
using Vantoria.Content.Bullets;
using Vantoria.Content.Effects;
using Vantoria.Content.Ships;
using Vantoria.Gallery;

namespace Game.Tests.Battle.Bosses;

/// <summary>Checks that boss templates have the components and values that waves, bombs and menus need.</summary>
public class BossRulesTests
{
    /// <summary>Spawns each boss once for each of its attacks. Removes the boss and its bullets before the next one.</summary>
    internal static IEnumerable<(SceneObject Boss, EnemyCombat Attack)> SpawnForEachAttack(Vector2 position)
    {
        foreach (var path in Templates.Paths.Where(x => x.StartsWith("Enemy/boss_", StringComparison.Ordinal)))
        {
            for (var (i, count) = (0, 1); i < count; i++)
            {
                var boss = Templates.Require(path).CreateObject(position);
                var attacks = BossAttacks.Of(boss);
                count = attacks.Count;
                yield return (boss, attacks[i]);
                boss.DestroyNow();
                foreach (var bullet in Scenes.FindAll<Bullet>()) bullet.DestroyBulletSilent();
            }
        }
    }

    /// <summary>Hit point multiplier of mini bosses on the highest difficulty.</summary>
    private const float MaxHpFactor = 4f;

    [Fact]
    public void Every_boss_template_has_the_required_components_and_settings()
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
            Check(boss.Get<BossMusic>() is not null == (boss.Tag == TagLibrary.Boss), "must have BossMusic if it is a boss, and only then");
            if (boss.Get<BossMusic>() is { } music)
                Check(music.mainStartBar < GetBars(music.mainTrack) && music.intenseStartBar < GetBars(music.intenseTrack),
                    "must start its music before the end of the tune");
            Check(boss.Get<EnemyMovement>() is not null, "must have its EnemyMovement on the root object");
            // A pair of bosses has two bodies, and both must follow the rules.
            foreach (var info in boss.GetAllInChildren<EnemyInfo>()) CheckBody(path, info, Check);
        }
        Assert.Equal([], faults);

        static int GetBars(SoundData tune) => tune.Reference!.Group!.Clips[0].Bars;
    }

    [Fact]
    public void Every_boss_enters_enlarged_and_shrinks_to_its_normal_size()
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
            Assert.True(size.LocalScale.X > 1.5f, $"{path} enters at {size.LocalScale.X:0.00} times its size; it must be more than 1.5.");
            host.Run(2.5);
            Assert.True(size.LocalScale == Vector2.One, $"{path} is still {size.LocalScale.X:0.00} times its normal size after 3 seconds.");
            boss.Destroy();
        }
    }

    [Fact]
    public void No_boss_has_fewer_hit_points_on_a_higher_difficulty()
    {
        var weaker =
            from level in Enumerable.Range(1, 120)
            let hp = Enum.GetValues<DifficultType>().Select(difficult => new BossPlan("", Boss15.Look, level).HpAt(level, difficult)).ToList()
            where !hp.SequenceEqual(hp.Order())
            select $"level {level}: {string.Join(", ", hp)}";
        Assert.Equal([], weaker);
    }

    [Fact]
    public void The_shield_of_Lord_Copycat_is_wider_than_his_body()
    {
        using var host = new Host().StartGame();
        var boss = Templates.Require("Enemy/boss_29").CreateObject();
        var shield = boss.GetAllInChildren<ParticleEmitter>(includeInactive: true).Find(x => x.Name == "bubble")!.Object;
        shield.Active = true;
        host.Run(0.5);
        var body = boss.GetInChildren<Skeleton>()!.Object;
        Assert.True(GetWidth(shield) > GetWidth(body));

        static float GetWidth(SceneObject x) => x.GetAllInChildren<SpriteRenderer>().Max(part => part.Sprite!.Size.X) * x.Transform.LocalScale.X;
    }

    [Fact]
    public void No_boss_leaves_the_screen_sideways_while_it_patrols()
    {
        using var host = new Host { FramesPerSecond = 15f }.StartGame();
        Scenes.Load("arena", new SceneTemplate(() => BattleWorld.Build()));
        host.Frame();
        var cutOff = new List<string>();
        foreach (var path in Templates.Paths.Where(x => x.StartsWith("Enemy/boss_", StringComparison.Ordinal)))
        {
            var boss = Templates.Require(path).CreateObject(new Vector2(0f, 9f));
            boss.GetInChildren<EnemyMovement>()!.StartMove(useDelayStart: false);
            host.Run(3);
            var farthest = 0f;
            host.RunUntil(() =>
            {
                foreach (var skeleton in boss.GetAllInChildren<Skeleton>())
                    foreach (var part in skeleton.Object.GetAllInChildren<SpriteRenderer>()) farthest = MathF.Max(farthest, FindFarthestSide(part));
                return false;
            }, 12);
            if (farthest > ScreenInWorld.Instance.maxPosX) cutOff.Add($"{path}: {farthest:0.00} units from the centre");
            boss.DestroyNow();
        }
        Assert.Equal([], cutOff);

        // Checks the middle of each side of the sprite, because its corners are empty.
        static float FindFarthestSide(SpriteRenderer part)
        {
            if (part.Sprite is not { } sprite) return 0f;
            var pivot = part.FlipX ? new Vector2(1f - sprite.Pivot.X, sprite.Pivot.Y) : sprite.Pivot;
            return ((Vector2[])[new(0f, 0.5f), new(1f, 0.5f), new(0.5f, 0f), new(0.5f, 1f)])
                .Max(side => MathF.Abs(part.Transform.TransformPoint((side - pivot) * sprite.Size).X));
        }
    }

    [Fact]
    public void Every_boss_loses_parts_at_the_start_of_its_second_phase_and_of_its_last_phase()
    {
        using var host = new Host().StartGame();
        Scenes.Load("arena", new SceneTemplate(() => BattleWorld.Build()));
        host.Frame();
        var intact = new List<string>();
        foreach (var path in Templates.Paths.Where(x => x.StartsWith("Enemy/boss_", StringComparison.Ordinal)))
        {
            var boss = Templates.Require(path).CreateObject(new Vector2(0f, 3.4f));
            foreach (var body in boss.GetAllInChildren<ObjectDamageable>())
            {
                body.ResetDamage();
                foreach (var remaining in (float[])[0.6f, 0.3f])
                {
                    var parts = CountParts(body);
                    body.TakeDamage(new DamageMessage { physicDamage = body.CurrentHp - body.MaxHp * remaining });
                    if (CountParts(body) >= parts) intact.Add($"{path} at {remaining:0%} of its hit points");
                }
            }
            boss.DestroyNow();
        }
        Assert.Equal([], intact);
        Assert.Equal([], host.Errors);

        static int CountParts(ObjectDamageable body) => body.Object.GetInChildren<Skeleton>()!.Object.GetAllInChildren<SpriteRenderer>().Count;
    }

    [Fact]
    public void No_boss_fires_just_because_it_loses_hit_points()
    {
        using var host = new Host().StartGame();
        Scenes.Load("arena", new SceneTemplate(() => BattleWorld.Build()));
        host.Frame();
        var firing = new List<string>();
        foreach (var path in Templates.Paths.Where(x => x.StartsWith("Enemy/boss_", StringComparison.Ordinal)))
        {
            // The boss's attacks have not been started, so any bullet is a reaction to the damage.
            var boss = Templates.Require(path).CreateObject(new Vector2(0f, 3.4f));
            foreach (var body in boss.GetAllInChildren<ObjectDamageable>())
            {
                body.ResetDamage();
                body.TakeDamage(new DamageMessage { physicDamage = body.MaxHp * 0.9f });
            }
            host.Run(0.5);
            if (Scenes.Find<Bullet>() is not null) firing.Add(path);
            boss.DestroyNow();
            foreach (var bullet in Scenes.FindAll<Bullet>()) bullet.DestroyBulletSilent();
        }
        Assert.Equal([], firing);
    }

    [Fact]
    public void Every_boss_that_dies_during_an_attack_breaks_apart_at_the_position_where_it_died()
    {
        const float Tolerance = 0.5f;
        using var host = new Host { FramesPerSecond = 30f }.StartGame();
        Scenes.Load("arena", new SceneTemplate(() => BattleWorld.Build()));
        host.Frame();
        var moved = new List<string>();
        foreach (var (boss, attack) in SpawnForEachAttack(new Vector2(0f, 3.4f)))
        {
            BossAttacks.Start(boss, attack);
            // Run long enough to reach the attack itself, not only its announcement.
            host.Run(3.5);
            var body = boss.GetInChildren<BossDead>()!;
            var (sprites, position) = (body.Object.GetInChildren<Skeleton>()!, body.Transform.Position);
            body.Dead(null);
            host.Run(0.4);
            var distance = Vector2.Distance(sprites.Transform.Position, position);
            if (distance > Tolerance) moved.Add($"{boss.Name}, {attack.GetType().Name}: {distance:0.0} units");
            sprites.Object.DestroyNow();
        }
        Assert.Equal([], moved);
    }

    [Fact]
    public void The_pace_of_a_boss_hunt_applies_to_the_guns_of_every_boss()
    {
        const float Pace = 0.5f;
        using var host = new Host().StartGame();
        var wrong = new List<string>();
        foreach (var path in Templates.Paths.Where(x => x.StartsWith("Enemy/boss_", StringComparison.Ordinal)))
            if (!GetBulletSpeeds(path, Pace).SequenceEqual(GetBulletSpeeds(path, 1f).Select(x => x * Pace))) wrong.Add(path);
        Assert.Equal([], wrong);

        // Mines roll for a fixed time, so they would fall short if they were slower.
        static IEnumerable<float> GetBulletSpeeds(string path, float pace) =>
            BossBody.BuildFor(1, Templates.Require(path), pace: pace).GetAllInChildren<GunUseBulletData>(includeInactive: true)
                .Where(gun => (gun as IBulletGun)?.bulletTemplate != EnemyBullets.Mine)
                .SelectMany(gun => gun.listBulletData).Select(bullet => bullet.speed);
    }

    [Fact]
    public void A_beam_and_a_shield_are_silent_once_the_player_has_left_the_battle()
    {
        using var host = new Host().StartGame();
        Scenes.Load("arena", new SceneTemplate(() => BattleWorld.Build()));
        host.Frame();
        var boss = Templates.Require("Enemy/boss_30").CreateObject(new Vector2(0f, 1.6f));
        BossAttacks.Start(boss, boss.GetInChildren<Boss30_Attack2>()!);
        host.Run(3);
        PlayerShip.Template.Create(new Vector2(0f, -4.4f)).Object.GetInChildren<ShieldInvulnerable>()!.StartBoost();
        host.Run(0.5);
        var before = Sounds.Playing.ToHashSet();
        Scenes.Load("menu", new SceneTemplate(() => []));
        host.Frame();
        Assert.Equal([], Sounds.Playing.Where(x => !before.Contains(x)).Select(x => x.Clip.Path));
    }

    [Fact]
    public void Every_boss_attack_that_fires_bullets_plays_a_shot_sound()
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
                // Mini bosses have a single EnemyCombat instead of a list of attacks.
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
    public void A_laser_beam_damages_exactly_the_area_that_its_warning_covers()
    {
        const float DistanceFromMuzzle = 3f;
        // Check this far inside and outside the beam's edges, because beams and bosses move a little within a frame.
        const float Tolerance = 0.04f;
        using var host = new Host().StartGame();
        Scenes.Load("arena", new SceneTemplate(() => BattleWorld.Build()));
        host.Frame();
        var warningSprite = Art.Sprite("fx/beam_warning");
        foreach (var id in (string[])["boss_20", "boss_26", "boss_27", "boss_30", "mini_2"])
        {
            var boss = Templates.Require($"Enemy/{id}").CreateObject(new Vector2(0f, 3.4f));
            boss.Require<EnemyMovement>().StartMove(useDelayStart: false);
            // Mini bosses have a single EnemyCombat instead of a list of attacks.
            BossAttacks.Start(boss, BossAttacks.Of(boss).Find(x => x is Boss.BossLaserCombat) ?? boss.GetInChildren<EnemyCombat>()!);
            var spots = (
                from line in boss.GetAllInChildren<LineRenderer>(includeInactive: true)
                where line.Sprite == warningSprite
                from side in new[] { -1f, 1f }
                from beside in new[] { -Tolerance, Tolerance }
                let position = new Vector2(side * (line.Width.At(0f) / 2f + beside), DistanceFromMuzzle * MathF.Sign(line.Points[1].Y))
                select (Line: line, Position: position, IsCovered: beside < 0f, Victim: Victim(host))).ToList();
            for (var end = Time.Now + 9f; Time.Now < end; host.Frame())
            {
                foreach (var bullet in Scenes.FindAll<Bullet>()) bullet.DestroyBulletSilent();
                foreach (var spot in spots) spot.Victim.Transform.Position = spot.Line.Transform.TransformPoint(spot.Position);
            }
            Assert.NotEmpty(spots);
            Assert.All(spots, x => Assert.True(x.IsCovered == x.Victim.CurrentHp < x.Victim.MaxHp, $"{id} at {x.Position}"));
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
        check(path == $"Enemy/{id}" && info.StatData is { hp: > 0f }, "must have stat data with its id and hit points");
        check(EnemyTable.GetEnemyType(id) == (boss.Tag == TagLibrary.Boss ? EnemyType.Boss : EnemyType.MiniBoss),
            "must have the type in the enemy table that matches its tag");
        check(EnemyTable.GetUIPreviewTemplate(id) is not null, "must have a preview for the menus");

        var colliders = boss.GetAllInChildren<Collider>(includeInactive: true).Where(x => x.Object.Layer == LayerLibrary.Enemy).ToList();
        check(colliders.TrueForAll(x => x.Object.Get<ObjectDamageable>() is not null),
            "must have each collider on an object with an ObjectDamageable");
        if (boss.Get<EnemyDeadMultiPart>() is { } parts)
        {
            check(boss.Get<Collider>() is null, "must not have a collider of its own if it has several parts");
            var hpPerPart = info.StatData!.hp * MaxHpFactor / parts.listPartInfo.Count;
            check(parts.listPartInfo.TrueForAll(x => x.damageable.MaxHp > hpPerPart),
                "must have more hit points on each part than the part's share of the total");
        }
        else
        {
            check(colliders is [var only] && only.Object == boss, "must have only one collider, because a bomb hits each collider");
        }
        check(boss.GetAllInChildren<GunOneForAll>(includeInactive: true).TrueForAll(x => !FiresQuickly(x) || ShotOf(x) == BattleSounds.EnemyShot),
            "must use the light shot sound for guns that fire quickly");
        var combats = boss.GetAllInChildren<EnemyCombat>(includeInactive: true);
        check(combats[0].Object == boss, "must have its leading combat before the attacks in the hierarchy");
        check(combats.Skip(1).All(x => !x.autoStart), "must not have attacks that start automatically");
    }

    private static SoundData? ShotOf(GunOneForAll gun) => gun.Object.Require<GunOneForAllFireFx>().fireSfx;

    private static bool FiresQuickly(GunOneForAll gun) =>
        gun.bulletConfig is { numberBullet: > 1, restTimeBetweenBullet: < 0.3f }
        || gun.barrelConfig is { numberBarrel: > 1, restTimeBetweenBarrel: > 0f and < 0.3f };
}
