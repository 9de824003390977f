namespace GameDataTable;

/// <summary>What enemies drop. The asset builder compiles this file, too, so that it writes what the game expects.</summary>
public static class EnemyGift
{
    /// <summary>Ids of the pickups in an enemy's drop data.</summary>
    public const int BulletLevelUp = 1, SuperPower = 2;

    /// <summary>Enemies with at least this drop probability in percent never drop ships.</summary>
    public const float HighPercent = 50f;

    /// <summary>Last level with ship pickups. They give a random ship, which would be weaker than the player's in later levels.</summary>
    public const int LastLevelWithShips = 24;
}
