using Nimbrel.GroupButtonSystem;

namespace Nimbrel.ViewTabSystem;

/// <summary>One tab: the button that chooses it and the view that it shows, which may hold a further container of tabs.</summary>
public sealed class TabInfo
{
    private Action? leaveButton;
    private Action? leaveView;
    private ViewTab? m_child;

    public required string id { get; init; }

    public ElementButton? button { get; set; }

    /// <summary>None when the container makes it as the tab is first opened.</summary>
    public ViewAnim? view { get; set; }

    /// <summary>The id of the container inside the view, if there is one.</summary>
    public string childId { get; set; } = "";

    /// <summary>The container inside the view; none while the view is hidden and it was never found before.</summary>
    public ViewTab? child
    {
        get
        {
            if (string.IsNullOrWhiteSpace(childId)) return null;
            if (!m_child.IsAlive()) m_child = view.IsAlive() ? view.Object.GetAllInChildren<ViewTab>().Find(tab => tab.id == childId) : null;
            return m_child;
        }
        set
        {
            m_child = value;
            childId = value?.id ?? "";
        }
    }

    /// <summary>Shows another button for this tab, with the container's listener on it.</summary>
    public void SetButton(ElementButton? newButton, Action newButtonOnClick)
    {
        leaveButton?.Invoke();
        leaveButton = null;
        button = newButton;
        if (newButton is null) return;
        newButton.Clicked.AddListener(newButtonOnClick);
        leaveButton = () => newButton.Clicked.RemoveListener(newButtonOnClick);
    }

    /// <summary>Gives this tab another view, with the container's listeners on it.</summary>
    public void SetView(ViewAnim? newView, Action<ViewEventData> onOpen, Action<ViewEventData> onOpened, Action<ViewEventData> onClose,
        Action<ViewEventData> onClosed)
    {
        leaveView?.Invoke();
        leaveView = null;
        view = newView;
        if (newView is null) return;
        var events = newView.ViewEvent;
        events.OnOpen.AddListener(onOpen);
        events.OnOpened.AddListener(onOpened);
        events.OnClose.AddListener(onClose);
        events.OnClosed.AddListener(onClosed);
        leaveView = () =>
        {
            events.OnOpen.RemoveListener(onOpen);
            events.OnOpened.RemoveListener(onOpened);
            events.OnClose.RemoveListener(onClose);
            events.OnClosed.RemoveListener(onClosed);
        };
    }
}
