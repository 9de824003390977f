using System.Collections;

namespace Vantoria.Battle;

/// <summary>Base class for an enemy's movement, which is configured by the wave or in the enemy's template.</summary>
public abstract class EnemyMovement : ObjectMovement
{
    /// <summary>Seconds before the end of an attack's countdown at which <see cref="onWindUp"/> is raised.</summary>
    public float windUp;

    /// <summary>Raised before each attack on the ship. If an attack has no countdown, raised when the attack starts.</summary>
    public Action? onWindUp;

    public abstract EnemyMoveData? moveDataOriginal { get; }

    /// <summary>Sets the movement data. Returns false and changes nothing if this movement needs another type of data.</summary>
    public abstract bool SetMoveData(EnemyMoveData? data);

    protected Transform Owner => ownerTransform;
}

/// <summary>Base class for movements with data of type <typeparamref name="T"/>.</summary>
public abstract class EnemyMovement<T> : EnemyMovement where T : EnemyMoveData
{
    public T? moveData;

    public override EnemyMoveData? moveDataOriginal => moveData;

    /// <summary>Error message for data of another type.</summary>
    protected virtual string WrongDataMessage => $"{GetType().Name} cần {typeof(T).Name}!";

    public override bool SetMoveData(EnemyMoveData? data)
    {
        if (data is not null and not T)
        {
            Log.Error(WrongDataMessage, this);
            return false;
        }
        moveData = (T?)data;
        return true;
    }

    protected sealed override bool ExecuteStartMove(bool useDelayStart)
    {
        if (moveData is not null) return Move(moveData, useDelayStart);
        Log.Error($"{GetType().Name} has no {typeof(T).Name}, so the enemy does not move.", this);
        return false;
    }

    protected abstract bool Move(T data, bool useDelayStart);

    protected static bool HasPath([System.Diagnostics.CodeAnalysis.NotNullWhen(true)] Vector2[]? path) => path is { Length: > 0 };
}

/// <summary>Movement of an enemy that enters along a path, then repeatedly charges at the ship.</summary>
public sealed class EnemyMovementChase : EnemyMovement<EnemyMoveDataChase>
{
    private Tween? tweenAppear;
    private Tween? tweenChase;

    /// <summary>True if the enemy is ready for its next charge.</summary>
    private bool isReady;

    protected override bool Move(EnemyMoveDataChase data, bool useDelayStart)
    {
        tweenAppear?.Kill();
        tweenChase?.Kill();
        (tweenAppear, tweenChase, isReady) = (null, null, false);
        if (!HasPath(data.appearPath)) return true;
        Owner.Position = data.appearPath[0];
        tweenAppear = Owner.DoPath(data.appearPath, data.appearDuration).SetEase(Ease.Linear).OnComplete(() =>
        {
            tweenAppear = null;
            isReady = true;
        });
        return true;
    }

    protected override bool ExecuteEndMove(bool isComplete)
    {
        tweenAppear?.Kill();
        tweenChase?.Kill();
        return base.ExecuteEndMove(isComplete);
    }

    protected override bool ExecutePauseMove()
    {
        (tweenAppear ?? tweenChase)?.Pause();
        return true;
    }

    protected override bool ExecuteResumeMove()
    {
        (tweenAppear ?? tweenChase)?.Play();
        return true;
    }

    protected override void OnUpdate()
    {
        if (!IsRunning || !isReady || moveData is not { delayChase: > 0f } data) return;
        // Without a ship to charge at, the enemy keeps waiting.
        if (PlayerShipSingleton.GetShipTransformRandom() is not { } ship) return;
        isReady = false;
        onWindUp?.Invoke();
        var duration = MathF.Max(data.chaseDuration + Rng.Range(-1f, 1f), 0f);
        tweenChase = Owner.DoMove(ship.Position, duration).SetEase(Ease.Linear).OnComplete(() =>
        {
            tweenChase = null;
            isReady = true;
        });
    }
}

