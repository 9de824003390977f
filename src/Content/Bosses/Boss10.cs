using Boss;
using Vantoria.Content.Bullets;
using Vantoria.Content.Effects;
using static Vantoria.Content.Bosses.BossClips;
using static Vantoria.Content.Bosses.BossParts;

namespace Vantoria.Content.Bosses;

/// <summary>Captain Jelly: a seasick jellyfish with a cocked hat, a spyglass and six arms.</summary>
public static class Boss10
{
    private const string ThrowHat = "throw hat";

    [Template("Boss/Look/boss_10")]
    public static readonly Template<Skeleton> Look = new(() => new SceneObject("boss_10")
    {
        new Skeleton { Clips = Clips, InitialClip = Idle },
        new SceneObject("body")
            {
                Part("bell", "boss/boss_10_body", 0),
                Part("glass", "boss/boss_10_glass", 4, 0.6f, 0.32f),
                Part("hat", "boss/boss_10_hat", 5, 0f, 0.92f),
            }
            .AddPair("inner arm", "boss/boss_10_arm1", -4, 0.3f, -0.4f)
            .AddPair("arm", "boss/boss_10_arm2", -5, 0.82f, -0.36f)
            .AddPair("outer arm", "boss/boss_10_arm3", -6, 1.28f, -0.24f)
            .AddPair("eye", "boss/boss_10_eye", 2, 0.58f, 0.3f),
    });

    [Template("Bullet/enemy/hat")]
    public static readonly Template<Bullet> Hat =
        Shot.Of(Side.Enemy, new("enemy_hat", HitEffects.HostileNova) { Radius = 0.42f, Spin = 420f }, Flight.Boomerang);

    [Template("Enemy/boss_10")]
    public static readonly Template<EnemyInfo> Fighter =
        BossBody.Fighter(new("boss_10", Look, Level: 40)
        {
            Pace = 0.96f, RingBullet = SignatureBullets.Splash,
            BreakOffParts = [["outer arm left", "outer arm right"], ["arm left", "arm right"]], Radius = 0.8f,
        }, boss =>
        {
            boss.Attack(new Boss10_Attack1 { listGun = [SwingingColumns()] });
            boss.Attack(new Boss10_Attack2 { listGun = [boss.Hose(new("glass", 0f, -0.7f), balls: 7 - boss.ExtraBullets, speed: 4.8f)] });
            boss.Attack(new Boss10_Attack3 { listGun = [boss.Rings(16, 3, "bell")] });
            boss.Attack(new Boss10_Attack4 { listGun = [boss.Bubbles(6, "bell", speed: 2.3f)] });
            boss.Attack(new Boss10_Attack5 { listGun = [boss.Curls(6, "bell").Times(2)] });
            boss.Attack(new Boss10_Attack6 { listGun = [boss.WithThrownParts(boss.Boomerangs(1, "hat", 24f, 5.2f, Hat), "hat")] }, ThrowHat);

            // The columns swing sideways. The player dodges by staying between two columns and moving with them.
            GunOneForAll SwingingColumns()
            {
                var gun = boss.Comb(3, "bell", 2.7f, BossBody.Slow, rows: 6);
                gun.barrelConfig.rotateConfig = new GunRotateConfig
                {
                    rotateMode = GunRotateMode.InverseSequence, fromAngle = -5f, toAngle = 5f, rotateEase = Curve.EaseInOut,
                };
                gun.waveConfig = new WaveConfig { numberWave = 1 };
                return gun;
            }
        });

