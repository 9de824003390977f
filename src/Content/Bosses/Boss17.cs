using Boss;
using Vantoria.Content.Bullets;
using Vantoria.Content.Effects;
using static Vantoria.Content.Bosses.BossClips;
using static Vantoria.Content.Bosses.BossParts;

namespace Vantoria.Content.Bosses;

/// <summary>Runaway Carousel: a canopy with a dizzy face and four horses around a pole.</summary>
public static class Boss17
{
    private const string Ride = "ride", LetGo = "let go";

    /// <summary>Distance from the pole to the outer horses.</summary>
    private const float Radius = 1.5f;

    [Template("Boss/Look/boss_17")]
    public static readonly Template<Skeleton> Look = new(() => new SceneObject("boss_17")
    {
        new Skeleton { Clips = Clips, InitialClip = Idle },
        new SceneObject("body")
            {
                Part("pole", "boss/boss_17_pole", -5, 0f, 0.7f),
                Part("canopy", "boss/boss_17_canopy", 2, 0f, 0.74f),
                Part("face", "boss/boss_17_face", 3, 0f, 1.1f),
                Part("flag", "boss/boss_17_flag", 1, 0f, 1.96f),
            }
            .AddPair("horse", "boss/boss_17_horse1", -3, Radius, 0.5f)
            .AddPair("near horse", "boss/boss_17_horse2", -2, 0.66f, 0.5f)
            .AddPair("eye", "boss/boss_17_eye", 4, 0.32f, 1.22f),
    });

    /// <summary>A carousel horse that breaks away, flies out, and returns.</summary>
    [Template("Bullet/enemy/horse")]
    public static readonly Template<Bullet> Horse =
        Shot.Of(Side.Enemy, new("enemy_horse", HitEffects.HostileNova) { Radius = 0.2f }, Flight.Boomerang);

    [Template("Enemy/boss_17")]
    public static readonly Template<EnemyInfo> Fighter =
        BossBody.Fighter(new("boss_17", Look, Level: 68)
        {
            RingBullet = SignatureBullets.Note, Pace = 1f, BreakOffParts = [["flag"], ["near horse left", "horse right"]], Radius = 0.85f,
        }, boss =>
        {
            boss.Attack(new Boss17_Attack1 { listGun = [boss.Spiral(4, "pole", balls: 30, turns: 1.2f)] }, Ride);
            boss.Attack(new Boss17_Attack2 { listGun = [boss.Spiral(4, "pole", balls: 30, turns: -1.2f)] }, Ride);
            boss.Attack(new Boss17_Attack3 { listGun = [boss.Hose("face", balls: 7, speed: 5.5f)] });
            boss.Attack(new Boss17_Attack4 { listGun = [boss.Rings(18, 5, "canopy", pause: 0.6f)] });
            boss.Attack(new Boss17_Attack5
            {
                listGun = [boss.WithThrownParts(Horses(3), "horse left", "horse right", "near horse left", "near horse right")],
            }, LetGo);
            // On higher difficulties, the carousel also fires single horses, in parallel with the other attacks.
            if (boss.ExtraBullets > 0) boss.AddParallelAttack(new Boss17_Attack5 { listGun = [Horses(1)] }, first: 7f, rest: 9f);

            GunOneForAllReverse Horses(int count)
            {
                var horses = boss.Boomerangs(count, (0f, -0.6f), apart: 42f, speed: 3.9f);
                horses.bulletTemplate = Horse;
                return horses;
            }
        });

