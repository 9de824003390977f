using Boss;
using static Vantoria.Content.Bosses.BossClips;
using static Vantoria.Content.Bosses.BossParts;

namespace Vantoria.Content.Bosses;

/// <summary>Old Cuckoo: a cuckoo clock. Like the hours, his attacks never change their order.</summary>
public static class Boss25
{
    private const string Cuckoo = "cuckoo";

    [Template("Boss/Look/boss_25")]
    public static readonly Template<Skeleton> Look = new(() => new SceneObject("boss_25")
    {
        new Skeleton { Clips = Clips, InitialClip = Idle },
        new SceneObject("body")
            {
                Part("shell", "boss/boss_25_shell", 0),
                Part("dial", "boss/boss_25_dial", 1, 0f, -0.16f),
                Part("roof", "boss/boss_25_roof", 3, 0f, 0.8f),
                Part("bird", "boss/boss_25_bird", -1, 0f, 1.3f),
            }
            .AddPair("door", "boss/boss_25_door", -1, 0.96f, -0.1f)
            .AddPair("weight", "boss/boss_25_weight", -2, 0.52f, -1.06f)
            .AddPair("eye", "boss/boss_25_eye", 4, 0.22f, -0.04f),
    });

    private static readonly BossPlan Plan = new("boss_25", Look, Level: 100)
    {
        RingBullet = SignatureBullets.Gear, StreamBullet = SignatureBullets.Quill, WallBullet = SignatureBullets.GearBrick,
        KeepsOrder = true, Pace = 0.87f, HpFactor = 0.72f, Growth = 1.6f, BreakOffParts = [["weight left"], ["roof"]], Radius = 0.7f,
        Patrol = [new(0f, 3f), new(-1.5f, 3.2f), new(0f, 2.6f), new(1.5f, 3.2f)],
    };

    [Template("Enemy/boss_25")]
    public static readonly Template<EnemyInfo> Fighter = BossBody.Fighter(Plan, boss =>
    {
        Spot beak = new("bird", 0f, 0.6f);
        boss.Attack(new Boss25_Attack1 { listGun = [boss.Mines(1, "dial")] });
        boss.Attack(new Boss25_Attack2
        {
            listGun =
            [
                boss.Boomerangs(1, "door left", 24f, 4.5f, SignatureBullets.Hand), boss.Boomerangs(1, "door right", 24f, 4.5f, SignatureBullets.Hand),
            ],
        });
        var thrice = boss.Fan(3, "dial", 22f, ball: SignatureBullets.Quill);
        thrice.bulletConfig = new BulletConfig { numberBullet = 3, restTimeBetweenBullet = 0.4f };
        boss.Attack(new Boss25_Attack3 { listGun = [thrice] });
        boss.Attack(new Boss25_Attack4 { listGun = [boss.Comb(4, "dial", 1.3f, ball: SignatureBullets.Gear).Times(2)] });
        boss.Attack(new Boss25_Attack5 { listGun = [boss.Stoppers(5, "dial")] });
        boss.Attack(new Boss25_Attack6 { listGun = [boss.Rings(8, 6, "dial", BossBody.Middle, 0.6f)] });
        boss.Attack(new Boss25_Attack7 { listGun = [boss.Wall("dial")] });
        boss.Attack(new Boss25_Attack8 { listGun = [boss.Hose(beak, 12, 6f)] }, Cuckoo);
        // The clock's weights fire without a break, so they get no extra bullets on higher difficulties.
        boss.AddParallelAttack(
            new BossCombat_JustFireAdvanced { listGun = [Tick("weight left"), Tick("weight right")], restTimeBetweenGuns = 3f },
            first: 2f, rest: 0.2f);

        GunOneForAll Tick(string weight) => boss.Fan(2, weight, 30f, BossBody.Slow, SignatureBullets.Gear);
    });

    private static List<Clip> Clips =>
    [
        new(Idle, 4f)
        {
            { "body", Pose.Rotation, Swings(4f, 2, -2f, 2f) },
            // One weight creeps down while the other creeps up.
            { "weight right", Pose.Y, Swings(4f, 1, 0.08f, -0.16f) },
            { "weight left", Pose.Y, Swings(4f, 1, -0.16f, 0.08f) },
            // The bird peeps over the roof and pops up now and then.
            { "bird", Pose.Y, (0f, -0.5f), (2.9f, -0.5f), (3.05f, 0f, Ease.OutBack), (3.25f, -0.3f), (3.4f, 0f, Ease.OutBack), (3.7f, -0.5f),
                (4f, -0.5f) },
            { Both("door"), Pose.ScaleX, (0f, 1f), (2.8f, 1f), (3f, 0.6f), (3.6f, 0.6f), (3.8f, 1f) },
            { Both("eye"), Pose.ScaleY, (1.5f, 1f), (1.58f, 0.1f), (1.7f, 1f) },
        },
        new(Angry, 0.8f)
        {
            { "body", Pose.Rotation, Swings(0.8f, 2, -5f, 5f) },
            { Both("weight"), Pose.Rotation, Swings(0.8f, 2, -18f, 18f) },
            { Both("door"), Pose.ScaleX, Swings(0.8f, 3, 0.5f, 1f) },
            { "bird", Pose.ScaleY, Swings(0.8f, 2, 0.8f, 1.15f) },
            { "bird", Pose.Rotation, Swings(0.8f, 1, -10f, 10f) },
            { "dial", Pose.Scale, Swings(0.8f, 2, 1f, 1.06f) },
            { Both("eye"), Pose.Scale, (0f, 1.1f), (0.4f, 1.25f), (0.8f, 1.1f) },
        },
        new(Attack, 1.3f, loops: false)
        {
            // The clock draws back, then its doors fly open.
            { "body", Pose.Y, (0f, 0f), (0.58f, 0.18f, Ease.OutCubic), (0.72f, -0.18f, Ease.OutCubic), (1.3f, 0f) },
            { Both("door"), Pose.ScaleX, (0f, 1f), (0.55f, 0.3f), (0.7f, 1.3f, Ease.OutBack), (1.3f, 1f) },
            { Both("weight"), Pose.Y, (0f, 0f), (0.58f, 0.3f), (0.72f, -0.2f, Ease.OutBack), (1.3f, 0f) },
            { "bird", Pose.Y, (0f, -0.5f), (0.6f, -0.65f), (0.74f, 0.1f, Ease.OutBack), (1.1f, 0f), (1.3f, -0.5f) },
            { "dial", Pose.Rotation, (0f, 0f), (0.6f, -30f, Ease.OutCubic), (0.74f, 0f, Ease.OutBack) },
            { 0.7f, FireEvent },
        },
        new(Cuckoo, 3.4f, loops: false)
        {
            // The bird ducks, springs out and scolds.
            { "bird", Pose.Y, (0f, -0.5f), (0.55f, -0.7f), (0.7f, 0f, Ease.OutBack), (3f, 0f), (3.4f, -0.5f) },
            { "bird", Pose.ScaleY, (0.55f, 1f), (0.7f, 1.5f, Ease.OutBack), (3f, 1.4f), (3.4f, 1f) },
            { "bird", Pose.Rotation, (0.8f, 0f), (1.2f, 10f), (1.6f, -10f), (2f, 10f), (2.4f, -10f), (2.8f, 0f) },
            { Both("door"), Pose.ScaleX, (0f, 1f), (0.5f, 0.4f), (3f, 0.4f), (3.4f, 1f) },
            { 0.7f, FireEvent },
        },
        Flinch(),
        Death(bursting: ["shell", "dial", Both("eye")], flying: ["bird", Both("door"), Both("weight"), "roof"]),
    ];
}
