using Boss;
using static Vantoria.Content.Bosses.BossClips;
using static Vantoria.Content.Bosses.BossParts;

namespace Vantoria.Content.Bosses;

/// <summary>Lighthouse Whale: a sleepy whale with a lighthouse and a harbour gun on his back.</summary>
public static class Boss12
{
    [Template("Boss/Look/boss_12")]
    public static readonly Template<Skeleton> Look = new(() => new SceneObject("boss_12")
    {
        new Skeleton { Clips = Clips, InitialClip = Idle },
        new SceneObject("body")
            {
                Part("whale", "boss/boss_12_body", 0, 0f, -0.2f),
                Part("tail", "boss/boss_12_tail", -6, 1.1f, 0.1f),
                new SceneObject("lighthouse")
                {
                    Part("tower", "boss/boss_12_tower", -4, -0.14f, 0.7f),
                    Part("lamp", "boss/boss_12_lamp", -3, -0.11f, 1.98f),
                },
                Part("hut", "boss/boss_12_hut", -5, -0.92f, 0.6f),
                Part("red lamp", "boss/boss_12_redlamp", -3, 0.58f, 0.78f),
                Part("gun", "boss/boss_12_gun", 3, 0f, -0.3f),
            }
            .AddPair("fin", "boss/boss_12_fin", -2, 1.4f, -0.34f)
            .AddPair("eye", "boss/boss_12_eye", 2, 0.98f, -0.12f),
    });

    [Template("Enemy/boss_12")]
    public static readonly Template<EnemyInfo> Fighter =
        BossBody.Fighter(new("boss_12", Look, Level: 48)
        {
            RingBullet = SignatureBullets.Splash, WallBullet = SignatureBullets.SplashBrick, Growth = 1.75f,
            Pace = 0.92f, BreakOffParts = [["hut"], ["gun"]], Radius = 0.8f,
        }, boss =>
        {
            boss.Attack(new Boss12_Attack1 { listGun = [boss.Hose("lamp", balls: 8, speed: 5f)] });
            boss.Attack(new Boss12_Attack2 { listGun = [boss.Rain(3, "whale", apart: 50f, speed: 2.6f)] });
            boss.Attack(new Boss12_Attack3 { listGun = [boss.Wall("whale")] });
            boss.Attack(new Boss12_Attack4 { listGun = [boss.Rings(14, 3, "whale", speed: 2.6f, pause: 0.9f)] });
            boss.Attack(new Boss12_Attack5 { listGun = [boss.Bite(6, new("gun", 0f, -0.3f), ball: SignatureBullets.Splash, times: 2)] });
            boss.Attack(new Boss12_Attack6 { listGun = [boss.Bubbles(3, "gun", speed: 2.3f)] });
            boss.Attack(new Boss12_Attack7 { listGun = [boss.Hose("red lamp", balls: 5, speed: 6f)] });
        });

    private static List<Clip> Clips =>
    [
        new(Idle, 4.4f)
        {
            // The whale snores: its back rises and falls, together with everything on it.
            { "body", Pose.Y, (0f, 0f), (2.2f, 0.12f), (4.4f, 0f) },
            { "body", Pose.Rotation, (0f, -2f), (2.2f, 2f), (4.4f, -2f) },
            { "whale", Pose.ScaleY, (0f, 1f), (2f, 1.05f), (3f, 0.98f, Ease.OutCubic), (4.4f, 1f) },
            { "tail", Pose.Rotation, (0f, 7f), (2.2f, -9f), (4.4f, 7f) },
            { "lighthouse", Pose.Rotation, (0f, 1.5f), (2.2f, -1.5f), (4.4f, 1.5f) },
            { "lamp", Pose.ScaleX, Swings(4.4f, 2, 1f, 0.5f) },
            { "hut", Pose.Y, (0f, 0f), (2f, 0.05f), (3f, -0.03f), (4.4f, 0f) },
            { Both("fin"), Pose.Rotation, (0f, -8f), (2.2f, 14f), (4.4f, -8f) },
            { Both("eye"), Pose.ScaleY, (0f, 0.55f), (1.8f, 0.15f), (2.6f, 0.12f), (3.2f, 0.8f), (4.4f, 0.55f) },
        },
        new(Angry, 1f)
        {
            // The whale wakes up and thrashes about.
            { "body", Pose.X, Swings(1f, 3, -0.04f, 0.04f) },
            { "tail", Pose.Rotation, Swings(1f, 1, 16f, -20f) },
            { "lighthouse", Pose.Rotation, Swings(1f, 2, 4f, -4f) },
            { "lamp", Pose.Scale, Swings(1f, 2, 1f, 1.3f) },
            { Both("fin"), Pose.Rotation, Swings(1f, 2, -12f, 24f) },
            { Both("eye"), Pose.Scale, Swings(1f, 1, 1.1f, 1.25f) },
        },
        new(Attack, 1.4f, loops: false)
        {
            { "body", Pose.Y, (0f, 0f), (0.6f, 0.2f, Ease.OutCubic), (0.72f, -0.2f, Ease.OutCubic), (1.4f, 0f) },
            { "whale", Pose.ScaleY, (0f, 1f), (0.6f, 1.12f, Ease.OutCubic), (0.74f, 0.9f, Ease.OutCubic), (1.4f, 1f) },
            { "tail", Pose.Rotation, (0f, 0f), (0.6f, 22f, Ease.OutCubic), (0.74f, -34f, Ease.OutBack), (1.4f, 0f) },
            { "lighthouse", Pose.Rotation, (0f, 0f), (0.6f, 5f), (0.74f, -6f, Ease.OutBack), (1.4f, 0f) },
            { "lamp", Pose.Scale, (0f, 1f), (0.6f, 1.35f), (1.4f, 1f) },
            { "red lamp", Pose.Scale, (0f, 1f), (0.6f, 1.25f), (1.4f, 1f) },
            { "gun", Pose.Y, (0f, 0f), (0.6f, 0.1f), (0.72f, -0.1f, Ease.OutCubic), (1.4f, 0f) },
            { Both("fin"), Pose.Rotation, (0f, 0f), (0.6f, 30f, Ease.OutCubic), (0.74f, -16f, Ease.OutBack), (1.4f, 0f) },
            { Both("eye"), Pose.ScaleY, (0f, 0.5f), (0.4f, 1.1f, Ease.OutBack), (1f, 1.1f), (1.4f, 0.6f) },
            { 0.7f, FireEvent },
        },
        Flinch(),
        Death(bursting: ["whale", Both("eye"), "red lamp"], flying: [Both("fin"), "tail", "hut", "gun", "tower", "lamp"]),
    ];
}
