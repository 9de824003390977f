using Vantoria.Content.Bullets;

namespace Vantoria.Content.Enemies;

/// <summary>The golden ones of the Eclipse Court.</summary>
internal static class Courtiers
{
    [Template("Enemy/page")]
    public static readonly Template<EnemyInfo> Page = new Monster("page") { Attack = Attack.At(EnemyBullets.Orb, 2), Eyes = 0.2f }.Flies;

    [Template("Enemy/lancer")]
    public static readonly Template<EnemyInfo> Lancer = new Monster("lancer") { Eyes = 0.1f, Rocks = 2f }.Flies;

    [Template("Enemy/herald")]
    public static readonly Template<EnemyInfo> Herald = new Monster("herald") { Attack = Attack.Wall(7), Eyes = 0.2f, Rocks = 2f }.Flies;
}
