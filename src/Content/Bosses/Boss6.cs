using Boss;
using Vantoria.Content.Bullets;
using static Vantoria.Content.Bosses.BossClips;
using static Vantoria.Content.Bosses.BossParts;

namespace Vantoria.Content.Bosses;

/// <summary>Furnace Granny: a pot-bellied stove with glasses, a rattling lid and two ladles.</summary>
public static class Boss6
{
    [Template("Boss/Look/boss_6")]
    public static readonly Template<Skeleton> Look = new(() => new SceneObject("boss_6")
    {
        new Skeleton { Clips = Clips, InitialClip = Idle },
        new SceneObject("body")
            {
                Part("shell", "boss/boss_6_body", 0, 0f, -0.2f),
                Part("feet", "boss/boss_6_feet", -3, 0f, -1.1f),
                Part("fire", "boss/boss_6_fire", 1, 0f, -0.84f),
                Part("lid", "boss/boss_6_lid", 3, 0f, 0.92f),
            }
            .AddPair("ladle", "boss/boss_6_ladle", -2, 1.12f, -0.06f)
            .AddPair("eye", "boss/boss_6_eye", 2, 0.58f, 0.16f),
    });

    [Template("Enemy/boss_6")]
    public static readonly Template<EnemyInfo> Fighter =
        BossBody.Fighter(new("boss_6", Look, Level: 24)
        {
            Growth = 1.76f, Pace = 0.93f, BreakOffParts = [["ladle left"], ["lid"]], Radius = 0.8f,
            // Narrow, because the ladles swing far out during attacks.
            Patrol = [new(0f, 3.4f), new(-0.76f, 3.7f), new(0f, 3f), new(0.76f, 3.7f)],
        }, boss =>
        {
            boss.Attack(new Boss6_Attack1 { listGun = [boss.Hose("fire", balls: 7, speed: 5f)] });
            boss.Attack(new Boss6_Attack2 { listGun = [boss.Sweep("fire", balls: 12)] });
            // The second fan is faster and flies through the gaps of the first one.
            boss.Attack(new Boss6_Attack3 { listGun = [boss.Fan(7, "fire", 17f, BossBody.Slow), boss.Fan(6, "fire", 17f, BossBody.Middle)] });
            boss.Attack(new Boss6_Attack4 { listGun = [boss.Popcorn(9, "lid", speed: 2.5f, ball: EnemyBullets.Small)] });
            boss.Attack(new Boss6_Attack5 { listGun = [boss.Rain(3, "fire")] });
            boss.Attack(new Boss6_Attack6 { listGun = [boss.Spiral(3, "lid", balls: 18, turns: 0.6f)] });
        });

    private static List<Clip> Clips =>
    [
        new(Idle, 2.6f)
        {
            { "body", Pose.Y, (0f, 0f), (1.3f, 0.07f), (2.6f, 0f) },
            { "lid", Pose.Y, (0f, 0f), (0.1f, 0.08f), (0.2f, 0f), (0.3f, 0.05f), (0.4f, 0f), (1.3f, 0f), (1.4f, 0.1f), (1.5f, 0f), (1.6f, 0.05f),
                (1.7f, 0f) },
            { "lid", Pose.Rotation, (0f, 0f), (0.1f, 3f), (0.3f, -3f), (0.4f, 0f), (1.3f, 0f), (1.4f, -4f), (1.6f, 3f), (1.7f, 0f) },
            { Both("ladle"), Pose.Rotation, (0f, -5f), (1.3f, 7f), (2.6f, -5f) },
            { "fire", Pose.ScaleY, (0f, 1f), (0.3f, 1.12f), (0.6f, 0.95f), (1f, 1.15f), (1.5f, 1f), (2f, 1.12f), (2.6f, 1f) },
            { Both("eye"), Pose.ScaleY, (2f, 1f), (2.08f, 0.3f), (2.2f, 1f) },
        },
        new(Angry, 0.6f)
        {
            { "body", Pose.Y, (0f, 0f), (0.15f, 0.05f), (0.3f, 0f), (0.45f, 0.05f), (0.6f, 0f) },
            { "body", Pose.ScaleX, (0f, 1f), (0.3f, 1.05f), (0.6f, 1f) },
            { Both("ladle"), Pose.Rotation, (0f, -16f), (0.15f, 14f), (0.3f, -16f), (0.45f, 14f), (0.6f, -16f) },
            { "fire", Pose.Scale, (0f, 1.1f), (0.15f, 1.3f), (0.3f, 1.1f), (0.45f, 1.3f), (0.6f, 1.1f) },
            { Both("eye"), Pose.Scale, (0f, 1.05f), (0.3f, 1.14f), (0.6f, 1.05f) },
        },
        new(Attack, 1.3f, loops: false)
        {
            // Pressure builds up until the lid jumps.
            { "body", Pose.ScaleX, (0f, 1f), (0.6f, 1.12f, Ease.InQuad), (0.72f, 0.94f, Ease.OutCubic), (1.3f, 1f) },
            { "body", Pose.Y, (0f, 0f), (0.6f, 0.12f), (0.72f, -0.2f, Ease.OutCubic), (1.3f, 0f) },
            { "lid", Pose.Y, (0f, 0f), (0.6f, -0.04f), (0.74f, 0.5f, Ease.OutCubic), (1.05f, 0f, Ease.InQuad), (1.15f, 0.08f), (1.25f, 0f) },
            { "lid", Pose.Rotation, (0.6f, 0f), (0.8f, 14f), (1.05f, 0f) },
            { Both("ladle"), Pose.Rotation, (0f, 0f), (0.58f, -24f, Ease.OutCubic), (0.74f, 36f, Ease.OutBack), (1.3f, 0f) },
            { "fire", Pose.Scale, (0f, 1f), (0.6f, 0.7f), (0.72f, 1.5f, Ease.OutBack), (1.3f, 1f) },
            { 0.7f, FireEvent },
        },
        Flinch(),
        Death(bursting: ["shell", "fire", Both("eye")], flying: [Both("ladle"), "lid", "feet"]),
    ];
}
