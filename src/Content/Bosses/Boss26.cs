using Boss;
using static Vantoria.Content.Bosses.BossClips;
using static Vantoria.Content.Bosses.BossParts;

namespace Vantoria.Content.Bosses;

/// <summary>Judge Pendulum: a wig with a gavel and scales, above a heavy swinging disc.</summary>
public static class Boss26
{
    private const string Gavel = "gavel";

    [Template("Boss/Look/boss_26")]
    public static readonly Template<Skeleton> Look = new(() => new SceneObject("boss_26")
    {
        new Skeleton { Clips = Clips, InitialClip = Idle },
        new SceneObject("body")
            {
                Part("shell", "boss/boss_26_shell", 0),
                Part("head", "boss/boss_26_head", 1, 0f, 0.5f),
                Part("wig", "boss/boss_26_wig", 2, 0f, 0.5f),
                Part("disc", "boss/boss_26_disc", -1, 0f, -0.44f),
                Part("gavel", "boss/boss_26_gavel", 3, 1.22f, -0.38f),
                Part("scales", "boss/boss_26_scales", 3, -1.22f, -0.38f),
            }
            .AddPair("eye", "boss/boss_26_eye", 4, 0.25f, 0.92f),
    });

    private static readonly BossPlan Plan = new("boss_26", Look, Level: 104)
    {
        RingBullet = SignatureBullets.Weight, BreakOffParts = [["scales"], ["wig"]], Radius = 0.7f,
        // A wide patrol, so that the boss swings like a pendulum.
        Patrol = [new(0f, 3.2f), new(1.6f, 3.6f), new(0f, 3.2f), new(-1.6f, 3.6f)],
    };

    [Template("Enemy/boss_26")]
    public static readonly Template<EnemyInfo> Fighter = BossBody.Fighter(Plan, boss =>
    {
        boss.Attack(new Boss26_Attack1 { listGun = [boss.Fan(6, new("disc", 0f, -1.3f), 12f).AtAngles([-26f, 26f, -26f, 26f, -26f, 26f])] });
        boss.Attack(new Boss26_Attack2 { listGun = [boss.Hose(new("scales", -0.8f, 0.2f), 14, 5.5f)] });
        boss.Attack(new Boss26_Attack3 { listGun = [boss.Rings(16, 3, new("gavel", 0.7f, 1f), 3.6f)] }, Gavel);
        boss.Attack(new Boss26_Attack4 { listGun = [boss.Bite(6, "head", times: 3)] });
        boss.Attack(new Boss26_Attack5
        {
            listGun = [boss.Bite(3, "head")], canAimBack = true, loopCount = 4, restTimeBetweenGuns = 0.3f,
            restTimeBetweenLoop = 0.3f,
        });
        var (line, beam) = boss.Beam(new("disc", 0f, -1.3f));
        boss.Attack(new Boss26_Attack6
        {
            render = boss.Look, muzzle = line, laser = beam, gun = boss.Rings(12, 4, "head", pause: 0.9f), laserDuration = 4f,
            laserLoopSfx = BossSounds.BeamLoop,
        });
    });

    private static List<Clip> Clips =>
    [
        new(Idle, 2.4f)
        {
            { "body", Pose.Y, Swings(2.4f, 2, 0f, 0.04f) },
            { "disc", Pose.Rotation, Swings(2.4f, 1, -24f, 24f) },
            { "scales", Pose.Rotation, Swings(2.4f, 1, -7f, 7f) },
            { "gavel", Pose.Rotation, (0f, 0f), (1.6f, 0f), (1.8f, -10f), (1.9f, 4f), (2.1f, 0f) },
            { "head", Pose.Rotation, Swings(2.4f, 1, 2f, -2f) },
            { "wig", Pose.Rotation, Swings(2.4f, 1, 3f, -3f) },
            { Both("eye"), Pose.ScaleY, (1.1f, 1f), (1.18f, 0.1f), (1.3f, 1f) },
        },
        new(Angry, 1f)
        {
            { "body", Pose.Y, Swings(1f, 4, 0f, 0.05f) },
            { "disc", Pose.Rotation, Swings(1f, 1, -44f, 44f) },
            { "scales", Pose.Rotation, Swings(1f, 2, -20f, 20f) },
            { "gavel", Pose.Rotation, Swings(1f, 3, 8f, -30f) },
            { Both("eye"), Pose.Scale, (0f, 1.15f), (0.5f, 1.35f), (1f, 1.15f) },
        },
        new(Attack, 1.3f, loops: false)
        {
            { "body", Pose.Y, (0f, 0f), (0.58f, 0.22f, Ease.OutCubic), (0.72f, -0.2f, Ease.OutCubic), (1.3f, 0f) },
            { "disc", Pose.Rotation, (0f, 0f), (0.55f, 50f, Ease.OutCubic), (0.72f, -40f, Ease.InQuad), (1f, 20f), (1.3f, 0f) },
            { "wig", Pose.Y, (0f, 0f), (0.6f, 0f), (0.8f, 0.16f, Ease.OutQuad), (1f, 0f) },
            { "scales", Pose.Rotation, (0f, 0f), (0.6f, 16f), (0.74f, -20f), (1.3f, 0f) },
            { 0.7f, FireEvent },
        },
        new(Gavel, 1.3f, loops: false)
        {
            // The judge strikes with the gavel.
            { "body", Pose.Y, (0f, 0f), (0.58f, 0.14f, Ease.OutCubic), (0.7f, -0.16f, Ease.OutCubic), (1.3f, 0f) },
            { "gavel", Pose.Rotation, (0f, 0f), (0.56f, 48f, Ease.OutCubic), (0.7f, -46f, Ease.InQuad), (0.85f, -30f), (1.3f, 0f) },
            { "disc", Pose.Rotation, (0f, 0f), (0.6f, -14f), (0.8f, 14f), (1.3f, 0f) },
            { "wig", Pose.Y, (0.68f, 0f), (0.8f, 0.14f, Ease.OutQuad), (1f, 0f) },
            { 0.7f, FireEvent },
        },
        Flinch(),
        Death(bursting: ["shell", "head", Both("eye")], flying: ["gavel", "scales", "disc", "wig"]),
    ];
}
