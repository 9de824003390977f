using Vantoria.Content.Bullets;
using Vantoria.Content.Effects;
using static Vantoria.Content.Bosses.BossClips;
using static Vantoria.Content.Bosses.BossParts;

namespace Vantoria.Content.Bosses;

/// <summary>A grumpy snow globe with a village and a snowstorm inside.</summary>
public static class MiniBoss10
{
    [Template("Boss/Look/mini_10")]
    public static readonly Template<Skeleton> Look = new(() => new SceneObject("mini_10")
    {
        new Skeleton { Clips = Clips, InitialClip = Idle },
        new SceneObject("body")
            {
                Part("village", "boss/mini_10_village", 0, 0f, -0.4f),
                Part("snow", "boss/mini_10_snow", 1, 0f, 0.2f),
                Part("glass", "boss/mini_10_glass", 3, 0f, 0.2f),
                Part("base", "boss/mini_10_base", 4, 0f, -0.7f),
            }
            .AddPair("eye", "boss/mini_10_eye", 5, 0.42f, 0f),
    });

    /// <summary>An icicle that flies to its position around the boss, points outwards, and flies off.</summary>
    [Template("Bullet/enemy/icicle")]
    public static readonly Template<AimBulletAdvanced> Icicle =
        new(Shot.Of(Side.Enemy, new("enemy_crystal", HitEffects.HostileShards) { Radius = 0.13f, Scale = 1.3f }, (body, _) => new AimBulletAdvanced
        {
            rigidbody2D = body, bulletSpeed = 4.5f, moveToPreparedPosDuration = 0.6f, moveToPreparedPosEase = Curve.EaseInOut, preparedTime = 1f,
            flyToTargetAccelerationDuration = 0.5f, flyToTargetAccelerationEase = new Curve(0.1f, 1f),
        }).Build);

    [Template("Enemy/mini_10")]
    public static readonly Template<EnemyInfo> Fighter =
        BossBody.Fighter(new("mini_10", Look, Level: 55, Seconds: 13f) { Radius = 0.95f, Scale = 1.08f }, boss =>
            boss.UseScript(new MiniBoss10_Combat
            {
                onRound = _ => boss.Strike(), shotSFX = BattleSounds.EnemyShot, objectAttribute = boss.Stats, aimBulletTemplate = Icicle,
                restTime = 2.6f, fireRate = 8f, preparedPosRadius = 2.1f,
                numberOfBarrel = 8, numberBulletPerBarrel = 4 + boss.ExtraBullets, angleStep = 7f,
            }));

    private static List<Clip> Clips =>
    [
        new(Idle, 2.4f)
        {
            { "body", Pose.Y, (0f, 0f), (1.2f, 0.12f), (2.4f, 0f) },
            { "body", Pose.Rotation, Swings(2.4f, 1, -5f, 5f) },
            { "snow", Pose.Rotation, (0f, 0f), (2.4f, 360f, Ease.Linear) },
            { "village", Pose.Y, Swings(2.4f, 2, 0f, 0.04f) },
            { Both("eye"), Pose.ScaleY, (1.8f, 1f), (1.87f, 0.1f), (1.98f, 1f) },
        },
        new(Angry, 0.5f)
        {
            { "body", Pose.Rotation, Swings(0.5f, 2, -9f, 9f) },
            { "snow", Pose.Rotation, (0f, 0f), (0.5f, 360f, Ease.Linear) },
            { "village", Pose.Y, Swings(0.5f, 2, 0f, 0.1f) },
            { Both("eye"), Pose.Scale, Swings(0.5f, 1, 1.15f, 1.3f) },
        },
        new(Attack, 1.2f, loops: false)
        {
            // The snow globe shakes, and the snow whirls.
            { "body", Pose.X, (0f, 0f), (0.08f, 0.16f), (0.2f, -0.16f), (0.32f, 0.14f), (0.44f, -0.14f), (0.6f, 0f) },
            { "snow", Pose.Rotation, (0f, 0f), (1.2f, 720f, Ease.OutCubic) },
            { "village", Pose.Y, (0f, 0f), (0.2f, 0.14f), (0.6f, 0f) },
            { Both("eye"), Pose.Scale, (0f, 1f), (0.15f, 1.3f, Ease.OutBack), (0.9f, 1.3f), (1.2f, 1f) },
            { 0.1f, FireEvent },
        },
        Flinch(),
        Death(bursting: ["glass", "snow", Both("eye")], flying: ["village", "base"], MiniBreaksAt),
    ];
}
