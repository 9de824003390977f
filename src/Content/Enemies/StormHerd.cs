using Vantoria.Content.Bullets;

namespace Vantoria.Content.Enemies;

/// <summary>The sparking ones of the Thunder Pass.</summary>
internal static class StormHerd
{
    [Template("Enemy/kite")]
    public static readonly Template<EnemyInfo> Kite = new Monster("kite") { Attack = Attack.At(EnemyBullets.Orb), Eyes = 0.1f, Rocks = 10f }.Flies;

    [Template("Enemy/coil")]
    public static readonly Template<EnemyInfo> Coil =
        new Monster("coil") { Attack = Attack.Comb(4, 0.42f) with { Light = Color.Hex("#ffb02e") }, Rocks = 0f }.Flies;

    [Template("Enemy/ram")]
    public static readonly Template<EnemyInfo> Ram = new Monster("ram") { Rocks = 5f }.Flies;

    [Template("Enemy/rock_fire")]
    public static readonly Template<EnemyInfo> FireRock = Monster.BurningRock("rock_fire");
}
