namespace Vantoria.Framework;

public static class EngineHelper
{
    /// <summary>Returns true with the given probability in percent, rounded up to a whole number.</summary>
    public static bool RandomPercent(float percent) => Rng.Range(0, 100) < percent;
}

public static class EngineActionExtension
{
    /// <summary>Sets a variable to null and returns its old value.</summary>
    internal static T? TakeAndClear<T>(ref T? variable) where T : class
    {
        var value = variable;
        variable = null;
        return value;
    }

    /// <summary>Calls all subscribers. If one throws, the exception is logged and the others are still called.</summary>
    public static void TryInvoke<T>(this Action<T> action, T argument, Component? context = null) => SafeCall.RunEach(action, argument, context);

    /// <summary>Calls the subscribers until one of them throws. The exception is logged.</summary>
    public static void TryInvokeUntilError<T>(this Action<T> action, T argument, Component? context = null) =>
        SafeCall.Run(action, argument, context);
}
