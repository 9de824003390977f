/*
 * Defines the five attacks of this boss, of which only the first has code of its own. Its timeline
 * fires the guns and pauses the normal movement, OnUpdate then moves the owner from point to
 * point, and EndMove brings it back once the guns are done. The isMoving flag hands control of the
 * position from OnUpdate to EndMove.
 */
using System.Collections;

namespace Boss;

/// <summary>Moves the boss around a loop of points while the guns fire.</summary>
public class Boss28_Attack1 : BossGunCombat
{
    private const float ArrivalDistance = 0.25f;
    private bool isMoving;
    private int currentPointIndex;
    private Vector2 oldPos;

    public required Transform owner;
    public required EnemyMovement movement;
    public List<Vector2> listMovePoint = [];

    /// <summary>Speed in units per second.</summary>
    public float moveSpeed = 3f;

    /// <summary>Returns the index of the nearest point, or -1 if there are no points.</summary>
    public int GetPointIndexNearestCurrentPos() =>
        listMovePoint.Count == 0 ? -1 : listMovePoint.IndexOf(listMovePoint.MinBy(x => Vector2.DistanceSquared(x, owner.Position)));

    protected override IEnumerator AttackTimeline()
    {
        FireForce(listGun);
        StartMove();
        yield return EndOf(listGun);
        // Steps through EndMove inside this routine, so the attack lasts until the boss is back.
        for (var back = EndMove(); back.MoveNext();) yield return back.Current;
    }

    protected override void OnUpdate()
    {
        // The index is -1 when there are no points; the boss then stays in place while the guns
        // fire.
        if (!isMoving || currentPointIndex < 0) return;
        // Wraps to the start of the list: with four points, index 3 is followed by 0.
        if (IsNear(listMovePoint[currentPointIndex])) currentPointIndex = (currentPointIndex + 1) % listMovePoint.Count;
        MoveTowards(listMovePoint[currentPointIndex]);
    }

    private void StartMove()
    {
        movement.PauseMove();
        oldPos = owner.Position;
        currentPointIndex = GetPointIndexNearestCurrentPos();
        isMoving = true;
    }

    private IEnumerator EndMove()
    {
        // Stops OnUpdate first, or both would move the owner in the same frame.
        isMoving = false;
        while (true)
        {
            MoveTowards(oldPos);
            // Ends within 0.25 units of the starting position, not necessarily exactly on it.
            if (IsNear(oldPos)) break;
            yield return null;
        }
        // Resumes only a movement that is still paused, in case its state changed during the
        // attack.
        if (movement.EngineState == EngineState.Pausing) movement.ResumeMove();
    }

    private bool IsNear(Vector2 point) => Vector2.Distance(owner.Position, point) < ArrivalDistance;

    private void MoveTowards(Vector2 point)
    {
        var delta = point - owner.Position;
        var step = moveSpeed * Time.Delta;
        // At speed 3 and a frame of 0.02 seconds the step is 0.06 units. A shorter remaining
        // distance snaps to the point, which prevents overshooting and avoids normalising a zero
        // vector.
        owner.Position = delta.Length() <= step ? point : owner.Position + delta.Normalized * step;
    }
}

public class Boss28_Attack2 : BossCombat_JustFire;
public class Boss28_Attack3 : BossCombat_JustFire;
public class Boss28_Attack4 : BossCombat_JustFire;
public class Boss28_Attack5 : BossCombat_JustFire;
