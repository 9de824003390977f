using Nimbrel.GroupButtonSystem;
using WhenType = Nimbrel.ViewAnimSystem.Core.FirstAction.WhenType;

namespace Nimbrel.ViewTabSystem;

/// <summary>Shows one of several views at a time, each selected by its own button.</summary>
public sealed class ViewTab : Component
{
    private bool executedFirstAction;
    private bool inited;

    // Options of the tab switch in progress.
    private bool m_fireEvent = true;
    private bool m_instant;

    /// <summary>Id by which an enclosing tab refers to this component. See <see cref="TabInfo.childId"/>.</summary>
    public string id { get; init; } = "";

    public FirstAction FirstAction { get; init; } = new();

    /// <summary>Tabs in display order.</summary>
    public List<TabInfo> m_listTab { get; init; } = [];

    /// <summary>Creates each tab's view on first use. Null if the template contains all views.</summary>
    public ViewTabPreHandle? m_viewTabPreHandle { get; init; }

    public ViewTabEvent TabEvent { get; } = new();

    public ViewTabAction TabActionOnce { get; } = new();

    public int CountTab => m_listTab.Count;

    /// <summary>Opens the tab at a path such as "upgrade/ship", including the tabs that contain it.</summary>
    public void Open(string path, OpenTabOption? option = null)
    {
        option ??= new OpenTabOption();
        if (path.Length == 0)
        {
            Log.Error("Cannot open tab with empty path!", Object);
            return;
        }
        executedFirstAction = true;
        if (option.delay > 0f)
        {
            // Delay the whole path, not only its last tab: nested tabs cannot be found until the outer tab is open.
            this.RunAfterDelay(option.delay, () => Open(path, option with { delay = 0f }), option.ignoreTimeScaleDelay);
            return;
        }
        var container = this;
        var ids = path.Replace('\\', '/').Split('/');
        for (var i = 0; i < ids.Length; i++)
        {
            if (container.GetTab(ids[i]) is not { } tab)
            {
                var knownIds = string.Join(", ", container.m_listTab.Select(x => x.id));
                Log.Error($"Cannot open tab \"{path}\": \"{container.Name}\" has no tab \"{ids[i]}\". It has: {knownIds}.", Object);
                return;
            }
            if (!container.TryOpen(tab, option) || i == ids.Length - 1) return;
            if (tab.child is not { } child)
            {
                Log.Error($"Cannot open tab \"{path}\": the view of tab \"{ids[i]}\" holds no container with the id \"{tab.childId}\".", Object);
                return;
            }
            container = child;
        }
    }

    public void Open(TabInfo tabInfo, OpenTabOption? option = null) => TryOpen(tabInfo, option ?? new OpenTabOption());

    public void Open(int index, OpenTabOption? option = null) => Open(m_listTab[index], option);

    public void OpenSilent(string path) => Open(path, new OpenTabOption(fireEvent: false));

    public void OpenInstant(string path) => Open(path, new OpenTabOption(instant: true));

    public void OpenDelay(string path, float delay, bool ignoreTimeScaleDelay) =>
        Open(path, new OpenTabOption(delay: delay, ignoreTimeScaleDelay: ignoreTimeScaleDelay));

    public TabInfo? GetTab(string id) => m_listTab.Find(tab => tab.id == id);

    public TabInfo? GetTab(int index) => index >= 0 && index < m_listTab.Count ? m_listTab[index] : null;

    /// <summary>Returns the index of the tab that is open or opening. -1 if there is none.</summary>
    public int GetCurrentIndex() => m_listTab.FindIndex(IsCurrent);

    public TabInfo? GetCurrentTabInfo() => m_listTab.Find(IsCurrent);

    public string? GetCurrentTabId() => GetCurrentTabInfo()?.id;

    public void SetView(TabInfo tabInfo, ViewAnim? newView) => tabInfo.SetView(newView,
        _ => OnViewOpen(tabInfo), _ => OnViewOpened(tabInfo), _ => OnViewClose(tabInfo), _ => OnViewClosed(tabInfo));

    public void SetView(string id, ViewAnim? newView)
    {
        if (GetTab(id) is { } tab) SetView(tab, newView);
        else Log.Error("Tab not exist to set view: " + id, Object);
    }

    public void SetButton(TabInfo tabInfo, ElementButton? newButton) => tabInfo.SetButton(newButton, () => Open(tabInfo));

    public void SetButton(string id, ElementButton? newButton)
    {
        if (GetTab(id) is { } tab) SetButton(tab, newButton);
        else Log.Error("Tab not exist to set button: " + id, Object);
    }

