using Boss;
using Vantoria.Content.Bullets;
using Vantoria.Content.Effects;
using static Vantoria.Content.Bosses.BossClips;
using static Vantoria.Content.Bosses.BossParts;

namespace Vantoria.Content.Bosses;

/// <summary>Lord Copycat: a frog with four hands, who copies the attacks of other bosses.</summary>
public static class Boss29
{
    private const string Borrow = "borrow";

    [Template("Boss/Look/boss_29")]
    public static readonly Template<Skeleton> Look = new(() => new SceneObject("boss_29")
    {
        new Skeleton { Clips = Clips, InitialClip = Idle },
        new SceneObject("body")
            {
                Part("wheel", "boss/boss_29_wheel", -6, 0f, 0.3f),
                Part("shell", "boss/boss_29_shell", 0),
                Part("head", "boss/boss_29_head", 3, 0f, 0.5f),
            }
            .AddPair("fin", "boss/boss_29_fin", 2, 0.44f, 1.22f)
            .AddPair("hand high", "boss/boss_29_hand_high", 1, 0.5f, 0.3f)
            .AddPair("hand low", "boss/boss_29_hand_low", 1, 0.56f, -0.34f)
            .AddPair("eye", "boss/boss_29_eye", 4, 0.42f, 1.06f),
    });

    private static readonly BossPlan Plan = new("boss_29", Look, Level: 116)
    {
        Pace = 1.15f, RingBullet = SignatureBullets.Mask, Growth = 1.75f,
        BreakOffParts = [["fin left", "fin right"], ["wheel"]], Scale = 0.46f, Radius = 0.95f,
        Patrol = [new(0f, 2.9f), new(-1.4f, 3.1f), new(0f, 2.5f), new(1.4f, 3.1f)],
    };

    [Template("Enemy/boss_29")]
    public static readonly Template<EnemyInfo> Fighter = BossBody.Fighter(Plan, boss =>
    {
        Spot highLeft = new("hand high left", -0.8f, 0.8f), highRight = new("hand high right", 0.8f, 0.8f);
        Spot lowLeft = new("hand low left", -0.9f, -0.3f), lowRight = new("hand low right", 0.9f, -0.3f);
        // Fan() adds bullets on higher difficulties. Subtract them here, because four hands already fire enough.
        var spokes = 6 - boss.ExtraBullets;
        boss.Attack(new Boss29_Attack1 { listGun = [boss.Rings(18, 3, "head")] }, Borrow);
        boss.Attack(new Boss29_Attack2
        {
            listGun = [boss.Fan(spokes + 1, lowLeft, turned: 22f, times: 2), boss.Fan(spokes + 1, lowRight, turned: -22f, times: 2)],
        }, Borrow);
        Boss21.AddNest(boss, new Boss29_Attack3 { objectAttribute = boss.Stats, bulletTemplate = EnemyBullets.Orb }, Borrow);
        boss.Attack(new Boss29_Attack4
        {
            listGun = [.. new[] { highLeft, lowLeft, lowRight, highRight }.Select(hand => boss.Fan(spokes, hand, 15f))],
            loopCount = 2, restTimeBetweenGuns = 0.5f,
        }, Borrow);
        boss.Attack(new Boss29_Attack5 { listGun = [boss.Crystals(3, highLeft, speed: 3.1f), boss.Crystals(3, highRight, speed: 3.1f)] }, Borrow);
        var shout = boss.Fan(9, "head", 14f);
        boss.Attack(new Boss29_Attack7
        {
            objectAttribute = boss.Stats, gun = shout, bulletTemplate = Boss13.Echo, onEchoComing = to => Boss13.ShowEchoMarkers(shout, to),
        }, Borrow);
        // The only attack that is not copied from another boss. The subtraction cancels the bullets that Fan() adds, so only one is fired.
        boss.Attack(new Boss29_Attack8 { listGun = [boss.Fan(1 - boss.ExtraBullets, "shell", speed: BossBody.Slow, ball: EnemyBullets.Small)] });
        // Two hands keep firing at the ship. The subtraction cancels the bullets that Bite() adds on higher difficulties.
        boss.AddParallelAttack(
            new BossCombat_AimThenFire
            {
                listGun = [boss.Bite(5 - boss.ExtraBullets, highLeft, 5.8f), boss.Bite(5 - boss.ExtraBullets, highRight, 5.8f)],
            },
            first: 3f, rest: 0.5f);
        // The bubble's sprite is blue. This tint makes it violet, so that it looks neither like the player's shield nor dangerous.
        var shield = ShipBubble.Build(Glow.Violet, new Color(1.6f, 0.7f, 1.4f), scale: 1.6f).Object;
        shield.Active = false;
        boss.Transform.Object.Add(shield);
        boss.AddParallelAttack(new Boss29_Attack6 { objectAttribute = boss.Stats, shieldVisual = shield }, first: 0f, rest: 0f);
    });

