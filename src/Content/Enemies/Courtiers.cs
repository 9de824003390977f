using Vantoria.Content.Bullets;

namespace Vantoria.Content.Enemies;

/// <summary>Golden enemies of the "Eclipse Court" chapter.</summary>
internal static class Courtiers
{
    [Template("Enemy/page")]
    public static readonly Template<EnemyInfo> Page = new Monster("page") { Attack = Attack.At(EnemyBullets.Orb, 2), EyeHeight = 0.1f }.Flies;

    // Only fires as the last opponent of a level.
    [Template("Enemy/lancer")]
    public static readonly Template<EnemyInfo> Lancer = new Monster("lancer") { Attack = Attack.Fan(5), EyeHeight = 0.1f, RockingDegrees = 2f }.Flies;

    [Template("Enemy/herald")]
    public static readonly Template<EnemyInfo> Herald =
        new Monster("herald") { Attack = Attack.Wall(7), EyeHeight = 0.2f, RockingDegrees = 2f }.Flies;
}
