namespace GameDataTable;

/// <summary>Pickups in an enemy's drop data. The asset builder uses the same ids.</summary>
public static class EnemyGift
{
    public const int BulletLevelUp = 1, SuperPower = 2;
}
