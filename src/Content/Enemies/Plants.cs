using Vantoria.Content.Bullets;

namespace Vantoria.Content.Enemies;

/// <summary>The toothed ones of the Hungry Garden.</summary>
internal static class Plants
{
    [Template("Enemy/seed")]
    public static readonly Template<EnemyInfo> Seed = new Monster("seed") { Rocks = 14f }.Falls;

    [Template("Enemy/snapper")]
    public static readonly Template<EnemyInfo> Snapper = new Monster("snapper").Flies;

    [Template("Enemy/mushroom")]
    public static readonly Template<EnemyInfo> RainCap =
        new Monster("mushroom") { Attack = new(EnemyBullets.Rain, (0f, 0f)), Eyes = -0.25f, Rocks = 2f }.Stands;
}
