namespace Nimbrel.ViewTabSystem;

/// <summary>Base class of tab events. Contains the tab, and the <see cref="ViewTab"/> that it belongs to.</summary>
public abstract record TabData(ViewTab viewTab, TabInfo tabInfo);

public sealed record PreOpenTabData(ViewTab viewTab, TabInfo tabInfo) : TabData(viewTab, tabInfo)
{
    /// <summary>Set to true to keep the tab from opening.</summary>
    public bool cancelOpen { get; set; }
}

public sealed record OpenTabData(ViewTab viewTab, TabInfo tabInfo) : TabData(viewTab, tabInfo);

public sealed record OpenedTabData(ViewTab viewTab, TabInfo tabInfo) : TabData(viewTab, tabInfo);

public sealed record CloseTabData(ViewTab viewTab, TabInfo tabInfo) : TabData(viewTab, tabInfo);

public sealed record ClosedTabData(ViewTab viewTab, TabInfo tabInfo) : TabData(viewTab, tabInfo);

/// <summary>Listeners that are called each time a tab opens or closes.</summary>
public sealed class ViewTabEvent
{
    public Listeners<PreOpenTabData> OnPreOpen { get; } = new();
    public Listeners<OpenTabData> OnOpen { get; } = new();
    public Listeners<OpenedTabData> OnOpened { get; } = new();
    public Listeners<CloseTabData> OnClose { get; } = new();
    public Listeners<ClosedTabData> OnClosed { get; } = new();
}

/// <summary>Handlers of a <see cref="ViewTab"/> that are called only once. Add them with +=, because = would remove the existing ones.</summary>
public sealed class ViewTabAction
{
    public Action<PreOpenTabData>? OnPreOpen;
    public Action<OpenTabData>? OnOpen;
    public Action<OpenedTabData>? OnOpened;
    public Action<CloseTabData>? OnClose;
    public Action<ClosedTabData>? OnClosed;
}

public sealed record OpenTabOption(bool fireEvent = true, bool instant = false, float delay = 0f, bool ignoreTimeScaleDelay = true);

/// <summary>The tab that a <see cref="ViewTab"/> opens automatically, unless another tab was opened earlier.</summary>
public sealed record FirstAction
{
    public ViewAnimSystem.Core.FirstAction.WhenType when { get; init; } = ViewAnimSystem.Core.FirstAction.WhenType.BeforeFirstFrame;

    /// <summary>Path of the tab to open, such as "upgrade/ship". Empty to open no tab.</summary>
    public string openTab { get; init; } = "";

    public bool fireEvent { get; init; } = true;
    public float delay { get; init; }
    public bool ignoreTimeScaleDelay { get; init; } = true;
}
