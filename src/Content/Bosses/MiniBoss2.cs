using Vantoria.Content.Effects;
using Vantoria.Content.UI;
using static Vantoria.Content.Bosses.BossClips;
using static Vantoria.Content.Bosses.BossParts;

namespace Vantoria.Content.Bosses;

/// <summary>Two brothers: round gunships with a cannon on each side.</summary>
public static class MiniBoss2
{
    [Template("Boss/Look/mini_2")]
    public static readonly Template<Skeleton> Look = new(() => new SceneObject("mini_2")
    {
        new Skeleton { Clips = Clips, InitialClip = Idle },
        new SceneObject("body") { Part("shell", "boss/mini_2_body", 0) }
            .AddPair("cannon", "boss/mini_2_cannon", 1, 0.88f, 0f)
            .AddPair("eye", "boss/mini_2_eye", 2, 0.28f, 0.14f),
    });

    private const float Scale = 0.74f;

    /// <summary>Both brothers, connected by lightning.</summary>
    [Template("Enemy/mini_2")]
    public static readonly Template<EnemyInfo> Fighter = new(() =>
    {
        var plan = new BossPlan("mini_2", Look, Level: 19, Seconds: 14f) { Patrol = [new(0f, 3.6f), new(-0.6f, 3.2f), new(0.6f, 3.2f)] };
        var hp = BossBody.GetHp(plan);
        var stats = new ObjectAttribute { id = plan.Id, listAttributeNormal = new(new Attribute(AttributeId.Hp, hp)) };
        var (one, other) = (BuildBrother(stats, hp, -2f, out var bolt1), BuildBrother(stats, hp, 2f, out var bolt2));
        var rope = BuildRope(stats, out var ends, out var width);
        return new SceneObject(plan.Id, LayerLibrary.Enemy, TagLibrary.MiniBoss)
        {
            stats,
            new EnemyInfo { enemyAttribute = stats, statData = new EnemyStatData { id = plan.Id, hp = hp } },
            new EnemyDeadMultiPart
            {
                mainAttribute = stats, death = Explosions.Big,
                listPartInfo = [.. new[] { one, other }.Select(x => new EnemyDeadMultiPart.PartInfo { damageable = x.Require<ObjectDamageable>(),
                    hpFillTransform = x.Find("bar/fill")!.Transform })],
            },
            new EnemyMovementListPoint { moveEase = Ease.InOutSine, moveData = BossBody.BuildPatrol(plan) },
            new MiniBoss2_Combat
            {
                combatData = new EnemyCombatData { delayStart = 1.5f }, body1 = one, body2 = other, distanceBetweenBody = 4f,
                horzThunderObject = rope, horzThunderPointA = ends.A, horzThunderPointB = ends.B, horzThunderCollider = width,
                vertThunder1 = bolt1, vertThunder2 = bolt2, verticalThunderPerSeconds = 2.5f, verticalThunderDuration = Bolt.Seconds,
            },
            new OpponentWarning(plan.Id),
            one, other, rope, MiniBossBar.BuildName(plan.Id, 1.42f).With(new NameCentre { brothers = [one, other] }),
        };
    });

    /// <summary>Keeps the name in the middle above the living brothers, who move within their common object.</summary>
    private sealed class NameCentre : Component
    {
        public required SceneObject[] brothers;

        protected override void OnUpdate()
        {
            var living = brothers.Where(x => x.IsAlive()).ToList();
            if (living.Count > 0) Transform.LocalPosition = Transform.LocalPosition with { X = living.Average(x => x.Transform.LocalPosition.X) };
        }
    }

