namespace GameDataTable;

/// <summary>Numbers of the pickups that an enemy's drop record can name. The asset builder, which writes these records, uses them too.</summary>
public static class EnemyGift
{
    public const int BulletLevelUp = 1, SuperPower = 2;
}
