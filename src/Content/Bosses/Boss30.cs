using System.Collections;
using Boss;
using Vantoria.Content.Bullets;
using Vantoria.Content.Effects;
using static Vantoria.Content.Bosses.BossClips;
using static Vantoria.Content.Bosses.BossParts;

namespace Vantoria.Content.Bosses;

/// <summary>Queen Umbra, who is afraid of the dark and holds six lamps.</summary>
public static class Boss30
{
    private const string NightLamp = "night lamp", Lullaby = "lullaby", LetGo = "let go";

    /// <summary>Number of full turns that the night lamp's beam makes.</summary>
    private const int Laps = 1;

    /// <summary>Duration of the rotating beam. At 11 seconds per turn, the ship can outrun it.</summary>
    private const float LampSeconds = 11f * Laps;

    [Template("Boss/Look/boss_30")]
    public static readonly Template<Skeleton> Look = new(() => new SceneObject("boss_30")
    {
        new Skeleton { Clips = Clips, InitialClip = Idle },
        new SceneObject("body")
            {
                Part("halo", "boss/boss_30_halo", -7, 0f, 1.15f),
                Part("shell", "boss/boss_30_shell", 0),
                Part("head", "boss/boss_30_head", 3, 0f, 0.6f).With(Part("crown", "boss/boss_30_crown", 5)),
            }
            .AddPair("veil", "boss/boss_30_veil", -5, 0.2f, 1.5f)
            .AddPair("star1", "boss/boss_30_star", 2, 0.31f, 3.05f)
            .AddPair("star2", "boss/boss_30_star", 2, 0.9f, 2.89f)
            .AddPair("star3", "boss/boss_30_star", 2, 1.4f, 2.56f)
            .AddPair("star4", "boss/boss_30_star", 2, 1.76f, 2.11f)
            .AddPair("star5", "boss/boss_30_star", 2, 1.95f, 1.57f)
            .AddPair("hand high", "boss/boss_30_hand_high", 1, 0.32f, 0.3f)
            .AddPair("hand middle", "boss/boss_30_hand_middle", 1, 0.32f, 0.3f)
            .AddPair("hand low", "boss/boss_30_hand_low", -1, 0.32f, 0.3f)
            .AddPair("eye", "boss/boss_30_eye", 4, 0.285f, 1.2f),
    });

    // Queen Umbra stays near the centre, so that the ship can fly round her.
    private static readonly BossPlan Plan = new("boss_30", Look, Level: 120)
    {
        // Enough hit points for the queen to survive until she has used all her attacks.
        HpFactor = 1.55f, Pace = 0.88f, Tune = "Boss Last", Growth = 1.62f, BreakOffParts = [["halo"], ["crown"]], Scale = 0.56f,
        Radius = 0.95f,
        Patrol = [new(0f, 1.6f), new(-0.5f, 1.9f), new(0f, 1.3f), new(0.5f, 1.9f)],
    };

