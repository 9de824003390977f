using Vantoria.Content.UI;
using static Vantoria.Content.Bosses.BossClips;
using static Vantoria.Content.Bosses.BossParts;

namespace Vantoria.Content.Bosses;

/// <summary>A single eye that throws two blades, and more after the first chapter and on the higher difficulties.</summary>
public static class MiniBoss3
{
    [Template("Boss/Look/mini_3")]
    public static readonly Template<Skeleton> Look = new(() => new SceneObject("mini_3")
    {
        new Skeleton { Clips = Clips, InitialClip = Idle },
        new SceneObject("body")
            {
                Part("shell", "boss/mini_3_body", 0),
                Part("eye", "boss/mini_3_eye", 2, 0f, -0.06f),
            }
            .AddPair("blade", "boss/mini_3_blade", -1, 0.56f, 0f),
    });

    [Template("Enemy/mini_3")]
    public static readonly Template<EnemyInfo> Fighter =
        BossBody.Fighter(new("mini_3", Look, Level: 7, Seconds: 12f) { Radius = 0.7f, Scale = 0.96f }, boss =>
        {
            // Their number is always even, so that none flies straight down at the ship. On Medium, Boomerangs adds only one blade.
            var isEarly = boss.Level <= Chapters.Levels;
            var blades = boss.Boomerangs((isEarly ? 2 : 4) + boss.ExtraBullets % 2, apart: 24f, speed: 3.3f);
            blades.barrelConfig.restTimeBetweenBarrel = isEarly ? 0.9f : 0.35f;
            blades.fireRate = 0.4f;
            boss.UseScript(new MiniBoss3_Combat { gun1 = boss.WithWindUp(blades) });
        });

    private static List<Clip> Clips =>
    [
        new(Idle, 1.8f)
        {
            { "body", Pose.Y, (0f, 0f), (0.9f, 0.1f), (1.8f, 0f) },
            { Both("blade"), Pose.Rotation, (0f, -7f), (1f, 9f), (1.8f, -7f) },
            { "eye", Pose.ScaleY, (1.3f, 1f), (1.37f, 0.1f), (1.48f, 1f) },
        },
        new(Angry, 0.4f)
        {
            { "body", Pose.Y, (0f, 0f), (0.1f, 0.04f), (0.2f, 0f), (0.3f, 0.04f), (0.4f, 0f) },
            { Both("blade"), Pose.Rotation, (0f, 18f), (0.1f, 8f), (0.2f, 18f), (0.3f, 8f), (0.4f, 18f) },
            { "eye", Pose.Scale, (0f, 1.1f), (0.2f, 1.25f), (0.4f, 1.1f) },
        },
        new(Attack, 1.1f, loops: false)
        {
            { "body", Pose.Y, (0f, 0f), (0.52f, 0.2f, Ease.OutCubic), (0.62f, 0.2f), (0.72f, -0.25f, Ease.OutCubic), (1.1f, 0f) },
            { Both("blade"), Pose.Rotation, (0f, 0f), (0.52f, 45f, Ease.OutCubic), (0.62f, 48f), (0.72f, -50f, Ease.OutBack), (1.1f, 0f) },
            { "eye", Pose.Scale, (0f, 1f), (0.62f, 0.7f), (0.72f, 1.4f, Ease.OutBack), (1.1f, 1f) },
            { 0.7f, FireEvent },
        },
        Flinch(),
        Death(bursting: ["shell", "eye"], flying: [Both("blade")], MiniBreaksAt),
    ];
}
