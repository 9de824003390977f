namespace Vantoria.Framework;

public static class EngineHelper
{
    /// <summary>True so many times in a hundred.</summary>
    public static bool RandomPercent(float percent) => Rng.Range(0, 100) < percent;
}

public static class EngineActionExtension
{
    /// <summary>
    /// Empties a variable and answers what it held: who hears once is taken out before the call, and so can ask to hear of the next time.
    /// </summary>
    internal static T? Take<T>(ref T? held) where T : class
    {
        var taken = held;
        held = null;
        return taken;
    }

    /// <summary>Calls everybody who listens; what one of them throws is logged and the next still hears.</summary>
    public static void TryInvoke<T>(this Action<T> action, T argument, Component? context = null) => SafeCall.RunEach(action, argument, context);

    /// <summary>Calls everybody who listens, up to the first who throws; that is logged.</summary>
    public static void TryInvokeAsOne<T>(this Action<T> action, T argument, Component? context = null) => SafeCall.Run(action, argument, context);
}
