using Vantoria.Content.Bullets;

namespace Vantoria.Content.Enemies;

/// <summary>Enemies of the "Lost Carnival" chapter, such as jugglers and magicians.</summary>
internal static class ShowFolk
{
    [Template("Enemy/jack")]
    public static readonly Template<EnemyInfo> Jack = new Monster("jack") { Attack = Attack.Fan(5), EyeHeight = 0.2f, RockingDegrees = 5f }.Flies;

    [Template("Enemy/juggler")]
    public static readonly Template<EnemyInfo> Juggler =
        new Monster("juggler") { Attack = Attack.Fan(2, 60f, EnemyBullets.FarBoomerang), RockingDegrees = 6f }.Flies;

    [Template("Enemy/balloon")]
    public static readonly Template<EnemyInfo> Balloon = new Monster("balloon") { RockingDegrees = 9f }.Falls;

    [Template("Enemy/magician")]
    public static readonly Template<EnemyInfo> Magician =
        new Monster("magician")
        {
            Attack = Attack.At(EnemyBullets.Homing) with { BulletLifetimeSeconds = 4f }, EyeHeight = -0.15f, RockingDegrees = 3f,
        }.Flies;
}
