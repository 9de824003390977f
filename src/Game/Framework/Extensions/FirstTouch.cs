namespace Vantoria.Framework;

/// <summary>Current state of the first finger on the screen, which steers the ship.</summary>
public static class FirstTouch
{
    public static bool IsHeld => Phase is not (null or TouchPhase.Ended or TouchPhase.Canceled);
    public static bool IsUp => Phase is TouchPhase.Ended or TouchPhase.Canceled;
    public static bool IsDown => Phase is TouchPhase.Began;

    private static TouchPhase? Phase => Input.TouchCount > 0 ? Input.Touches[0].Phase : null;
}
