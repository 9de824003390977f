using Boss;
using static Vantoria.Content.Bosses.BossClips;
using static Vantoria.Content.Bosses.BossParts;

namespace Vantoria.Content.Bosses;

/// <summary>Baron Rod: a haughty gentleman in a cape of clouds, between two lightning rods.</summary>
public static class Boss20
{
    [Template("Boss/Look/boss_20")]
    public static readonly Template<Skeleton> Look = new(() => new SceneObject("boss_20")
    {
        new Skeleton { Clips = Clips, InitialClip = Idle },
        new SceneObject("body")
            {
                Part("shell", "boss/boss_20_shell", 0),
                Part("head", "boss/boss_20_head", 3, 0f, 0.9f),
                Part("glass", "boss/boss_20_glass", 6, 0.25f, 1.35f),
            }
            .AddPair("cape", "boss/boss_20_cape", -4, 0.4f, 0.5f)
            .AddPair("rod", "boss/boss_20_rod", -1, 0.92f, 0.7f)
            .AddPair("hand", "boss/boss_20_hand", 2, 0.94f, 0.44f)
            .AddPair("eye", "boss/boss_20_eye", 5, 0.225f, 1.375f),
    });

    private static readonly BossPlan Plan = new("boss_20", Look, Level: 80)
    {
        RingBullet = SignatureBullets.Spark,
        Growth = 1.9f, Pace = 1.02f, BreakOffParts = [["glass"], ["cape left", "cape right"]], Scale = 0.48f,
        Patrol = [new(0f, 3.2f), new(-1.2f, 3.4f), new(0f, 2.9f), new(1.2f, 3.4f)],
    };

    [Template("Enemy/boss_20")]
    public static readonly Template<EnemyInfo> Fighter = BossBody.Fighter(Plan, boss =>
    {
        Spot left = new("rod left", 0f, 1f), right = new("rod right", 0f, 1f);
        // Comb() adds lanes on higher difficulties. Subtract them, because the rods fire twice.
        var lanes = 4 - boss.ExtraBullets;
        boss.Attack(new Boss20_Attack1
        {
            listGun = [boss.Comb(lanes, left), boss.Comb(lanes, right)], loopCount = 2, restTimeBetweenGuns = 0.9f, restTimeBetweenLoop = 0f,
        });
        var (beamLeft, beamRight) = (boss.Beam((-2f, 0.2f)), boss.Beam((2f, 0.2f)));
        boss.Attack(new Boss20_Attack2
        {
            muzzleLeft = beamLeft.Line, laserLeft = beamLeft.Beam, muzzleRight = beamRight.Line, laserRight = beamRight.Beam,
            laserDuration = 4f, laserLoopSfx = BossSounds.BeamLoop,
        });
        boss.Attack(new Boss20_Attack3 { listGun = [Saws(boss, left, 0f), Saws(boss, right, 0f)], increaseBackDistance = 2.5f });
        boss.Attack(new Boss20_Attack4
        {
            listGun = [boss.Fan(6, new("hand left", -0.4f, -1f)), boss.Fan(6, new("hand right", 0.4f, -1f))],
            loopCount = 2, restTimeBetweenGuns = 0.7f, restTimeBetweenLoop = 0f,
        });
        boss.Attack(new Boss20_Attack5 { listGun = [Saws(boss, left, 24f), Saws(boss, right, -24f)], increaseBackDistance = 2.5f });
        boss.Attack(new Boss20_Attack6 { listGun = [boss.Rings(20, 3, "shell")] });
    });

    private static GunOneForAllBackThenForward Saws(BossBody boss, Spot from, float angle)
    {
        var gun = boss.Saws(2 - boss.ExtraBullets, from).WithBulletsPerBarrel(3 + boss.ExtraBullets);
        gun.bulletTemplate = BossBullets.FarSaw;
        (gun.barrelConfig.fromAngle, gun.barrelConfig.toAngle) = (gun.barrelConfig.fromAngle + angle, gun.barrelConfig.toAngle + angle);
        return gun;
    }

    private static List<Clip> Clips =>
    [
        new(Idle, 4f)
        {
            { "body", Pose.Y, Swings(4f, 2, 0f, 0.06f) },
            { Both("cape"), Pose.Rotation, Swings(4f, 2, -3f, 4f) },
            // The baron tugs at one cuff, then at the other.
            { "hand right", Pose.Rotation, (0f, 0f), (0.6f, 0f), (0.8f, -26f), (1f, -18f), (1.2f, -26f), (1.5f, 0f), (4f, 0f) },
            { "hand left", Pose.Rotation, (0f, 0f), (2.2f, 0f), (2.4f, 26f), (2.6f, 18f), (2.8f, 26f), (3.1f, 0f), (4f, 0f) },
            { "head", Pose.Rotation, (0f, 0f), (0.7f, -5f), (1.4f, 0f), (2.3f, 5f), (3f, 0f), (4f, 0f) },
            { Both("eye"), Pose.ScaleY, (0f, 0.8f), (3.3f, 0.8f), (3.4f, 0.1f), (3.55f, 0.8f) },
        },
        new(Angry, 0.8f)
        {
            { "body", Pose.X, Swings(0.8f, 4, -0.03f, 0.03f) },
            { Both("cape"), Pose.Rotation, Swings(0.8f, 2, 8f, 0f) },
            { Both("hand"), Pose.Rotation, Swings(0.8f, 2, 24f, 34f) },
            { Both("rod"), Pose.Rotation, Swings(0.8f, 4, -4f, 4f) },
            { Both("eye"), Pose.Scale, (0f, 1.1f), (0.4f, 1.3f), (0.8f, 1.1f) },
        },
        new(Attack, 1.3f, loops: false)
        {
            // The cape flies open as both hands point forward.
            { "body", Pose.Y, (0f, 0f), (0.58f, 0.22f, Ease.OutCubic), (0.72f, -0.18f, Ease.OutCubic), (1.3f, 0f) },
            { Both("cape"), Pose.Rotation, (0f, 0f), (0.5f, -10f, Ease.OutCubic), (0.72f, 26f, Ease.OutBack), (1.3f, 0f) },
            { Both("hand"), Pose.Rotation, (0f, 0f), (0.55f, -20f, Ease.OutCubic), (0.72f, 58f, Ease.OutBack), (1f, 50f), (1.3f, 0f) },
            { Both("rod"), Pose.ScaleY, (0f, 1f), (0.55f, 0.85f), (0.72f, 1.25f, Ease.OutBack), (1.3f, 1f) },
            { "head", Pose.Rotation, (0f, 0f), (0.5f, 8f), (0.72f, -6f), (1.3f, 0f) },
            { 0.7f, FireEvent },
        },
        Flinch(),
        Death(bursting: ["shell", Both("eye"), "glass"], flying: [Both("rod"), "head", Both("hand"), Both("cape")]),
    ];
}
