namespace GameDataTable;

public enum EnemyMoveDataType { Null = -1, Classic, FallDown, Chase, Path, SimplePoint, List, ListPoint, RandomOnScreen }

public abstract class EnemyMoveData
{
    public EnemyMoveDataType moveDataType;

    /// <summary>Seconds before the enemy starts to move, counted from the start of the wave.</summary>
    public float delayStart;
}

/// <summary>Data of <see cref="EnemyMovementClassic"/>. Contains all fields of the data files, including unused ones.</summary>
public sealed class EnemyMoveDataClassic : EnemyMoveData
{
    public bool loopPath;
    public bool isCurve;
    public float durationMove;
    public bool hitToFly;
    public float durationHit;
    public bool jumpToChar;
    public float delayJump;
    public bool moveToChar;
    public float durationMoveToChar;
    public bool newType;
    public Vector2[]? totalPaths;
    public bool isSquidMove;
    public float timeDelayMoveSquid;
    public float durationSquidMove;
    public float durationBetweenSquidMove;
    public bool isMoveAround;
    public bool isLoopMoveAround;
    public float delayStartMoveAround;
    public float delayNextMoveAround;
    public float nextSwap;
    public bool isSwap;
    public bool isMoveType2;
    public float durationTransition;
    public float durationMove2;
    public int speedMove2;
    public float durationNextPointV2;
    public Vector2[]? totalPathsV2;
    public bool isSwapEnemy;
    public int idSwap;
    public float durationSwap;
    public int totalPointSwap;
    public bool isTeleEnemy;
    public float timeBetweenMove;
    public float durationMoveTele;
    public int isNewAppear;
}

public sealed class EnemyMoveDataFallDown : EnemyMoveData
{
    public float appearPosX;
    public float fallSpeed;
}

public sealed class EnemyMoveDataChase : EnemyMoveData
{
    public Vector2[]? appearPath;
    public float appearDuration;
    public float delayChase;
    public float chaseDuration;
}

public enum ExecuteMode { Sequence, Random }

public sealed class EnemyMoveDataListPoint : EnemyMoveData
{
    /// <summary>Number of loops, or -1 to loop forever.</summary>
    public int loopCount = 1;

    public ExecuteMode executeMode;
    public PointData[]? listPoint;

    public sealed class PointData
    {
        public Vector2 position;
        public float moveDuration = 1f;
        public float restTime;
    }
}
