using System.Collections;

namespace Vantoria.Battle;

/// <summary>Animations of the ship as it enters a battle and as it leaves after a win.</summary>
public static class ShipTweenCommon
{
    /// <summary>Makes the ship fly in from below the screen.</summary>
    /// <param name="routineOwner">Component whose destruction stops the animation.</param>
    public static Routine DoShipInScreenFromBottom(Component routineOwner, SceneObject ship) => routineOwner.StartRoutine(FlyIn(ship.Transform));

    /// <summary>Makes the ship fly off the top of the screen.</summary>
    /// <param name="routineOwner">Component whose destruction stops the animation.</param>
    public static Routine DoShipOutScreenToUp(Component routineOwner, SceneObject ship) => routineOwner.StartRoutine(FlyOut(ship.Transform));

    private static IEnumerator FlyIn(Transform ship)
    {
        var bottom = ScreenInWorld.Instance.BottomMiddle;
        ship.Position = bottom - new Vector2(0f, 3f);
        yield return ship.DoMove(bottom + new Vector2(0f, 5f), 1.5f).WaitForCompletion();
        yield return ship.DoMove(bottom + new Vector2(0f, 3f), 1f).WaitForCompletion();
    }

    /// <summary>Moves the ship back a little, then off the top of the screen.</summary>
    private static IEnumerator FlyOut(Transform ship)
    {
        BackgroundInGameStarter.Existing?.RaceTo(9f, 1.7f, Ease.InQuad);
        yield return ship.DoMoveY(ship.Position.Y - 1.1f, 0.75f).SetEase(Ease.OutQuad).WaitForCompletion();
        CameraController.Instance?.ShakeLight(0.6f);
        yield return ship.DoMoveY(ScreenInWorld.Instance.maxPosY + 5f, 0.85f).SetEase(Ease.InCubic).WaitForCompletion();
    }
}
