namespace GameDataTable;

public sealed class EnemyMoveDataPath : EnemyMoveData
{
    public Vector2[]? appearPath;
    public float appearDuration;
    public int loopPathCount = 1;
    public PathKind pathType = PathKind.Curved;
}

public sealed class EnemyMoveDataSimplePoint : EnemyMoveData
{
    public Vector2 endPoint;
    public float moveDuration = 1f;
}

/// <summary>Several movements that run one after another.</summary>
public sealed class EnemyMoveDataList : EnemyMoveData
{
    public List<EnemyMoveData>? listMoveData;
}

/// <summary>Movement between random points. The bounds are fractions of the play area's size.</summary>
public sealed class EnemyMoveDataRandomOnScreen : EnemyMoveData
{
    public float minX, maxX = 1f, minY, maxY = 1f;
    public float restTime = 2f;
}