/// <summary>Movement of an enemy that falls down the screen and despawns below it.</summary>
public sealed class EnemyMovementFallDown : EnemyMovement<EnemyMoveDataFallDown>
{
    /// <summary>True if the enemy starts above the screen, false if it starts at its current position.</summary>
    public bool useAppearPos = true;

    public float fallSpeedModifier = 1f;

    protected override bool Move(EnemyMoveDataFallDown data, bool useDelayStart)
    {
        if (useAppearPos) Owner.Position = new Vector2(data.appearPosX, ScreenInWorld.Instance.maxPosY + 2f);
        return true;
    }

    protected override bool ExecutePauseMove() => true;

    protected override bool ExecuteResumeMove() => true;

    protected override void OnUpdate()
    {
        if (!IsRunning || moveData is not { } data) return;
        Owner.Position -= Owner.Up * (Time.Delta * data.fallSpeed * fallSpeedModifier);
        if (Owner.Position.Y < ScreenInWorld.Instance.minPosY - 1f) Object.GetInParents<EnemyDead>()?.DeadSilent(null);
    }
}

/// <summary>Movement of an enemy that flies from point to point.</summary>
public sealed class EnemyMovementListPoint : EnemyMovement<EnemyMoveDataListPoint>
{
    private Routine? crMove;
    private Tween? currentTweener;

    public Ease moveEase = Ease.Linear;

    /// <summary>True to move at <see cref="moveSpeed"/>, in units per second, instead of using each point's duration.</summary>
    public bool useMoveSpeed;

    public float moveSpeed = 2f;

    public EnemyMovementListPoint() => moveData = new EnemyMoveDataListPoint { moveDataType = EnemyMoveDataType.ListPoint };

    protected override bool Move(EnemyMoveDataListPoint data, bool useDelayStart)
    {
        crMove?.Stop();
        currentTweener?.Kill();
        if (data.listPoint is not { Length: > 0 } points)
        {
            Log.Error("List point rỗng!", this);
            return false;
        }
        if (data.executeMode is not (ExecuteMode.Sequence or ExecuteMode.Random))
        {
            Log.Error($"Chưa code loại ExecuteMode này: {data.executeMode}", this);
            return false;
        }
        crMove = StartRoutine(Patrol(data, points, useDelayStart));
        return true;
    }

    protected override bool ExecuteEndMove(bool isComplete)
    {
        currentTweener?.Kill();
        return base.ExecuteEndMove(isComplete);
    }

    protected override bool ExecutePauseMove()
    {
        currentTweener?.Pause();
        return true;
    }

    protected override bool ExecuteResumeMove()
    {
        currentTweener?.Play();
        return true;
    }

    private IEnumerator Patrol(EnemyMoveDataListPoint data, EnemyMoveDataListPoint.PointData[] points, bool useDelayStart)
    {
        if (useDelayStart) yield return new WaitSeconds(data.delayStart);
        var order = Enumerable.Range(0, points.Length).ToArray();
        for (var loop = 0; data.loopCount == -1 || loop < data.loopCount; loop++)
        {
            if (data.executeMode == ExecuteMode.Random) Rng.Source.Shuffle(order);
            foreach (var i in order)
            {
                yield return MoveToPoint(points[i]);
                currentTweener = null;
                yield return new WaitSeconds(points[i].restTime);
                while (EngineState == EngineState.Pausing) yield return null;
            }
        }
        EndMove(true);
    }

    private FrameWait MoveToPoint(EnemyMoveDataListPoint.PointData point)
    {
        var seconds = useMoveSpeed ? Vector2.Distance(Owner.LocalPosition, point.position) / moveSpeed : point.moveDuration;
        currentTweener = Owner.DoLocalMove(point.position, seconds).SetEase(moveEase);
        return currentTweener.WaitForCompletion();
    }
}
