namespace GameDataTable;

/// <summary>What one enemy of a wave needs: who it is, how it moves and how it fires.</summary>
public sealed class EnemyBattleData
{
    public EnemyStatData? statData;
    public EnemyCombatData? combatData;
    public EnemyMoveData? moveData;
}

public sealed class EnemyStatData
{
    /// <summary>The enemy's id in the enemy table.</summary>
    public string? id;

    public float hp;
    public int point;
    public EnemyDropData? dropData = new();
}

public enum EnemyDropDataType { Null = -1, Classic, BossClassic }

/// <summary>What an enemy leaves behind, and how often.</summary>
public class EnemyDropData
{
    public EnemyDropDataType dropDataType;
    public bool isDrop;

    /// <summary>0 to 100.</summary>
    public float percentDrop;
}

public sealed class EnemyDropDataClassic : EnemyDropData
{
    /// <summary>The only <see cref="EnemyGift"/> that <see cref="EnemyDropData.percentDrop"/> is about; 0 for any pickup.</summary>
    public int dropType;

    /// <summary>The <see cref="EnemyGift"/> that the enemy always drops; 0 if it has none.</summary>
    public int dropBonusEnemy;
}

public sealed class EnemyDropDataBossClassic : EnemyDropData;

public enum EnemyCombatDataType { Null = -1, Classic }

/// <summary>How an enemy fires. Bosses use it as it is.</summary>
public class EnemyCombatData
{
    public EnemyCombatDataType combatDataType = EnemyCombatDataType.Null;
    public float delayStart;
}

public sealed class EnemyCombatDataClassic : EnemyCombatData
{
    public bool isFire;
    public bool isLoop;
    public float timeLoop;
    public float speedBullet;
    public bool isShield;
    public float timeDelayShield;
}