    [Template("Enemy/boss_30")]
    public static readonly Template<EnemyInfo> Fighter = BossBody.Fighter(Plan, boss =>
    {
        Spot[] lamps =
        [
            new("hand high left", -0.8f, 0.5f), new("hand middle left", -1.16f, -0.1f), new("hand low left", -1f, -0.9f),
            new("hand low right", 1f, -0.9f), new("hand middle right", 1.16f, -0.1f), new("hand high right", 0.8f, 0.5f),
        ];
        // The screen is full of bullets already, so higher difficulties add none here.
        boss.Attack(new Boss30_Attack1
        {
            listGun =
            [
                boss.Rings(16 - boss.ExtraBullets, 2, "shell", BossBody.Slow, 1.1f),
                boss.Rings(12 - boss.ExtraBullets, 1, "shell", BossBody.Middle, 1.7f, EnemyBullets.Orb),
            ],
        });
        var (line, beam) = boss.Beam();
        // The beam comes from the brooch at the queen's neck.
        var pivot = new SceneObject("night lamp").Placed(0f, 0.2f);
        boss.Attack(new Boss30_Attack2
        {
            ownerRenderer = boss.Look, rotationPivot = pivot, laserMuzzle = line, laserLine = beam, laserDuration = LampSeconds,
            numberRotation = Laps, laserLoopSfx = BossSounds.BeamLoop,
        }, NightLamp).Object.Add(pivot.With(line, beam));
        // The warning line and the beam point straight up at first.
        line.Transform.LocalRotation = beam.Transform.LocalRotation = 0f;
        boss.Attack(new Boss30_Attack3
        {
            listGun = [.. lamps.Select(lamp => boss.Fan(5 - boss.ExtraBullets, lamp, 18f))], restTimeBetweenGuns = 0.45f, restTimeBetweenLoop = 0f,
        });
        boss.Attack(new Boss30_Attack4 { listGun = [boss.Wall("shell", 2, times: 2), boss.Ring(12, "head", 2.2f)] });
        boss.Attack(new Boss30_Attack5 { listGun = [boss.Rain(4, "head", 32f, 1.9f), boss.Rings(10, 3, "shell", 2.4f, 1.4f)] });
        boss.Attack(new Boss30_Attack6 { listGun = [boss.Spiral(4, "shell", 26, 0.9f, 2.2f, 0.24f)] }, Lullaby);
        boss.Attack(new Boss30_Attack7 { listGun = [boss.Stoppers(10, "shell", 30f).Times(2, 1.6f), boss.Ring(10, "head", 2.2f)] });
        var stars = boss.Boomerangs(10, "head", 360f / (10 + boss.ExtraBullets), speed: 4.2f);
        stars.bulletTemplate = BossBullets.StolenStar;
        // The outermost stars go out first. They must come last, because StolenStars starts at the end of the list.
        string[] starNames = [.. Enumerable.Range(1, 5).SelectMany(pair => new[] { $"star{pair} left", $"star{pair} right" })];
        boss.Attack(new Boss30_Attack8 { listGun = [boss.WithThrownParts(stars, starNames)] }, LetGo);
        boss.Look.Object.Add(new StolenStars
        {
            stats = boss.Stats, death = boss.Death,
            stars = [.. starNames.Select(star => boss.Look.Object.Find($"body/{star}")!.Require<SpriteRenderer>())],
        });
    });

