using System.Collections;

namespace Vantoria.Battle;

/// <summary>How an enemy moves, by a record that comes with its wave or stands in its template.</summary>
public abstract class EnemyMovement : ObjectMovement
{
    /// <summary>Seconds that it crouches before it comes for the ship.</summary>
    public float windUp;

    /// <summary>It crouches now.</summary>
    public Action? onWindUp;

    /// <summary>Goes back up to here after it came for the ship: nobody can hit what stays beside him.</summary>
    public float? returnHeight;

    protected const float ReturnSeconds = 0.9f;

    /// <summary>So far to each side every ship hits what is above it.</summary>
    protected const float ShipReach = 3.1f;

    public abstract EnemyMoveData? moveDataOriginal { get; }

    /// <summary>False when the record is not of this movement's kind; then the old one stays.</summary>
    public abstract bool SetMoveData(EnemyMoveData? data);

    protected Transform Owner => ownerTransform;
}

/// <summary>A movement that reads one kind of record.</summary>
public abstract class EnemyMovement<T> : EnemyMovement where T : EnemyMoveData
{
    public T? moveData;

    public override EnemyMoveData? moveDataOriginal => moveData;

    public override bool SetMoveData(EnemyMoveData? data)
    {
        if (data is not null and not T)
        {
            Log.Error($"{GetType().Name} cần {typeof(T).Name}!", this);
            return false;
        }
        moveData = (T?)data;
        return true;
    }

    protected sealed override bool ExecuteStartMove(bool useDelayStart)
    {
        if (moveData is not null) return Move(moveData, useDelayStart);
        Log.Error($"{GetType().Name} has no {typeof(T).Name} to move by.", this);
        return false;
    }

    protected abstract bool Move(T data, bool useDelayStart);

    protected static bool HasPath([System.Diagnostics.CodeAnalysis.NotNullWhen(true)] Vector2[]? path) => path is { Length: > 0 };
}

/// <summary>Appears along a path, then runs at the ship again and again.</summary>
public sealed class EnemyMovementChase : EnemyMovement<EnemyMoveDataChase>
{
    private Tween? tweenAppear;
    private Tween? tweenChase;

    /// <summary>None before it has come in and while it flies.</summary>
    private float? restsSince;

    private bool isCrouching;

    protected override bool Move(EnemyMoveDataChase data, bool useDelayStart)
    {
        tweenAppear?.Kill();
        tweenChase?.Kill();
        (tweenAppear, tweenChase, restsSince) = (null, null, null);
        if (!HasPath(data.appearPath)) return true;
        Owner.Position = data.appearPath[0];
        tweenAppear = Owner.DoPath(data.appearPath, data.appearDuration).SetEase(Ease.Linear).OnComplete(() =>
        {
            tweenAppear = null;
            Rest();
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
        // Whoever was stopped in his crouch warns anew.
        if (restsSince is not null) Rest();
        return true;
    }

    protected override void OnUpdate()
    {
        if (!IsRunning || restsSince is not { } since || moveData is not { delayChase: > 0f } data) return;
        if (PlayerShipSingleton.GetShipTransformRandom() is not { } ship)
        {
            // It goes on when there is somebody to hunt again.
            Rest();
            return;
        }
        if (!isCrouching && windUp > 0f) onWindUp?.Invoke();
        isCrouching = true;
        if (Time.Now - since < windUp) return;
        restsSince = null;
        var duration = MathF.Max(data.chaseDuration + Rng.Range(-1f, 1f), 0.3f);
        tweenChase = Owner.DoMove(ship.Position, duration).SetEase(Ease.Linear).OnComplete(() =>
        {
            if (returnHeight is { } height) tweenChase = Owner.DoMoveY(height, ReturnSeconds).SetEase(Ease.InOutSine).OnComplete(Rest);
            else Rest();
        });
    }

    private void Rest()
    {
        tweenChase = null;
        restsSince = Time.Now;
        isCrouching = false;
    }
}

/// <summary>Falls through the screen and is gone.</summary>
public sealed class EnemyMovementFallDown : EnemyMovement<EnemyMoveDataFallDown>
{
    /// <summary>Comes from above the screen; otherwise from where it stands.</summary>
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

/// <summary>Goes from point to point, in order or by chance; bosses patrol this way.</summary>
public sealed class EnemyMovementListPoint : EnemyMovement<EnemyMoveDataListPoint>
{
    private Routine? crMove;
    private Tween? currentTweener;

    public Ease moveEase = Ease.Linear;

    /// <summary>Units a second instead of each point's own seconds.</summary>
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
                yield return Visit(points[i]);
                currentTweener = null;
                yield return new WaitSeconds(points[i].restTime);
                while (EngineState == EngineState.Pausing) yield return null;
            }
        }
        EndMove(true);
    }

    private FrameWait Visit(EnemyMoveDataListPoint.PointData point)
    {
        var seconds = useMoveSpeed ? Vector2.Distance(Owner.LocalPosition, point.position) / moveSpeed : point.moveDuration;
        currentTweener = Owner.DoLocalMove(point.position, seconds).SetEase(moveEase);
        return currentTweener.WaitForCompletion();
    }
}
