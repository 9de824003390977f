using Vantoria.Content.Bullets;

namespace Vantoria.Content.Enemies;

/// <summary>The wound-up ones of the Stopped Clock.</summary>
internal static class Clockwork
{
    [Template("Enemy/cuckoo")]
    public static readonly Template<EnemyInfo> Cuckoo =
        new Monster("cuckoo") { Attack = Attack.At(EnemyBullets.Saw), Eyes = 0.15f, Rocks = 7f }.Flies;

    [Template("Enemy/pendulum")]
    public static readonly Template<EnemyInfo> Pendulum = new Monster("pendulum") { Scale = 0.9f, Rocks = 16f }.Flies;

    [Template("Enemy/moth")]
    public static readonly Template<EnemyInfo> Moth =
        new Monster("moth") { Attack = Attack.At(EnemyBullets.Light, 2, 60f), Eyes = 0.1f, Rocks = 6f }.Flies;
}
