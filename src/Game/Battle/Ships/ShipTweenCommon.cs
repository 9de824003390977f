using System.Collections;

namespace Vantoria.Battle;

/// <summary>How the ship comes into a battle, and how it leaves one that is won.</summary>
public static class ShipTweenCommon
{
    private const float LeavingSpeed = 9f;

    /// <param name="routineOwner">The flight ends with him.</param>
    public static Routine DoShipInScreenFromBottom(Component routineOwner, SceneObject ship) => routineOwner.StartRoutine(FlyIn(ship.Transform));

    /// <inheritdoc cref="DoShipInScreenFromBottom"/>
    public static Routine DoShipOutScreenToUp(Component routineOwner, SceneObject ship) => routineOwner.StartRoutine(FlyOut(ship.Transform));

    private static IEnumerator FlyIn(Transform ship)
    {
        var bottom = ScreenInWorld.Instance.BottomMiddle;
        ship.Position = bottom - new Vector2(0f, 3f);
        yield return ship.DoMove(bottom + new Vector2(0f, 5f), 1.5f).WaitForCompletion();
        yield return ship.DoMove(bottom + new Vector2(0f, 3f), 1f).WaitForCompletion();
    }

    private static IEnumerator FlyOut(Transform ship)
    {
        var from = ship.Position - new Vector2(0f, 2f);
        yield return ship.DoMove(from, 1f).WaitForCompletion();
        var end = ScreenInWorld.Instance.maxPosY + 5f;
        yield return ship.DoMoveY(end, (end - from.Y) / LeavingSpeed).SetEase(Ease.InQuad).WaitForCompletion();
    }
}
