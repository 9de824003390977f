namespace Nimbrel.Engine;

/// <summary>A button that stays on or off.</summary>
public class Toggle : Button
{
    private ToggleGroup? joined;

    /// <summary>Hears every change, with the new state.</summary>
    public Listeners<bool> Changed { get; } = new();

    public bool IsOn
    {
        get;
        set
        {
            if (field == value) return;
            if (!value && joined is { AllowsNone: false } && !joined.HasOther(this)) return;
            field = value;
            if (value) joined?.TurnOthersOff(this);
            ShowMarks();
            // What a template sets is no change.
            if (HasObject) Changed.InvokeSafely(this, value);
        }
    }

    /// <summary>The group of which one toggle is on at a time; the nearest one above when none is set.</summary>
    public ToggleGroup? Group { get; set; }

    /// <summary>Shown only while the toggle is on.</summary>
    public SceneObject? OnMark { get; set; }

    /// <summary>Shown only while the toggle is off.</summary>
    public SceneObject? OffMark { get; set; }

    public override void Click()
    {
        if (!IsActiveAndEnabled || !Interactable) return;
        IsOn = !IsOn;
        base.Click();
    }

    protected internal override void OnEnabled()
    {
        joined = Group ?? Object.GetInParents<ToggleGroup>();
        joined?.Add(this);
        ShowMarks();
        base.OnEnabled();
    }

    protected internal override void OnDisabled()
    {
        joined?.Remove(this);
        joined = null;
        base.OnDisabled();
    }

    private void ShowMarks()
    {
        if (OnMark is not null) OnMark.Active = IsOn;
        if (OffMark is not null) OffMark.Active = !IsOn;
    }
}

/// <summary>Lets only one of its toggles be on.</summary>
public sealed class ToggleGroup : Component
{
    private readonly List<Toggle> toggles = [];

    /// <summary>The one that is on can be turned off by a tap.</summary>
    public bool AllowsNone { get; set; }

    public IReadOnlyList<Toggle> Toggles => toggles;

    public Toggle? Selected => toggles.Find(x => x.IsOn);

    internal void Add(Toggle toggle)
    {
        toggles.Add(toggle);
        if (toggle.IsOn) TurnOthersOff(toggle);
    }

    internal void Remove(Toggle toggle) => toggles.Remove(toggle);

    internal bool HasOther(Toggle but) => toggles.Exists(x => x != but && x.IsOn);

    internal void TurnOthersOff(Toggle chosen)
    {
        foreach (var toggle in toggles.ToArray())
            if (toggle != chosen) toggle.IsOn = false;
    }
}
