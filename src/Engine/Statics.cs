namespace Nimbrel.Engine;

/// <summary>Static state of the game that a test must be able to put back.</summary>
public static class Statics
{
    private static readonly List<Action> Resets = [];

    /// <summary>Names how a class puts its static state back. Call it once, from the class's static constructor.</summary>
    public static void OnReset(Action reset)
    {
        lock (Resets) Resets.Add(reset);
    }

    internal static void ResetAll()
    {
        Action[] all;
        lock (Resets) all = [.. Resets];
        foreach (var reset in all) reset();
    }
}
