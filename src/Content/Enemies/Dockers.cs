using Vantoria.Content.Bullets;

namespace Vantoria.Content.Enemies;

/// <summary>Enemies of riveted metal, for the "Rusty Docks" chapter.</summary>
internal static class Dockers
{
    // Only fires as the last opponent of a level.
    [Template("Enemy/drill")]
    public static readonly Template<EnemyInfo> Drill = new Monster("drill") { Attack = Attack.Fan(3), RockingDegrees = 2f }.Flies;

    [Template("Enemy/turret")]
    public static readonly Template<EnemyInfo> Turret = new Monster("turret") { Attack = Attack.Comb(3), RockingDegrees = 0f }.Stands;

    [Template("Enemy/bomber")]
    public static readonly Template<EnemyInfo> Bomber =
        new Monster("bomber") { Attack = new(EnemyBullets.Mine, (0f, 0f)) { FlareColor = Color.Hex("#ffb02e") } }.Flies;

    [Template("Enemy/orbiter")]
    public static readonly Template<EnemyInfo> Orbiter = new Monster("orbiter") { Attack = Attack.Ring(6) }.Flies;
}
