namespace Nimbrel.ViewAnimSystem;

public enum ViewStatus
{
    /// <summary>The view has been neither opened nor closed yet.</summary>
    Null = -1,

    Opening = 0,
    Opened = 1,
    Closing = 2,
    Closed = 3,
}

/// <summary>The view that raised the event, and the parameters with which it was opened or closed.</summary>
public sealed record ViewEventData(ViewAnim viewAnim, Dictionary<object, object?>? parameters)
{
    public static ViewEventData CloneEventData(ViewEventData eventData, ViewAnim newViewAnim) => eventData with { viewAnim = newViewAnim };
}

/// <summary>Listeners that are called each time a view opens or closes.</summary>
public sealed class ViewEvent
{
    public Listeners<ViewEventData> OnOpen { get; } = new();
    public Listeners<ViewEventData> OnOpened { get; } = new();
    public Listeners<ViewEventData> OnClose { get; } = new();
    public Listeners<ViewEventData> OnClosed { get; } = new();
}

/// <summary>One-time handlers of a view. Each is removed when it is called. Add them with +=.</summary>
public sealed class ViewAction
{
    public Action<ViewEventData>? OnOpen;
    public Action<ViewEventData>? OnOpened;
    public Action<ViewEventData>? OnClose;
    public Action<ViewEventData>? OnClosed;
}
