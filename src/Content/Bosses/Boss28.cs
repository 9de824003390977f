using Boss;
using static Vantoria.Content.Bosses.BossClips;
using static Vantoria.Content.Bosses.BossParts;

namespace Vantoria.Content.Bosses;

/// <summary>Eclipse Coach: a round carriage in a white corona, with two star horses.</summary>
public static class Boss28
{
    private const string Gallop = "gallop";

    [Template("Boss/Look/boss_28")]
    public static readonly Template<Skeleton> Look = new(() => new SceneObject("boss_28")
    {
        new Skeleton { Clips = Clips, InitialClip = Idle },
        new SceneObject("body")
            {
                Part("corona", "boss/boss_28_corona", -6, 0f, 0.2f),
                Part("shell", "boss/boss_28_shell", 0),
            }
            .AddPair("wheel", "boss/boss_28_wheel", -2, 1.26f, -0.48f)
            .AddPair("lantern", "boss/boss_28_lantern", -1, 0.92f, 0.86f)
            .AddPair("horse", "boss/boss_28_horse", 3, 0.3f, -0.72f)
            .AddPair("eye", "boss/boss_28_eye", 3, 0.4f, 0.36f),
    });

    private static readonly BossPlan Plan = new("boss_28", Look, Level: 112)
    {
        Pace = 1.1f, Growth = 1.8f, BreakOffParts = [["lantern right"], ["wheel left"]],
        Radius = 0.9f,
    };

    [Template("Enemy/boss_28")]
    public static readonly Template<EnemyInfo> Fighter = BossBody.Fighter(Plan, boss =>
    {
        Spot left = new("lantern left", -0.4f, 0.1f), right = new("lantern right", 0.4f, 0.1f);
        boss.Attack(new Boss28_Attack1
        {
            owner = boss.Transform, movement = boss.Movement, listMovePoint = [new(2.1f, 3.6f), new(-2.1f, 3.6f), new(-2.1f, -1f), new(2.1f, -1f)],
            moveSpeed = 3.2f, listGun = [boss.Rings(11, 9, "shell", 2.8f, 0.7f)],
        }, Gallop);
        boss.Attack(new Boss28_Attack2 { listGun = [boss.Curls(9, "shell", 15f), boss.Curls(9, "shell", 15f, BossBody.Middle, -16f)] });
        boss.Attack(new Boss28_Attack3 { listGun = [boss.Stoppers(6, left, 24f), boss.Stoppers(6, right, 24f)] });
        var hooves = boss.Comb(6, new("horse left", 0.3f, -0.8f), 1.15f, rows: 2);
        hooves.waveConfig = new WaveConfig { numberWave = 2, restTimeBetweenWave = 0.9f };
        boss.Attack(new Boss28_Attack4 { listGun = [hooves] });
        boss.Attack(new Boss28_Attack5 { listGun = [boss.Wall("shell"), boss.Ring(12, "shell", 2f)] });
        // The corona fires during all other attacks. To keep those dodgeable, subtract the bullets that Ring() adds on higher difficulties.
        boss.AddParallelAttack(new BossCombat_JustFire { listGun = [boss.Ring(14 - boss.ExtraBullets, "shell", 2.8f)] },
            first: 3f, rest: 1.2f + 0.4f * boss.ExtraBullets);
    });

    private static List<Clip> Clips =>
    [
        new(Idle, 2.4f)
        {
            { "body", Pose.Y, Swings(2.4f, 4, 0f, 0.05f) },
            { "corona", Pose.Rotation, (0f, 0f), (2.4f, 32.73f, Ease.Linear) },
            { Both("wheel"), Pose.Rotation, (0f, 0f), (2.4f, -180f, Ease.Linear) },
            { Both("lantern"), Pose.Rotation, Swings(2.4f, 2, -8f, 8f) },
            { "horse right", Pose.Rotation, Swings(2.4f, 4, -4f, 7f) },
            { "horse left", Pose.Rotation, Swings(2.4f, 4, -7f, 4f) },
            { Both("eye"), Pose.ScaleY, (1.5f, 1f), (1.58f, 0.1f), (1.7f, 1f) },
        },
        new(Angry, 0.8f)
        {
            { "body", Pose.Y, Swings(0.8f, 4, 0f, 0.08f) },
            { "body", Pose.Rotation, Swings(0.8f, 2, -5f, 3f) },
            { "corona", Pose.Rotation, (0f, 0f), (0.8f, 32.73f, Ease.Linear) },
            { Both("wheel"), Pose.Rotation, (0f, 0f), (0.8f, -180f, Ease.Linear) },
            { Both("lantern"), Pose.Rotation, Swings(0.8f, 2, -24f, 24f) },
            { Both("horse"), Pose.Rotation, Swings(0.8f, 4, -10f, 12f) },
            { Both("eye"), Pose.Scale, (0f, 1.1f), (0.4f, 1.25f), (0.8f, 1.1f) },
        },
        new(Attack, 1.3f, loops: false)
        {
            // The horses rear, and the coach lurches after them.
            { "body", Pose.Y, (0f, 0f), (0.58f, 0.26f, Ease.OutCubic), (0.72f, -0.24f, Ease.OutCubic), (1.3f, 0f) },
            { "corona", Pose.Scale, (0f, 1f), (0.58f, 0.8f), (0.72f, 1.2f, Ease.OutBack), (1.3f, 1f) },
            { Both("horse"), Pose.Rotation, (0f, 0f), (0.56f, 30f, Ease.OutCubic), (0.72f, -12f, Ease.OutBack), (1.3f, 0f) },
            { Both("wheel"), Pose.Rotation, (0f, 0f), (0.58f, 45f, Ease.OutCubic), (1.3f, -180f, Ease.OutCubic) },
            { Both("lantern"), Pose.Rotation, (0f, 0f), (0.6f, -18f), (0.76f, 30f), (1f, -12f), (1.3f, 0f) },
            { 0.7f, FireEvent },
        },
        new(Gallop, 7.6f, loops: false)
        {
            { "body", Pose.Y, Swings(7.6f, 24, 0f, 0.09f) },
            { "corona", Pose.Rotation, (0f, 0f), (7.6f, 360f, Ease.Linear) },
            { Both("wheel"), Pose.Rotation, (0f, 0f), (7.6f, -2880f, Ease.Linear) },
            { Both("lantern"), Pose.Rotation, Swings(7.6f, 12, -20f, 20f) },
            { "horse right", Pose.Rotation, Swings(7.6f, 24, -12f, 14f) },
            { "horse left", Pose.Rotation, Swings(7.6f, 24, -14f, 12f) },
            { 0.7f, FireEvent },
        },
        Flinch(),
        Death(bursting: ["shell", "corona", Both("eye")], flying: [Both("wheel"), Both("horse"), Both("lantern")]),
    ];
}
