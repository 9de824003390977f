using Boss;
using static Vantoria.Content.Bosses.BossClips;
using static Vantoria.Content.Bosses.BossParts;

namespace Vantoria.Content.Bosses;

/// <summary>
/// Mirror Sisters: two halves of one mask, each with a fluttering fan. All that one does the other finishes, until the left one breaks: then the
/// right one fights on alone.
/// </summary>
public static class Boss15
{
    /// <summary>From the middle to the cut of each half.</summary>
    private const float Apart = 0.32f;

    [Template("Boss/Look/boss_15")]
    public static readonly Template<Skeleton> Look = new(() => new SceneObject("boss_15")
    {
        new Skeleton { Clips = Clips, PlayFirst = Idle },
        new SceneObject("body") { Sister("right", 1f), Sister("left", -1f) },
    });

    private static readonly string[] LeftSister = ["mask left", "fan left", "plume left", "eye left"];

    [Template("Enemy/boss_15")]
    public static readonly Template<EnemyInfo> Fighter =
        BossBody.Fighter(new("boss_15", Look, Level: 60) { Loses = LeftSister, Radius = 0.85f }, boss =>
        {
            Spot left = (-1.6f, -0.6f), right = (1.6f, -0.6f);
            boss.Attack(new Boss15_Attack1 { listGun = [boss.Losing(boss.Fan(5, left, times: 3)), boss.Fan(5, right, times: 3)] });
            boss.Attack(new Boss15_Attack2 { listGun = [boss.Losing(boss.Spiral(3, left)), boss.Spiral(3, right, turns: -0.8f)] });
            boss.Attack(new Boss15_Attack3 { listGun = [boss.Losing(boss.Crystals(3, left)), boss.Crystals(3, right)] });
            boss.Attack(new Boss15_Attack4 { listGun = [boss.Losing(Inward(left, 16f)), Inward(right, -16f)] });
            // As far apart as the sisters are: both fire along the same lanes.
            boss.Attack(new Boss15_Attack5 { listGun = [boss.Losing(boss.Comb(3, left, 1.6f)), boss.Comb(3, right, 1.6f)] });
            // Half of it belongs to each, and the hole is where they meet.
            var wall = boss.Wall(times: 2);
            wall.holeBelow = true;
            boss.Attack(new Boss15_Attack6 { listGun = [wall] });

            GunOneForAll Inward(Spot sister, float bend) => boss.Curls(4, sister, bend: bend).Times(2);
        });

    private static SceneObject Sister(string side, float way)
    {
        SceneObject Of(string name, string art, int order, float x, float y) =>
            Part($"{name} {side}", $"boss/boss_15_{art}", order, way * x, y, flipped: way < 0f);
        return new SceneObject($"sister {side}")
        {
            Of("mask", "mask", 0, 0f, 0f), Of("fan", "fan", -2, 1.04f, 0.1f),
            Of("plume", "plume", -1, 0.4f, 1.28f), Of("eye", "eye", 2, 0.54f, 0.3f),
        }.Placed(way * Apart, 0f);
    }

    private static List<Clip> Clips =>
    [
        new(Idle, 3f)
        {
            // They breathe apart and together, one a little higher than the other.
            { Both("sister"), Pose.X, Swings(3f, 1, 0f, 0.16f) },
            { "sister right", Pose.Y, Swings(3f, 1, -0.09f, 0.09f) },
            { "sister left", Pose.Y, Swings(3f, 1, 0.09f, -0.09f) },
            { Both("fan"), Pose.Rotation, Swings(3f, 5, -9f, 9f) },
            { Both("plume"), Pose.Rotation, Swings(3f, 2, -5f, 6f) },
            { "eye right", Pose.ScaleY, (1f, 1f), (1.08f, 0.1f), (1.2f, 1f) },
            { "eye left", Pose.ScaleY, (1.3f, 1f), (1.38f, 0.1f), (1.5f, 1f) },
        },
        new(Angry, 0.8f)
        {
            // Alone now, she takes the middle.
            { "sister right", Pose.X, Swings(0.8f, 2, -0.8f, -0.65f) },
            { "sister right", Pose.Rotation, Swings(0.8f, 1, -7f, 7f) },
            { Both("fan"), Pose.Rotation, Swings(0.8f, 3, -16f, 16f) },
            { Both("eye"), Pose.Scale, Swings(0.8f, 1, 1.12f, 1.28f) },
        },
        new(Attack, 1.4f, loops: false)
        {
            // They part, and clap together.
            { Both("sister"), Pose.X, (0f, 0f), (0.58f, 0.5f, Ease.OutCubic), (0.7f, -0.24f, Ease.InQuad), (0.85f, 0.1f), (1.4f, 0f) },
            { Both("sister"), Pose.Rotation, (0f, 0f), (0.58f, -12f, Ease.OutCubic), (0.7f, 5f, Ease.InQuad), (1.4f, 0f) },
            { Both("fan"), Pose.Rotation, (0f, 0f), (0.58f, 40f, Ease.OutCubic), (0.72f, -24f, Ease.OutBack), (1.4f, 0f) },
            { Both("fan"), Pose.Scale, (0f, 1f), (0.58f, 1.15f), (0.72f, 0.95f), (1.4f, 1f) },
            { Both("eye"), Pose.ScaleY, (0f, 1f), (0.6f, 0.4f), (0.74f, 1.3f), (1.4f, 1f) },
            { 0.7f, FireEvent },
        },
        Flinch(),
        Death(bursting: [Both("eye")], flying: [Both("mask"), Both("fan"), Both("plume")]),
    ];
}
