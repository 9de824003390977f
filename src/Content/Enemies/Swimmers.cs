using Vantoria.Content.Bullets;

namespace Vantoria.Content.Enemies;

/// <summary>Sea creatures, the enemies of the "Drowned Stars" chapter.</summary>
internal static class Swimmers
{
    [Template("Enemy/squid")]
    public static readonly Template<EnemyInfo> Squid =
        new Monster("squid") { Attack = Attack.At(EnemyBullets.Stopper), RockingDegrees = 7f, FlapsPerSecond = 0.9f }.Flies;

    [Template("Enemy/manta")]
    public static readonly Template<EnemyInfo> Manta =
        new Monster("manta") { Attack = Attack.Fan(2, 50f, EnemyBullets.Star), RockingDegrees = 6f, FlapsPerSecond = 1.2f }.Flies;

    // Only fires as the last opponent of a level.
    [Template("Enemy/shark")]
    public static readonly Template<EnemyInfo> Shark = new Monster("shark") { Attack = Attack.Fan(3), RockingDegrees = 3f }.Chases;

    [Template("Enemy/crab")]
    public static readonly Template<EnemyInfo> Crab = new Monster("crab") { Attack = Attack.Comb(2, 0.9f) }.Flies;

    [Template("Enemy/puffer")]
    public static readonly Template<EnemyInfo> Puffer = new Monster("puffer") { Attack = Attack.Ring(10) }.Flies;
}
