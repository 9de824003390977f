using Nimbrel.GroupButtonSystem;

namespace Nimbrel.ViewTabSystem;

/// <summary>One tab: the button that selects it, and the view that it shows.</summary>
public sealed class TabInfo
{
    private Action? removeButtonListener;
    private Action? removeViewListeners;
    private ViewTab? m_child;

    public required string id { get; init; }

    public ElementButton? button { get; set; }

    /// <summary>The view that the tab shows. Can be null until the tab is first opened.</summary>
    public ViewAnim? view { get; set; }

    /// <summary>Id of the <see cref="ViewTab"/> inside the view. Empty if there is none.</summary>
    public string childId { get; set; } = "";

    /// <summary>The <see cref="ViewTab"/> inside the view. Null if there is none, or if the view has never been active.</summary>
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

    /// <summary>Replaces the tab's button. Removes the old button's listener and adds the given one to the new button.</summary>
    public void SetButton(ElementButton? newButton, Action newButtonOnClick)
    {
        if (removeButtonListener is not null && !button.IsAlive())
            Log.Error("event không null mà button null -> button có thể đã bị xóa hoặc sai đâu đó");
        removeButtonListener?.Invoke();
        removeButtonListener = null;
        button = newButton;
        if (newButton is null) return;
        newButton.Clicked.AddListener(newButtonOnClick);
        removeButtonListener = () => newButton.Clicked.RemoveListener(newButtonOnClick);
    }

    /// <summary>Replaces the tab's view. Removes the old view's listeners and adds the given ones to the new view.</summary>
    public void SetView(ViewAnim? newView, Action<ViewEventData> onOpen, Action<ViewEventData> onOpened, Action<ViewEventData> onClose,
        Action<ViewEventData> onClosed)
    {
        if (removeViewListeners is not null && !view.IsAlive())
            Log.Error("event không null mà view null -> view có thể đã bị xóa hoặc sai đâu đó");
        removeViewListeners?.Invoke();
        removeViewListeners = null;
        view = newView;
        if (newView is null) return;
        var events = newView.ViewEvent;
        events.OnOpen.AddListener(onOpen);
        events.OnOpened.AddListener(onOpened);
        events.OnClose.AddListener(onClose);
        events.OnClosed.AddListener(onClosed);
        removeViewListeners = () =>
        {
            events.OnOpen.RemoveListener(onOpen);
            events.OnOpened.RemoveListener(onOpened);
            events.OnClose.RemoveListener(onClose);
            events.OnClosed.RemoveListener(onClosed);
        };
    }
}
