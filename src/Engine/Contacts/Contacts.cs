namespace Nimbrel.Engine;

/// <summary>Who touches whom.</summary>
public static class Contacts
{
    internal static void Step(float seconds) { }

    internal static void Reset() { }
}

/// <summary>A shape that meets other shapes.</summary>
public abstract class Collider : Component;
