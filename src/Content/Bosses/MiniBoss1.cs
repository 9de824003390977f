using static Vantoria.Content.Bosses.BossClips;
using static Vantoria.Content.Bosses.BossParts;

namespace Vantoria.Content.Bosses;

/// <summary>A slender fighter between two blade-like wings.</summary>
public static class MiniBoss1
{
    [Template("Boss/Look/mini_1")]
    public static readonly Template<Skeleton> Look = new(() => new SceneObject("mini_1")
    {
        new Skeleton { Clips = Clips, InitialClip = Idle },
        new SceneObject("body") { Part("shell", "boss/mini_1_body", 0) }
            .AddPair("wing", "boss/mini_1_wing", -2, 0.34f, 0.16f)
            .AddPair("eye", "boss/mini_1_eye", 2, 0.26f, 0.32f),
    });

    [Template("Enemy/mini_1")]
    public static readonly Template<EnemyInfo> Fighter =
        BossBody.Fighter(new("mini_1", Look, Level: 31, Seconds: 13f) { Radius = 0.7f, Scale = 0.94f }, boss =>
            boss.UseScript(new MiniBoss1_Combat
            {
                gun1 = boss.WithWindUp(boss.Fan(7, apart: 12f, speed: BossBody.Slow)),
                gun2 = boss.WithWindUp(boss.Bite(5, (0f, -1f))),
            }));

    private static List<Clip> Clips =>
    [
        new(Idle, 1.6f)
        {
            { "body", Pose.Y, (0f, 0f), (0.8f, 0.12f), (1.6f, 0f) },
            { Both("wing"), Pose.Rotation, (0f, -8f), (0.9f, 10f), (1.6f, -8f) },
            { Both("eye"), Pose.ScaleY, (1.2f, 1f), (1.26f, 0.1f), (1.36f, 1f) },
        },
        new(Angry, 0.5f)
        {
            { "body", Pose.Y, (0f, 0f), (0.125f, 0.05f), (0.25f, 0f), (0.375f, 0.05f), (0.5f, 0f) },
            { Both("wing"), Pose.Rotation, (0f, 22f), (0.125f, 8f), (0.25f, 22f), (0.375f, 8f), (0.5f, 22f) },
            { Both("eye"), Pose.Scale, (0f, 1.2f), (0.25f, 1.35f), (0.5f, 1.2f) },
        },
        new(Attack, 1.1f, loops: false)
        {
            { "body", Pose.Y, (0f, 0f), (0.53f, 0.25f, Ease.OutCubic), (0.63f, 0.25f), (0.72f, -0.3f, Ease.OutCubic), (1.1f, 0f) },
            { Both("wing"), Pose.Rotation, (0f, 0f), (0.53f, 32f, Ease.OutCubic), (0.63f, 34f), (0.72f, -28f, Ease.OutBack), (1.1f, 0f) },
            { Both("eye"), Pose.ScaleY, (0f, 1f), (0.53f, 0.4f), (0.68f, 1.4f), (1.1f, 1f) },
            { 0.7f, FireEvent },
        },
        Flinch(),
        Death(bursting: ["shell", Both("eye")], flying: [Both("wing")], MiniBreaksAt),
    ];
}
