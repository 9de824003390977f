using Boss;
using Vantoria.Content.Bullets;
using Vantoria.Content.Effects;
using static Vantoria.Content.Bosses.BossClips;
using static Vantoria.Content.Bosses.BossParts;

namespace Vantoria.Content.Bosses;

/// <summary>Echo Bell: a cracked bell with a face. Its shots come back as echoes.</summary>
public static class Boss13
{
    [Template("Boss/Look/boss_13")]
    public static readonly Template<Skeleton> Look = new(() => new SceneObject("boss_13")
    {
        new Skeleton { Clips = Clips, InitialClip = Idle },
        new SceneObject("body")
        {
            Part("yoke", "boss/boss_13_yoke", 4, 0f, 1.28f),
            new SceneObject("swing")
                {
                    Part("bell", "boss/boss_13_body", 0),
                    Part("tongue", "boss/boss_13_tongue", -2, 0f, -1.58f),
                }
                .AddPair("icicle", "boss/boss_13_icicle", -1, 1.5f, -2.18f)
                .AddPair("eye", "boss/boss_13_eye", 2, 0.48f, -1.02f)
                .Placed(0f, 1.18f),
        },
    });

    /// <summary>A bullet that starts outside the screen.</summary>
    [Template("Bullet/enemy/echo")]
    public static readonly Template<Bullet> Echo =
        Shot.Of(Side.Enemy, new("enemy_ring", HitEffects.HostileRing) { Radius = 0.16f, Scale = 0.85f }, Flight.FromOutside);

    /// <summary>A bullet that stops near the boss for a moment before it flies on.</summary>
    [Template("Bullet/enemy/chime")]
    public static readonly Template<Bullet> Chime =
        Shot.Of(Side.Enemy, new("enemy_orb", HitEffects.HostileSpark), (body, _) => new BulletBackThenForward
        {
            rigidbody2D = body, backDistance = -1f, backDuration = 0.25f, forwardAccelerationDelay = 0.5f, forwardAccelerationDuration = 0.4f,
        });

    [Template("Enemy/boss_13")]
    public static readonly Template<EnemyInfo> Fighter =
        BossBody.Fighter(new("boss_13", Look, Level: 52)
        {
            Growth = 1.75f, Pace = 0.9f, BreakOffParts = [["icicle left", "icicle right"], ["yoke"]], Radius = 0.8f,
        }, boss =>
        {
            var shout = boss.Fan(8, "tongue", apart: 11f);
            boss.Attack(new Boss13_Attack1
            {
                objectAttribute = boss.Stats, gun = shout, bulletTemplate = Echo, onEchoComing = to => ShowEchoMarkers(shout, to),
            });
            boss.Attack(new Boss13_Attack2 { listGun = [boss.Comb(5, "tongue", 1.6f, rows: 2)] });
            boss.Attack(new Boss13_Attack3 { listGun = [boss.Crystals(4, "tongue", 32f, 3.8f)] });
            boss.Attack(new Boss13_Attack4 { listGun = [boss.Rings(16, 2, "bell")] });
            boss.Attack(new Boss13_Attack5 { listGun = [boss.Stoppers(5, "tongue")] });
            // The bell rings at fixed intervals, in parallel with the other attacks.
            boss.AddSelfStartingAttack(dispatcher => new Boss13_Attack6
            {
                combatDispatcher = dispatcher, listGun = [boss.Ring(6, "bell", ball: Chime)], restTime = 10f,
            });
        });

    /// <summary>Marks where the echoes will enter the screen.</summary>
    /// <param name="shout">Gun whose bullets come back as echoes.</param>
    internal static void ShowEchoMarkers(GunOneForAll shout, Vector2 target)
    {
        var (screen, fan) = (ScreenInWorld.Instance, shout.barrelConfig);
        for (var i = 0; i < fan.numberBarrel; i++)
        {
            var direction = (-Vector2.UnitY).Rotated(fan.EvaluateAngle(i / (fan.numberBarrel - 1f)));
            var toSide = direction.X == 0f ? float.PositiveInfinity : ((direction.X < 0f ? screen.minPosX : screen.maxPosX) - target.X) / direction.X;
            var toBottom = direction.Y >= 0f ? float.PositiveInfinity : (screen.minPosY - target.Y) / direction.Y;
            EchoMarker.PlayAt(target + direction * MathF.Min(toSide, toBottom), seconds: 1.6f);
        }
    }

    [Template("Effect/echo comes")]
    internal static readonly Template<ParticleEmitter> EchoMarker = EffectParts.Effect("echo comes", () =>
    [
        new ParticleEmitter
        {
            Sprites = [Art.Sprite("fx/glow")], Material = Material.Additive, Bursts = [new Burst(0f, 1)],
            Duration = 0.05f, Life = 1.5f, Speed = 0f, Size = 1.6f,
            SizeOverLife = new Curve(0.3f, 1f, 0.8f, 1.1f, 0.8f, 1.1f, 0.2f), Color = Glow.Red.Soft,
        },
    ]);

    private static List<Clip> Clips =>
    [
        new(Idle, 2.4f)
        {
            // The clapper lags behind the swinging bell.
            { "swing", Pose.Rotation, Swings(2.4f, 1, -11f, 11f) },
            { "tongue", Pose.Rotation, (0f, 8f), (0.4f, -14f), (1.6f, 14f), (2.4f, 8f) },
            { "body", Pose.Y, Swings(2.4f, 2, 0f, 0.05f) },
            { Both("eye"), Pose.ScaleY, (1.7f, 1f), (1.78f, 0.1f), (1.9f, 1f) },
        },
        new(Angry, 0.8f)
        {
            { "swing", Pose.Rotation, Swings(0.8f, 1, -20f, 20f) },
            { "tongue", Pose.Rotation, (0f, 20f), (0.15f, -28f), (0.55f, 28f), (0.8f, 20f) },
            { "yoke", Pose.Rotation, Swings(0.8f, 2, -2f, 2f) },
            { Both("eye"), Pose.Scale, Swings(0.8f, 1, 1.12f, 1.28f) },
        },
        new(Attack, 1.5f, loops: false)
        {
            // The bell swings far out, then strikes.
            { "swing", Pose.Rotation, (0f, 0f), (0.58f, 34f, Ease.OutCubic), (0.72f, -14f, Ease.InQuad), (1f, 10f), (1.25f, -5f), (1.5f, 0f) },
            { "tongue", Pose.Rotation, (0f, 0f), (0.58f, -30f, Ease.OutCubic), (0.72f, 34f, Ease.InQuad), (1f, -16f), (1.5f, 0f) },
            { "bell", Pose.Scale, (0.66f, 1f), (0.74f, 1.1f, Ease.OutQuad), (0.84f, 0.97f), (0.94f, 1.05f), (1.2f, 1f) },
            { Both("eye"), Pose.ScaleY, (0f, 1f), (0.6f, 0.5f), (0.74f, 1.3f), (1.5f, 1f) },
            { 0.7f, FireEvent },
        },
        Flinch(),
        Death(bursting: ["bell", Both("eye")], flying: [Both("icicle"), "yoke", "tongue"]),
    ];
}
