using Boss;
using static Vantoria.Content.Bosses.BossClips;
using static Vantoria.Content.Bosses.BossParts;

namespace Vantoria.Content.Bosses;

/// <summary>A horned beast with a burning core in its jaws.</summary>
public static class Boss1
{
    [Template("Boss/Look/boss_1")]
    public static readonly Template<Skeleton> Look = new(() => new SceneObject("boss_1")
    {
        new Skeleton { Clips = Clips, Skins = [Ember()], InitialClip = Idle },
        new SceneObject("body")
            {
                Part("shell", "boss/boss_1_body", 0),
                Part("jaw", "boss/boss_1_jaw", -1, 0f, -0.7f),
                Part("core", "boss/boss_1_core", -1, 0f, -0.62f),
            }
            .AddPair("wing", "boss/boss_1_wing", -2, 0.96f, -0.06f)
            .AddPair("horn", "boss/boss_1_horn", -1, 0.72f, 0.92f)
            .AddPair("eye", "boss/boss_1_eye", 2, 0.58f, 0.04f),
    });

    [Template("Enemy/boss_1")]
    public static readonly Template<EnemyInfo> Fighter = BossBody.Fighter(new("boss_1", Look, Level: 4)
    {
        Pace = 0.87f, BreakOffParts = [["horn left"], ["horn right"]],
    }, boss =>
    {
        boss.Attack(new Boss1_Attack1 { listGun = [boss.Bite(3, "core", speed: 5f, times: 3, pause: 0.6f)] });
        boss.Attack(new Boss1_Attack2 { listGun = [Horn("horn left", -0.6f), Horn("horn right", 0.6f)] });
        boss.Attack(new Boss1_Attack3 { listGun = [boss.Rings(12, 4, "core", 3.8f, pause: 0.65f)] });

        Gun Horn(string part, float tip) => boss.Bite(1, new(part, tip, 0.8f), times: 3);
    });

    private static SkeletonSkin Ember() => BuildSkin("ember",
        ("shell", "boss/boss_1_body_ember"), ("jaw", "boss/boss_1_jaw_ember"), ("core", "boss/boss_1_core_ember"),
        ("wing right", "boss/boss_1_wing_ember"), ("wing left", "boss/boss_1_wing_ember"),
        ("horn right", "boss/boss_1_horn_ember"), ("horn left", "boss/boss_1_horn_ember"),
        ("eye right", "boss/boss_1_eye_ember"), ("eye left", "boss/boss_1_eye_ember"));

    private static List<Clip> Clips =>
    [
        new(Idle, 2.4f)
        {
            { "body", Pose.Y, (0f, 0f), (1.2f, 0.1f), (2.4f, 0f) },
            { Both("wing"), Pose.Rotation, (0f, -5f), (1.3f, 7f), (2.4f, -5f) },
            { Both("horn"), Pose.Rotation, (0f, 0f), (1.2f, 3f), (2.4f, 0f) },
            { "jaw", Pose.Y, (0f, 0f), (1.2f, -0.05f), (2.4f, 0f) },
            { "core", Pose.Scale, (0f, 1f), (0.6f, 1.15f), (1.2f, 1f), (1.8f, 1.15f), (2.4f, 1f) },
            { Both("eye"), Pose.ScaleY, (1.9f, 1f), (1.98f, 0.1f), (2.1f, 1f) },
        },
        new(Angry, 0.8f)
        {
            { "body", Pose.Y, (0f, 0f), (0.2f, 0.05f), (0.4f, 0f), (0.6f, 0.05f), (0.8f, 0f) },
            { Both("wing"), Pose.Rotation, (0f, 14f), (0.1f, 19f), (0.2f, 14f), (0.3f, 19f),
                (0.4f, 14f), (0.5f, 19f), (0.6f, 14f), (0.7f, 19f), (0.8f, 14f) },
            { Both("horn"), Pose.Rotation, (0f, -12f), (0.4f, -8f), (0.8f, -12f) },
            { "jaw", Pose.Y, (0f, -0.16f), (0.2f, -0.2f), (0.4f, -0.16f), (0.6f, -0.2f), (0.8f, -0.16f) },
            { "core", Pose.Scale, (0f, 1.3f), (0.2f, 1.6f), (0.4f, 1.3f), (0.6f, 1.6f), (0.8f, 1.3f) },
            { Both("eye"), Pose.Scale, (0f, 1.15f), (0.4f, 1.25f), (0.8f, 1.15f) },
        },
        new(Attack, 1.3f, loops: false)
        {
            // The beast draws back, pauses, then strikes.
            { "body", Pose.Y, (0f, 0f), (0.45f, 0.3f, Ease.OutCubic), (0.6f, 0.32f), (0.72f, -0.3f, Ease.OutCubic), (1.3f, 0f) },
            { Both("wing"), Pose.Rotation, (0f, 0f), (0.45f, -20f, Ease.OutCubic), (0.6f, -22f), (0.72f, 26f, Ease.OutBack), (1.3f, 0f) },
            { Both("horn"), Pose.Rotation, (0f, 0f), (0.5f, 12f), (0.72f, -14f, Ease.OutBack), (1.3f, 0f) },
            { "jaw", Pose.Y, (0f, 0f), (0.45f, 0.06f), (0.6f, 0.06f), (0.7f, -0.28f, Ease.OutBack), (1f, -0.22f), (1.3f, 0f) },
            { "core", Pose.Scale, (0f, 1f), (0.6f, 0.5f), (0.7f, 2.1f, Ease.OutCubic), (1.3f, 1f) },
            { Both("eye"), Pose.ScaleY, (0f, 1f), (0.45f, 0.5f), (0.6f, 0.5f), (0.7f, 1.3f), (1.3f, 1f) },
            { 0.68f, FireEvent },
        },
        Flinch(),
        Death(bursting: ["shell", "core", Both("eye")], flying: [Both("wing"), Both("horn"), "jaw"]),
    ];
}
