using Vantoria.Content.Bullets;

namespace Vantoria.Content.Enemies;

/// <summary>Clockwork enemies of the "Stopped Clock" chapter.</summary>
internal static class Clockwork
{
    [Template("Enemy/cuckoo")]
    public static readonly Template<EnemyInfo> Cuckoo =
        new Monster("cuckoo") { Attack = Attack.At(EnemyBullets.Saw), EyeHeight = 0.15f, RockingDegrees = 7f, FlapsPerSecond = 4f }.Flies;

    // Only fires as the last opponent of a level.
    [Template("Enemy/pendulum")]
    public static readonly Template<EnemyInfo> Pendulum =
        new Monster("pendulum") { Attack = Attack.Fan(5), Scale = 0.9f, RockingDegrees = 16f }.Flies;

    [Template("Enemy/moth")]
    public static readonly Template<EnemyInfo> Moth =
        new Monster("moth") { Attack = Attack.At(EnemyBullets.Light, 2, 60f), EyeHeight = 0.1f, RockingDegrees = 6f, FlapsPerSecond = 2.5f }.Flies;
}