    private static List<Clip> Clips =>
    [
        new(Idle, 3.4f)
        {
            // The jellyfish swims: its bell contracts and expands, and its body sways like a ship.
            { "body", Pose.Y, (0f, 0f), (0.7f, 0.14f, Ease.OutCubic), (1.7f, 0f), (2.4f, 0.14f, Ease.OutCubic), (3.4f, 0f) },
            { "body", Pose.Rotation, (0f, -5f), (1.7f, 5f), (3.4f, -5f) },
            { "bell", Pose.ScaleX, (0f, 1.04f), (0.5f, 0.93f, Ease.OutCubic), (1.7f, 1.04f), (2.2f, 0.93f, Ease.OutCubic), (3.4f, 1.04f) },
            { "bell", Pose.ScaleY, (0f, 0.97f), (0.5f, 1.05f, Ease.OutCubic), (1.7f, 0.97f), (2.2f, 1.05f, Ease.OutCubic), (3.4f, 0.97f) },
            { Both("inner arm"), Pose.Rotation, (0f, -5f), (0.85f, 6f), (1.7f, -5f), (2.55f, 6f), (3.4f, -5f) },
            { Both("arm"), Pose.Rotation, (0f, 6f), (0.85f, -7f), (1.7f, 6f), (2.55f, -7f), (3.4f, 6f) },
            { Both("outer arm"), Pose.Rotation, (0f, 0f), (0.5f, -10f), (1.7f, 14f), (2.2f, -10f), (3.4f, 0f) },
            { "hat", Pose.Rotation, (0f, 4f), (1.7f, -4f), (3.4f, 4f) },
            { Both("eye"), Pose.ScaleY, (2.6f, 1f), (2.7f, 0.1f), (2.85f, 1f) },
        },
        new(Angry, 0.8f)
        {
            { "body", Pose.Rotation, Swings(0.8f, 1, -9f, 9f) },
            { "bell", Pose.ScaleX, Swings(0.8f, 2, 1.05f, 0.93f) },
            { Both("inner arm"), Pose.Rotation, Swings(0.8f, 2, -10f, 12f) },
            { Both("arm"), Pose.Rotation, Swings(0.8f, 2, 14f, -10f) },
            { "hat", Pose.Y, Swings(0.8f, 2, 0f, 0.1f) },
            { Both("eye"), Pose.Scale, Swings(0.8f, 1, 1.12f, 1.28f) },
        },
        WithThrow(new(Attack, 1.3f, loops: false) { { "hat", Pose.Y, (0.6f, 0f), (0.76f, 0.22f, Ease.OutQuad), (0.95f, 0f, Ease.InQuad) } }),
        WithThrow(new(ThrowHat, 1.3f, loops: false) { { "hat", Pose.Rotation, (0f, 0f), (0.6f, -30f, Ease.OutCubic), (0.7f, 20f), (1.3f, 0f) } }),
        Flinch(),
        Death(bursting: ["bell", Both("eye")], flying: [Both("inner arm"), Both("arm"), Both("outer arm"), "glass", "hat"]),
    ];

    /// <summary>Adds a throw to a clip: the jellyfish swells up, cheeks full, then hurls its hat.</summary>
    private static Clip WithThrow(Clip clip)
    {
        clip.Add("body", Pose.Y, (0f, 0f), (0.6f, 0.24f, Ease.OutCubic), (0.72f, -0.16f, Ease.OutCubic), (1.3f, 0f));
        clip.Add("bell", Pose.ScaleX, (0f, 1f), (0.6f, 1.14f, Ease.OutCubic), (0.72f, 0.88f, Ease.OutCubic), (1.3f, 1f));
        clip.Add("bell", Pose.ScaleY, (0f, 1f), (0.6f, 0.9f, Ease.OutCubic), (0.72f, 1.12f, Ease.OutCubic), (1.3f, 1f));
        clip.Add(Both("inner arm"), Pose.Rotation, (0f, 0f), (0.6f, 16f, Ease.OutCubic), (0.74f, -10f, Ease.OutBack), (1.3f, 0f));
        clip.Add(Both("arm"), Pose.Rotation, (0f, 0f), (0.6f, 28f, Ease.OutCubic), (0.76f, -12f, Ease.OutBack), (1.3f, 0f));
        clip.Add(Both("outer arm"), Pose.Rotation, (0f, 0f), (0.6f, 42f, Ease.OutCubic), (0.78f, -12f, Ease.OutBack), (1.3f, 0f));
        clip.Add(Both("eye"), Pose.ScaleY, (0f, 1f), (0.6f, 0.4f), (0.74f, 1.25f), (1.3f, 1f));
        clip.Add(0.7f, FireEvent);
        return clip;
    }
}
