using Boss;
using static Vantoria.Content.Bosses.BossClips;
using static Vantoria.Content.Bosses.BossParts;

namespace Vantoria.Content.Bosses;

/// <summary>Sergeant Buzz: a giant wasp with an officer's cap and a long sting.</summary>
public static class Boss7
{
    [Template("Boss/Look/boss_7")]
    public static readonly Template<Skeleton> Look = new(() => new SceneObject("boss_7")
    {
        new Skeleton { Clips = Clips, InitialClip = Idle },
        new SceneObject("body")
            {
                Part("shell", "boss/boss_7_body", 0),
                Part("sting", "boss/boss_7_sting", -5, 0f, -0.78f),
                Part("head", "boss/boss_7_head", 4, 0f, 0.62f),
                Part("cap", "boss/boss_7_cap", 6, 0f, 1.17f),
            }
            .AddPair("wing", "boss/boss_7_wing", -4, 0.58f, 0.4f)
            .AddPair("low wing", "boss/boss_7_wing2", -3, 0.62f, -0.06f)
            .AddPair("arm", "boss/boss_7_arm", 3, 0.86f, 0.36f)
            .AddPair("eye", "boss/boss_7_eye", 5, 0.52f, 0.8f),
    });

    [Template("Enemy/boss_7")]
    public static readonly Template<EnemyInfo> Fighter =
        BossBody.Fighter(new("boss_7", Look, Level: 28)
        {
            Pace = 0.88f, RingBullet = SignatureBullets.Sting, BreakOffParts = [["low wing left"], ["cap"]], Radius = 0.7f,
        }, boss =>
        {
            // The tip of the sting, which points down when the attack fires.
            Spot sting = new("sting", 0.4f, -1.2f);
            boss.Attack(new Boss7_Attack1 { listGun = [boss.Bite(4, sting, times: 4)] });
            boss.Attack(new Boss7_Attack2 { listGun = [PassingBurst(9f), PassingBurst(-9f)] });
            boss.Attack(new Boss7_Attack3 { listGun = [boss.Rings(18, 4, pause: 0.55f)] });
            boss.Attack(new Boss7_Attack4 { listGun = [boss.Seekers(3, sting, speed: 2.6f)] });
            boss.Attack(new Boss7_Attack5 { listGun = [boss.Comb(5, apart: 1.3f).Times(3)] });

            // The bursts pass the ship on both sides, so a player who stays still is safe.
            GunOneForAll PassingBurst(float angle)
            {
                var gun = boss.Bite(5, sting, times: 3);
                (gun.barrelConfig.fromAngle, gun.barrelConfig.toAngle) = (angle, angle);
                return gun;
            }
        });

    private static List<Clip> Clips =>
    [
        new(Idle, 2.4f)
        {
            { "body", Pose.Y, Swings(2.4f, 2, 0f, 0.08f) },
            { Both("wing"), Pose.Rotation, Swings(2.4f, 8, -7f, 7f) },
            { Both("low wing"), Pose.Rotation, Swings(2.4f, 6, 6f, -6f) },
            { "sting", Pose.Rotation, (0f, -10f), (1.2f, 14f), (2.4f, -10f) },
            { Both("arm"), Pose.Rotation, (0f, 0f), (1.2f, 6f), (2.4f, 0f) },
            { Both("eye"), Pose.ScaleY, (1.9f, 1f), (1.97f, 0.1f), (2.08f, 1f) },
        },
        new(Angry, 0.6f)
        {
            { "body", Pose.Y, Swings(0.6f, 2, 0f, 0.07f) },
            { Both("wing"), Pose.Rotation, Swings(0.6f, 3, -12f, 12f) },
            { Both("low wing"), Pose.Rotation, Swings(0.6f, 3, 12f, -12f) },
            { "sting", Pose.Rotation, (0f, -30f), (0.3f, 30f), (0.6f, -30f) },
            { Both("arm"), Pose.Rotation, Swings(0.6f, 2, 60f, 85f) },
            { Both("eye"), Pose.Scale, (0f, 1.12f), (0.3f, 1.28f), (0.6f, 1.12f) },
        },
        new(Attack, 1.3f, loops: false)
        {
            // The wasp salutes, then lowers his hand as the signal to fire.
            { "body", Pose.Y, (0f, 0f), (0.3f, 0.16f, Ease.OutCubic), (0.62f, 0.16f), (0.72f, -0.2f, Ease.OutCubic), (1.3f, 0f) },
            { "body", Pose.ScaleY, (0f, 1f), (0.3f, 1.06f), (0.62f, 1.06f), (0.72f, 0.95f), (1.3f, 1f) },
            { "arm right", Pose.Rotation, (0f, 0f), (0.28f, 158f, Ease.OutBack), (0.6f, 158f), (0.72f, -14f, Ease.OutCubic), (1.3f, 0f) },
            { "arm left", Pose.Rotation, (0f, 0f), (0.28f, 12f), (0.6f, 12f), (1.3f, 0f) },
            { Both("wing"), Pose.Rotation, (0f, 0f), (0.3f, 16f), (0.62f, 18f), (0.72f, -14f, Ease.OutCubic), (1.3f, 0f) },
            { "sting", Pose.Rotation, (0f, 0f), (0.6f, 55f, Ease.OutCubic), (0.72f, -45f, Ease.OutBack), (1.3f, 0f) },
            { "cap", Pose.Y, (0.62f, 0f), (0.72f, 0.12f, Ease.OutQuad), (0.9f, 0f, Ease.InQuad) },
            { 0.7f, FireEvent },
        },
        Flinch(),
        Death(bursting: ["shell", "head", Both("eye")], flying: [Both("wing"), Both("low wing"), Both("arm"), "cap", "sting"]),
    ];
}
