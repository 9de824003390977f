namespace Vantoria.Content.Effects;

/// <summary>Sorting orders in a battle. Enemy bullets are in front, so that no danger is hidden.</summary>
public static class BattleOrder
{
    public const int SkyLight = -22;

    /// <summary>Sorting order of the buttons at the lower edge. They must not hide bullets.</summary>
    public const int LowerEdge = Smoke - 1;

    /// <summary>Sorting order of the lines that show where a boss is about to fire. They must hide neither the ship nor the HUD.</summary>
    public const int AimLine = LowerEdge - 2;

    public const int Smoke = -16;

    /// <summary>Sorting order of the player's beams, behind the other bullets, because beams are wide.</summary>
    public const int PlayerBeam = PlayerShot - 3;

    /// <summary>Behind all enemies, including the parts of a boss, whose orders start at -7.</summary>
    public const int PlayerShot = Enemy - 11;

    public const int Enemy = 0;

    /// <summary>Pickups for the player's inventory. Drawn behind the enemies, because a pickup is large enough to hide a boss's face.</summary>
    public const int EventItem = Enemy - 8;

    public const int Player = 30;

    /// <summary>Sorting order of bright lights at the ship and drones. They are drawn behind the sprites, so as not to outshine them.</summary>
    public const int PlayerFlash = Player - 8;

    public const int Effect = 40;
    public const int Bars = 50;

    /// <summary>Sorting order of announcements and the rest of the HUD.</summary>
    public const int Announcement = 55;

    /// <summary>Sorting order of the largest enemy bullets. Smaller ones are up to two orders in front, so that none is hidden.</summary>
    public const int EnemyShot = 60;

    /// <summary>The ship's lives and the boss's hit points, which bullets must not hide.</summary>
    public const int Vitals = EnemyShot + 10;

    /// <summary>Behind enemy bullets, so that a beam hides none of them.</summary>
    public const int EnemyBeam = EnemyShot - 1;

    /// <summary>Sorting order of attack warnings. A beam must cover its own warning.</summary>
    public const int Warning = EnemyShot - 3;
}
