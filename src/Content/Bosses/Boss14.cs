using Boss;
using Vantoria.Content.Bullets;
using static Vantoria.Content.Bosses.BossClips;
using static Vantoria.Content.Bosses.BossParts;

namespace Vantoria.Content.Bosses;

/// <summary>Frostbeard: a polite old walrus with huge tusks, a woollen cap and an icy beard.</summary>
public static class Boss14
{
    [Template("Boss/Look/boss_14")]
    public static readonly Template<Skeleton> Look = new(() => new SceneObject("boss_14")
    {
        new Skeleton { Clips = Clips, InitialClip = Idle },
        new SceneObject("body")
            {
                Part("head", "boss/boss_14_body", 0, 0f, -0.2f),
                Part("beard", "boss/boss_14_beard", 2, 0f, -0.1f),
                Part("nose", "boss/boss_14_nose", 4, 0f, 0.08f),
                Part("cap", "boss/boss_14_hat", 5, 0f, 1.38f),
            }
            .AddPair("flipper", "boss/boss_14_flipper", -3, 1.46f, -0.3f)
            .AddPair("tusk", "boss/boss_14_tusk", 3, 0.56f, -0.3f)
            .AddPair("eye", "boss/boss_14_eye", 2, 0.56f, 0.46f),
    });

    [Template("Enemy/boss_14")]
    public static readonly Template<EnemyInfo> Fighter =
        BossBody.Fighter(new("boss_14", Look, Level: 56)
        {
            RingBullet = SignatureBullets.Snowball, WallBullet = SignatureBullets.SnowBrick,
            Pace = 0.76f, BreakOffParts = [["cap"], ["tusk left"]], Radius = 0.85f,
        }, boss =>
        {
            // Higher difficulties have wider streams. Start them further apart to keep the gap.
            var side = 2.4f + 0.7f * boss.ExtraBullets;
            Spot left = (-side, -1.8f), right = (side, -1.8f);
            boss.Attack(new Boss14_Attack1 { listGun = [WideStream(left), WideStream(right)] });
            boss.Attack(new Boss14_Attack2
            {
                listGun =
                [
                    boss.Fan(7, "nose", 20f, ball: SignatureBullets.Snowball, times: 2),
                    boss.Fan(6, "nose", 20f, BossBody.Slow, SignatureBullets.Snowball),
                ],
            });
            boss.Attack(new Boss14_Attack3 { listGun = [boss.Wall("beard", times: 2)] });
            boss.Attack(new Boss14_Attack4 { listGun = [boss.Mines(3, "beard", 34f, 6f)] });

            GunOneForAll WideStream(Spot tusk) => boss.Comb(2, tusk, 0.7f, rows: 2, ball: EnemyBullets.Big);
        });

    private static List<Clip> Clips =>
    [
        new(Idle, 4f)
        {
            { "body", Pose.Y, (0f, 0f), (2f, 0.1f), (4f, 0f) },
            { "head", Pose.ScaleX, (0f, 1f), (1.8f, 1.05f), (2.8f, 0.98f, Ease.OutCubic), (4f, 1f) },
            { "beard", Pose.ScaleY, (0f, 1f), (1.8f, 0.92f), (2.6f, 1.12f, Ease.OutCubic), (4f, 1f) },
            { Both("tusk"), Pose.Rotation, (0f, 0f), (1.8f, 3f), (2.8f, -3f), (4f, 0f) },
            { Both("flipper"), Pose.Rotation, (0f, -6f), (2f, 10f), (4f, -6f) },
            { "cap", Pose.Rotation, (0f, -3f), (2f, 3f), (4f, -3f) },
            { "nose", Pose.Scale, (1.8f, 1f), (2.2f, 1.12f), (2.8f, 1f) },
            // The walrus dozes off, then wakes with a start.
            { Both("eye"), Pose.ScaleY, (0f, 0.9f), (1.6f, 0.2f), (2.7f, 0.15f), (2.85f, 1.2f, Ease.OutBack), (4f, 0.9f) },
        },
        new(Angry, 0.8f)
        {
            { "body", Pose.Y, Swings(0.8f, 2, 0f, 0.08f) },
            { "beard", Pose.ScaleY, Swings(0.8f, 2, 0.92f, 1.12f) },
            { Both("tusk"), Pose.Rotation, Swings(0.8f, 2, -6f, 8f) },
            { Both("flipper"), Pose.Rotation, Swings(0.8f, 2, -16f, 28f) },
            { "cap", Pose.Y, Swings(0.8f, 2, 0f, 0.12f) },
            { Both("eye"), Pose.Scale, Swings(0.8f, 1, 1.12f, 1.25f) },
        },
        new(Attack, 1.4f, loops: false)
        {
            // The walrus sneezes: he draws back twice, then jerks forward.
            { "body", Pose.Y, (0f, 0f), (0.25f, 0.12f), (0.35f, 0.1f), (0.62f, 0.32f, Ease.OutCubic), (0.73f, -0.26f, Ease.OutCubic), (1.4f, 0f) },
            { "body", Pose.ScaleY, (0f, 1f), (0.62f, 1.08f), (0.73f, 0.92f, Ease.OutCubic), (1.4f, 1f) },
            { "nose", Pose.Scale, (0f, 1f), (0.62f, 1.35f), (0.74f, 0.85f), (1.4f, 1f) },
            { "beard", Pose.ScaleY, (0f, 1f), (0.62f, 0.8f), (0.75f, 1.3f, Ease.OutBack), (1.4f, 1f) },
            { Both("tusk"), Pose.Rotation, (0f, 0f), (0.62f, 16f, Ease.OutCubic), (0.74f, -6f, Ease.OutBack), (1.4f, 0f) },
            { Both("flipper"), Pose.Rotation, (0f, 0f), (0.62f, 42f, Ease.OutCubic), (0.74f, -14f, Ease.OutBack), (1.4f, 0f) },
            { "cap", Pose.Y, (0.7f, 0f), (0.84f, 0.35f, Ease.OutQuad), (1.1f, 0f, Ease.InQuad) },
            { Both("eye"), Pose.ScaleY, (0f, 1f), (0.6f, 0.15f), (0.74f, 0.1f), (0.95f, 1.2f), (1.4f, 1f) },
            { 0.7f, FireEvent },
        },
        Flinch(),
        Death(bursting: ["head", "nose", Both("eye")], flying: [Both("tusk"), Both("flipper"), "cap", "beard"]),
    ];
}
