using Vantoria.Content.Bullets;
using Vantoria.Content.Effects;
using static Vantoria.Content.Bosses.BossClips;
using static Vantoria.Content.Bosses.BossParts;

namespace Vantoria.Content.Bosses;

/// <summary>Grumbler: a cloud with eyebrows. He fires only while he stands still.</summary>
public static class MiniBoss8
{
    [Template("Boss/Look/mini_8")]
    public static readonly Template<Skeleton> Look = new(() => new SceneObject("mini_8")
    {
        new Skeleton { Clips = Clips, InitialClip = Idle },
        new SceneObject("body")
            {
                Part("shell", "boss/mini_8_shell", 0),
            }
            .AddPair("brow", "boss/mini_8_brow", 4, 0.46f, 0.34f)
            .AddPair("eye", "boss/mini_8_eye", 3, 0.4f, 0.06f)
            .AddPair("spark", "boss/mini_8_spark", -1, 0.58f, -0.52f),
    });

    private static readonly BossPlan Plan = new("mini_8", Look, Level: 79, Seconds: 13f)
    {
        Radius = 0.75f, Scale = 1.04f, Patrol = [new(0f, 3.4f), new(-1.9f, 2.6f), new(1.9f, 3.2f), new(-0.4f, 2.2f), new(1.6f, 2.4f)],
    };

    [Template("Enemy/mini_8")]
    public static readonly Template<EnemyInfo> Fighter = BossBody.Fighter(Plan, boss => boss.UseScript(new MiniBoss8_Combat
    {
        objectAttribute = boss.Stats, bulletTemplate = EnemyBullets.Orb, numberBullet = 8 + boss.Level / 20 + 4 * boss.ExtraBullets, fireRate = 12f,
        minBulletSpeed = 2.5f, maxBulletSpeed = 5f, restTime = 1.5f, shotSFX = BattleSounds.EnemyShot, onRound = _ => boss.Strike(),
    }));

    private static List<Clip> Clips =>
    [
        new(Idle, 2f)
        {
            { "body", Pose.Y, Swings(2f, 2, 0f, 0.08f) },
            { "shell", Pose.ScaleX, Swings(2f, 2, 1f, 1.05f) },
            { "brow right", Pose.Rotation, (0f, 0f), (0.4f, 12f), (0.9f, 12f), (1.2f, 0f) },
            { "brow left", Pose.Rotation, (0f, 0f), (1f, 0f), (1.3f, -12f), (1.7f, -12f), (2f, 0f) },
            { Both("spark"), Pose.Scale, Swings(2f, 4, 0.6f, 1f) },
            { Both("eye"), Pose.ScaleY, (1.5f, 1f), (1.58f, 0.1f), (1.7f, 1f) },
        },
        new(Angry, 0.5f)
        {
            { "body", Pose.X, Swings(0.5f, 3, -0.04f, 0.04f) },
            { Both("brow"), Pose.Rotation, Swings(0.5f, 1, 8f, 16f) },
            { Both("spark"), Pose.Scale, Swings(0.5f, 3, 1f, 1.5f) },
            { Both("eye"), Pose.Scale, (0f, 1.15f), (0.25f, 1.3f), (0.5f, 1.15f) },
        },
        new(Attack, 1f, loops: false)
        {
            { "body", Pose.Scale, (0f, 1f), (0.1f, 1.2f, Ease.OutBack), (0.7f, 1.15f), (1f, 1f) },
            { 0.1f, FireEvent },
        },
        Flinch(),
        Death(bursting: ["shell", Both("eye")], flying: [Both("brow"), Both("spark")], MiniBreaksAt),
    ];
}
