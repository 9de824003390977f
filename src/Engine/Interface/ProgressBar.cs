namespace Nimbrel.Engine;

/// <summary>Something that follows a progress bar. Derive from it to drive whatever a screen shows.</summary>
public abstract class ProgressTarget : Component
{
    /// <summary>Called at every change, also for each step of an animated one.</summary>
    public abstract void UpdateTarget(ProgressBar bar);
}

/// <summary>Shows a value between two ends, at once or by moving there, and drives its targets along.</summary>
public sealed class ProgressBar : Component
{
    private Tween? moving;
    private float value;

    public Listeners<float> Changed { get; } = new();

    public float Min { get; set => Change(ref field, value); }

    public float Max { get; set => Change(ref field, value); } = 1f;

    /// <summary>The bar's picture is full at the lowest value.</summary>
    public bool IsInverse { get; set => Change(ref field, value); }

    /// <summary>How long an animated change takes, in real time.</summary>
    public float Seconds { get; set; } = 0.4f;

    /// <summary>The picture that fills up.</summary>
    public Image? Fill { get; set; }

    /// <summary>Shows the value in words of <see cref="Format"/>.</summary>
    public Label? Text { get; set; }

    /// <summary>{0} is the value, {1} the highest one, {2} the progress in percent, all as whole numbers.</summary>
    public string Format { get; set; } = "{0}/{1}";

    public List<ProgressTarget> Targets { get; } = [];

    /// <summary>The value that is shown now. Setting it jumps there.</summary>
    public float Value
    {
        get => value;
        set
        {
            moving?.Kill();
            moving = null;
            Goal = Clamp(value);
            Show(Goal);
        }
    }

    /// <summary>The value as a part of the way from the lowest to the highest, 0 to 1. Setting it jumps there.</summary>
    public float Progress
    {
        get => Max > Min ? (value - Min) / (Max - Min) : 0f;
        set => Value = Min + (Max - Min) * value;
    }

    public float InverseProgress => 1f - Progress;

    /// <summary>Where an animated change ends.</summary>
    public float Goal { get; private set; }

    /// <summary>Moves to a value.</summary>
    public void MoveTo(float value)
    {
        moving?.Kill();
        Goal = Clamp(value);
        moving = Tweens.To(this, static x => x.value, static (x, v) => x.Show(v), Goal, Seconds).SetUnscaled();
    }

    /// <summary>Moves to a part of the way, 0 to 1.</summary>
    public void MoveToProgress(float progress) => MoveTo(Min + (Max - Min) * progress);

    protected internal override void OnEnabled() => Show(value);

    protected internal override void OnDisabled()
    {
        if (moving is { IsActive: true }) Value = Goal;
    }

    private float Clamp(float value) => Math.Clamp(value, Min, MathF.Max(Min, Max));

    private void Change<T>(ref T field, T value)
    {
        field = value;
        this.value = Clamp(this.value);
        if (HasObject) Show(this.value);
    }

    private void Show(float now)
    {
        var changed = value != now;
        value = now;
        if (Fill is not null) Fill.FillAmount = IsInverse ? InverseProgress : Progress;
        if (Text is not null) Text.Text = string.Format(Format, (int)MathF.Round(now), (int)MathF.Round(Max), (int)MathF.Round(Progress * 100f));
        foreach (var target in Targets) target.UpdateTarget(this);
        if (changed) Changed.InvokeSafely(this, now);
    }
}
