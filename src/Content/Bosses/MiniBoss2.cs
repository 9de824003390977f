using static Vantoria.Content.Bosses.BossClips;
using static Vantoria.Content.Bosses.BossParts;

namespace Vantoria.Content.Bosses;

/// <summary>The round gunner between two cannons.</summary>
public static class MiniBoss2
{
    [Template("Boss/Look/mini_2")]
    public static readonly Template<Skeleton> Look = new(() => new SceneObject("mini_2")
    {
        new Skeleton { Clips = Clips, PlayFirst = Idle },
        new SceneObject("body") { Part("shell", "boss/mini_2_body", 0) }
            .AddPair("cannon", "boss/mini_2_cannon", 1, 0.88f, 0f)
            .AddPair("eye", "boss/mini_2_eye", 2, 0.28f, 0.14f),
    });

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
