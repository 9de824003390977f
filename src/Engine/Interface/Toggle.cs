namespace Nimbrel.Engine;

/// <summary>A button that can be switched on and off.</summary>
public class Toggle : Button
{
    private ToggleGroup? activeGroup;

    /// <summary>Raised with the new state at every change.</summary>
    public Listeners<bool> Changed { get; } = new();

    public bool IsOn
    {
        get;
        set
        {
            if (field == value) return;
            if (!value && activeGroup is { AllowsNone: false } && !activeGroup.HasOther(this)) return;
            field = value;
            if (value) activeGroup?.TurnOthersOff(this);
            ShowMarks();
            // Without an object, the toggle is still being initialised, which does not count as a change.
            if (HasObject) Changed.InvokeSafely(this, value);
        }
    }

    /// <summary>Group in which only one toggle is on. Null for the nearest group among the ancestors.</summary>
    public ToggleGroup? Group { get; set; }

    /// <summary>Object that is shown only while the toggle is on.</summary>
    public SceneObject? OnMark { get; set; }

    /// <summary>Object that is shown only while the toggle is off.</summary>
    public SceneObject? OffMark { get; set; }

    public override void Click()
    {
        if (!IsActiveAndEnabled || !Interactable) return;
        IsOn = !IsOn;
        base.Click();
    }

    protected internal override void OnEnabled()
    {
        activeGroup = Group ?? Object.GetInParents<ToggleGroup>();
        activeGroup?.Add(this);
        ShowMarks();
        base.OnEnabled();
    }

    protected internal override void OnDisabled()
    {
        activeGroup?.Remove(this);
        activeGroup = null;
        base.OnDisabled();
    }

    private void ShowMarks()
    {
        if (OnMark is not null) OnMark.Active = IsOn;
        if (OffMark is not null) OffMark.Active = !IsOn;
    }
}

/// <summary>Allows only one of its toggles to be on at a time.</summary>
public sealed class ToggleGroup : Component
{
    private readonly List<Toggle> toggles = [];

    /// <summary>True if a click can switch the selected toggle off.</summary>
    public bool AllowsNone { get; set; }

    public IReadOnlyList<Toggle> Toggles => toggles;

    public Toggle? Selected => toggles.Find(x => x.IsOn);

    internal void Add(Toggle toggle)
    {
        toggles.Add(toggle);
        if (toggle.IsOn) TurnOthersOff(toggle);
    }

    internal void Remove(Toggle toggle) => toggles.Remove(toggle);

    internal bool HasOther(Toggle except) => toggles.Exists(x => x != except && x.IsOn);

    internal void TurnOthersOff(Toggle chosen)
    {
        foreach (var toggle in toggles.ToArray())
            if (toggle != chosen) toggle.IsOn = false;
    }
}
