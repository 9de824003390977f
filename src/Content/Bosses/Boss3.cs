using Boss;
using static Vantoria.Content.Bosses.BossClips;
using static Vantoria.Content.Bosses.BossParts;

namespace Vantoria.Content.Bosses;

/// <summary>A machine built around a single eye, with a rotating ring and two turrets.</summary>
public static class Boss3
{
    [Template("Boss/Look/boss_3")]
    public static readonly Template<Skeleton> Look = new(() => new SceneObject("boss_3")
    {
        new Skeleton { Clips = Clips, InitialClip = Idle },
        new SceneObject("body")
            {
                Part("shell", "boss/boss_3_body", 0),
                Part("ring", "boss/boss_3_ring", -2),
                Part("eye", "boss/boss_3_eye", 2),
            }
            .AddPair("wing", "boss/boss_3_wing", -3, 0.92f, 0f)
            .AddPair("turret", "boss/boss_3_turret", 2, 0.88f, -0.72f),
    });

    [Template("Enemy/boss_3")]
    public static readonly Template<EnemyInfo> Fighter =
        BossBody.Fighter(new("boss_3", Look, Level: 12)
        {
            HpFactor = 0.85f, Pace = 0.86f, Growth = 1.74f, BreakOffParts = [["wing right"], ["turret left"]],
        }, boss =>
        {
            // Both arms of the spiral fire along the same lines, 30° apart, so the ship can stay in the gaps between the lines.
            boss.Attack(new Boss3_Attack1 { listGun = [boss.Spiral(2, "eye", balls: 10, turns: 0.75f, speed: 2.4f, pause: 0.5f)] });
            boss.Attack(new Boss3_Attack2 { listGun = [Turret("turret left"), Turret("turret right")] });
            boss.Attack(new Boss3_Attack3 { listGun = [boss.Wall("eye", times: 1 + boss.ExtraBullets)] });

            Gun Turret(string part) => boss.Bite(2, new(part, 0f, -0.6f), times: 4);
        });

    private static List<Clip> Clips =>
    [
        new(Idle, 6f)
        {
            { "body", Pose.Y, (0f, 0f), (1.5f, 0.08f), (3f, 0f), (4.5f, 0.08f), (6f, 0f) },
            { "ring", Pose.Rotation, (0f, 0f), (6f, 360f, Ease.Linear) },
            { Both("wing"), Pose.Rotation, (0f, -3f), (3f, 5f), (6f, -3f) },
            { Both("turret"), Pose.Rotation, (0f, 0f), (1.5f, 12f), (3f, 0f), (4.5f, -12f), (6f, 0f) },
            { "eye", Pose.X, (1f, 0f), (1.2f, 0.07f), (2.6f, 0.07f), (2.8f, -0.07f), (4.4f, -0.07f), (4.6f, 0f) },
        },
        new(Angry, 1.2f)
        {
            { "body", Pose.Y, (0f, 0f), (0.15f, 0.03f), (0.3f, 0f), (0.45f, 0.03f), (0.6f, 0f),
                (0.75f, 0.03f), (0.9f, 0f), (1.05f, 0.03f), (1.2f, 0f) },
            { "ring", Pose.Rotation, (0f, 0f), (1.2f, 360f, Ease.Linear) },
            { Both("wing"), Pose.Rotation, (0f, 12f), (0.3f, 16f), (0.6f, 12f), (0.9f, 16f), (1.2f, 12f) },
            { Both("turret"), Pose.Rotation, (0f, -20f), (0.6f, 20f), (1.2f, -20f) },
            { "eye", Pose.Scale, (0f, 1.1f), (0.3f, 1.25f), (0.6f, 1.1f), (0.9f, 1.25f), (1.2f, 1.1f) },
        },
        new(Attack, 1.4f, loops: false)
        {
            // The ring winds back by a quarter turn before it spins forwards.
            { "body", Pose.Y, (0f, 0f), (0.6f, 0.12f), (0.72f, 0.3f, Ease.OutCubic), (1.4f, 0f) },
            { "ring", Pose.Rotation, (0f, 0f), (0.7f, -90f, Ease.InOutQuad), (1.4f, 360f, Ease.OutCubic) },
            { Both("wing"), Pose.Rotation, (0f, 0f), (0.6f, -10f), (0.75f, 14f, Ease.OutBack), (1.4f, 0f) },
            { Both("turret"), Pose.Y, (0f, 0f), (0.66f, 0f), (0.72f, 0.24f, Ease.OutCubic), (1.1f, 0f) },
            { "eye", Pose.Scale, (0f, 1f), (0.6f, 0.7f), (0.72f, 1.4f, Ease.OutBack), (1.4f, 1f) },
            { 0.68f, FireEvent },
        },
        Flinch(),
        Death(bursting: ["shell", "eye"], flying: [Both("wing"), Both("turret"), "ring"]),
    ];
}
