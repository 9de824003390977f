using Boss;
using Vantoria.Content.Bullets;
using static Vantoria.Content.Bosses.BossClips;
using static Vantoria.Content.Bosses.BossParts;

namespace Vantoria.Content.Bosses;

/// <summary>Tin Elephant: an elephant in a party hat, balancing on a ball.</summary>
public static class Boss16
{
    [Template("Boss/Look/boss_16")]
    public static readonly Template<Skeleton> Look = new(() => new SceneObject("boss_16")
    {
        new Skeleton { Clips = Clips, InitialClip = Idle },
        new SceneObject("body")
        {
            Part("ball", "boss/boss_16_ball", -4, 0f, -1.3f),
            new SceneObject("elephant")
                {
                    Part("head", "boss/boss_16_head", 0, 0f, 0.2f),
                    Part("trunk", "boss/boss_16_trunk", 4, 0f, -0.1f),
                    Part("hat", "boss/boss_16_hat", 5, 0.3f, 1.12f),
                }
                .AddPair("ear", "boss/boss_16_ear", -3, 0.92f, 0.4f)
                .AddPair("tusk", "boss/boss_16_tusk", 2, 0.52f, -0.36f)
                .AddPair("eye", "boss/boss_16_eye", 3, 0.44f, 0.3f),
        },
    });

    [Template("Enemy/boss_16")]
    public static readonly Template<EnemyInfo> Fighter =
        BossBody.Fighter(new("boss_16", Look, Level: 64)
        {
            RingBullet = SignatureBullets.Peanut, WallBullet = SignatureBullets.PeanutBrick,
            Pace = 0.84f, BreakOffParts = [["hat"], ["tusk left"]], Radius = 0.85f,
        }, boss =>
        {
            Spot trunk = new("trunk", 0f, -1.2f);
            // Sweep() adds 2 * ExtraBullets. Subtract them, because more bullets would leave no gap for the ship.
            boss.Attack(new Boss16_Attack1 { listGun = [boss.Sweep(trunk, balls: 14 - 2 * boss.ExtraBullets)] });
            boss.Attack(new Boss16_Attack2 { listGun = [boss.Fan(5, (-1.7f, 0.5f), times: 3), boss.Fan(5, (1.7f, 0.5f), times: 3)] });
            var peanuts = boss.Popcorn(36, trunk);
            peanuts.bulletTemplate = EnemyBullets.Orb;
            boss.Attack(new Boss16_Attack3 { listGun = [peanuts] });
            boss.Attack(new Boss16_Attack4 { listGun = [boss.Wall(trunk, times: 2)] });
            boss.Attack(new Boss16_Attack5 { listGun = [boss.Bite(6, trunk, times: 2)] });
            boss.Attack(new Boss16_Attack6 { listGun = [boss.Rings(18, 2, "ball")] }, Hop);
        });

    private const string Hop = "hop";

    private static List<Clip> Clips =>
    [
        new(Idle, 3f)
        {
            // The elephant leans in the direction in which the ball rolls.
            { "body", Pose.X, Swings(3f, 1, -0.12f, 0.12f) },
            { "ball", Pose.Rotation, Swings(3f, 1, 28f, -28f) },
            { "elephant", Pose.Rotation, Swings(3f, 1, 6f, -6f) },
            { "elephant", Pose.Y, Swings(3f, 2, 0f, 0.07f) },
            { "trunk", Pose.Rotation, Swings(3f, 2, -9f, 9f) },
            { Both("ear"), Pose.ScaleX, Swings(3f, 3, 1f, 0.82f) },
            { "hat", Pose.Rotation, Swings(3f, 2, -5f, 5f) },
            { Both("eye"), Pose.ScaleY, (2.2f, 1f), (2.28f, 0.1f), (2.4f, 1f) },
        },
        new(Angry, 0.8f)
        {
            { "body", Pose.X, Swings(0.8f, 1, -0.14f, 0.14f) },
            { "ball", Pose.Rotation, Swings(0.8f, 1, 40f, -40f) },
            { "elephant", Pose.Rotation, Swings(0.8f, 1, 8f, -8f) },
            { "trunk", Pose.Rotation, Swings(0.8f, 2, -20f, 20f) },
            { Both("ear"), Pose.ScaleX, Swings(0.8f, 2, 1f, 0.65f) },
            { Both("eye"), Pose.Scale, Swings(0.8f, 1, 1.12f, 1.28f) },
        },
        new(Attack, 1.4f, loops: false)
        {
            // The elephant spreads his ears and fills his trunk, then blows.
            { "elephant", Pose.Y, (0f, 0f), (0.6f, 0.24f, Ease.OutCubic), (0.72f, -0.16f, Ease.OutCubic), (1.4f, 0f) },
            { "trunk", Pose.ScaleY, (0f, 1f), (0.6f, 0.75f, Ease.OutCubic), (0.72f, 1.25f, Ease.OutBack), (1.4f, 1f) },
            { "trunk", Pose.ScaleX, (0f, 1f), (0.6f, 1.2f, Ease.OutCubic), (0.72f, 0.92f, Ease.OutBack), (1.4f, 1f) },
            { Both("ear"), Pose.Rotation, (0f, 0f), (0.6f, 20f, Ease.OutCubic), (0.74f, -14f, Ease.OutBack), (1.4f, 0f) },
            { Both("ear"), Pose.Scale, (0f, 1f), (0.6f, 1.12f), (0.74f, 0.95f), (1.4f, 1f) },
            { Both("eye"), Pose.ScaleY, (0f, 1f), (0.6f, 0.4f), (0.74f, 1.3f), (1.4f, 1f) },
            { 0.7f, FireEvent },
        },
        new(Hop, 1.5f, loops: false)
        {
            // The elephant jumps and lands on the ball.
            { "elephant", Pose.Y, (0f, 0f), (0.15f, -0.12f), (0.45f, 1.1f, Ease.OutQuad), (0.7f, -0.25f, Ease.InQuad), (0.95f, 0.1f), (1.5f, 0f) },
            { "ball", Pose.ScaleY, (0.66f, 1f), (0.74f, 0.72f, Ease.OutQuad), (0.95f, 1.1f), (1.2f, 1f) },
            { "ball", Pose.ScaleX, (0.66f, 1f), (0.74f, 1.2f, Ease.OutQuad), (0.95f, 0.95f), (1.2f, 1f) },
            { Both("ear"), Pose.Rotation, (0f, 0f), (0.45f, -24f), (0.7f, 34f), (1.2f, 0f) },
            { "hat", Pose.Y, (0.7f, 0f), (0.85f, 0.3f, Ease.OutQuad), (1.1f, 0f, Ease.InQuad) },
            { Both("eye"), Pose.Scale, (0f, 1f), (0.45f, 1.35f), (1.2f, 1f) },
            { 0.7f, FireEvent },
        },
        Flinch(),
        Death(bursting: ["head", Both("eye")], flying: [Both("ear"), Both("tusk"), "hat", "trunk", "ball"]),
    ];
}
