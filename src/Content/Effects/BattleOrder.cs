namespace Vantoria.Content.Effects;

/// <summary>
/// Sorting orders in a battle. Hostile shots are drawn in front of everything, so that nothing that hurts is ever hidden; the player's own fire is
/// drawn behind the enemies, so that the player sees whom it hits.
/// </summary>
public static class BattleOrder
{
    public const int SkyLight = -20;

    /// <summary>Buttons and gauges at the lower edge. One dodges there, so whatever flies, and whatever warns of it, lies above them.</summary>
    public const int LowerEdge = Smoke - 1;

    public const int Smoke = -14;

    /// <summary>The ships' beams are wide, and are drawn behind their other shots.</summary>
    public const int PlayerBeam = PlayerShot - 3;

    /// <summary>Behind the enemies and all parts of a boss, which reach down to -7.</summary>
    public const int PlayerShot = Enemy - 9;

    public const int Enemy = 0;
    public const int Player = 30;
    public const int Effect = 40;
    public const int Bars = 50;

    /// <summary>What else the screen shows and says.</summary>
    public const int Announcement = 55;

    public const int EnemyShot = 60;

    /// <summary>The ship's lives and the boss's hit points, which no shot may hide.</summary>
    public const int Vitals = EnemyShot + 10;

    /// <summary>No ball may hide below a beam.</summary>
    public const int EnemyBeam = EnemyShot - 1;

    /// <summary>What tells of a shot, a beam or a ram to come. The beam covers it.</summary>
    public const int Warning = EnemyShot - 3;
}
