namespace Vantoria.Battle;

/// <summary>Where bosses aim: never upward. A ship above the muzzle is aimed at low on the screen instead.</summary>
public static class BossAimTargetUtility
{
    private const float AboveBottom = 2f;

    /// <returns>Not normalised; straight down without a target.</returns>
    public static Vector2 GetDirectionToTarget(Vector2 startPos, SceneObject? target, bool canAimBack = false)
    {
        if (!target.IsAlive()) return -Vector2.UnitY;
        var place = target.Transform.Position;
        if (!canAimBack && place.Y > startPos.Y) place.Y = ScreenInWorld.Instance.minPosY + AboveBottom;
        return place - startPos;
    }

    /// <summary>Turns them all to where the target is now.</summary>
    public static Tween DoYRotateToTarget<TComp>(IReadOnlyList<TComp> listComponent, SceneObject? target, float duration) where TComp : Component =>
        listComponent.DoYRotate(x => GetDirectionToTarget(x.Position, target), duration);
}
