using Boss;
using static Vantoria.Content.Bosses.BossClips;
using static Vantoria.Content.Bosses.BossParts;

namespace Vantoria.Content.Bosses;

/// <summary>An armoured crawler with large claws and a sting.</summary>
public static class Boss2
{
    [Template("Boss/Look/boss_2")]
    public static readonly Template<Skeleton> Look = new(() => new SceneObject("boss_2")
    {
        new Skeleton { Clips = Clips, InitialClip = Idle },
        new SceneObject("body")
            {
                Part("shell", "boss/boss_2_body", 0),
                Part("tail", "boss/boss_2_tail", -3, 0f, 0.5f),
                Part("brow", "boss/boss_2_brow", 2, 0f, -0.14f),
            }
            .AddPair("claw", "boss/boss_2_claw", -1, 0.98f, -0.08f)
            .AddPair("eye", "boss/boss_2_eye", 2, 0.5f, -0.4f),
    });

    [Template("Enemy/boss_2")]
    public static readonly Template<EnemyInfo> Fighter = BossBody.Fighter(new("boss_2", Look, Level: 8)
    {
        Pace = 1f, BreakOffParts = [["brow"], ["tail"]],
    }, boss =>
    {
        boss.Attack(new Boss2_Attack1 { listGun = [boss.Comb(4, "brow", 1.5f, speed: 3.9f).Times(2, 0.9f)] });
        // Each claw fires a fan of bullets. The two fans cross in front of the boss.
        Gun Claw(string part, float turned) => boss.Fan(4, new(part, 0f, -1.5f), 16f, 3.9f, turned: turned, times: 3 + boss.ExtraBullets, pause: 0.8f);
        boss.Attack(new Boss2_Attack2 { listGun = [Claw("claw left", 22f), Claw("claw right", -22f)] });
        boss.Attack(new Boss2_Attack3 { listGun = [boss.Bite(5, new("tail", 0f, 1.5f), speed: 5f, times: 3, pause: 0.6f)] });
    });

    private static List<Clip> Clips =>
    [
        new(Idle, 2.8f)
        {
            { "body", Pose.Y, (0f, 0f), (1.4f, 0.07f), (2.8f, 0f) },
            { "tail", Pose.Rotation, (0f, -9f), (1.4f, 9f), (2.8f, -9f) },
            { Both("claw"), Pose.Rotation, (0f, -4f), (1.2f, 6f), (2.8f, -4f) },
            { "brow", Pose.Scale, (0f, 1f), (1.4f, 1.2f), (2.8f, 1f) },
            { Both("eye"), Pose.ScaleY, (2.2f, 1f), (2.28f, 0.1f), (2.4f, 1f) },
        },
        new(Angry, 0.6f)
        {
            { "body", Pose.Y, (0f, 0f), (0.15f, 0.05f), (0.3f, 0f), (0.45f, 0.05f), (0.6f, 0f) },
            { "tail", Pose.Rotation, (0f, -16f), (0.3f, 16f), (0.6f, -16f) },
            { Both("claw"), Pose.Rotation, (0f, 24f), (0.15f, 14f), (0.3f, 24f), (0.45f, 14f), (0.6f, 24f) },
            { "brow", Pose.Scale, (0f, 1.3f), (0.3f, 1.7f), (0.6f, 1.3f) },
            { Both("eye"), Pose.ScaleY, (0f, 1.2f), (0.3f, 1.35f), (0.6f, 1.2f) },
        },
        new(Attack, 1.2f, loops: false)
        {
            // The claws open wide, then snap shut.
            { "body", Pose.Y, (0f, 0f), (0.5f, 0.25f, Ease.OutCubic), (0.6f, 0.25f), (0.72f, -0.25f, Ease.OutCubic), (1.2f, 0f) },
            { "tail", Pose.ScaleY, (0f, 1f), (0.55f, 0.8f), (0.7f, 1.3f, Ease.OutBack), (1.2f, 1f) },
            { Both("claw"), Pose.Rotation, (0f, 0f), (0.5f, 38f, Ease.OutCubic), (0.6f, 40f), (0.7f, -24f, Ease.OutBack), (1.2f, 0f) },
            { "brow", Pose.Scale, (0f, 1f), (0.6f, 2f), (0.72f, 1f), (1.2f, 1f) },
            { 0.68f, FireEvent },
        },
        Flinch(),
        Death(bursting: ["shell", "brow", Both("eye")], flying: [Both("claw"), "tail"]),
    ];
}