    private static List<Clip> Clips =>
    [
        new(Idle, 4f)
        {
            { "body", Pose.Y, Swings(4f, 2, 0f, 0.08f) },
            { "halo", Pose.Rotation, (0f, 0f), (4f, 25.71f, Ease.Linear) },
            { Both("veil"), Pose.Rotation, Swings(4f, 2, -3f, 5f) },
            { "head", Pose.Rotation, (0f, 0f), (0.8f, 5f), (1.8f, 5f), (2.2f, -5f), (3.4f, -5f), (4f, 0f) },
            // The queen swings the lamps in her hands.
            { Both("hand high"), Pose.Rotation, Swings(4f, 2, -4f, 5f) },
            { Both("hand middle"), Pose.Rotation, Swings(4f, 2, 4f, -5f) },
            { Both("hand low"), Pose.Rotation, Swings(4f, 2, -5f, 4f) },
            { Both("eye"), Pose.ScaleY, (1.9f, 1f), (1.98f, 0.1f), (2.1f, 1f), (2.2f, 0.1f), (2.35f, 1f) },
            { Both("star1"), Pose.Scale, Swings(4f, 3, 1f, 1.18f) }, { Both("star2"), Pose.Scale, Swings(4f, 4, 1.15f, 1f) },
            { Both("star3"), Pose.Scale, Swings(4f, 2, 1f, 1.18f) }, { Both("star4"), Pose.Scale, Swings(4f, 5, 1.12f, 1f) },
            { Both("star5"), Pose.Scale, Swings(4f, 3, 1.16f, 1f) },
        },
        new(Angry, 1f)
        {
            // The queen trembles.
            { "body", Pose.X, Swings(1f, 8, -0.03f, 0.03f) },
            { "halo", Pose.Rotation, (0f, 0f), (1f, 25.71f, Ease.Linear) },
            { Both("veil"), Pose.Rotation, Swings(1f, 2, 2f, 12f) },
            { Both("hand high"), Pose.Rotation, Swings(1f, 3, -12f, 10f) },
            { Both("hand middle"), Pose.Rotation, Swings(1f, 3, 10f, -12f) },
            { Both("hand low"), Pose.Rotation, Swings(1f, 3, -12f, 10f) },
            { Both("eye"), Pose.Scale, Swings(1f, 2, 1.15f, 1.3f) },
        },
        new(Attack, 1.3f, loops: false)
        {
            // The queen pulls the lamps in her hands towards her, then holds them out.
            { "body", Pose.Y, (0f, 0f), (0.58f, 0.22f, Ease.OutCubic), (0.72f, -0.18f, Ease.OutCubic), (1.3f, 0f) },
            { Both("hand high"), Pose.Rotation, (0f, 0f), (0.56f, 22f, Ease.OutCubic), (0.72f, -20f, Ease.OutBack), (1.3f, 0f) },
            { Both("hand middle"), Pose.Rotation, (0f, 0f), (0.56f, 26f, Ease.OutCubic), (0.72f, -12f, Ease.OutBack), (1.3f, 0f) },
            { Both("hand low"), Pose.Rotation, (0f, 0f), (0.56f, -22f, Ease.OutCubic), (0.72f, 16f, Ease.OutBack), (1.3f, 0f) },
            { Both("veil"), Pose.Rotation, (0f, 0f), (0.56f, -12f, Ease.OutCubic), (0.74f, 18f, Ease.OutBack), (1.3f, 0f) },
            { "halo", Pose.Scale, (0f, 1f), (0.58f, 0.7f), (0.72f, 1.4f, Ease.OutBack), (1.3f, 1f) },
            { 0.7f, FireEvent },
        },
        new(NightLamp, 2f + LampSeconds, loops: false)
        {
            // The queen hides her face behind her hands while the beam circles.
            { "halo", Pose.Scale, (0f, 1f), (0.7f, 1.4f), (1.7f, 1.5f), (1.8f + LampSeconds, 1.5f), (2f + LampSeconds, 1f) },
            { "halo", Pose.Rotation, (0f, 0f), (2f + LampSeconds, 360f, Ease.Linear) },
            { Both("hand high"), Pose.Rotation, (0f, 0f), (0.7f, 40f, Ease.OutCubic), (1.6f + LampSeconds, 40f), (2f + LampSeconds, 0f) },
            { Both("veil"), Pose.Rotation, Swings(2f + LampSeconds, 12, 0f, 10f) },
            { Both("eye"), Pose.ScaleY, (0f, 1f), (0.7f, 0.15f), (1.6f + LampSeconds, 0.15f), (2f + LampSeconds, 1f) },
            { 1.7f, FireEvent },
        },
        new(Lullaby, 7f, loops: false)
        {
            { "body", Pose.Rotation, Swings(7f, 2, -7f, 7f) },
            { "head", Pose.Rotation, Swings(7f, 2, 9f, -9f) },
            { Both("veil"), Pose.Rotation, Swings(7f, 4, -4f, 10f) },
            { Both("eye"), Pose.ScaleY, (0f, 1f), (0.7f, 0.3f), (6.4f, 0.3f), (7f, 1f) },
            { 0.7f, FireEvent },
        },
        new(LetGo, 5f, loops: false)
        {
            { "body", Pose.Y, (0f, 0f), (0.58f, 0.22f, Ease.OutCubic), (0.72f, -0.18f, Ease.OutCubic), (1.3f, 0f) },
            { Both("hand high"), Pose.Rotation, (0f, 0f), (0.72f, -24f, Ease.OutBack), (4.4f, -24f), (5f, 0f) },
            { 0.7f, FireEvent },
        },
        Flinch(),
        // All stars burst, including those that have gone out, because they remain visible as dark shapes.
        Death(
            bursting: ["shell", "halo", Both("eye"), Both("star1"), Both("star2"), Both("star3"), Both("star4"), Both("star5")],
            flying: [Both("hand low"), Both("hand middle"), Both("hand high"), "head", Both("veil"), "crown"]),
    ];
}

