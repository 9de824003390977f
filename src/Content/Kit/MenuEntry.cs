namespace Vantoria.Content;

/// <summary>A place in one of home's columns: a picture over a caption. While it is not shown, it leaves no gap.</summary>
/// <param name="Name">Of the object.</param>
/// <param name="Open">What a tap leads to.</param>
public sealed record MenuEntry(string Name, string Icon, Action Open)
{
    /// <summary>Asked anew each second.</summary>
    public Func<UiText> Caption { get; init; } = () => default;

    /// <summary>Always, when none is given. Asked anew each second.</summary>
    public Func<bool>? IsShown { get; init; }

    /// <summary>On while something can be claimed.</summary>
    public Sign? Dot { get; init; }

    /// <summary>Components of its own, such as an offer that knows when it ends.</summary>
    public Func<SceneObject, SceneObject>? With { get; init; }
}
