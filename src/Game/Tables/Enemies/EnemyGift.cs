namespace GameDataTable;

/// <summary>Ids of the pickups that an enemy's drop data can refer to. The asset builder uses the same constants when it writes the data.</summary>
public static class EnemyGift
{
    public const int BulletLevelUp = 1, SuperPower = 2;
}