/// <summary>The stars above Queen Umbra's crown. One goes out for each tenth of her hit points that she loses.</summary>
internal sealed class StolenStars : Component
{
    private const float Darkest = 0.82f, DuskSeconds = 1.2f, DawnSeconds = 2.6f;

    private static readonly Color UnlitColor = Color.Hex("#4a3f86");

    private readonly SpriteRenderer night =
        new() { Sprite = Art.Sprite("fx/pixel"), Size = new Vector2(20f), Color = Color.Black, Alpha = 0f, Order = BattleOrder.Smoke - 5 };
    private int lit;

    public required ObjectAttribute stats;
    public required EnemyDead death;

    /// <summary>The boss's stars. They are extinguished one by one, starting with the last in the list.</summary>
    public required List<SpriteRenderer> stars;

    protected override void OnStart()
    {
        lit = stars.Count;
        Scenes.Current.Add(new SceneObject("night") { night });
        death.onDead.Add(_ => LetGo());
    }

    protected override void OnUpdate()
    {
        if (death.IsDead) return;
        var litCount = Math.Max(1, (int)MathF.Ceiling(stats.ListAttribute.GetFillValueNormalized(AttributeId.Hp) * stars.Count));
        if (lit <= litCount) return;
        while (lit > litCount)
        {
            var star = stars[--lit];
            star.Color *= UnlitColor;
            HitEffects.HostileSpark.PlayAt(star.Transform.Position, 1.6f);
        }
        Dim(Darkest * (stars.Count - lit) / (stars.Count - 1), DuskSeconds);
    }

    private void LetGo()
    {
        Dim(0f, DawnSeconds);
        var dawn = new SpriteRenderer
        {
            Sprite = Art.Sprite("fx/glow"), Size = new Vector2(22f, 15f), Material = Material.Additive, Color = Glow.Amber.Middle, Alpha = 0f,
            Order = BattleOrder.Smoke - 4,
        };
        Scenes.Current.Add(new SceneObject("dawn") { dawn }.Placed(0f, -7.5f));
        dawn.DoFade(0.6f, DawnSeconds).SetTarget(dawn);
        Scenes.Current.Add(new SceneObject("stars") { new RisingStars { from = Transform.Position } });
    }

    private void Dim(float alpha, float seconds)
    {
        Tweens.Kill(night);
        night.DoFade(alpha, seconds).SetTarget(night);
    }
}

/// <summary>Makes thirty stars rise from where Queen Umbra died and spread over the sky.</summary>
internal sealed class RisingStars : Component
{
    private const int Count = 30;
    private const float BetweenStars = 0.06f, FlightSeconds = 1.3f;

    public Vector2 from;

    protected override void OnStart() => StartRoutine(Rise());

    private IEnumerator Rise()
    {
        for (var i = 0; i < Count; i++)
        {
            SendStar(i);
            yield return new WaitSeconds(BetweenStars);
        }
    }

    private void SendStar(int number)
    {
        // Steps of the golden angle spread the stars evenly.
        var offset = new Vector2(0f, MathF.Sqrt((number + 1f) / Count)).Rotated(number * 137.5f);
        var home = new Vector2(offset.X * 3.4f, offset.Y * 6f);
        var size = 0.5f + number % 3 * 0.17f;
        var star = new SceneObject("star")
        {
            new Trail { Width = 0.22f, Seconds = 0.5f, Color = Glow.Amber.Soft, Order = BattleOrder.Effect },
            new SceneObject("light")
            {
                new Pulse { amount = 0.25f, rate = 0.7f + number % 5 * 0.2f },
                new SpriteRenderer
                {
                    Sprite = Art.Sprite("fx/glow"), Material = Material.Additive, Color = Glow.Amber.Middle, Order = BattleOrder.Effect,
                },
                new SpriteRenderer { Sprite = Art.Sprite("boss/boss_30_star"), Order = BattleOrder.Effect + 1 },
            },
        };
        (star.At, star.Transform.LocalScale) = (from, new Vector2(size * 1.5f));
        Object.Add(star);
        star.Transform.DoMove(home, FlightSeconds).SetEase(Ease.OutCubic);
        star.Transform.DoScale(size, FlightSeconds);
    }
}
