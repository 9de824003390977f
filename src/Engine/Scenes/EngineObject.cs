namespace Nimbrel.Engine;

/// <summary>What can be destroyed: scene objects and their components.</summary>
public abstract class EngineObject
{
    internal volatile bool IsDestroyed;

    /// <summary>Marked to be destroyed when this frame's work is done; until then it still counts as alive.</summary>
    internal bool IsDoomed;

    /// <summary>Its last callbacks run or have run; nothing brings it back.</summary>
    internal bool IsEnding;
}

public static class EngineObjectExtensions
{
    /// <summary>The only test for a missing or destroyed object; answers for null and from any thread.</summary>
    public static bool IsAlive([System.Diagnostics.CodeAnalysis.NotNullWhen(true)] this EngineObject? x) =>
        x is { IsDestroyed: false };
}
