using Vantoria.Content.Bullets;

namespace Vantoria.Content.Enemies;

/// <summary>Insects, the enemies of the "Amber Hive" chapter.</summary>
internal static class Hive
{
    // Only fires as the last opponent of a level.
    [Template("Enemy/wasp")]
    public static readonly Template<EnemyInfo> Wasp =
        new Monster("wasp") { Attack = Attack.At(EnemyBullets.Orb, 3), RockingDegrees = 6f, FlapsPerSecond = 6f }.Flies;

    [Template("Enemy/beetle")]
    public static readonly Template<EnemyInfo> Beetle = new Monster("beetle") { Attack = Attack.Fan(5), RockingDegrees = 2f }.Flies;

    // Only fires as the last opponent of a level.
    [Template("Enemy/spider")]
    public static readonly Template<EnemyInfo> Spider = new Monster("spider") { Attack = Attack.At(EnemyBullets.Orb, 3) }.Flies;

    [Template("Enemy/grub")]
    public static readonly Template<EnemyInfo> Grub = new Monster("grub") { RockingDegrees = 8f }.Flies;
}
