using Boss;
using static Vantoria.Content.Bosses.BossClips;
using static Vantoria.Content.Bosses.BossParts;

namespace Vantoria.Content.Bosses;

/// <summary>Cranky Crane: a shouting cabin between two arms with swinging hooks.</summary>
public static class Boss4
{
    [Template("Boss/Look/boss_4")]
    public static readonly Template<Skeleton> Look = new(() => new SceneObject("boss_4")
    {
        new Skeleton { Clips = Clips, InitialClip = Idle },
        new SceneObject("body")
            {
                Part("shell", "boss/boss_4_body", 0, 0f, 0.05f),
                Part("jaw", "boss/boss_4_jaw", 1, 0f, -0.62f),
                Part("lamp", "boss/boss_4_lamp", -3, 0f, 1.12f),
            }
            .AddPair("arm", "boss/boss_4_arm", -2, 0.06f, 1.12f)
            .AddPair("hook", "boss/boss_4_hook", -1, 2.22f, 0.9f)
            .AddPair("eye", "boss/boss_4_eye", 2, 0.6f, 0.2f),
    });

    [Template("Enemy/boss_4")]
    public static readonly Template<EnemyInfo> Fighter =
        BossBody.Fighter(new("boss_4", Look, Level: 16) { Pace = 0.89f, Growth = 1.4f, BreakOffParts = [["hook left"], ["hook right"]] }, boss =>
        {
            Spot left = new("hook left", 0f, -1.7f), right = new("hook right", 0f, -1.7f);
            Gun Rivets(Spot from) => boss.Comb(3, from, 1.5f, rows: 2);
            EnemyCombat[] attacks =
            [
                boss.Attack(new Boss4_Attack1
                {
                    listGun = [Rivets(left), Rivets("jaw"), Rivets(right)], restTimeBetweenGuns = 0.7f, restTimeBetweenLoop = 0f,
                }),
                boss.Attack(new Boss4_Attack2 { listGun = [boss.Bite(4, "jaw")] }),
                boss.Attack(new Boss4_Attack3 { listGun = [boss.Hose("lamp", balls: 7, speed: 4.5f)] }),
                boss.Attack(new Boss4_Attack4
                {
                    gunRadiate1 = boss.Ring(8, left), gunRadiate2 = boss.Ring(8, right), gunCenter = boss.Volley(3, "jaw"),
                    fireRate = 2f, gunCenterStepAngle = 24f,
                }),
                boss.Attack(new Boss4_Attack5 { listGun = [boss.Mines(4, "jaw")] }),
            ];
            // Unlike the default script, this one shuffles the attacks on every difficulty, even the lowest.
            boss.UseScript(new Boss4_Combat { listAttack = [.. attacks], restTime = 0.4f });
        });

    private static List<Clip> Clips =>
    [
        new(Idle, 3.2f)
        {
            { "body", Pose.Y, (0f, 0f), (1.6f, 0.07f), (3.2f, 0f) },
            { Both("arm"), Pose.Rotation, (0f, 1f), (1.6f, -2f), (3.2f, 1f) },
            { Both("hook"), Pose.Rotation, (0f, -12f), (0.8f, 0f), (1.6f, 12f), (2.4f, 0f), (3.2f, -12f) },
            { "jaw", Pose.Y, (0f, 0f), (0.4f, -0.05f), (0.6f, 0f), (0.8f, -0.05f), (1f, 0f) },
            { "lamp", Pose.Rotation, (0f, -14f), (1.6f, 14f), (3.2f, -14f) },
            { Both("eye"), Pose.ScaleY, (2.6f, 1f), (2.68f, 0.1f), (2.8f, 1f) },
        },
        new(Angry, 0.8f)
        {
            { "body", Pose.Y, (0f, 0f), (0.2f, 0.06f), (0.4f, 0f), (0.6f, 0.06f), (0.8f, 0f) },
            { Both("hook"), Pose.Rotation, (0f, -26f), (0.4f, 26f), (0.8f, -26f) },
            { "jaw", Pose.Y, (0f, -0.04f), (0.1f, -0.2f), (0.2f, -0.04f), (0.3f, -0.2f), (0.4f, -0.04f), (0.5f, -0.2f), (0.6f, -0.04f),
                (0.7f, -0.2f), (0.8f, -0.04f) },
            { "lamp", Pose.Rotation, (0f, -20f), (0.4f, 20f), (0.8f, -20f) },
            { Both("eye"), Pose.Scale, (0f, 1.15f), (0.4f, 1.28f), (0.8f, 1.15f) },
        },
        new(Attack, 1.3f, loops: false)
        {
            // The crane takes a deep breath, then shouts.
            { "body", Pose.Y, (0f, 0f), (0.55f, 0.25f, Ease.OutCubic), (0.64f, 0.25f), (0.74f, -0.22f, Ease.OutCubic), (1.3f, 0f) },
            { "body", Pose.ScaleX, (0f, 1f), (0.55f, 1.08f), (0.74f, 0.95f), (1.3f, 1f) },
            { Both("arm"), Pose.Rotation, (0f, 0f), (0.55f, 7f, Ease.OutCubic), (0.74f, -6f, Ease.OutBack), (1.3f, 0f) },
            { Both("hook"), Pose.Rotation, (0f, 0f), (0.55f, -34f, Ease.OutCubic), (0.74f, 30f, Ease.OutCubic), (1f, -12f), (1.3f, 0f) },
            { "jaw", Pose.Y, (0f, 0f), (0.6f, 0.05f), (0.7f, -0.3f, Ease.OutBack), (1f, -0.24f), (1.3f, 0f) },
            { Both("eye"), Pose.ScaleY, (0f, 1f), (0.55f, 0.5f), (0.7f, 1.3f), (1.3f, 1f) },
            { 0.7f, FireEvent },
        },
        Flinch(),
        Death(bursting: ["shell", "jaw", Both("eye")], flying: [Both("hook"), Both("arm"), "lamp"]),
    ];
}
