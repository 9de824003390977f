using System.Collections;

namespace Vantoria.Battle;

/// <summary>Animations of the ship as it enters a battle and as it leaves after a win.</summary>
public static class ShipTweenCommon
{
    private const float RollSeconds = 0.8f, NarrowestWidth = 0.35f;
    private const float DipDistance = 2f, DipSeconds = 1f, ExitSpeed = 9f;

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

    /// <summary>Moves the ship back a little while it rolls over, then off the top of the screen.</summary>
    private static IEnumerator FlyOut(Transform ship)
    {
        Tweens.To(ship, static _ => 0f, SetRoll, 1f, RollSeconds).SetEase(Ease.InOutSine);
        BackgroundInGameStarter.Existing?.RaceTo(9f, 1.7f, Ease.InQuad);
        var (lowest, end) = (ship.Position.Y - DipDistance, ScreenInWorld.Instance.maxPosY + 5f);
        yield return ship.DoMoveY(lowest, DipSeconds).WaitForCompletion();
        yield return ship.DoMoveY(end, (end - lowest) / ExitSpeed).WaitForCompletion();
    }

    /// <summary>Shows the ship from above as it rolls around its longitudinal axis.</summary>
    /// <param name="turn">Completed fraction of a full turn.</param>
    private static void SetRoll(Transform ship, float turn)
    {
        var width = MathF.Cos(MathF.Tau * turn);
        // Seen from the side, the ship is narrow, but not flat.
        ship.LocalScale = new Vector2(MathF.CopySign(MathF.Max(MathF.Abs(width), NarrowestWidth), width), 1f);
    }
}
