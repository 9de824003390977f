using Boss;
using Vantoria.Content.Bullets;
using static Vantoria.Content.Bosses.BossClips;
using static Vantoria.Content.Bosses.BossParts;

namespace Vantoria.Content.Bosses;

/// <summary>Lady Chomp: a well-mannered flower in a pot, with two snapping heads on vines.</summary>
public static class Boss22
{
    [Template("Boss/Look/boss_22")]
    public static readonly Template<Skeleton> Look = new(() => new SceneObject("boss_22")
    {
        new Skeleton { Clips = Clips, InitialClip = Idle },
        new SceneObject("body")
            {
                Part("shell", "boss/boss_22_shell", 0),
                Part("petals", "boss/boss_22_petals", 1, 0f, 0.34f),
                Part("face", "boss/boss_22_face", 2, 0f, 0.34f),
            }
            .AddPair("vine", "boss/boss_22_vine", -2, 0.34f, -0.26f)
            .AddPair("chin", "boss/boss_22_chin", -1, 1.5f, 0.6f)
            .AddPair("snap", "boss/boss_22_snap", 1, 2.16f, 0.8f)
            .AddPair("eye", "boss/boss_22_eye", 4, 0.19f, 0.4f),
    });

    [Template("Enemy/boss_22")]
    public static readonly Template<EnemyInfo> Fighter =
        BossBody.Fighter(new("boss_22", Look, Level: 88)
        {
            Pace = 0.83f, RingBullet = SignatureBullets.Petal, StreamBullet = SignatureBullets.Tooth,
            BreakOffParts = [["snap left"], ["petals"]], Radius = 0.7f, HpFactor = 0.76f,
        }, boss =>
    {
        Spot left = new("chin left", -0.2f, -0.2f), right = new("chin right", 0.2f, -0.2f);
        boss.Attack(new Boss22_Attack1 { listGun = [boss.Hose(left, 6 - boss.ExtraBullets, 4.4f + 0.25f * boss.ExtraBullets)] });
        boss.Attack(new Boss22_Attack2 { listGun = [boss.Ring(14, "face")] });
        boss.Attack(new Boss22_Attack3 { listGun = [boss.Comb(5, "shell", 1.5f, BossBody.Slow, rows: 2, ball: EnemyBullets.Small)] });
        boss.Attack(new Boss22_Attack4 { listGun = [boss.Bubbles(3, "face", 32f, 2.4f)] });
        boss.Attack(new Boss22_Attack5
        {
            listGun = [boss.Fan(5, left, turned: 20f, ball: SignatureBullets.Tooth), boss.Fan(5, right, turned: -20f, ball: SignatureBullets.Tooth)],
        });
        boss.Attack(new Boss22_Attack6 { listGun = [boss.Hose(right, 7 - boss.ExtraBullets, 5.2f + 0.25f * boss.ExtraBullets)] });
        // The flower sheds petals in parallel with the other attacks.
        boss.AddParallelAttack(new BossCombat_JustFire { listGun = [boss.Ring(7 - boss.ExtraBullets, "face", 2.4f)] }, first: 3f, rest: 7f);
    });

    private static List<Clip> Clips =>
    [
        new(Idle, 3f)
        {
            { "body", Pose.Y, Swings(3f, 2, 0f, 0.05f) },
            { "petals", Pose.Rotation, (0f, 0f), (3f, 40f, Ease.Linear) },
            { "face", Pose.Y, Swings(3f, 1, 0f, 0.05f) },
            // The two heads chew alternately.
            { "snap right", Pose.Rotation, (0f, 0f), (0.3f, -24f), (0.5f, 0f), (0.8f, -24f), (1f, 0f), (3f, 0f) },
            { "snap left", Pose.Rotation, (0f, 0f), (1.5f, 0f), (1.8f, 24f), (2f, 0f), (2.3f, 24f), (2.5f, 0f), (3f, 0f) },
            { Both("eye"), Pose.ScaleY, (0f, 0.9f), (2.2f, 0.9f), (2.3f, 0.1f), (2.45f, 0.9f) },
        },
        new(Angry, 0.6f)
        {
            { "body", Pose.Rotation, Swings(0.6f, 1, -4f, 4f) },
            { "face", Pose.X, Swings(0.6f, 3, -0.04f, 0.04f) },
            { Both("snap"), Pose.Rotation, Swings(0.6f, 2, 0f, -34f) },
            { Both("eye"), Pose.Scale, (0f, 1.15f), (0.3f, 1.35f), (0.6f, 1.15f) },
        },
        new(Attack, 1.3f, loops: false)
        {
            // Both mouths open wide, then snap shut.
            { "body", Pose.Y, (0f, 0f), (0.58f, 0.2f, Ease.OutCubic), (0.72f, -0.2f, Ease.OutCubic), (1.3f, 0f) },
            { Both("snap"), Pose.Rotation, (0f, 0f), (0.58f, -58f, Ease.OutCubic), (0.7f, 6f, Ease.InQuad), (0.85f, -8f), (1.3f, 0f) },
            { Both("chin"), Pose.Y, (0f, 0f), (0.58f, -0.1f), (0.7f, 0.04f), (1.3f, 0f) },
            { "petals", Pose.Scale, (0f, 1f), (0.58f, 0.75f), (0.72f, 1.3f, Ease.OutBack), (1.3f, 1f) },
            { "face", Pose.Scale, (0f, 1f), (0.58f, 0.92f), (0.72f, 1.12f), (1.3f, 1f) },
            { 0.7f, FireEvent },
        },
        Flinch(),
        Death(bursting: ["face", Both("eye"), "petals"], flying: [Both("snap"), Both("chin"), Both("vine"), "shell"]),
    ];
}