    public void AddTab(string id, ElementButton? button, ViewAnim? view, ViewTab? child = null)
    {
        if (GetTab(id) is not null)
        {
            Log.Error("tab with the same id already exists: " + id, Object);
            return;
        }
        var tab = new TabInfo { id = id, child = child };
        SetButton(tab, button);
        SetView(tab, view);
        m_listTab.Add(tab);
    }

    protected override void OnWake()
    {
        Initialize();
        TakeFirstAction(WhenType.OnWake);
    }

    protected override void OnEnabled() => TakeFirstAction(WhenType.OnFirstEnable);

    protected override void OnStart() => TakeFirstAction(WhenType.BeforeFirstFrame);

    private static bool IsCurrent(TabInfo tab) => tab.view is { IsOpen: true };

    private static bool IsMoving(TabInfo tab) => tab.view.IsAlive() && (tab.view.IsOpening || tab.view.IsClosing);

    private void Initialize()
    {
        if (inited) return;
        inited = true;
        foreach (var tab in m_listTab)
        {
            SetView(tab, tab.view);
            SetButton(tab, tab.button);
        }
    }

    private void TakeFirstAction(WhenType now)
    {
        if (executedFirstAction || FirstAction.when != now) return;
        executedFirstAction = true;
        if (FirstAction.openTab.Length == 0) return;
        Open(FirstAction.openTab,
            new OpenTabOption(FirstAction.fireEvent, delay: FirstAction.delay, ignoreTimeScaleDelay: FirstAction.ignoreTimeScaleDelay));
    }

    /// <summary>Opens a tab. Returns false if it has no view or a listener cancels the opening.</summary>
    private bool TryOpen(TabInfo tabInfo, OpenTabOption option)
    {
        m_viewTabPreHandle?.PreOpenInternalWithTabInfo(this, m_listTab, tabInfo);
        Initialize();
        executedFirstAction = true;
        if (option.delay > 0f)
        {
            this.RunAfterDelay(option.delay, () => Open(tabInfo, option with { delay = 0f }), option.ignoreTimeScaleDelay);
            return true;
        }
        if (!tabInfo.view.IsAlive())
        {
            Log.Error("TabInfo missing view", Object);
            return false;
        }
        if (option.fireEvent)
        {
            var data = new PreOpenTabData(this, tabInfo);
            Fire(TabEvent.OnPreOpen, ref TabActionOnce.OnPreOpen, data);
            if (data.cancelOpen) return false;
        }
        (m_fireEvent, m_instant) = (option.fireEvent, option.instant);
        if (option.instant) tabInfo.view.OpenInstant();
        else tabInfo.view.Open();
        return true;
    }

    private void OnViewOpen(TabInfo tab)
    {
        var instant = m_instant;
        m_instant = false;
        foreach (var other in m_listTab.ToArray())
        {
            if (other == tab || !other.view.IsAlive()) continue;
            if (instant) other.view.CloseInstant();
            else other.view.Close();
        }
        UpdateButtons();
        if (m_fireEvent) Fire(TabEvent.OnOpen, ref TabActionOnce.OnOpen, new OpenTabData(this, tab));
    }

    private void OnViewOpened(TabInfo tab)
    {
        if (m_fireEvent) Fire(TabEvent.OnOpened, ref TabActionOnce.OnOpened, new OpenedTabData(this, tab));
        RestoreEvents();
    }

    private void OnViewClose(TabInfo tab)
    {
        UpdateButtons();
        if (m_fireEvent) Fire(TabEvent.OnClose, ref TabActionOnce.OnClose, new CloseTabData(this, tab));
    }

    private void OnViewClosed(TabInfo tab)
    {
        if (m_fireEvent) Fire(TabEvent.OnClosed, ref TabActionOnce.OnClosed, new ClosedTabData(this, tab));
        RestoreEvents();
    }

    /// <summary>Enables events again after a silent tab change, unless an animation is still running.</summary>
    private void RestoreEvents() => m_fireEvent |= !m_listTab.Exists(IsMoving);

    private void UpdateButtons()
    {
        foreach (var tab in m_listTab)
        {
            if (!tab.button.IsAlive()) continue;
            tab.button.m_state = IsCurrent(tab) ? ELState.Selected : ELState.UnSelected;
            tab.button.UpdateState();
        }
    }

    private void Fire<T>(Listeners<T> always, ref Action<T>? once, T data)
    {
        EngineActionExtension.TryInvokeUntilError(always.Invoke, data, this);
        EngineActionExtension.TakeAndClear(ref once)?.TryInvokeUntilError(data, this);
    }
}
