using Vantoria.Content.Bullets;

namespace Vantoria.Content.Enemies;

/// <summary>Icy enemies of the "Glass Winter" chapter.</summary>
internal static class Frosts
{
    [Template("Enemy/watcher")]
    public static readonly Template<EnemyInfo> Watcher =
        new Monster("watcher") { Attack = Attack.At(EnemyBullets.Stopper), RockingDegrees = 2f }.Flies;

    [Template("Enemy/flake")]
    public static readonly Template<EnemyInfo> Flake = new Monster("flake") { Attack = Attack.Ring(6), RockingDegrees = 30f }.Falls;

    [Template("Enemy/mirror")]
    public static readonly Template<EnemyInfo> Mirror =
        new Monster("mirror") { Attack = Attack.Fan(2, 110f, EnemyBullets.Crystal), EyeHeight = 0.1f, RockingDegrees = 3f }.Flies;

    [Template("Enemy/rock_crystal")]
    public static readonly Template<EnemyInfo> CrystalRock = Monster.Rock("rock_crystal");
}
