namespace Vantoria.Battle;

/// <summary>Calculates the direction in which bosses aim. By default, bosses do not aim upwards.</summary>
public static class BossAimTargetUtility
{
    private const float TargetHeightAboveBottom = 2f;

    /// <returns>The direction, not normalised. Straight down if there is no target.</returns>
    public static Vector2 GetDirectionToTarget(Vector2 startPos, SceneObject? target, bool canAimBack = false)
    {
        if (!target.IsAlive()) return -Vector2.UnitY;
        var targetPosition = target.Transform.Position;
        if (!canAimBack && targetPosition.Y > startPos.Y) targetPosition.Y = ScreenInWorld.Instance.minPosY + TargetHeightAboveBottom;
        return targetPosition - startPos;
    }

    /// <summary>Rotates all given components towards the target's current position.</summary>
    public static Tween DoYRotateToTarget<TComp>(IReadOnlyList<TComp> listComponent, SceneObject? target, float duration) where TComp : Component =>
        listComponent.DoYRotate(x => GetDirectionToTarget(x.Position, target), duration);
}
