using Vantoria.Content.Bullets;
using Vantoria.Content.Effects;
using static Vantoria.Content.Bosses.BossClips;
using static Vantoria.Content.Bosses.BossParts;

namespace Vantoria.Content.Bosses;

/// <summary>Miss Plume: half peacock, half flower. Her feathers rise, wait, and fly.</summary>
public static class MiniBoss7
{
    /// <summary>First campaign level on which Miss Plume uses all her attacks.</summary>
    private const int FirstLevelWithAllAttacks = 100;

    [Template("Boss/Look/mini_7")]
    public static readonly Template<Skeleton> Look = new(() => new SceneObject("mini_7")
    {
        new Skeleton { Clips = Clips, InitialClip = Idle },
        new SceneObject("body")
            {
                Part("shell", "boss/mini_7_shell", 0),
                Part("plume", "boss/mini_7_plume", -5, 0f, -0.1f),
            }
            .AddPair("feather1", "boss/mini_7_feather1", -4, 0f, -0.1f)
            .AddPair("feather2", "boss/mini_7_feather2", -3, 0f, -0.1f)
            .AddPair("feather3", "boss/mini_7_feather3", -2, 0f, -0.1f)
            .AddPair("eye", "boss/mini_7_eye", 3, 0.16f, 0.5f),
    });

    private static readonly Template<AimBulletAdvanced> Feather = new(() =>
    {
        var feather = EnemyBullets.Arrow.Build();
        feather.Require<AimBulletAdvanced>().preparedTime = 0.9f;
        feather.Require<AimBulletAdvanced>().bulletSpeed = BossBody.Middle;
        return feather;
    });

    [Template("Enemy/mini_7")]
    public static readonly Template<EnemyInfo> Fighter =
        BossBody.Fighter(new("mini_7", Look, Level: 91, Seconds: 13f) { Radius = 0.7f, Scale = 0.84f }, boss =>
    {
        Spot left = new("feather2 left", -0.8f, 0.5f), right = new("feather2 right", 0.8f, 0.5f);
        var hasAllAttacks = boss.Level >= FirstLevelWithAllAttacks;
        var feathers = new MiniBoss7_Combat1
        {
            objectAttribute = boss.Stats, aimBulletTemplate = Feather, fireRate = 5f, restTime = 5f, numberOfBarrel = 5 + boss.ExtraBullets,
            numberBulletPerBarrel = 2, angleBetweenBarrel = 17f, shotSFX = BattleSounds.EnemyShot,
        };
        var wings = new MiniBoss7_Combat2 { listGun = [boss.WithWindUp(boss.Fan(3, left)), boss.WithWindUp(boss.Fan(3, right))], restTime = 5.6f };
        var wingByWing = new MiniBoss7_Combat3 { listGun = [boss.Bite(1, left), boss.Bite(1, right)], restTime = 6f, childFireRate = 4f };
        var aimed = new MiniBoss7_Combat4 { gun = boss.Flick(5, "shell"), targetLayer = BossBody.ShipMask, restTime = 5f };
        feathers.combatData = new EnemyCombatData { delayStart = 0f };
        wings.combatData = new EnemyCombatData { delayStart = 2.6f };
        wingByWing.combatData = new EnemyCombatData { delayStart = 5f };
        aimed.combatData = new EnemyCombatData { delayStart = 4f };
        boss.UseScript(new MiniBoss7_Combat
        {
            combat1 = feathers, combat2 = wings, combat3 = wingByWing, combat4 = aimed,
            combatData = new MiniBoss7_CombatData { useCombat1 = true, useCombat2 = true, useCombat3 = hasAllAttacks, useCombat4 = hasAllAttacks },
        }, feathers, wings, wingByWing, aimed);
    });

    private static List<Clip> Clips =>
    [
        new(Idle, 2.4f)
        {
            { "body", Pose.Y, Swings(2.4f, 2, 0f, 0.08f) },
            // The fan of feathers opens and closes slightly.
            { Both("feather1"), Pose.Rotation, Swings(2.4f, 1, 4f, -2f) },
            { Both("feather2"), Pose.Rotation, Swings(2.4f, 1, 9f, -4f) },
            { Both("feather3"), Pose.Rotation, Swings(2.4f, 1, 14f, -6f) },
            { Both("eye"), Pose.ScaleY, (1.6f, 1f), (1.68f, 0.1f), (1.8f, 1f) },
        },
        new(Angry, 0.5f)
        {
            { "body", Pose.X, Swings(0.5f, 3, -0.03f, 0.03f) },
            { Both("feather1"), Pose.Rotation, Swings(0.5f, 2, 3f, -3f) },
            { Both("feather2"), Pose.Rotation, Swings(0.5f, 2, -5f, 5f) },
            { Both("feather3"), Pose.Rotation, Swings(0.5f, 2, 7f, -7f) },
            { Both("eye"), Pose.Scale, (0f, 1.2f), (0.25f, 1.35f), (0.5f, 1.2f) },
        },
        new(Attack, 1f, loops: false)
        {
            { "body", Pose.Y, (0f, 0f), (0.56f, 0.2f, Ease.OutCubic), (0.7f, -0.2f, Ease.OutCubic), (1f, 0f) },
            { Both("feather1"), Pose.Rotation, (0f, 0f), (0.56f, 16f, Ease.OutCubic), (0.7f, -6f, Ease.OutBack), (1f, 0f) },
            { Both("feather2"), Pose.Rotation, (0f, 0f), (0.56f, 32f, Ease.OutCubic), (0.7f, -10f, Ease.OutBack), (1f, 0f) },
            { Both("feather3"), Pose.Rotation, (0f, 0f), (0.56f, 48f, Ease.OutCubic), (0.7f, -14f, Ease.OutBack), (1f, 0f) },
            { 0.7f, FireEvent },
        },
        Flinch(),
        Death(bursting: ["shell", Both("eye")], flying: [Both("feather1"), Both("feather2"), Both("feather3"), "plume"], MiniBreaksAt),
    ];
}
