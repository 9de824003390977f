using System.Collections;
using Vantoria.Content.Bullets;
using Vantoria.Content.Effects;
using Vantoria.Content.Guns;
using static Vantoria.Content.Bosses.BossClips;
using static Vantoria.Content.Bosses.BossParts;

namespace Vantoria.Content.Bosses;

/// <summary>A top hat with teeth. Its bullets come from black holes beside the player's ship.</summary>
public static class MiniBoss5
{
    [Template("Boss/Look/mini_5")]
    public static readonly Template<Skeleton> Look = new(() => new SceneObject("mini_5")
    {
        new Skeleton { Clips = Clips, InitialClip = Idle },
        new SceneObject("body")
            {
                Part("crown", "boss/mini_5_crown", 0, 0f, 0.2f),
                Part("brim", "boss/mini_5_brim", 3, 0f, 0.06f),
                Part("jaw", "boss/mini_5_jaw", -1, 0f, -0.2f),
                Part("ears", "boss/mini_5_rabbit", -2, 0f, 1.4f),
            }
            .AddPair("eye", "boss/mini_5_eye", 2, 0.38f, 0.94f),
    });

    [Template("Enemy/mini_5")]
    public static readonly Template<EnemyInfo> Fighter =
        BossBody.Fighter(new("mini_5", Look, Level: 67, Seconds: 11f) { Radius = 0.8f, Scale = 0.9f }, boss =>
        {
            var (into1, into2) = (Hole.Build().Placed(-1.6f, 0.7f), Hole.Build().Placed(1.6f, 0.7f));
            var (out1, out2) = (Hole.BuildWithGun(boss), Hole.BuildWithGun(boss));
            boss.Transform.Object.With(into1, into2, out1, out2);
            boss.UseScript(new MiniBoss5_Combat
            {
                gunDanToa = boss.WithWindUp(boss.Fan(5, "jaw", 20f, BossBody.Slow)),
                gunTiaDan = boss.Comb(3, "jaw", 0.8f, rows: 2), restTimeDanToa = 3.2f,
                // Open the black holes at once, because this mini boss is short-lived.
                firstDelayHoDen = 0f, blackHoleIn1 = into1, blackHoleIn2 = into2, blackHoleOut1 = out1, blackHoleOut2 = out2,
            });
        });

    private static List<Clip> Clips =>
    [
        new(Idle, 2f)
        {
            { "body", Pose.Y, Swings(2f, 1, 0f, 0.12f) },
            { "jaw", Pose.Y, Swings(2f, 2, 0.1f, -0.1f) },
            { "ears", Pose.Y, (0f, 0f), (1.2f, 0f), (1.35f, -0.5f), (1.7f, -0.5f), (1.85f, 0.1f, Ease.OutBack), (2f, 0f) },
            { "brim", Pose.Rotation, Swings(2f, 1, -3f, 3f) },
            { Both("eye"), Pose.ScaleY, (0.8f, 1f), (0.87f, 0.1f), (0.98f, 1f) },
        },
        new(Angry, 0.5f)
        {
            { "body", Pose.Y, Swings(0.5f, 2, 0f, 0.08f) },
            { "jaw", Pose.Y, Swings(0.5f, 2, 0.15f, -0.2f) },
            { "ears", Pose.Rotation, Swings(0.5f, 1, -12f, 12f) },
            { Both("eye"), Pose.Scale, Swings(0.5f, 1, 1.12f, 1.28f) },
        },
        new(Attack, 1.2f, loops: false)
        {
            { "body", Pose.Y, (0f, 0f), (0.58f, 0.24f, Ease.OutCubic), (0.7f, -0.2f, Ease.OutCubic), (1.2f, 0f) },
            { "jaw", Pose.Y, (0f, 0f), (0.58f, 0.2f), (0.7f, -0.35f, Ease.OutBack), (1.2f, 0f) },
            { "crown", Pose.ScaleY, (0f, 1f), (0.58f, 0.85f), (0.7f, 1.14f, Ease.OutBack), (1.2f, 1f) },
            { "ears", Pose.Y, (0f, 0f), (0.58f, -0.5f), (0.74f, 0.2f, Ease.OutBack), (1.2f, 0f) },
            { Both("eye"), Pose.ScaleY, (0f, 1f), (0.58f, 0.4f), (0.72f, 1.3f), (1.2f, 1f) },
            { 0.7f, FireEvent },
        },
        Flinch(),
        Death(bursting: ["crown", Both("eye")], flying: ["ears", "brim", "jaw"], MiniBreaksAt),
    ];

    /// <summary>A black hole. Its gun aims when the hole starts to open, and fires later.</summary>
    private sealed class Hole : Component
    {
        private const float OpeningSeconds = 0.9f, DegreesPerSecond = 220f;

        public GunOneForAll? gun;
        public required Transform swirl;

        /// <summary>Builds an inactive black hole. It opens when it is activated.</summary>
        public static SceneObject Build(GunOneForAll? gun = null)
        {
            var picture = new SpriteRenderer { Sprite = Art.Sprite("boss/mini_5_hole"), Order = BattleOrder.EnemyShot - 2 };
            var swirl = new SceneObject("swirl") { picture };
            swirl.Transform.LocalScale = new Vector2(0.6f);
            var hole = new SceneObject("hole") { Active = false }.With(new Hole { gun = gun, swirl = swirl.Transform }, swirl);
            if (gun is not null) hole.Add(gun.Object);
            return hole;
        }

        public static SceneObject BuildWithGun(BossBody boss)
        {
            var gun = GunKinds.Enemy.Burst(boss.Stats);
            gun.bulletTemplate = EnemyBullets.Orb;
            gun.listBulletData = [new BulletData { physicDamage = 1f, speed = BossBody.Slow }];
            gun.barrelConfig = new BarrelConfig { numberBarrel = 1, fromAngle = 0f, toAngle = 0f };
            gun.bulletConfig = new BulletConfig { numberBullet = 4 + boss.ExtraBullets, restTimeBetweenBullet = 0.25f };
            return Build(gun);
        }

        protected override void OnEnabled()
        {
            var size = swirl.LocalScale.X;
            swirl.LocalScale = new Vector2(0.01f);
            swirl.DoScale(size, OpeningSeconds).SetEase(Ease.OutBack);
            if (gun is not null) StartRoutine(Spit(gun));
        }

        protected override void OnUpdate() => swirl.LocalRotation += DegreesPerSecond * Time.Delta;

        private IEnumerator Spit(GunOneForAll gun)
        {
            var ship = PlayerShipSingleton.GetShipTransformRandom()?.Position ?? ScreenInWorld.Instance.Center;
            yield return new WaitSeconds(OpeningSeconds);
            gun.Transform.Up = ship - Transform.Position;
            gun.FireForce();
        }
    }
}
