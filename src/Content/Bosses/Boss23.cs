using Boss;
using Vantoria.Content.Bullets;
using static Vantoria.Content.Bosses.BossClips;
using static Vantoria.Content.Bosses.BossParts;

namespace Vantoria.Content.Bosses;

/// <summary>Sir Pumpkin: a pumpkin lantern with a leaf for a cape.</summary>
public static class Boss23
{
    [Template("Boss/Look/boss_23")]
    public static readonly Template<Skeleton> Look = new(() => new SceneObject("boss_23")
    {
        new Skeleton { Clips = Clips, InitialClip = Idle },
        new SceneObject("body")
            {
                Part("shell", "boss/boss_23_shell", 0),
                Part("grin", "boss/boss_23_grin", 2, 0f, -0.5f),
                Part("flame", "boss/boss_23_flame", -1, 0f, 0.74f),
                Part("nose", "boss/boss_23_nose", 2, 0f, -0.02f),
                Part("lid", "boss/boss_23_lid", 3, 0f, 0.78f),
            }
            .AddPair("cape", "boss/boss_23_cape", -3, 0.84f, 0.4f)
            .AddPair("root", "boss/boss_23_root", -1, 0.52f, -0.98f)
            .AddPair("eye", "boss/boss_23_eye", 3, 0.64f, 0.21f),
    });

    /// <summary>A pumpkin boss. When it gets angry, its lid breaks off and reveals the candle inside.</summary>
    [Template("Enemy/boss_23")]
    public static readonly Template<EnemyInfo> Fighter =
        BossBody.Fighter(new("boss_23", Look, Level: 92)
        {
            RingBullet = SignatureBullets.Pumpkin, StreamBullet = SignatureBullets.Pip, WallBullet = SignatureBullets.PumpkinBrick,
            Pace = 0.82f, BreakOffParts = [["cape left"], ["lid"]], Radius = 0.8f,
        }, boss =>
    {
        boss.Attack(new Boss23_Attack1 { listGun = [boss.Fan(11, "grin", 13f, ball: SignatureBullets.Pip)] });
        boss.Attack(new Boss23_Attack2 { listGun = [boss.Curls(10, "flame", 15f)] });
        boss.Attack(new Boss23_Attack3 { listGun = [boss.Wall("shell")] });
        boss.Attack(new Boss23_Attack4 { listGun = [boss.Popcorn(8, "grin", 170f, 2.5f, EnemyBullets.Small)] });
        boss.Attack(new Boss23_Attack5 { listGun = [boss.Hose("nose", 4, 4.1f)] });
        boss.Attack(new Boss23_Attack6 { listGun = [boss.Boomerangs(4, "shell", 28f, 6f, SignatureBullets.Leaf)] });
        boss.Attack(new Boss23_Attack7
        {
            listGun = [boss.Ring(10, "lid"), boss.Ring(10, "grin", turned: 0.5f), boss.Ring(10, (0f, -1.4f))],
            restTimeBetweenGuns = 0.8f, restTimeBetweenLoop = 0f,
        });
    });

    private static List<Clip> Clips =>
    [
        new(Idle, 3.2f)
        {
            { "body", Pose.Y, Swings(3.2f, 2, 0f, 0.06f) },
            { "shell", Pose.ScaleY, Swings(3.2f, 2, 1f, 1.03f) },
            { "lid", Pose.Y, Swings(3.2f, 2, 0f, 0.06f) },
            { Both("cape"), Pose.Rotation, Swings(3.2f, 2, -3f, 6f) },
            { Both("root"), Pose.Rotation, Swings(3.2f, 4, -6f, 6f) },
            // The candle inside flickers.
            { "grin", Pose.Alpha, (0f, 1f), (0.3f, 0.75f), (0.4f, 1f), (1.1f, 0.8f), (1.2f, 1f), (1.9f, 0.7f), (2.1f, 1f), (2.8f, 0.85f),
                (3.2f, 1f) },
            { "flame", Pose.ScaleY, Swings(3.2f, 8, 0.9f, 1.1f) },
            { Both("eye"), Pose.ScaleY, (2.3f, 1f), (2.4f, 0.1f), (2.55f, 1f) },
        },
        new(Angry, 0.6f)
        {
            { "body", Pose.Rotation, Swings(0.6f, 1, -4f, 4f) },
            { Both("cape"), Pose.Rotation, Swings(0.6f, 2, 4f, 16f) },
            { Both("root"), Pose.Rotation, Swings(0.6f, 2, -14f, 14f) },
            { "flame", Pose.Scale, Swings(0.6f, 3, 1.15f, 1.45f) },
            { "grin", Pose.ScaleY, Swings(0.6f, 2, 1f, 1.2f) },
            { Both("eye"), Pose.Scale, (0f, 1.05f), (0.3f, 1.16f), (0.6f, 1.05f) },
        },
        new(Attack, 1.3f, loops: false)
        {
            // The pumpkin takes a deep breath, then its lid jumps.
            { "body", Pose.Y, (0f, 0f), (0.58f, 0.24f, Ease.OutCubic), (0.72f, -0.22f, Ease.OutCubic), (1.3f, 0f) },
            { "shell", Pose.ScaleX, (0f, 1f), (0.58f, 1.1f), (0.72f, 0.94f, Ease.OutCubic), (1.3f, 1f) },
            { "lid", Pose.Y, (0f, 0f), (0.6f, -0.04f), (0.76f, 0.45f, Ease.OutCubic), (1.05f, 0f, Ease.InQuad), (1.3f, 0f) },
            { "lid", Pose.Rotation, (0.6f, 0f), (0.8f, -12f), (1.05f, 0f) },
            { "grin", Pose.ScaleY, (0f, 1f), (0.58f, 0.5f), (0.72f, 1.35f, Ease.OutBack), (1.3f, 1f) },
            { "flame", Pose.Scale, (0f, 1f), (0.6f, 0.7f), (0.74f, 1.6f, Ease.OutBack), (1.3f, 1f) },
            { Both("cape"), Pose.Rotation, (0f, 0f), (0.58f, -14f, Ease.OutCubic), (0.74f, 26f, Ease.OutBack), (1.3f, 0f) },
            { 0.7f, FireEvent },
        },
        Flinch(),
        Death(bursting: ["shell", "grin", "nose", "flame", Both("eye")], flying: [Both("cape"), Both("root"), "lid"]),
    ];
}
