using Boss;
using Vantoria.Content.Bullets;
using static Vantoria.Content.Bosses.BossClips;
using static Vantoria.Content.Bosses.BossParts;

namespace Vantoria.Content.Bosses;

/// <summary>Queen Honeyblade: a wasp with two blades for arms. They can turn into beams.</summary>
public static class Boss9
{
    private const string Scissors = "scissors";

    /// <summary>Horizontal distance from the boss's centre to each beam. The space between the beams is safe.</summary>
    private const float BeamOffset = 2.6f;

    [Template("Boss/Look/boss_9")]
    public static readonly Template<Skeleton> Look = new(() => new SceneObject("boss_9")
    {
        new Skeleton { Clips = Clips, InitialClip = Idle },
        new SceneObject("body")
            {
                Part("belly", "boss/boss_9_belly", -2, 0f, -0.2f),
                Part("corset", "boss/boss_9_body", 3),
                Part("head", "boss/boss_9_head", 4, 0f, 0.44f),
                Part("crown", "boss/boss_9_crown", 6, 0f, 1.06f),
            }
            .AddPair("wing", "boss/boss_9_wing", -5, 0.4f, 0.6f)
            .AddPair("blade", "boss/boss_9_blade", 1, 0.52f, 0.14f)
            .AddPair("gleam", "boss/boss_9_gleam", 2, 0.52f, 0.14f)
            .AddPair("eye", "boss/boss_9_eye", 5, 0.36f, 0.7f),
    });

    [Template("Enemy/boss_9")]
    public static readonly Template<EnemyInfo> Fighter =
        BossBody.Fighter(new("boss_9", Look, Level: 36)
        {
            StreamBullet = SignatureBullets.Sting, Pace = 0.89f, BreakOffParts = [["wing left"], ["crown"]], Radius = 0.75f,
        }, boss =>
        {
            Spot tip = new("belly", 0f, -2.2f);
            boss.Attack(new Boss9_Attack1
            {
                enemyMovement = boss.Movement, moveToAttackPointSpeed = 2.5f,
                listGun = [boss.Fan(7, "corset", 18f, times: 2), boss.Fan(6, "corset", 18f, BossBody.Slow)],
            });
            boss.Attack(new Boss9_Attack2
            {
                ownerTransform = boss.Transform,
                laserLeft = boss.Beam((-BeamOffset, 0f)).Beam, laserRight = boss.Beam((BeamOffset, 0f)).Beam,
                rotateDuration = 2.3f, laserLoopSfx = BossSounds.BeamLoop,
            }, Scissors);
            boss.Attack(new Boss9_Attack3
            {
                sensor = boss.Sensor, listGunAim = [boss.Bite(3, tip)], listGunNoAim = [boss.Fan(4, "corset", 16f)],
            });
            boss.Attack(new Boss9_Attack4 { listGun = [boss.Hose(tip, balls: 9, speed: 5.6f)] });
            boss.Attack(new Boss9_Attack5
            {
                ownerTransform = boss.Transform, restTimeBetweenWave = 0.6f,
                listGun = [boss.Bite(1, tip, ball: EnemyBullets.Big), boss.Fan(2, tip, 26f)],
            });
        });

    private static List<Clip> Clips =>
    [
        new(Idle, 3.2f)
        {
            { "body", Pose.Y, Swings(3.2f, 2, 0f, 0.07f) },
            { "belly", Pose.Rotation, (0f, -5f), (1.6f, 5f), (3.2f, -5f) },
            { Both("wing"), Pose.Rotation, Swings(3.2f, 8, -6f, 6f) },
            // The wasp sharpens one blade on the other.
            { "blade right", Pose.Rotation, (0f, 0f), (0.8f, 8f), (1.6f, 0f), (2f, -16f), (2.3f, -8f), (2.6f, -16f), (3.2f, 0f) },
            { "blade left", Pose.Rotation, (0f, 0f), (0.8f, -8f), (1.6f, 0f), (2f, 10f), (2.3f, 18f), (2.6f, 10f), (3.2f, 0f) },
            { "head", Pose.Rotation, (0f, 0f), (1.8f, 0f), (2.1f, -7f), (2.7f, -7f), (3.2f, 0f) },
            { Both("eye"), Pose.ScaleY, (2.1f, 1f), (2.25f, 0.4f), (2.6f, 0.4f), (2.8f, 1f) },
            { Both("gleam"), Pose.Alpha, (0f, 0f) },
        },
        new(Angry, 0.8f)
        {
            { "body", Pose.Y, Swings(0.8f, 2, 0f, 0.06f) },
            { "belly", Pose.Rotation, (0f, -9f), (0.4f, 9f), (0.8f, -9f) },
            { Both("wing"), Pose.Rotation, Swings(0.8f, 4, -10f, 10f) },
            { Both("blade"), Pose.Rotation, Swings(0.8f, 2, 22f, 6f) },
            { Both("eye"), Pose.Scale, (0f, 1.12f), (0.4f, 1.26f), (0.8f, 1.12f) },
            { Both("gleam"), Pose.Alpha, (0f, 0f) },
        },
        new(Attack, 1.3f, loops: false)
        {
            { "body", Pose.Y, (0f, 0f), (0.6f, 0.24f, Ease.OutCubic), (0.72f, -0.2f, Ease.OutCubic), (1.3f, 0f) },
            { "belly", Pose.ScaleY, (0f, 1f), (0.6f, 0.84f), (0.72f, 1.14f, Ease.OutBack), (1.3f, 1f) },
            { Both("wing"), Pose.Rotation, (0f, 0f), (0.6f, 22f, Ease.OutCubic), (0.72f, -12f, Ease.OutCubic), (1.3f, 0f) },
            { Both("blade"), Pose.Rotation, (0f, 0f), (0.6f, 40f, Ease.OutCubic), (0.72f, -18f, Ease.OutBack), (1.3f, 0f) },
            { Both("eye"), Pose.ScaleY, (0f, 1f), (0.6f, 0.5f), (0.72f, 1.25f), (1.3f, 1f) },
            { 0.7f, FireEvent },
            { Both("gleam"), Pose.Alpha, (0f, 0f) },
        },
        new(Scissors, 4f, loops: false)
        {
            // The blades light up, spread, and close like scissors while the beams burn.
            { Both("gleam"), Pose.Alpha, (0f, 0f), (0.2f, 0.8f), (0.35f, 0.3f), (0.7f, 1f), (3.7f, 1f), (4f, 0f) },
            { Both("blade"), Pose.Rotation, (0f, 0f), (0.7f, 55f, Ease.OutCubic), (3f, -12f), (3.7f, -12f), (4f, 0f) },
            { Both("gleam"), Pose.Rotation, (0f, 0f), (0.7f, 55f, Ease.OutCubic), (3f, -12f), (3.7f, -12f), (4f, 0f) },
            { "body", Pose.Y, (0f, 0f), (0.7f, 0.2f, Ease.OutCubic), (3f, 0f), (4f, 0f) },
            { Both("eye"), Pose.Scale, (0f, 1f), (0.7f, 1.3f), (3.7f, 1.3f), (4f, 1f) },
            { 0.7f, FireEvent },
        },
        Flinch(),
        WithoutGleam(Death(bursting: ["corset", "head", Both("eye")], flying: [Both("blade"), Both("wing"), "crown", "belly"])),
    ];

    /// <summary>Hides the gleam of the blades in a clip. They gleam only during the scissors attack.</summary>
    private static Clip WithoutGleam(Clip clip)
    {
        clip.Add(Both("gleam"), Pose.Alpha, (0f, 0f));
        return clip;
    }
}
