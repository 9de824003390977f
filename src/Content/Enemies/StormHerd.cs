using Vantoria.Content.Bullets;

namespace Vantoria.Content.Enemies;

/// <summary>Electric enemies of the "Thunder Pass" chapter.</summary>
internal static class StormHerd
{
    [Template("Enemy/kite")]
    public static readonly Template<EnemyInfo> Kite =
        new Monster("kite") { Attack = Attack.At(EnemyBullets.Orb), EyeHeight = 0.1f, RockingDegrees = 10f }.Flies;

    [Template("Enemy/coil")]
    public static readonly Template<EnemyInfo> Coil =
        new Monster("coil") { Attack = Attack.Comb(4, 0.42f) with { FlareColor = Color.Hex("#ffb02e") }, RockingDegrees = 0f }.Flies;

    // Only fires as the last opponent of a level.
    [Template("Enemy/ram")]
    public static readonly Template<EnemyInfo> Ram = new Monster("ram") { Attack = Attack.Fan(3), RockingDegrees = 5f }.Flies;

    [Template("Enemy/rock_fire")]
    public static readonly Template<EnemyInfo> FireRock = Monster.BurningRock("rock_fire");
}
