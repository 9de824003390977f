using Boss;
using static Vantoria.Content.Bosses.BossClips;
using static Vantoria.Content.Bosses.BossParts;

namespace Vantoria.Content.Bosses;

/// <summary>Mirror Sisters: two halves of a mask that mirror each other. The survivor fights on alone.</summary>
public static class Boss15
{
    /// <summary>Distance from the centre of the mask to the centre of each half, before scaling.</summary>
    private const float HalfOffset = 0.75f;

    /// <summary>Half the distance in units between the sisters in battle.</summary>
    private const float Apart = 0.95f;

    /// <summary>Both sisters side by side, for the menus.</summary>
    [Template("Boss/Look/boss_15")]
    public static readonly Template<Skeleton> Look = new(() => new SceneObject("boss_15")
    {
        new Skeleton { Clips = ClipsOf(Both), InitialClip = Idle },
        new SceneObject("body") { Sister("right", 1f, 0.32f), Sister("left", -1f, -0.32f) },
    });

    private static readonly Template<Skeleton> OneSister = new(() => new SceneObject("boss_15")
    {
        new Skeleton { Clips = ClipsOf(name => $"{name} right"), InitialClip = Idle },
        new SceneObject("body") { Sister("right", 1f, -HalfOffset) },
    });

    [Template("Enemy/boss_15")]
    public static readonly Template<BossPair> Fighter = BossBody.Pair(
        new("boss_15", OneSister, Level: 60)
        {
            Growth = 1.4f, Pace = 1.06f, BreakOffParts = [["plume right"], ["fan right"]], WallBullet = SignatureBullets.FanBrick, Radius = 0.6f,
            Patrol = [new(0f, 3.4f), new(-1.3f, 3.7f), new(0f, 3f), new(1.3f, 3.7f)],
        }, Apart, boss =>
        {
            // This offset puts the muzzles of the two sister bosses 2.4 units apart, so that their columns of bullets coincide in attack 5.
            Spot fan = (0.385f, -0.6f);
            boss.Attack(new Boss15_Attack1 { listGun = [boss.Fan(5, fan, ball: SignatureBullets.Fan, times: 3, pause: 0.6f)] });
            boss.Attack(new Boss15_Attack2 { listGun = [boss.Spiral(3, fan, turns: -0.8f * boss.Side, ball: SignatureBullets.Fan)] });
            boss.Attack(new Boss15_Attack3 { listGun = [boss.Crystals(2, fan, speed: 3.6f)] });
            boss.Attack(new Boss15_Attack4 { listGun = [boss.Curls(4, fan, bend: -16f * boss.Side).Times(2, 0.5f)] });
            // The bullets of both sisters fly in the same columns, so the gaps between the columns stay open.
            boss.Attack(new Boss15_Attack5 { listGun = [boss.Comb(3, fan, apart: 1.2f, ball: SignatureBullets.Fan)] });
            // Each sister fires her half of a wall of bullets. Both halves start midway between the sisters.
            var wall = boss.Wall(times: 2);
            (wall.isGapBelow, wall.sideOfGap, wall.Object.At) = (true, (int)boss.Side, new Vector2(-Apart * boss.Side, 0f));
            // When one sister has died, the other fires the whole wall, with the gap below herself.
            boss.WhenAlone = () => (wall.sideOfGap, wall.Object.At) = (0, Vector2.Zero);
            boss.Attack(new Boss15_Attack6 { listGun = [wall] });
        });

    private static SceneObject Sister(string side, float mirror, float x)
    {
        SceneObject Of(string name, string art, int order, float x, float y) =>
            Part($"{name} {side}", $"boss/boss_15_{art}", order, mirror * x, y, flipped: mirror < 0f);
        return new SceneObject($"sister {side}")
        {
            Of("mask", "mask", 0, 0f, 0f), Of("fan", "fan", -2, 1.04f, 0.1f),
            Of("plume", "plume", -1, 0.4f, 1.28f), Of("eye", "eye", 2, 0.54f, 0.3f),
        }.Placed(x, 0f);
    }

    /// <param name="of">Returns the limb for a part's name. If the sprite shows both sisters, the limb moves this part of both.</param>
    private static List<Clip> ClipsOf(Func<string, Limb> of) =>
    [
        new(Idle, 3f)
        {
            { of("sister"), Pose.X, Swings(3f, 1, 0f, 0.16f) },
            { of("sister"), Pose.Y, Swings(3f, 1, -0.09f, 0.09f) },
            { of("fan"), Pose.Rotation, Swings(3f, 5, -9f, 9f) },
            { of("plume"), Pose.Rotation, Swings(3f, 2, -5f, 6f) },
            { of("eye"), Pose.ScaleY, (1f, 1f), (1.08f, 0.1f), (1.2f, 1f) },
        },
        new(Angry, 0.8f)
        {
            { of("sister"), Pose.Rotation, Swings(0.8f, 1, -7f, 7f) },
            { of("fan"), Pose.Rotation, Swings(0.8f, 3, -16f, 16f) },
            { of("eye"), Pose.Scale, Swings(0.8f, 1, 1.12f, 1.28f) },
        },
        new(Attack, 1.4f, loops: false)
        {
            // The sisters move apart, then bump into each other.
            { of("sister"), Pose.X, (0f, 0f), (0.58f, 0.5f, Ease.OutCubic), (0.7f, -0.24f, Ease.InQuad), (0.85f, 0.1f), (1.4f, 0f) },
            { of("sister"), Pose.Rotation, (0f, 0f), (0.58f, -12f, Ease.OutCubic), (0.7f, 5f, Ease.InQuad), (1.4f, 0f) },
            { of("fan"), Pose.Rotation, (0f, 0f), (0.58f, 40f, Ease.OutCubic), (0.72f, -24f, Ease.OutBack), (1.4f, 0f) },
            { of("fan"), Pose.Scale, (0f, 1f), (0.58f, 1.15f), (0.72f, 0.95f), (1.4f, 1f) },
            { of("eye"), Pose.ScaleY, (0f, 1f), (0.6f, 0.4f), (0.74f, 1.3f), (1.4f, 1f) },
            { 0.7f, FireEvent },
        },
        Flinch(),
        Death(bursting: [of("eye")], flying: [of("mask"), of("fan"), of("plume")]),
    ];
}
