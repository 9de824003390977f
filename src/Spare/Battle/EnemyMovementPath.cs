using System.Collections;

namespace Vantoria.Battle;

/// <summary>Moves along a path, once or several times.</summary>
public sealed class EnemyMovementPath : EnemyMovement<EnemyMoveDataPath>
{
    private Tween? tweenAppear;

    public Ease ease = Ease.Linear;

    public EnemyMovementPath() => moveData = new EnemyMoveDataPath { moveDataType = EnemyMoveDataType.Path };

    protected override string WrongDataMessage => "EnemyMovementSimplePath cần EnemyMoveDataSimplePath!";

    protected override bool Move(EnemyMoveDataPath data, bool useDelayStart)
    {
        tweenAppear?.Kill();
        if (!HasPath(data.appearPath)) return false;
        Owner.Position = data.appearPath[0];
        tweenAppear = Owner.DoPath(data.appearPath, data.appearDuration, data.pathType).SetEase(ease).SetLoops(data.loopPathCount).OnComplete(() =>
        {
            tweenAppear = null;
            EndMove(true);
        });
        return true;
    }

    protected override bool ExecuteEndMove(bool isComplete)
    {
        tweenAppear?.Kill();
        return base.ExecuteEndMove(isComplete);
    }
}

/// <summary>Moves to a single point.</summary>
public sealed class EnemyMovementSimplePoint : EnemyMovement<EnemyMoveDataSimplePoint>
{
    private Tween? tweenMove;

    public Ease moveEase = Ease.Linear;

    public EnemyMovementSimplePoint() => moveData = new EnemyMoveDataSimplePoint { moveDataType = EnemyMoveDataType.SimplePoint };

    protected override string WrongDataMessage => "EnemyMoveDataSimplePoint cần EnemyMoveDataSimplePoint!";

    protected override bool Move(EnemyMoveDataSimplePoint data, bool useDelayStart)
    {
        tweenMove?.Kill();
        var delay = useDelayStart ? data.delayStart : 0f;
        tweenMove = Owner.DoLocalMove(data.endPoint, data.moveDuration).SetEase(moveEase).SetDelay(delay).OnComplete(() =>
        {
            tweenMove = null;
            EndMove(true);
        });
        return true;
    }

    protected override bool ExecuteEndMove(bool isComplete)
    {
        tweenMove?.Kill();
        return base.ExecuteEndMove(isComplete);
    }
}

/// <summary>Moves to random points in a rectangle, but not near the screen's centre.</summary>
public sealed class EnemyMovementRandomOnScreen : EnemyMovement<EnemyMoveDataRandomOnScreen>
{
    private const int MaxAttempts = 50;
    private Routine? crTimeline;
    private Tween? tweenMove;

    public float moveDuration = 1f;
    public Ease moveEase = Ease.Linear;

    /// <summary>Minimum distance of a new position from the centre of the play area, not from the enemy.</summary>
    public float minDistanceToNewPos = 3f;

    protected override bool Move(EnemyMoveDataRandomOnScreen data, bool useDelayStart)
    {
        crTimeline?.Stop();
        tweenMove?.Kill();
        crTimeline = StartRoutine(Wander(data, useDelayStart));
        return true;
    }

    protected override bool ExecuteEndMove(bool isComplete)
    {
        tweenMove?.Kill();
        return base.ExecuteEndMove(isComplete);
    }

    private IEnumerator Wander(EnemyMoveDataRandomOnScreen data, bool useDelayStart)
    {
        if (useDelayStart) yield return new WaitSeconds(data.delayStart);
        while (true)
        {
            tweenMove = Owner.DoLocalMove(PickPoint(data), moveDuration).SetEase(moveEase);
            yield return new WaitSeconds(moveDuration + data.restTime);
        }
    }

    private Vector2 PickPoint(EnemyMoveDataRandomOnScreen data)
    {
        var screen = ScreenInWorld.Instance;
        var (corner, size) = (screen.BottomLeft, screen.BoxSizeInWorld);
        var point = Vector2.Zero;
        for (var attempt = 0; attempt < MaxAttempts; attempt++)
        {
            point = corner + size * new Vector2(PickFraction(data.minX, data.maxX), PickFraction(data.minY, data.maxY));
            if (point.Length() < minDistanceToNewPos) point = point.Normalized * minDistanceToNewPos;
            point = screen.ClampPosInScreen(point, new Vector2(1.5f));
            if (point.Length() >= minDistanceToNewPos) break;
        }
        return point;

        static float PickFraction(float min, float max) => Rng.Range(Math.Clamp(min, 0f, 1f), Math.Clamp(max, 0f, 1f));
    }
}
