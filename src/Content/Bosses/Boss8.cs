using Boss;
using Vantoria.Content.Bullets;
using static Vantoria.Content.Bosses.BossClips;
using static Vantoria.Content.Bosses.BossParts;

namespace Vantoria.Content.Bosses;

/// <summary>Big Baby: a grub with a bonnet, a pacifier and five rolls of fat.</summary>
public static class Boss8
{
    private const float Wobble = 1.8f;

    [Template("Boss/Look/boss_8")]
    public static readonly Template<Skeleton> Look = new(() => new SceneObject("boss_8")
    {
        new Skeleton { Clips = Clips, InitialClip = Idle },
        new SceneObject("body")
            {
                Part("roll 1", "boss/boss_8_roll1", -9, 0f, 1.4f),
                Part("roll 2", "boss/boss_8_roll2", -8, 0f, 1.1f),
                Part("roll 3", "boss/boss_8_roll3", -7, 0f, 0.66f),
                Part("roll 4", "boss/boss_8_roll4", -6, 0f, 0.14f),
                Part("roll 5", "boss/boss_8_roll5", -5, 0f, -0.4f),
                Part("bonnet", "boss/boss_8_bonnet", 0, 0f, -0.5f),
                Part("face", "boss/boss_8_face", 1, 0f, -0.5f),
                Part("bow", "boss/boss_8_bow", 2, 0f, -1.4f),
                Part("dummy", "boss/boss_8_dummy", 4, 0f, -0.98f),
            }
            .AddPair("hand", "boss/boss_8_hand", 2, 1.4f, -0.44f)
            .AddPair("eye", "boss/boss_8_eye", 3, 0.42f, -0.4f)
            .AddPair("tear", "boss/boss_8_tear", 4, 0.5f, -0.6f),
    });

    [Template("Enemy/boss_8")]
    public static readonly Template<EnemyInfo> Fighter =
        BossBody.Fighter(new("boss_8", Look, Level: 32) { Pace = 0.98f, BreakOffParts = [["bow"], ["dummy"]], Radius = 0.85f }, boss =>
        {
            boss.Attack(new Boss8_Attack1 { listGun = [boss.Bubbles(4, "dummy", speed: 2.1f)] });
            boss.Attack(new Boss8_Attack2 { listGun = [boss.Bite(3, "dummy", BossBody.Slow, EnemyBullets.Big, times: 2, pause: 0.6f)] });
            var tantrum = boss.Popcorn(38, "dummy");
            tantrum.bulletTemplate = EnemyBullets.Orb;
            boss.Attack(new Boss8_Attack3 { listGun = [tantrum] });
        });

    private static List<Clip> Clips =>
    [
        WithWobble(new(Idle, Wobble)
        {
            { "body", Pose.Y, (0f, 0f), (0.9f, 0.08f), (Wobble, 0f) },
            { "dummy", Pose.Scale, Swings(1f, 2, 1f, 0.88f) },
            { Both("hand"), Pose.Rotation, (0f, -8f), (0.9f, 12f), (Wobble, -8f) },
            { Both("eye"), Pose.ScaleY, (1.3f, 1f), (1.4f, 0.1f), (1.55f, 1f) },
            { Both("tear"), Pose.Alpha, (0f, 0f) },
        }, 0.05f),
        WithWobble(new(Angry, Wobble / 3f)
        {
            // The grub flails his arms and wails.
            { "body", Pose.X, Swings(0.6f, 2, -0.05f, 0.05f) },
            { Both("hand"), Pose.Rotation, Swings(0.6f, 2, 50f, -20f) },
            { "face", Pose.Scale, Swings(0.6f, 2, 1f, 1.05f) },
            { "bow", Pose.Rotation, (0f, -8f), (0.3f, 8f), (0.6f, -8f) },
            { Both("eye"), Pose.ScaleY, (0f, 0.45f), (0.3f, 0.7f), (0.6f, 0.45f) },
        }, 0.08f),
        new(Attack, 1.3f, loops: false)
        {
            // The grub breathes in, then spits.
            { "body", Pose.Y, (0f, 0f), (0.6f, 0.2f, Ease.OutCubic), (0.72f, -0.2f, Ease.OutCubic), (1.3f, 0f) },
            { "face", Pose.Scale, (0f, 1f), (0.62f, 1.18f, Ease.OutQuad), (0.72f, 0.92f, Ease.OutBack), (1.3f, 1f) },
            { "bonnet", Pose.Scale, (0f, 1f), (0.62f, 1.06f), (0.72f, 0.98f), (1.3f, 1f) },
            { "dummy", Pose.Scale, (0f, 1f), (0.62f, 0.7f), (0.72f, 1.4f, Ease.OutBack), (1.3f, 1f) },
            { "dummy", Pose.Y, (0.62f, 0f), (0.74f, -0.35f, Ease.OutCubic), (1.1f, 0f) },
            { "roll 5", Pose.ScaleX, (0f, 1f), (0.62f, 1.12f), (0.74f, 0.94f), (1.3f, 1f) },
            { "roll 4", Pose.ScaleX, (0f, 1f), (0.5f, 1.12f), (0.76f, 0.94f), (1.3f, 1f) },
            { "roll 3", Pose.ScaleX, (0f, 1f), (0.4f, 1.12f), (0.8f, 0.94f), (1.3f, 1f) },
            { Both("hand"), Pose.Rotation, (0f, 0f), (0.6f, 45f, Ease.OutCubic), (0.72f, -30f, Ease.OutBack), (1.3f, 0f) },
            { Both("eye"), Pose.ScaleY, (0f, 1f), (0.6f, 0.3f), (0.74f, 1.3f), (1.3f, 1f) },
            { Both("tear"), Pose.Alpha, (0f, 0f) },
            { 0.7f, FireEvent },
        },
        Flinch(),
        Death(
            bursting: ["bonnet", "face", Both("eye"), Both("tear")],
            flying: [Both("hand"), "roll 1", "roll 2", "roll 3", "roll 4", "roll 5", "bow", "dummy"]),
    ];

    /// <summary>Makes the boss's rolls of fat wobble during a clip, from bottom to top.</summary>
    private static Clip WithWobble(Clip clip, float amplitude)
    {
        for (var roll = 1; roll <= 5; roll++)
        {
            var (sway, squash) = (new Key[9], new Key[9]);
            for (var i = 0; i < sway.Length; i++)
            {
                var angle = MathF.Tau * i / (sway.Length - 1f) + roll * 0.9f;
                var at = clip.Duration * i / (sway.Length - 1f);
                sway[i] = (at, MathF.Sin(angle) * amplitude * (6 - roll) / 2f, Ease.Linear);
                squash[i] = (at, 1f + MathF.Cos(angle) * amplitude / 2f, Ease.Linear);
            }
            clip.Add($"roll {roll}", Pose.X, sway);
            clip.Add($"roll {roll}", Pose.ScaleY, squash);
        }
        return clip;
    }
}
