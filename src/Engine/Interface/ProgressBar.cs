namespace Nimbrel.Engine;

/// <summary>Base class for the parts of a progress bar that display its value, such as a fill image or a label.</summary>
public abstract class ProgressTarget : Component
{
    /// <summary>Called whenever the bar's value changes, including each step of an animation.</summary>
    public abstract void UpdateTarget(ProgressBar bar);
}

/// <summary>Animates a value within a range. Its <see cref="Targets"/> display the value, for example as a fill image.</summary>
public sealed class ProgressBar : Component
{
    private Tween? animation;
    private float value;

    public Listeners<float> Changed { get; } = new();

    public float Min { get; set => SetAndShow(ref field, value); }

    public float Max { get; set => SetAndShow(ref field, value); } = 1f;

    /// <summary>True if the bar is full at the minimum value and empty at the maximum.</summary>
    public bool IsInverse { get; set => SetAndShow(ref field, value); }

    /// <summary>Duration of an animated change, in seconds of real time.</summary>
    public float Seconds { get; set; } = 0.4f;

    /// <summary>The image that shows the progress by its fill amount.</summary>
    public Image? Fill { get; set; }

    /// <summary>The label that shows the value, formatted with <see cref="Format"/>.</summary>
    public Label? Text { get; set; }

    /// <summary>Text format with the value {0}, the maximum {1} and the progress in percent {2}.</summary>
    public string Format { get; set; } = "{0}/{1}";

    public List<ProgressTarget> Targets { get; } = [];

    /// <summary>The displayed value. Setting it changes the bar without an animation.</summary>
    public float Value
    {
        get => value;
        set
        {
            animation?.Kill();
            animation = null;
            Goal = Clamp(value);
            Show(Goal);
        }
    }

    /// <summary>The value as a fraction of the range, from 0 to 1.</summary>
    public float Progress
    {
        get => Max > Min ? (value - Min) / (Max - Min) : 0f;
        set => Value = Min + (Max - Min) * value;
    }

    public float InverseProgress => 1f - Progress;

    /// <summary>The value at which the current animation ends. Equal to <see cref="Value"/> if there is no animation.</summary>
    public float Goal { get; private set; }

    /// <summary>Animates the bar from its current value to a new one.</summary>
    public void MoveTo(float value)
    {
        animation?.Kill();
        Goal = Clamp(value);
        animation = Tweens.To(this, static x => x.value, static (x, v) => x.Show(v), Goal, Seconds).SetUnscaled();
    }

    /// <summary>Animates the bar to the given progress, where 0 is <see cref="Min"/> and 1 is <see cref="Max"/>.</summary>
    public void MoveToProgress(float progress) => MoveTo(Min + (Max - Min) * progress);

    protected internal override void OnEnabled() => Show(value);

    protected internal override void OnDisabled()
    {
        if (animation is { IsActive: true }) Value = Goal;
    }

    private float Clamp(float value) => Math.Clamp(value, Min, MathF.Max(Min, Max));

    private void SetAndShow<T>(ref T field, T value)
    {
        field = value;
        this.value = Clamp(this.value);
        if (HasObject) Show(this.value);
    }

    private void Show(float newValue)
    {
        var changed = value != newValue;
        value = newValue;
        if (Fill is not null) Fill.FillAmount = IsInverse ? InverseProgress : Progress;
        if (Text is not null) Text.Text = string.Format(Format, (int)MathF.Round(newValue), (int)MathF.Round(Max), (int)MathF.Round(Progress * 100f));
        foreach (var target in Targets) target.UpdateTarget(this);
        if (changed) Changed.InvokeSafely(this, newValue);
    }
}
