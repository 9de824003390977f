using Boss;
using static Vantoria.Content.Bosses.BossClips;
using static Vantoria.Content.Bosses.BossParts;

namespace Vantoria.Content.Bosses;

/// <summary>Thunder Drummer: a cloud with two sticks and an arc of six drums.</summary>
public static class Boss19
{
    [Template("Boss/Look/boss_19")]
    public static readonly Template<Skeleton> Look = new(() => new SceneObject("boss_19")
    {
        new Skeleton { Clips = Clips, InitialClip = Idle },
        new SceneObject("body")
            {
                Part("shell", "boss/boss_19_shell", 0),
                Part("brow", "boss/boss_19_brow", 4, 0f, 0.52f),
                Part("hoop", "boss/boss_19_hoop", -5),
            }
            .AddPair("drum1", "boss/boss_19_drum1", -4, 1.68f, -0.04f)
            .AddPair("drum2", "boss/boss_19_drum2", -4, 1.4f, 0.92f)
            .AddPair("drum3", "boss/boss_19_drum3", -4, 0.52f, 1.54f)
            .AddPair("stick", "boss/boss_19_stick", 2, 1.2f, -0.66f)
            .AddPair("eye", "boss/boss_19_eye", 3, 0.48f, 0.03f),
    });

    [Template("Enemy/boss_19")]
    public static readonly Template<EnemyInfo> Fighter =
        BossBody.Fighter(new("boss_19", Look, Level: 76)
        {
            Pace = 0.9f, RingBullet = SignatureBullets.Cymbal, StreamBullet = SignatureBullets.Spark,
            BreakOffParts = [["brow"], ["hoop"]],
            Scale = 0.54f, Radius = 0.75f,
        }, boss =>
    {
        Spot mouth = new("shell", 0f, -0.5f);
        string[] drums = ["drum1 left", "drum2 left", "drum3 left", "drum3 right", "drum2 right", "drum1 right"];
        boss.Attack(new Boss19_Attack1 { listGun = [boss.Comb(6, mouth, 1.15f, rows: 2, ball: SignatureBullets.Spark)] });
        boss.Attack(new Boss19_Attack2
        {
            listGun = [.. drums.Select(drum => boss.Fan(4, drum, 18f))], restTimeBetweenGuns = 0.45f, restTimeBetweenLoop = 0f,
        });
        boss.Attack(new Boss19_Attack3 { listGun = [boss.Hose(new("stick right", 0.8f, 1.3f), 10, 6f)] });
        boss.Attack(new Boss19_Attack4 { listGun = [boss.Ring(18, "brow")] });
        boss.Attack(new Boss19_Attack5 { listGun = [boss.Stoppers(6, mouth, 26f, 3.9f)] });
        boss.Attack(new Boss19_Attack6
        {
            sensor = boss.Sensor, objectAttribute = boss.Stats, listGun = [Sticks(boss, "drum1 left"), Sticks(boss, "drum1 right")],
            increaseReverseDelay = 0.6f,
        });
    });

    private static GunOneForAllReverse Sticks(BossBody boss, Spot from) =>
        boss.Boomerangs(2 - boss.ExtraBullets, from, 24f, 3.5f, SignatureBullets.Stick).WithBulletsPerBarrel(3 + boss.ExtraBullets);

    private static List<Clip> Clips =>
    [
        new(Idle, 2.4f)
        {
            { "body", Pose.Y, Swings(2.4f, 2, 0f, 0.06f) },
            { "shell", Pose.ScaleX, Swings(2.4f, 2, 1f, 1.03f) },
            // The left stick always strikes slightly late.
            { "stick right", Pose.Rotation, (0f, 0f), (0.4f, 22f, Ease.InQuad), (0.6f, 0f), (1.2f, 0f), (1.5f, 22f, Ease.InQuad), (1.7f, 0f),
                (2.4f, 0f) },
            { "stick left", Pose.Rotation, (0f, 0f), (0.5f, 0f), (0.85f, -22f, Ease.InQuad), (1.05f, 0f), (1.8f, 0f), (2.1f, -22f, Ease.InQuad),
                (2.4f, 0f) },
            { Both("drum1"), Pose.Scale, (0.4f, 1f), (0.5f, 1.12f), (0.7f, 1f), (1.5f, 1f), (1.6f, 1.12f), (1.8f, 1f) },
            { "brow", Pose.Scale, Swings(2.4f, 3, 1f, 1.1f) },
            { Both("eye"), Pose.ScaleY, (1.9f, 1f), (1.98f, 0.1f), (2.1f, 1f) },
        },
        new(Angry, 0.8f)
        {
            { "body", Pose.Y, Swings(0.8f, 4, 0f, 0.06f) },
            { "body", Pose.Rotation, Swings(0.8f, 1, -3f, 3f) },
            { Both("stick"), Pose.Rotation, Swings(0.8f, 4, -16f, 26f) },
            { Both("drum1"), Pose.Scale, Swings(0.8f, 4, 1f, 1.15f) },
            { Both("drum2"), Pose.Scale, Swings(0.8f, 2, 1.12f, 1f) },
            { Both("drum3"), Pose.Scale, Swings(0.8f, 4, 1.1f, 1f) },
            { Both("eye"), Pose.Scale, (0f, 1.12f), (0.4f, 1.25f), (0.8f, 1.12f) },
        },
        new(Attack, 1.3f, loops: false)
        {
            { "body", Pose.Y, (0f, 0f), (0.58f, 0.26f, Ease.OutCubic), (0.72f, -0.24f, Ease.OutCubic), (1.3f, 0f) },
            { "shell", Pose.ScaleX, (0f, 1f), (0.58f, 0.9f), (0.72f, 1.14f, Ease.OutBack), (1.3f, 1f) },
            // Both sticks go up, then strike.
            { Both("stick"), Pose.Rotation, (0f, 0f), (0.58f, -34f, Ease.OutCubic), (0.7f, 48f, Ease.InQuad), (0.9f, 10f), (1.3f, 0f) },
            { Both("drum1"), Pose.Scale, (0.68f, 1f), (0.74f, 1.3f), (1.1f, 1f) },
            { Both("drum2"), Pose.Scale, (0.72f, 1f), (0.78f, 1.25f), (1.1f, 1f) },
            { Both("drum3"), Pose.Scale, (0.76f, 1f), (0.82f, 1.25f), (1.1f, 1f) },
            { "brow", Pose.Scale, (0f, 1f), (0.6f, 1.5f), (0.74f, 1f) },
            { 0.7f, FireEvent },
        },
        Flinch(),
        Death(bursting: ["shell", Both("eye"), "brow"], flying: [Both("drum1"), Both("drum2"), Both("drum3"), Both("stick"), "hoop"]),
    ];
}
