namespace Nimbrel.Engine;

/// <summary>Moves every running tween on, once a frame.</summary>
public static class Tweens
{
    internal static void Step() { }

    internal static void Reset() { }
}
