using Boss;
using static Vantoria.Content.Bosses.BossClips;
using static Vantoria.Content.Bosses.BossParts;

namespace Vantoria.Content.Bosses;

/// <summary>Tug Bully: a fat hull with a toothed bumper, a puffing funnel and two anchors.</summary>
public static class Boss5
{
    [Template("Boss/Look/boss_5")]
    public static readonly Template<Skeleton> Look = new(() => new SceneObject("boss_5")
    {
        new Skeleton { Clips = Clips, InitialClip = Idle },
        new SceneObject("body")
            {
                Part("shell", "boss/boss_5_body", 0, 0f, -0.2f),
                Part("bumper", "boss/boss_5_bumper", 1, 0f, -0.7f),
                Part("house", "boss/boss_5_house", -1, 0f, 0.5f),
                Part("lamp", "boss/boss_5_lamp", 3, 0f, 0.78f),
                Part("funnel", "boss/boss_5_funnel", -4, 0f, 1.08f),
            }
            .AddPair("anchor", "boss/boss_5_anchor", -2, 1.5f, 0.46f)
            .AddPair("eye", "boss/boss_5_eye", 2, 0.66f, -0.08f),
    });

    [Template("Enemy/boss_5")]
    public static readonly Template<EnemyInfo> Fighter =
        BossBody.Fighter(new("boss_5", Look, Level: 20)
        {
            RingBullet = SignatureBullets.Buoy, StreamBullet = SignatureBullets.Rivet, BreakOffParts = [["anchor left"], ["funnel"]], Radius = 0.8f,
        }, boss =>
        {
            boss.Attack(new Boss5_Attack1 { listGun = [boss.Ring(14, new("funnel", 0f, 0.9f), speed: 2.4f)] });
            boss.Attack(new Boss5_Attack2 { listGun = [boss.Hose("lamp", balls: 8, speed: 5f)] });
            Gun Anchor(string part) => boss.Boomerangs(1, new(part, 0f, -1.2f), speed: 4f, ball: SignatureBullets.Anchor);
            boss.Attack(new Boss5_Attack3 { listGun = [Anchor("anchor left"), Anchor("anchor right")] });
            // The two streams curve outwards and leave the centre free.
            boss.Attack(new Boss5_Attack4 { listGun = [boss.Curls(5, (-1.2f, -0.8f), bend: -14f), boss.Curls(5, (1.2f, -0.8f), bend: 14f)] });
            boss.Attack(new Boss5_Attack5 { listGun = [boss.Rings(13, 3, "bumper", pause: 0.55f)] });
            boss.Attack(new Boss5_Attack6 { listGun = [boss.Bite(4, "bumper", ball: SignatureBullets.Rivet)] });
        });

    private static List<Clip> Clips =>
    [
        new(Idle, 3.6f)
        {
            // The tug rolls as if on waves, with a puffing funnel.
            { "body", Pose.Y, (0f, 0f), (0.9f, 0.08f), (1.8f, 0f), (2.7f, 0.08f), (3.6f, 0f) },
            { "body", Pose.Rotation, (0f, -3f), (1.8f, 3f), (3.6f, -3f) },
            { Both("anchor"), Pose.Rotation, (0f, -6f), (1.8f, 8f), (3.6f, -6f) },
            { "funnel", Pose.ScaleY, (0f, 1f), (0.2f, 1.14f, Ease.OutQuad), (0.6f, 1f), (1.2f, 1f), (1.4f, 1.14f, Ease.OutQuad), (1.8f, 1f),
                (2.4f, 1f), (2.6f, 1.14f, Ease.OutQuad), (3f, 1f) },
            { "bumper", Pose.Y, (0f, 0f), (1.8f, -0.04f), (3.6f, 0f) },
            { Both("eye"), Pose.ScaleY, (2.9f, 1f), (2.98f, 0.1f), (3.1f, 1f) },
        },
        new(Angry, 0.6f)
        {
            { "body", Pose.X, (0f, -0.05f), (0.15f, 0.05f), (0.3f, -0.05f), (0.45f, 0.05f), (0.6f, -0.05f) },
            { "body", Pose.Rotation, (0f, -4f), (0.3f, 4f), (0.6f, -4f) },
            { Both("anchor"), Pose.Rotation, (0f, 18f), (0.3f, -10f), (0.6f, 18f) },
            { "bumper", Pose.Y, (0f, -0.1f), (0.15f, 0f), (0.3f, -0.1f), (0.45f, 0f), (0.6f, -0.1f) },
            { Both("eye"), Pose.Scale, (0f, 1.15f), (0.3f, 1.28f), (0.6f, 1.15f) },
        },
        new(Attack, 1.3f, loops: false)
        {
            // The tug backs off, then rams forward.
            { "body", Pose.Y, (0f, 0f), (0.58f, 0.34f, Ease.OutCubic), (0.64f, 0.34f), (0.74f, -0.34f, Ease.OutCubic), (1.3f, 0f) },
            { "body", Pose.ScaleY, (0f, 1f), (0.6f, 0.92f), (0.74f, 1.08f), (1.3f, 1f) },
            { Both("anchor"), Pose.Rotation, (0f, 0f), (0.6f, -22f, Ease.OutCubic), (0.76f, 34f, Ease.OutBack), (1.3f, 0f) },
            { "funnel", Pose.ScaleY, (0f, 1f), (0.6f, 0.75f), (0.72f, 1.35f, Ease.OutBack), (1.3f, 1f) },
            { "bumper", Pose.Y, (0f, 0f), (0.6f, 0.08f), (0.72f, -0.2f, Ease.OutBack), (1.3f, 0f) },
            { Both("eye"), Pose.ScaleY, (0f, 1f), (0.6f, 0.5f), (0.72f, 1.3f), (1.3f, 1f) },
            { 0.7f, FireEvent },
        },
        Flinch(),
        Death(bursting: ["shell", "lamp", Both("eye")], flying: [Both("anchor"), "bumper", "funnel", "house"]),
    ];
}