    private static List<Clip> Clips =>
    [
        WithCirclingHorses(new(Idle, 4f)
        {
            { "body", Pose.Rotation, Swings(4f, 1, -3f, 3f) },
            { "face", Pose.X, Swings(4f, 1, -0.07f, 0.07f) },
            { "flag", Pose.ScaleX, Swings(4f, 4, 1f, 0.8f) },
            { Both("eye"), Pose.Rotation, (0f, 0f), (4f, 0f) },
            { Both("eye"), Pose.ScaleY, (3f, 1f), (3.08f, 0.1f), (3.2f, 1f) },
        }, turns: 1),
        WithCirclingHorses(new(Angry, 1.6f)
        {
            { "body", Pose.Rotation, Swings(1.6f, 1, -7f, 7f) },
            { "canopy", Pose.Rotation, Swings(1.6f, 2, 3f, -3f) },
            { Both("eye"), Pose.Rotation, (0f, 0f), (1.6f, 360f, Ease.Linear) },
        }, turns: 1),
        WithCirclingHorses(new(Ride, 4f, loops: false)
        {
            { "body", Pose.Y, (0f, 0f), (0.6f, 0.2f, Ease.OutCubic), (0.74f, 0f), (4f, 0f) },
            { Both("eye"), Pose.Rotation, (0f, 0f), (0.7f, 0f), (3.8f, 1080f, Ease.InOutSine), (4f, 1080f) },
            { 0.7f, FireEvent },
        }, turns: 4),
        new(Attack, 1.4f, loops: false)
        {
            { "body", Pose.Y, (0f, 0f), (0.6f, 0.24f, Ease.OutCubic), (0.72f, -0.18f, Ease.OutCubic), (1.4f, 0f) },
            { "canopy", Pose.ScaleX, (0f, 1f), (0.6f, 0.9f), (0.74f, 1.12f, Ease.OutBack), (1.4f, 1f) },
            { "face", Pose.Scale, (0f, 1f), (0.6f, 0.88f), (0.74f, 1.16f, Ease.OutBack), (1.4f, 1f) },
            { Both("horse"), Pose.Rotation, (0f, 0f), (0.6f, 16f), (0.74f, -12f, Ease.OutBack), (1.4f, 0f) },
            { Both("near horse"), Pose.Rotation, (0f, 0f), (0.6f, 16f), (0.74f, -12f, Ease.OutBack), (1.4f, 0f) },
            { Both("eye"), Pose.ScaleY, (0f, 1f), (0.6f, 0.4f), (0.74f, 1.3f), (1.4f, 1f) },
            { 0.7f, FireEvent },
        },
        new(LetGo, 3.9f, loops: false)
        {
            { "body", Pose.Y, (0f, 0f), (0.6f, 0.24f, Ease.OutCubic), (0.72f, -0.18f, Ease.OutCubic), (1.4f, 0f) },
            { Both("horse"), Pose.Rotation, (0f, 0f), (0.2f, 9f), (0.35f, -9f), (0.5f, 9f), (0.68f, -20f), (3.5f, 0f) },
            { Both("near horse"), Pose.Rotation, (0f, 0f), (0.2f, -9f), (0.35f, 9f), (0.5f, -9f), (0.68f, 20f), (3.5f, 0f) },
            { Both("eye"), Pose.Scale, (0f, 1f), (0.72f, 1.35f), (3.4f, 1.2f), (3.9f, 1f) },
            { 0.7f, FireEvent },
        },
        Flinch(),
        Death(bursting: ["face", Both("eye")], flying: [Both("horse"), Both("near horse"), "flag", "canopy", "pole"]),
    ];

    /// <summary>Part name, X position at rest, and initial angle in radians of each horse.</summary>
    private static readonly (string Part, float Home, float Phase)[] Horses =
        [("horse right", Radius, 0f), ("near horse right", 0.66f, 1.1f), ("near horse left", -0.66f, 2.04f), ("horse left", -Radius, MathF.PI)];

    /// <summary>Adds the circling horses to a clip. The horses bob up and down as they circle.</summary>
    private static Clip WithCirclingHorses(Clip clip, int turns)
    {
        const int Steps = 12;
        foreach (var (horse, home, phase) in Horses)
        {
            var (x, y, width) = (new Key[Steps * turns + 1], new Key[Steps * turns + 1], new Key[Steps * turns + 1]);
            for (var i = 0; i < x.Length; i++)
            {
                var (time, angle) = (clip.Duration * i / (x.Length - 1f), phase + MathF.Tau * i / Steps);
                x[i] = (time, Radius * MathF.Cos(angle) - home, Ease.Linear);
                y[i] = (time, 0.14f * MathF.Sin(2f * angle) - 0.1f * MathF.Sin(angle), Ease.Linear);
                // Horses at the sides of the carousel are seen from the front or back, so they look narrower.
                width[i] = (time, 0.55f + 0.45f * MathF.Abs(MathF.Sin(angle)), Ease.Linear);
            }
            clip.Add(horse, Pose.X, x);
            clip.Add(horse, Pose.Y, y);
            clip.Add(horse, Pose.ScaleX, width);
        }
        return clip;
    }
}
