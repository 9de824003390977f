namespace Vantoria.Content;

/// <summary>An entry in one of the home page's two columns.</summary>
/// <param name="Name">Name of the scene object.</param>
/// <param name="Open">Called when the entry is clicked.</param>
public sealed record MenuEntry(string Name, string Icon, Action Open)
{
    /// <summary>Returns the caption. Called every second.</summary>
    public Func<UiText> Caption { get; init; } = () => default;

    /// <summary>Whether the entry is shown. Checked every second. Null to always show the entry.</summary>
    public Func<bool>? IsShown { get; init; }

    /// <summary>Condition for a red dot, usually that something can be claimed. Null for no dot.</summary>
    public LiveCondition? Dot { get; init; }

    /// <summary>Adds components or images to the entry's scene object, and returns that object. Null to add nothing.</summary>
    public Func<SceneObject, SceneObject>? With { get; init; }
}
