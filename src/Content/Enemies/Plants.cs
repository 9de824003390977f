using Vantoria.Content.Bullets;

namespace Vantoria.Content.Enemies;

/// <summary>Toothed plants, the enemies of the "Hungry Garden" chapter.</summary>
internal static class Plants
{
    [Template("Enemy/seed")]
    public static readonly Template<EnemyInfo> Seed = new Monster("seed") { RockingDegrees = 14f }.Falls;

    // Only fires as the last opponent of a level.
    [Template("Enemy/snapper")]
    public static readonly Template<EnemyInfo> Snapper = new Monster("snapper") { Attack = Attack.At(EnemyBullets.Orb, 3) }.Flies;

    [Template("Enemy/mushroom")]
    public static readonly Template<EnemyInfo> RainCap =
        new Monster("mushroom") { Attack = new(EnemyBullets.Rain, (0f, 0f)), EyeHeight = -0.25f, RockingDegrees = 2f }.Stands;
}
