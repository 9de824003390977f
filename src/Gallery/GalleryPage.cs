using System.Collections;

namespace Vantoria.Gallery;

/// <summary>An action that a gallery page demonstrates and checks. The tests run every step.</summary>
public sealed record GalleryStep(string Name, Func<IEnumerator> Run)
{
    /// <summary>Number of errors that the step logs on purpose.</summary>
    public int ProvokedErrors { get; init; }

    /// <summary>Creates a step that finishes within one frame.</summary>
    public GalleryStep(string name, Action run) : this(name, () => Once(run)) { }

    private static IEnumerator Once(Action run)
    {
        run();
        yield break;
    }
}

/// <summary>Makes a scene a page of the gallery. The scene's name must start with "Gallery/".</summary>
public sealed class GalleryPage : Component
{
    private const string ScenePrefix = "Gallery/";

    public static IEnumerable<string> SceneNames => Scenes.Names.Where(name => name.StartsWith(ScenePrefix, StringComparison.Ordinal));

    /// <summary>Returns the page's name in the list and on the command line.</summary>
    public static string NameOf(string scene) => scene[ScenePrefix.Length..];

    /// <summary>Short description, shown above the steps.</summary>
    public string About { get; init; } = "";

    public List<GalleryStep> Steps { get; init; } = [];

    /// <summary>True if the page handles the back key itself.</summary>
    public bool TakesBackKey { get; init; }

    /// <summary>Runs a step. An exception is logged with this page as its source.</summary>
    public Routine Play(GalleryStep step) => StartRoutine(step.Run());

    // The user or a GalleryStep may have changed the time scale.
    protected override void OnDestroyed() => Time.Scale = 1f;
}

/// <summary>Sections of the gallery's list. The folders with the pages have the same names.</summary>
public enum GalleryPart { Battle, Screens, Engine, Data }

/// <summary>Sets the picture and the section of a page in the gallery's list.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class TileAttribute(string picture, GalleryPart part) : System.Attribute
{
    public string Picture { get; } = picture;
    public GalleryPart Part { get; } = part;
}

/// <summary>Assertions for gallery steps. Each throws an exception if it fails.</summary>
public static class Expect
{
    public static void That(bool holds, string expectation)
    {
        if (!holds) throw new InvalidOperationException($"Expected {expectation}.");
    }

    public static void Equal<T>(T expected, T actual, string name)
    {
        if (!EqualityComparer<T>.Default.Equals(expected, actual))
            throw new InvalidOperationException($"Expected {name} to be {expected}, but it is {actual}.");
    }
}
