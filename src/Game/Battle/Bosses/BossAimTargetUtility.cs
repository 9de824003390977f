namespace Vantoria.Battle;

/// <summary>Calculates where bosses aim. They do not aim upwards: if the ship is above the muzzle, they aim at a point low on the screen.</summary>
public static class BossAimTargetUtility
{
    private const float AboveBottom = 2f;

    /// <returns>The direction, not normalised. Straight down if there is no target.</returns>
    public static Vector2 GetDirectionToTarget(Vector2 startPos, SceneObject? target, bool canAimBack = false)
    {
        if (!target.IsAlive()) return -Vector2.UnitY;
        var place = target.Transform.Position;
        if (!canAimBack && place.Y > startPos.Y) place.Y = ScreenInWorld.Instance.minPosY + AboveBottom;
        return place - startPos;
    }

    /// <summary>Rotates all given components towards the target's current position.</summary>
    public static Tween DoYRotateToTarget<TComp>(IReadOnlyList<TComp> listComponent, SceneObject? target, float duration) where TComp : Component =>
        listComponent.DoYRotate(x => GetDirectionToTarget(x.Position, target), duration);
}
