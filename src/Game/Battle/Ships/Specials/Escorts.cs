using System.Collections;

namespace Vantoria.Battle;

/// <summary>Leaves its ship for an attack and flies back into it.</summary>
public abstract class Escort : Component
{
    private const float ReturnSpeed = 10f, Arrived = 0.1f;

    private Tween? tweenLocalMove;
    private Routine? crMoveToTarget;

    public bool IsMoving => tweenLocalMove is { IsActive: true } || crMoveToTarget is { IsDone: false };

    public abstract void SetActiveCombat(bool active);

    public void StopTweenLocalMove() => tweenLocalMove?.Kill();

    public void StopMoveToTarget() => crMoveToTarget?.Stop();

    public void StopAllMove()
    {
        StopTweenLocalMove();
        StopMoveToTarget();
    }

    public Tween DoLocalMove(Vector2 endValue, float duration)
    {
        StopAllMove();
        return tweenLocalMove = Transform.DoLocalMove(endValue, duration);
    }

    public Tween DoLocalMoveX(float endValueX, float duration) => DoLocalMove(new Vector2(endValueX, 0f), duration);

    /// <summary>Follows the target, however that moves, until it is there.</summary>
    public void MoveToTarget(Transform target)
    {
        StopAllMove();
        crMoveToTarget = StartRoutine(Follow(target));
    }

    private IEnumerator Follow(Transform target)
    {
        while (true)
        {
            var way = target.Position - Transform.Position;
            var distance = way.Length();
            if (distance <= Arrived) yield break;
            Transform.Position += way * MathF.Min(1f, ReturnSpeed * Time.Delta / distance);
            yield return null;
        }
    }
}

/// <summary>A shadow of the fourth ship.</summary>
public sealed class Ship4Shadow : Escort
{
    /// <summary>Its guns.</summary>
    public List<SceneObject> listCombatObject = [];

    public override void SetActiveCombat(bool active)
    {
        foreach (var gun in listCombatObject) gun.Active = active;
    }
}

/// <summary>A small drone of the sixth ship, which faces what its laser burns.</summary>
public sealed class Ship6_Drone : Escort
{
    public required GunLaserAim gunLaserAim;

    public override void SetActiveCombat(bool active) => gunLaserAim.Object.Active = active;

    protected override void OnUpdate()
    {
        if (gunLaserAim.currentTarget is { } target && target.IsAlive()) Transform.Up = target.Transform.Position - Transform.Position;
    }
}