    /// <summary>Builds one of the two brothers.</summary>
    private static SceneObject BuildBrother(ObjectAttribute shared, float hp, float x, out SceneObject bolt)
    {
        // EnemyDeadMultiPart decides when one of the two brothers dies, so his own hit points must not run out first.
        const float HpReserveFactor = 4f;
        var stats = new ObjectAttribute
        {
            id = "mini_2",
            listAttributeNormal = new(new Attribute(AttributeId.Hp, hp * HpReserveFactor) { FillValue = hp * HpReserveFactor }),
        };
        var damageable = new ObjectDamageable { objectAttribute = stats };
        var look = Look.Build().Require<Skeleton>();
        look.Transform.LocalScale = new Vector2(Scale);
        var flash = new HitFlash { OnlyBrightens = true };
        look.Object.Add(flash);
        var body = new SceneObject("body") { look.Object };
        bolt = Bolt.Build(shared, look);
        return new SceneObject("brother", LayerLibrary.Enemy, TagLibrary.MiniBoss)
        {
            stats, damageable, new CircleCollider { Radius = 0.62f }, new DamageOnTouch { objAttribute = stats },
            new HitReaction { damageable = damageable, flash = flash, body = body.Transform, maxOffset = 0.08f },
            body, bolt, BuildBar(),
        }.Placed(x, 0f);
    }

    /// <summary>Builds a brother's health bar. <see cref="EnemyDeadMultiPart"/> scales its object "fill" to show the remaining hit points.</summary>
    private static SceneObject BuildBar()
    {
        var fill = new SceneObject("fill");
        return MiniBossBar.Build(1.4f, () => fill.Transform.LocalScale.X).With(fill).Placed(0f, 1.1f);
    }

    private static SceneObject BuildRope(ObjectAttribute shooter, out (SceneObject A, SceneObject B) ends, out BoxCollider width)
    {
        ends = (new SceneObject("end"), new SceneObject("end"));
        width = new BoxCollider { Size = new Vector2(1f, 0.3f) };
        var line = Bolt.BuildLightning();
        return new SceneObject("rope")
        {
            ends.A, ends.B, line.Object,
            new LineRenderConnect { lineRenderer = line, pointA = ends.A.Transform, pointB = ends.B.Transform },
            new SceneObject("harm", LayerLibrary.EnemyBullet) { width, new DamageOnTouch { objAttribute = shooter } },
        };
    }

    private static List<Clip> Clips =>
    [
        new(Idle, 2f)
        {
            { "body", Pose.Y, (0f, 0f), (1f, 0.09f), (2f, 0f) },
            { Both("cannon"), Pose.Y, (0f, 0f), (0.7f, -0.05f), (2f, 0f) },
            { Both("cannon"), Pose.Rotation, (0f, 0f), (1f, 5f), (2f, 0f) },
            { Both("eye"), Pose.ScaleY, (1.5f, 1f), (1.57f, 0.1f), (1.67f, 1f) },
        },
        new(Angry, 0.5f)
        {
            { "body", Pose.Y, (0f, 0f), (0.125f, 0.05f), (0.25f, 0f), (0.375f, 0.05f), (0.5f, 0f) },
            { Both("cannon"), Pose.Rotation, (0f, 10f), (0.25f, -6f), (0.5f, 10f) },
            { Both("eye"), Pose.Scale, (0f, 1.15f), (0.25f, 1.3f), (0.5f, 1.15f) },
        },
        new(Attack, 0.9f, loops: false)
        {
            { "body", Pose.Y, (0f, 0f), (0.4f, -0.06f), (0.5f, 0.22f, Ease.OutCubic), (0.9f, 0f) },
            { Both("cannon"), Pose.Y, (0f, 0f), (0.4f, -0.12f), (0.5f, 0.25f, Ease.OutCubic), (0.9f, 0f) },
            { Both("cannon"), Pose.ScaleY, (0f, 1f), (0.4f, 1.12f), (0.5f, 0.8f, Ease.OutCubic), (0.9f, 1f) },
            { Both("eye"), Pose.ScaleY, (0f, 1f), (0.4f, 0.4f), (0.5f, 1.3f), (0.9f, 1f) },
            { 0.45f, FireEvent },
        },
        Flinch(),
        Death(bursting: ["shell", Both("eye")], flying: [Both("cannon")], MiniBreaksAt),
    ];
}
