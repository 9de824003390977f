namespace Nimbrel.Engine;

/// <summary>Resets static state between tests.</summary>
public static class Statics
{
    private static readonly List<Action> Resets = [];

    /// <summary>Registers a function that resets a class's static state. Call this method once, from the class's static constructor.</summary>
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
