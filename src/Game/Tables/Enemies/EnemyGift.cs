namespace GameDataTable;

/// <summary>Ids of the pickups in an enemy's drop data. The asset builder compiles this file, too, so that the ids match.</summary>
public static class EnemyGift
{
    public const int BulletLevelUp = 1, SuperPower = 2;
}
