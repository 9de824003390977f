namespace Nimbrel.GroupButtonSystem;

public enum SelectMode
{
    Single = 0,
    Multiple = 1,
}

public sealed class GroupButtonEvent
{
    /// <summary>
    /// Raised before a button is selected. Listeners can cancel the selection by setting <see cref="ElementButton.IsCancelEventSelect"/>.
    /// </summary>
    public Listeners<ElementButton> m_OnSelect { get; } = new();

    /// <summary>Raised after a button has been selected. Not raised if the selection was cancelled.</summary>
    public Listeners<ElementButton> m_OnSelected { get; } = new();

    public Listeners<ElementButton> m_onSelectedAgain { get; } = new();
    public Listeners<ElementButton> m_OnUnSelected { get; } = new();
}

/// <summary>Group of buttons, of which the player can select one or more. The buttons are descendants of this object.</summary>
public sealed class GroupButton : Component
{
    private bool m_hasSelectOnStart = true;

    /// <summary>Initial selection mode. To change it later, call <see cref="SetSelectMode"/>.</summary>
    public SelectMode m_selectMode;

    /// <summary>The button that is selected initially, unless another selection was made before OnStart.</summary>
    public ElementButton? m_selectOnStart { get; init; }

    /// <summary>True if clicking a selected button again deselects it.</summary>
    public bool m_clickAgainToUnSelect { get; init; }

    /// <summary>True if only direct children belong to the group.</summary>
    public bool m_onlyFirstLayer { get; init; }

    public GroupButtonEvent m_event { get; } = new();

    public void Select(ElementButton button)
    {
        if (button.m_state == ELState.Selected)
        {
            if (m_clickAgainToUnSelect) UnSelect(button);
            else m_event.m_onSelectedAgain.Invoke(button);
            return;
        }
        button.IsCancelEventSelect = false;
        button.m_state = ELState.Select;
        m_event.m_OnSelect.Invoke(button);
        if (button.IsCancelEventSelect)
        {
            button.m_state = ELState.UnSelected;
        }
        else
        {
            if (m_selectMode == SelectMode.Single) UnSelectOthers(button, fireEvent: true);
            button.m_state = ELState.Selected;
            m_event.m_OnSelected.Invoke(button);
        }
        button.UpdateState();
    }

    /// <summary>Selects a button by its index among all buttons of the group, including inactive ones.</summary>
    public void Select(int index) => Select(AllButtons()[index]);

    /// <summary>Selects the first active button that matches, if there is one.</summary>
    public void Select(Predicate<ElementButton> match)
    {
        if (ShownButtons().Find(match) is { } button) Select(button);
    }

    public void Select_NoFireEvent(ElementButton button)
    {
        if (button.m_state == ELState.Selected)
        {
            if (m_clickAgainToUnSelect) UnSelect_NoFireEvent(button);
            return;
        }
        if (m_selectMode == SelectMode.Single) UnSelectOthers(button, fireEvent: false);
        button.m_state = ELState.Selected;
        button.UpdateState();
    }

    public void Select_NoFireEvent(int index) => Select_NoFireEvent(AllButtons()[index]);

    public void Select_NoFireEvent(Predicate<ElementButton> match)
    {
        if (ShownButtons().Find(match) is { } button) Select_NoFireEvent(button);
    }

    public void UnSelect(ElementButton button) => UnSelect(button, fireEvent: true);

    public void UnSelect_NoFireEvent(ElementButton button) => UnSelect(button, fireEvent: false);

    public void UnSelectAll(ElementButton? ignore = null) => UnSelectAll(ignore, fireEvent: true);

    public void UnSelectAll_NoFireEvent(ElementButton? ignore = null) => UnSelectAll(ignore, fireEvent: false);

    public void SelectAll() => SelectAll(Select);

    public void SelectAll_NoFireEvent() => SelectAll(Select_NoFireEvent);

    /// <summary>Changes the mode. When it changes to Single, only the first selected button stays selected.</summary>
    public void SetSelectMode(SelectMode mode)
    {
        if (mode == SelectMode.Single && GetButtonSelected() is { } first) UnSelectAll(first);
        m_selectMode = mode;
    }

    public ElementButton? GetButtonSelected() => Buttons(includeInactive: true).Find(IsSelected);

    public List<ElementButton> GetButtonsSelected() => Buttons(includeInactive: true).FindAll(IsSelected);

    /// <summary>Returns the button that is being selected. Null except during <see cref="GroupButtonEvent.m_OnSelect"/>.</summary>
    public ElementButton? GetButtonSelect() => Buttons(includeInactive: true).Find(static button => button.m_state == ELState.Select);

    /// <summary>Returns a button by its index among the active buttons.</summary>
    public ElementButton GetButtonAt(int index) => Buttons(includeInactive: false)[index];

    /// <summary>Number of visible buttons.</summary>
    public int CountButton => ShownButtons().Count;

    public int IndexOfFirstSelected() => AllButtons().FindIndex(IsSelected);

    protected override void OnStart()
    {
        if (m_hasSelectOnStart && m_selectOnStart is not null) Select(m_selectOnStart);
    }

    private static bool IsSelected(ElementButton button) => button.m_state == ELState.Selected;

    private void UnSelect(ElementButton button, bool fireEvent)
    {
        if (button == m_selectOnStart) m_hasSelectOnStart = false;
        if (button.m_state == ELState.UnSelected) return;
        button.m_state = ELState.UnSelected;
        if (fireEvent) m_event.m_OnUnSelected.Invoke(button);
        button.UpdateState();
    }

    private void UnSelectOthers(ElementButton selected, bool fireEvent)
    {
        m_hasSelectOnStart = false;
        UnSelectAll(selected, fireEvent);
    }

    private void UnSelectAll(ElementButton? ignore, bool fireEvent)
    {
        foreach (var button in AllButtons())
            if (button != ignore) UnSelect(button, fireEvent);
    }

    private void SelectAll(Action<ElementButton> select)
    {
        if (m_selectMode == SelectMode.Single)
        {
            Log.Info("<color=red>You cannot select all in select mode single</color>");
            return;
        }
        foreach (var button in AllButtons()) select(button);
    }

    // These two methods respect m_onlyFirstLayer. Buttons() ignores it, because some callers need all descendants.
    private List<ElementButton> AllButtons() => OfThisLayer(Buttons(includeInactive: true));

    private List<ElementButton> ShownButtons() => OfThisLayer(Buttons(includeInactive: false));

    private List<ElementButton> Buttons(bool includeInactive) => Object.GetAllInChildren<ElementButton>(includeInactive);

    private List<ElementButton> OfThisLayer(List<ElementButton> buttons)
    {
        if (m_onlyFirstLayer) buttons.RemoveAll(button => button.Object.Parent != Object);
        return buttons;
    }
}
