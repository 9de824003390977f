using Vantoria.Content.Bullets;

namespace Vantoria.Content.Enemies;

/// <summary>The ribboned ones of the Lost Carnival.</summary>
internal static class ShowFolk
{
    [Template("Enemy/jack")]
    public static readonly Template<EnemyInfo> Jack = new Monster("jack") { Attack = Attack.Fan(5), Eyes = 0.2f, Rocks = 5f }.Flies;

    [Template("Enemy/juggler")]
    public static readonly Template<EnemyInfo> Juggler =
        new Monster("juggler") { Attack = Attack.Fan(2, 60f, EnemyBullets.Boomerang), Rocks = 6f }.Flies;

    [Template("Enemy/balloon")]
    public static readonly Template<EnemyInfo> Balloon = new Monster("balloon") { Rocks = 9f }.Falls;

    [Template("Enemy/magician")]
    public static readonly Template<EnemyInfo> Magician =
        new Monster("magician") { Attack = Attack.At(EnemyBullets.Homing) with { FizzlesAfter = 4f }, Eyes = -0.15f, Rocks = 3f }.Flies;
}
