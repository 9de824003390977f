using System.Collections;

namespace Vantoria.Battle;

/// <summary>Base class for a ship's companion that leaves the ship for an attack and flies back.</summary>
public abstract class Escort : Component
{
    private const float ReturnSpeed = 10f, ArrivedDistance = 0.1f;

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

    /// <summary>Flies to the target, following it if it moves.</summary>
    public void MoveToTarget(Transform target)
    {
        StopAllMove();
        crMoveToTarget = StartRoutine(Follow(target));
    }

    private IEnumerator Follow(Transform target)
    {
        while (true)
        {
            var offset = target.Position - Transform.Position;
            var distance = offset.Length();
            if (distance <= ArrivedDistance) yield break;
            Transform.Position += offset * MathF.Min(1f, ReturnSpeed * Time.Delta / distance);
            yield return null;
        }
    }
}

/// <summary>Escort of the fourth ship. It looks like the ship's shadow and has its own guns.</summary>
public sealed class Ship4Shadow : Escort
{
    /// <summary>Guns of this escort, each on its own object.</summary>
    public List<SceneObject> listCombatObject = [];

    public override void SetActiveCombat(bool active)
    {
        foreach (var gun in listCombatObject) gun.Active = active;
    }
}

/// <summary>Small drone of the sixth ship. It faces the target of its laser.</summary>
public sealed class Ship6_Drone : Escort
{
    public required GunLaserAim gunLaserAim;

    public override void SetActiveCombat(bool active) => gunLaserAim.Object.Active = active;

    protected override void OnUpdate()
    {
        if (gunLaserAim.currentTarget is { } target && target.IsAlive()) Transform.Up = target.Transform.Position - Transform.Position;
    }
}
