namespace Vantoria.Content.Enemies;

/// <summary>The striped ones of the Amber Hive.</summary>
internal static class Hive
{
    [Template("Enemy/wasp")]
    public static readonly Template<EnemyInfo> Wasp = new Monster("wasp") { Rocks = 6f }.Flies;

    [Template("Enemy/beetle")]
    public static readonly Template<EnemyInfo> Beetle = new Monster("beetle") { Attack = Attack.Fan(5), Rocks = 2f }.Flies;

    [Template("Enemy/spider")]
    public static readonly Template<EnemyInfo> Spider = new Monster("spider").Flies;

    [Template("Enemy/grub")]
    public static readonly Template<EnemyInfo> Grub = new Monster("grub") { Rocks = 8f }.Flies;
}