    private static List<Clip> Clips =>
    [
        new(Idle, 3.2f)
        {
            { "body", Pose.Y, Swings(3.2f, 2, 0f, 0.06f) },
            { "wheel", Pose.Rotation, (0f, 0f), (3.2f, 45f, Ease.Linear) },
            { "head", Pose.Rotation, Swings(3.2f, 1, -3f, 3f) },
            { Both("fin"), Pose.Rotation, Swings(3.2f, 4, -5f, 5f) },
            { Both("hand high"), Pose.Rotation, Swings(3.2f, 2, -5f, 7f) },
            { Both("hand low"), Pose.Rotation, Swings(3.2f, 2, 7f, -5f) },
            // The frog blinks one eye at a time.
            { "eye right", Pose.ScaleY, (0.8f, 1f), (0.9f, 0.1f), (1.05f, 1f) },
            { "eye left", Pose.ScaleY, (2.2f, 1f), (2.3f, 0.1f), (2.45f, 1f) },
        },
        new(Angry, 0.8f)
        {
            { "body", Pose.X, Swings(0.8f, 4, -0.04f, 0.04f) },
            { "head", Pose.Scale, Swings(0.8f, 2, 1f, 1.08f) },
            { Both("fin"), Pose.Rotation, Swings(0.8f, 4, -16f, 16f) },
            { Both("hand high"), Pose.Rotation, Swings(0.8f, 2, -16f, 18f) },
            { Both("hand low"), Pose.Rotation, Swings(0.8f, 2, 18f, -16f) },
            { Both("eye"), Pose.Scale, (0f, 1.1f), (0.4f, 1.25f), (0.8f, 1.1f) },
        },
        new(Attack, 1.3f, loops: false)
        {
            // The frog tilts his head and thinks hard.
            { "head", Pose.Rotation, (0f, 0f), (0.3f, 9f), (0.6f, 9f), (0.72f, 0f) },
            { "hand high right", Pose.Rotation, (0f, 0f), (0.3f, 26f), (0.6f, 26f), (0.72f, -20f, Ease.OutBack), (1.3f, 0f) },
            { Both("eye"), Pose.ScaleY, (0f, 1f), (0.3f, 0.5f), (0.6f, 0.5f), (0.72f, 1.3f), (1.3f, 1f) },
            { 0.7f, FireEvent },
        },
        new(Borrow, 1.3f, loops: false)
        {
            // The wheel spins to the next mask.
            { "body", Pose.Y, (0f, 0f), (0.58f, 0.2f, Ease.OutCubic), (0.72f, -0.2f, Ease.OutCubic), (1.3f, 0f) },
            { "wheel", Pose.Rotation, (0f, 0f), (0.66f, 405f, Ease.OutCubic), (1.3f, 405f) },
            { "wheel", Pose.Scale, (0f, 1f), (0.6f, 1f), (0.72f, 1.1f, Ease.OutBack), (1.3f, 1f) },
            { Both("fin"), Pose.Rotation, (0f, 0f), (0.58f, 22f), (0.72f, -16f, Ease.OutBack), (1.3f, 0f) },
            { Both("hand high"), Pose.Rotation, (0f, 0f), (0.56f, 24f, Ease.OutCubic), (0.72f, -26f, Ease.OutBack), (1.3f, 0f) },
            { Both("hand low"), Pose.Rotation, (0f, 0f), (0.56f, 24f, Ease.OutCubic), (0.72f, -26f, Ease.OutBack), (1.3f, 0f) },
            { 0.7f, FireEvent },
        },
        Flinch(),
        Death(bursting: ["shell", Both("eye")], flying: [Both("hand high"), Both("hand low"), Both("fin"), "head", "wheel"]),
    ];
}
