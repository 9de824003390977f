namespace GameDataTable;

/// <summary>Data of one enemy in a wave: its stats, combat and movement.</summary>
public sealed class EnemyBattleData
{
    public EnemyStatData? statData;
    public EnemyCombatData? combatData;
    public EnemyMoveData? moveData;
}

public sealed class EnemyStatData
{
    /// <summary>Value of <see cref="point"/> that marks the leader of a formation.</summary>
    private const int LeaderPoint = 1;

    public string? id;

    public float hp;
    public int point;
    public EnemyDropData? dropData = new();

    public bool IsLeader => point == LeaderPoint;
}

public enum EnemyDropDataType { Null = -1, Classic, BossClassic }

/// <summary>Defines what an enemy drops, and how often.</summary>
public class EnemyDropData
{
    public EnemyDropDataType dropDataType;
    public bool isDrop;

    /// <summary>Drop probability in percent.</summary>
    public float percentDrop;
}

public sealed class EnemyDropDataClassic : EnemyDropData
{
    /// <summary>
    /// The <see cref="EnemyGift"/> that drops with a probability of <see cref="EnemyDropData.percentDrop"/>, or 0 for a random pickup.
    /// </summary>
    public int dropType;

    /// <summary>The <see cref="EnemyGift"/> that the enemy always drops, or 0 for none.</summary>
    public int dropBonusEnemy;
}

public sealed class EnemyDropDataBossClassic : EnemyDropData;

public enum EnemyCombatDataType { Null = -1, Classic }

/// <summary>Defines how an enemy attacks. Most bosses only need this base class.</summary>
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
