using System.Reflection;

namespace Nimbrel.Engine;

/// <summary>Calls code and logs its exceptions instead of letting them reach the caller.</summary>
public static class SafeCall
{
    public static bool Run(Action call, EngineObject? context = null) => Run(static call => call(), call, context);

    public static bool Run<T>(Action<T> call, T value, EngineObject? context = null) =>
        Run(static (call, value) => call(value), call, value, context);

    /// <summary>Calls a function with two arguments. Returns false if it throws an exception.</summary>
    public static bool Run<T1, T2>(Action<T1, T2> call, T1 first, T2 second, EngineObject? context = null)
    {
        try
        {
            call(first, second);
            return true;
        }
        catch (Exception error)
        {
            Log.Exception(error is TargetInvocationException { InnerException: { } inner } ? inner : error, context);
            return false;
        }
    }

    /// <summary>Calls all listeners, even if one of them throws an exception.</summary>
    public static void RunEach(Action? listeners, EngineObject? context = null)
    {
        foreach (var listener in Delegate.EnumerateInvocationList(listeners)) Run(listener, context);
    }

    /// <summary>Calls all listeners with a value, even if one of them throws an exception.</summary>
    public static void RunEach<T>(Action<T>? listeners, T value, EngineObject? context = null)
    {
        foreach (var listener in Delegate.EnumerateInvocationList(listeners)) Run(listener, value, context);
    }

    internal static void Run(Component component, Action<Component> call) => Run(call, component, component);
}
