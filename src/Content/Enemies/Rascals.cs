using Vantoria.Content.Bullets;

namespace Vantoria.Content.Enemies;

/// <summary>Horned enemies of the "Doorstep Sky" chapter, and enemies that appear in all chapters.</summary>
internal static class Rascals
{
    [Template("Enemy/scout")]
    public static readonly Template<EnemyInfo> Scout = new Monster("scout") { Attack = Attack.At(EnemyBullets.Orb) }.Flies;

    [Template("Enemy/gnat")]
    public static readonly Template<EnemyInfo> Gnat = new Monster("gnat") { RockingDegrees = 9f, FlapsPerSecond = 5f }.Flies;

    // Only fires as the last opponent of a level.
    [Template("Enemy/bat")]
    public static readonly Template<EnemyInfo> Bat =
        new Monster("bat") { Attack = Attack.At(EnemyBullets.Orb, 2), RockingDegrees = 7f, FlapsPerSecond = 3f }.Flies;

    [Template("Enemy/guard")]
    public static readonly Template<EnemyInfo> Guard = new Monster("guard") { Attack = Attack.Fan(3), RockingDegrees = 2f }.Flies;

    [Template("Enemy/postman")]
    public static readonly Template<EnemyInfo> Postman = new Monster("postman") { RockingDegrees = 10f, IsHarmless = true }.Falls;

    [Template("Enemy/rock_1")]
    public static readonly Template<EnemyInfo> Rock1 = Monster.Rock("rock_1");

    [Template("Enemy/rock_2")]
    public static readonly Template<EnemyInfo> Rock2 = Monster.Rock("rock_2");

    [Template("Enemy/rock_3")]
    public static readonly Template<EnemyInfo> Rock3 = Monster.Rock("rock_3");

    [Template("Enemy/rock_4")]
    public static readonly Template<EnemyInfo> Rock4 = Monster.Rock("rock_4");
}
