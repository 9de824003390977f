namespace Nimbrel.ViewTabSystem;

/// <summary>Which tab of which container something happens to.</summary>
public abstract record TabData(ViewTab viewTab, TabInfo tabInfo);

public sealed record PreOpenTabData(ViewTab viewTab, TabInfo tabInfo) : TabData(viewTab, tabInfo)
{
    /// <summary>Set it to keep the tab from opening.</summary>
    public bool cancelOpen { get; set; }
}

public sealed record OpenTabData(ViewTab viewTab, TabInfo tabInfo) : TabData(viewTab, tabInfo);

public sealed record OpenedTabData(ViewTab viewTab, TabInfo tabInfo) : TabData(viewTab, tabInfo);

public sealed record CloseTabData(ViewTab viewTab, TabInfo tabInfo) : TabData(viewTab, tabInfo);

public sealed record ClosedTabData(ViewTab viewTab, TabInfo tabInfo) : TabData(viewTab, tabInfo);

/// <summary>Who hears of a container's tabs every time.</summary>
public sealed class ViewTabEvent
{
    public Listeners<PreOpenTabData> OnPreOpen { get; } = new();
    public Listeners<OpenTabData> OnOpen { get; } = new();
    public Listeners<OpenedTabData> OnOpened { get; } = new();
    public Listeners<CloseTabData> OnClose { get; } = new();
    public Listeners<ClosedTabData> OnClosed { get; } = new();
}

/// <summary>Who hears of a container's tabs the next time only: add handlers with +=.</summary>
public sealed class ViewTabAction
{
    public Action<PreOpenTabData>? OnPreOpen;
    public Action<OpenTabData>? OnOpen;
    public Action<OpenedTabData>? OnOpened;
    public Action<CloseTabData>? OnClose;
    public Action<ClosedTabData>? OnClosed;
}

/// <summary>How a tab is asked to open.</summary>
public sealed record OpenTabOption(bool fireEvent = true, bool instant = false, float delay = 0f, bool ignoreTimeScaleDelay = true);

/// <summary>The tab that a container opens by itself, when nobody opened one before that moment.</summary>
public sealed record FirstAction
{
    public ViewAnimSystem.FirstAction.WhenType when { get; init; } = ViewAnimSystem.FirstAction.WhenType.BeforeFirstFrame;

    /// <summary>A path of tab ids; none opens nothing.</summary>
    public string openTab { get; init; } = "";

    public bool fireEvent { get; init; } = true;
    public float delay { get; init; }
    public bool ignoreTimeScaleDelay { get; init; } = true;
}
