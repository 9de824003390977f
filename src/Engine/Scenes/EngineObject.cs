namespace Nimbrel.Engine;

/// <summary>Base class of everything that can be destroyed: scene objects and components.</summary>
public abstract class EngineObject
{
    internal volatile bool IsDestroyed;

    /// <summary>True if the object will be destroyed at the end of this frame.</summary>
    internal bool IsMarkedForDestruction;

    /// <summary>True once the object's destruction has begun and can no longer be stopped.</summary>
    internal bool IsEnding;
}

public static class EngineObjectExtensions
{
    /// <summary>True if the object is neither null nor destroyed. Works on any thread.</summary>
    public static bool IsAlive([System.Diagnostics.CodeAnalysis.NotNullWhen(true)] this EngineObject? x) =>
        x is { IsDestroyed: false };
}
