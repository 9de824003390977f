namespace Nimbrel.GroupButtonSystem;

public enum ELState
{
    /// <summary>The button is about to be selected. Listeners can still cancel the selection.</summary>
    Select = 0,

    Selected = 1,
    UnSelected = 3,
}

/// <summary>A button that can stay selected, for example in a <see cref="GroupButton"/>.</summary>
public sealed class ElementButton : Button
{
    public ELState m_state { get; set; } = ELState.UnSelected;

    /// <summary>Shown only while the button is selected.</summary>
    public SceneObject? SelectedMark { get; init; }

    /// <summary>Set to true by a listener to cancel the selection.</summary>
    public bool IsCancelEventSelect { get; set; }

    public override void Click()
    {
        if (!IsActiveAndEnabled || !Interactable) return;
        base.Click();
        if (!Interactable || Object.GetInParents<GroupButton>() is not { } group) return;
        if (group.m_onlyFirstLayer && Object.Parent != group.Object) return;
        group.Select(this);
    }

    /// <summary>Updates the button's appearance to match its state.</summary>
    public void UpdateState()
    {
        if (SelectedMark is not null) SelectedMark.Active = m_state == ELState.Selected;
        if (!Interactable) TransitionToDisabled();
        else if (m_state == ELState.UnSelected) TransitionToNormal();
        else if (m_state == ELState.Selected) TransitionToSelected();
        else Log.Info("WTF", this);
    }

    public void TransitionToNormal() => Show(Colors?.Normal, null);

    public void TransitionToSelected() => Show(Colors?.Selected, Sprites?.Selected);

    public void TransitionToDisabled() => Show(Colors?.Disabled, Sprites?.Disabled);

    // Without a pressed sprite, a selected button keeps its selected sprite while it is pressed.
    public void TransitionToPressed() => Show(Colors?.Pressed, Sprites?.Pressed ?? (m_state == ELState.Selected ? Sprites?.Selected : null));

    protected override void ShowState(ButtonState state)
    {
        base.ShowState(state);
        if (state == ButtonState.Pressed) TransitionToPressed();
        else UpdateState();
    }

    private void Show(Color? shade, Sprite? sprite)
    {
        if (Image is not { } image) return;
        if (shade is { } color) image.Shade = color;
        if (Sprites is not null) image.OverrideSprite = sprite;
    }
}
