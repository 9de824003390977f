using System.Collections;

namespace Vantoria.Gallery;

/// <summary>Something a page can show, and check about itself, when asked. Tests run every step of every page.</summary>
public sealed record GalleryStep(string Name, Func<IEnumerator> Run)
{
    /// <summary>How many errors the step logs on purpose.</summary>
    public int ProvokedErrors { get; init; }

    /// <summary>A step that is over in the same frame.</summary>
    public GalleryStep(string name, Action run) : this(name, () => Once(run)) { }

    private static IEnumerator Once(Action run)
    {
        run();
        yield break;
    }
}

/// <summary>Makes a scene a page of the gallery: put it on one root object of a scene named "Gallery/…".</summary>
public sealed class GalleryPage : Component
{
    private const string ScenePrefix = "Gallery/";

    public static IEnumerable<string> SceneNames => Scenes.Names.Where(name => name.StartsWith(ScenePrefix, StringComparison.Ordinal));

    /// <summary>What visitors call the page of this scene.</summary>
    public static string NameOf(string scene) => scene[ScenePrefix.Length..];

    /// <summary>One sentence for the visitor.</summary>
    public string About { get; init; } = "";

    public List<GalleryStep> Steps { get; init; } = [];

    /// <summary>The page answers the back key itself; otherwise that leads back to the list.</summary>
    public bool TakesBackKey { get; init; }

    /// <summary>Runs a step; what it finds wrong is thrown, and so logged as an exception of this page.</summary>
    public Routine Play(GalleryStep step) => StartRoutine(step.Run());

    // Whatever a visitor did to the time here, the next page starts at the usual pace.
    protected override void OnDestroyed() => Time.Scale = 1f;
}

/// <summary>The parts of the list; the folders with the pages are named after them.</summary>
public enum GalleryPart { Battle, Screens, Engine, Data }

/// <summary>How the list shows a page: a picture, among others of its part.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class TileAttribute(string picture, GalleryPart part) : System.Attribute
{
    public string Picture { get; } = picture;
    public GalleryPart Part { get; } = part;
}

/// <summary>What a step expects.</summary>
public static class Expect
{
    public static void That(bool holds, string what)
    {
        if (!holds) throw new InvalidOperationException($"Expected: {what}");
    }

    public static void Equal<T>(T expected, T actual, string what)
    {
        if (!EqualityComparer<T>.Default.Equals(expected, actual))
            throw new InvalidOperationException($"Expected {what} to be {expected}, but it is {actual}.");
    }
}
