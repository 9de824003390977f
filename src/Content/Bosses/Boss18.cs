using Boss;
using Vantoria.Content.Bullets;
using Vantoria.Content.Effects;
using static Vantoria.Content.Bosses.BossClips;
using static Vantoria.Content.Bosses.BossParts;

namespace Vantoria.Content.Bosses;

/// <summary>Ringmaster Grin: a toothy face under a top hat, with two whips for a moustache.</summary>
public static class Boss18
{
    [Template("Boss/Look/boss_18")]
    public static readonly Template<Skeleton> Look = new(() => new SceneObject("boss_18")
    {
        new Skeleton { Clips = Clips, InitialClip = Idle },
        new SceneObject("body")
            {
                Part("face", "boss/boss_18_face", 0, 0f, -0.2f),
                Part("hat", "boss/boss_18_hat", 5, 0f, 0.86f),
                Part("bow", "boss/boss_18_bow", 3, 0f, -1.12f),
            }
            .AddPair("whip", "boss/boss_18_whip", 3, 0.2f, -0.18f)
            .AddPair("glove", "boss/boss_18_glove", 4, 1.76f, -1.04f)
            .AddPair("eye", "boss/boss_18_eye", 2, 0.5f, 0.22f),
    });

    [Template("Bullet/enemy/card")]
    public static readonly Template<Bullet> Card =
        Shot.Of(Side.Enemy, new("enemy_card", HitEffects.HostileSpark) { Radius = 0.13f, FacesVelocity = true }, Flight.Straight);

    [Template("Enemy/boss_18")]
    public static readonly Template<EnemyInfo> Fighter =
        BossBody.Fighter(new("boss_18", Look, Level: 72)
        {
            Growth = 1.62f, Pace = 0.79f, HpFactor = 0.9f, BreakOffParts = [["bow"], ["hat"]], Radius = 0.8f,
        }, boss =>
        {
            Spot left = new("glove left"), right = new("glove right"), mouth = new("face", 0f, -0.4f);
            boss.Attack(new Boss18_Attack1 { listGun = [Whip(-1f), Whip(1f)] });
            boss.Attack(new Boss18_Attack2 { listGun = [boss.Fan(13, mouth, 11f, BossBody.Slow, Card, times: 3)] });
            boss.Attack(new Boss18_Attack3 { listGun = [boss.Seekers(4, "hat", speed: 2.6f).Times(2, 1.2f)] });
            boss.Attack(new Boss18_Attack4
            {
                listGun = [OuterLanesFirst(boss.Comb(7, mouth, 1.1f, BossBody.Middle, rows: 2, ball: EnemyBullets.Capsule))],
            });
            boss.Attack(new Boss18_Attack5 { listGun = [boss.Wall("face", times: 2)] });
            boss.Attack(new Boss18_Attack6
            {
                listGun = [boss.Hose(left, 4, 5.6f), boss.Hose(right, 4, 5.6f)], loopCount = 2, restTimeBetweenLoop = 0.4f,
            });

            GunOneForAll Whip(float side) => boss.Curls(3, (side * 1.9f, 0.2f), 12f, BossBody.Middle, side * -16f).Times(2);
        });

    /// <summary>Makes the outer bullets of a row fly off first.</summary>
    private static GunOneForAll OuterLanesFirst(GunOneForAll comb)
    {
        var lanes = comb.barrelConfig.offsetConfig;
        lanes.listOffset = [.. lanes.listOffset.OrderByDescending(x => MathF.Abs(x.X))];
        comb.barrelConfig.restTimeBetweenBarrel = 0.16f;
        return comb;
    }

    private static List<Clip> Clips =>
    [
        new(Idle, 2.4f)
        {
            // The hat hops independently of the body.
            { "body", Pose.Y, Swings(2.4f, 2, 0f, 0.08f) },
            { "hat", Pose.Y, (0f, 0f), (0.2f, 0.26f, Ease.OutQuad), (0.4f, 0f, Ease.InQuad),
                (1.2f, 0f), (1.4f, 0.26f, Ease.OutQuad), (1.6f, 0f, Ease.InQuad) },
            { "hat", Pose.Rotation, (0f, 0f), (0.2f, 8f), (0.4f, 0f), (1.2f, 0f), (1.4f, -8f), (1.6f, 0f) },
            { Both("whip"), Pose.Rotation, Swings(2.4f, 2, -5f, 8f) },
            { "glove right", Pose.Y, Swings(2.4f, 1, -0.08f, 0.12f) },
            { "glove left", Pose.Y, Swings(2.4f, 1, 0.12f, -0.08f) },
            { Both("glove"), Pose.Rotation, Swings(2.4f, 2, -9f, 9f) },
            { "bow", Pose.Rotation, Swings(2.4f, 2, -5f, 5f) },
            { Both("eye"), Pose.ScaleY, (1.9f, 1f), (1.97f, 0.1f), (2.08f, 1f) },
        },
        new(Angry, 0.6f)
        {
            { "body", Pose.X, Swings(0.6f, 2, -0.04f, 0.04f) },
            { "face", Pose.ScaleY, Swings(0.6f, 2, 1f, 1.08f) },
            { Both("whip"), Pose.Rotation, Swings(0.6f, 2, -16f, 18f) },
            { Both("glove"), Pose.Rotation, Swings(0.6f, 2, -25f, 25f) },
            { "bow", Pose.Rotation, (0f, 0f), (0.6f, 360f, Ease.Linear) },
            { Both("eye"), Pose.Scale, Swings(0.6f, 1, 1.12f, 1.3f) },
        },
        new(Attack, 1.4f, loops: false)
        {
            // Both gloves go up to greet the audience, then point down.
            { "body", Pose.Y, (0f, 0f), (0.6f, 0.22f, Ease.OutCubic), (0.72f, -0.18f, Ease.OutCubic), (1.4f, 0f) },
            { Both("glove"), Pose.Y, (0f, 0f), (0.35f, 1.5f, Ease.OutBack), (0.6f, 1.5f), (0.72f, -0.3f, Ease.OutCubic), (1.4f, 0f) },
            { Both("glove"), Pose.Rotation, (0f, 0f), (0.35f, 20f), (0.6f, 20f), (0.72f, -40f, Ease.OutBack), (1.4f, 0f) },
            { "hat", Pose.Y, (0f, 0f), (0.35f, 0.5f, Ease.OutQuad), (0.6f, 0.45f), (0.72f, 0f, Ease.InQuad) },
            { Both("whip"), Pose.Rotation, (0f, 0f), (0.6f, 30f, Ease.OutCubic), (0.72f, -20f, Ease.OutBack), (1.4f, 0f) },
            { "face", Pose.ScaleY, (0f, 1f), (0.6f, 0.92f), (0.72f, 1.12f, Ease.OutBack), (1.4f, 1f) },
            { Both("eye"), Pose.ScaleY, (0f, 1f), (0.35f, 1.3f), (0.6f, 0.6f), (0.74f, 1.3f), (1.4f, 1f) },
            { 0.7f, FireEvent },
        },
        Flinch(),
        Death(bursting: ["face", Both("eye")], flying: [Both("glove"), Both("whip"), "bow", "hat"]),
    ];
}
