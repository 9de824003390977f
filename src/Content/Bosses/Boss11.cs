using Boss;
using static Vantoria.Content.Bosses.BossClips;
using static Vantoria.Content.Bosses.BossParts;

namespace Vantoria.Content.Bosses;

/// <summary>Quarrel Eel: seven links with a head at each end. The heads hate each other.</summary>
public static class Boss11
{
    private const int Links = 7;

    [Template("Boss/Look/boss_11")]
    public static readonly Template<Skeleton> Look = new(() => new SceneObject("boss_11")
    {
        new Skeleton { Clips = Clips, InitialClip = Idle },
        new SceneObject("body")
        {
            Part("link 1", "boss/boss_11_link1", -6, -1.26f, 0f),
            Part("link 2", "boss/boss_11_link2", -5, -0.84f, -0.29f),
            Part("link 3", "boss/boss_11_link3", -4, -0.42f, -0.29f),
            Part("link 4", "boss/boss_11_link4", -3, 0f, 0f),
            Part("link 5", "boss/boss_11_link5", -2, 0.42f, 0.29f),
            Part("link 6", "boss/boss_11_link6", -1, 0.84f, 0.29f),
            Part("link 7", "boss/boss_11_link7", 0, 1.26f, 0f),
            new SceneObject("blue")
            {
                Part("blue head", "boss/boss_11_headA", 3, -1.6f, -0.14f),
                Part("blue eye", "boss/boss_11_eyeA", 4, -1.96f, -0.16f),
            },
            new SceneObject("red")
            {
                Part("red head", "boss/boss_11_headB", 3, 1.6f, 0.14f),
                Part("red eye", "boss/boss_11_eyeB", 4, 1.96f, 0.28f),
            },
        },
    });

    [Template("Enemy/boss_11")]
    public static readonly Template<EnemyInfo> Fighter =
        BossBody.Fighter(new("boss_11", Look, Level: 44)
        {
            Pace = 0.87f, Growth = 1.3f, BreakOffParts = [["link 6"], ["link 2", "link 4"]], Scale = 0.58f, Box = new(4.9f, 1.3f),
        }, boss =>
        {
            Spot blue = new("blue head", -0.5f, -0.8f), red = new("red head", 0.5f, -0.8f);
            boss.Attack(new Boss11_Attack1 { listGun = [boss.Hose(blue, balls: 4, speed: 4.3f), boss.Hose(red, balls: 4, speed: 4.3f)] });
            boss.Attack(new Boss11_Attack2 { listGun = [boss.Fan(5, blue, times: 2), boss.Fan(5, red, times: 2)] });
            boss.Attack(new Boss11_Attack3 { listGun = [boss.Spiral(2, blue, balls: 18), boss.Spiral(2, red, balls: 18, turns: -0.8f)] });
            boss.Attack(new Boss11_Attack4 { listGun = [boss.Wall("link 4")] });
            boss.Attack(new Boss11_Attack5 { listGun = [boss.Stoppers(4, "link 4", speed: 3.6f).Times(2, 1.4f)] });
            boss.Attack(new Boss11_Attack6 { listGun = [FireAtOtherHead(blue, 1f), FireAtOtherHead(red, -1f)] });

            // The bullets stop on the way to the other head and drop smaller ones.
            GunOneForAll FireAtOtherHead(Spot head, float side)
            {
                var gun = boss.Rain(2, head, speed: 3f);
                (gun.barrelConfig.fromAngle, gun.barrelConfig.toAngle) = (side * 55f, side * 88f);
                return gun;
            }
        });

    private static List<Clip> Clips =>
    [
        WithRipple(new(Idle, 2.8f)
        {
            { "blue", Pose.Rotation, (0f, 0f), (1f, 4f), (1.4f, -6f, Ease.OutBack), (2f, 0f), (2.8f, 0f) },
            { "red", Pose.Rotation, (0f, -4f), (0.6f, 6f, Ease.OutBack), (1.2f, 0f), (2.2f, 0f), (2.8f, -4f) },
            { "blue eye", Pose.ScaleY, (1.9f, 1f), (1.98f, 0.1f), (2.1f, 1f) },
            { "red eye", Pose.ScaleY, (1f, 1f), (1.08f, 0.1f), (1.2f, 1f) },
        }, 0.13f),
        WithRipple(new(Angry, 0.9f)
        {
            { "blue", Pose.Rotation, Swings(0.9f, 3, -9f, 7f) },
            { "red", Pose.Rotation, Swings(0.9f, 2, 9f, -7f) },
            { "blue eye", Pose.ScaleY, Swings(0.9f, 1, 1.15f, 1.3f) },
            { "red eye", Pose.ScaleY, Swings(0.9f, 1, 1.3f, 1.15f) },
        }, 0.2f),
        WithRipple(new(Attack, 1.4f, loops: false)
        {
            // Both heads draw back, then snap.
            { "blue", Pose.Rotation, (0f, 0f), (0.6f, -16f, Ease.OutCubic), (0.72f, 12f, Ease.OutBack), (1.4f, 0f) },
            { "red", Pose.Rotation, (0f, 0f), (0.6f, 16f, Ease.OutCubic), (0.72f, -12f, Ease.OutBack), (1.4f, 0f) },
            { "blue", Pose.Y, (0f, 0f), (0.6f, 0.12f, Ease.OutCubic), (0.72f, -0.2f, Ease.OutCubic), (1.4f, 0f) },
            { "red", Pose.Y, (0f, 0f), (0.6f, 0.12f, Ease.OutCubic), (0.72f, -0.2f, Ease.OutCubic), (1.4f, 0f) },
            { "blue eye", Pose.ScaleY, (0f, 1f), (0.6f, 0.5f), (0.72f, 1.3f), (1.4f, 1f) },
            { "red eye", Pose.ScaleY, (0f, 1f), (0.6f, 0.5f), (0.72f, 1.3f), (1.4f, 1f) },
            { 0.7f, FireEvent },
        }, 0.1f),
        Flinch(),
        Death(
            bursting: ["blue eye", "red eye", "link 4"],
            flying: ["link 1", "link 7", "blue head", "red head", "link 2", "link 6", "link 3", "link 5"]),
    ];

    /// <summary>Adds a wave that runs through the body from the blue head to the red one.</summary>
    private static Clip WithRipple(Clip clip, float amplitude)
    {
        for (var link = 0; link < Links; link++)
        {
            var keys = new Key[13];
            for (var i = 0; i < keys.Length; i++)
            {
                var fraction = i / (keys.Length - 1f);
                keys[i] = (clip.Duration * fraction, amplitude * MathF.Sin(MathF.Tau * fraction - link * 0.9f), Ease.Linear);
            }
            clip.Add($"link {link + 1}", Pose.Y, keys);
        }
        return clip;
    }
}
