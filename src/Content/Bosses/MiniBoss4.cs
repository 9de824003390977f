using Vantoria.Content.Bullets;
using Vantoria.Content.Effects;
using static Vantoria.Content.Bosses.BossClips;
using static Vantoria.Content.Bosses.BossParts;

namespace Vantoria.Content.Bosses;

/// <summary>A fat anglerfish that attacks with lanterns.</summary>
public static class MiniBoss4
{
    [Template("Boss/Look/mini_4")]
    public static readonly Template<Skeleton> Look = new(() => new SceneObject("mini_4")
    {
        new Skeleton { Clips = Clips, InitialClip = Idle },
        new SceneObject("body")
            {
                Part("shell", "boss/mini_4_body", 0),
                Part("jaw", "boss/mini_4_jaw", 2, 0f, -0.3f),
                Part("tail", "boss/mini_4_tail", -3, 0f, 0.84f),
                new SceneObject("rod") { Part("stick", "boss/mini_4_rod", 5), Part("lamp", "boss/mini_4_lamp", 6, 1.1f, 0.16f) }.Placed(0f, 0.74f),
            }
            .AddPair("fin", "boss/mini_4_fin", -2, 0.94f, 0f)
            .AddPair("eye", "boss/mini_4_eye", 3, 0.46f, 0.24f),
    });

    /// <summary>A lantern that flies to its position, waits there, and darts at the ship.</summary>
    [Template("Bullet/enemy/lantern")]
    public static readonly Template<AimBullet> Lantern =
        new(Shot.Of(Side.Enemy, new("enemy_lantern", HitEffects.HostileSpark) { Radius = 0.18f }, (body, _) => new AimBullet
        {
            rigidbody2D = body, bulletSpeed = 5.5f, moveToPreparedPosDuration = 0.7f, moveToPreparedPosEase = Ease.OutCubic, preparedTime = 1.1f,
        }).Build);

    [Template("Enemy/mini_4")]
    public static readonly Template<EnemyInfo> Fighter =
        BossBody.Fighter(new("mini_4", Look, Level: 43, Seconds: 13f) { Radius = 0.8f, Scale = 0.88f }, boss =>
            boss.UseScript(new MiniBoss4_Combat
            {
                ownerTransform = boss.Transform,
                objectAttribute = boss.Stats, aimBulletTemplate = Lantern, fireRate = 0.45f, bulletPerFire = 5 + boss.ExtraBullets + boss.Level / 50,
                targetLayer = BossBody.ShipMask, onRound = _ => boss.Strike(), shotSFX = BattleSounds.EnemyShotBig,
            }));

    private static List<Clip> Clips =>
    [
        new(Idle, 2.4f)
        {
            { "body", Pose.Y, (0f, 0f), (1.2f, 0.12f), (2.4f, 0f) },
            { "jaw", Pose.Y, (0f, 0f), (1.2f, -0.07f), (2.4f, 0f) },
            { "rod", Pose.Rotation, (0f, -7f), (1.2f, 9f), (2.4f, -7f) },
            { "lamp", Pose.Rotation, (0f, 16f), (1.2f, -18f), (2.4f, 16f) },
            { Both("fin"), Pose.Rotation, Swings(2.4f, 2, -10f, 14f) },
            { "tail", Pose.Rotation, Swings(2.4f, 2, -10f, 10f) },
            { Both("eye"), Pose.ScaleY, (1.8f, 1f), (1.87f, 0.1f), (1.98f, 1f) },
        },
        new(Angry, 0.5f)
        {
            { "body", Pose.Y, Swings(0.5f, 2, 0f, 0.06f) },
            { "jaw", Pose.Y, Swings(0.5f, 2, 0.03f, -0.16f) },
            { "rod", Pose.Rotation, Swings(0.5f, 1, -14f, 16f) },
            { Both("fin"), Pose.Rotation, Swings(0.5f, 2, -16f, 20f) },
            { Both("eye"), Pose.Scale, Swings(0.5f, 1, 1.12f, 1.28f) },
        },
        new(Attack, 1.5f, loops: false)
        {
            // The anglerfish casts his fishing rod three times. Each quick swing to 30° is a cast.
            { "rod", Pose.Rotation, (0f, 0f), (0.1f, 30f, Ease.OutCubic), (0.35f, -24f), (0.45f, 30f, Ease.OutCubic),
                (0.7f, -24f), (0.8f, 30f, Ease.OutCubic),
                (1.5f, 0f) },
            { "jaw", Pose.Y, (0f, 0f), (0.15f, -0.25f, Ease.OutBack), (1.1f, -0.25f), (1.5f, 0f) },
            { Both("eye"), Pose.Scale, (0f, 1f), (0.15f, 1.25f, Ease.OutBack), (1.1f, 1.25f), (1.5f, 1f) },
            { 0.1f, FireEvent },
        },
        Flinch(),
        Death(bursting: ["shell", Both("eye")], flying: [Both("fin"), "jaw", "stick", "lamp", "tail"], MiniBreaksAt),
    ];
}
