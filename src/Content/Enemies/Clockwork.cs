using Vantoria.Content.Bullets;

namespace Vantoria.Content.Enemies;

/// <summary>Clockwork enemies of the "Stopped Clock" chapter.</summary>
internal static class Clockwork
{
    [Template("Enemy/cuckoo")]
    public static readonly Template<EnemyInfo> Cuckoo =
        new Monster("cuckoo") { FlapsPerSecond = 4f, Attack = Attack.At(EnemyBullets.Saw), EyeHeight = 0.15f, RockingDegrees = 7f }.Flies;

    [Template("Enemy/pendulum")]
    public static readonly Template<EnemyInfo> Pendulum = new Monster("pendulum") { Scale = 0.9f, RockingDegrees = 16f }.Flies;

    [Template("Enemy/moth")]
    public static readonly Template<EnemyInfo> Moth =
        new Monster("moth") { FlapsPerSecond = 2.5f, Attack = Attack.At(EnemyBullets.Light, 2, 60f), EyeHeight = 0.1f, RockingDegrees = 6f }.Flies;
}
