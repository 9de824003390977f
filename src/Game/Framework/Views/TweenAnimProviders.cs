namespace Nimbrel.ViewAnimSystem.TweenAnimProviders;

/// <summary>Creates the tweens that open and close a view.</summary>
public abstract class TweenAnimProvider : Component
{
    /// <summary>True if animations run in real time. Copied from the view before every animation.</summary>
    public bool ignoreTimeScale { get; set; } = true;

    public abstract Tween ExecuteOpen(float duration, Dictionary<object, object?>? parameters);
    public abstract void ExecuteOpenInstant(Dictionary<object, object?>? parameters);
    public abstract Tween ExecuteClose(float duration, Dictionary<object, object?>? parameters);
    public abstract void ExecuteCloseInstant(Dictionary<object, object?>? parameters);

    /// <summary>Prepares a closed view for its open animation, for example by making it transparent.</summary>
    public virtual void ResetBeforeExecuteOpenWhenViewClosed(Dictionary<object, object?>? parameters) { }

    public virtual void ResetBeforeExecuteCloseWhenViewOpened(Dictionary<object, object?>? parameters) { }
}

/// <summary>Fades the whole view.</summary>
public class FadeProvider : TweenAnimProvider
{
    private const float InputBlockSeconds = 0.15f;

    /// <summary>The group that is faded. Defaults to the one on the same object.</summary>
    public UiGroup canvasGroup { get => field ??= Object.Require<UiGroup>(); init; }

    public override Tween ExecuteOpen(float duration, Dictionary<object, object?>? parameters) => Fade(1f, duration);

    public override void ExecuteOpenInstant(Dictionary<object, object?>? parameters) => Show(1f);

    public override Tween ExecuteClose(float duration, Dictionary<object, object?>? parameters) => Fade(0f, duration);

    public override void ExecuteCloseInstant(Dictionary<object, object?>? parameters) => Show(0f);

    public override void ResetBeforeExecuteOpenWhenViewClosed(Dictionary<object, object?>? parameters) => Show(0f);

    public override void ResetBeforeExecuteCloseWhenViewOpened(Dictionary<object, object?>? parameters) => Show(1f);

    /// <summary>Fades the view. Blocks input while the view fades out, and for up to <see cref="InputBlockSeconds"/> while it fades in.</summary>
    private protected Tween Fade(float to, float duration)
    {
        canvasGroup.Interactable = false;
        var fade = canvasGroup.DoFade(to, duration).SetUnscaled(ignoreTimeScale);
        // A double click that opens a dialog must not also click one of its buttons.
        return fade.OnUpdate(() => canvasGroup.Interactable = to > 0f && fade.Elapsed >= MathF.Min(InputBlockSeconds, duration * 0.5f));
    }

    private void Show(float alpha)
    {
        canvasGroup.Alpha = alpha;
        canvasGroup.Interactable = alpha > 0f;
    }
}

/// <summary>Fades the view and scales its content.</summary>
public sealed class FadeAndScaleProvider : FadeProvider
{
    /// <summary>The object that is scaled. Defaults to the child named "content", or to the view itself.</summary>
    public SceneObject content { get => field ??= Object.Find("content") ?? Object; init; }

    public float minScale { get; init; } = 0.9f;
    public float normalScale { get; init; } = 1f;
    public float maxScale { get; init; } = 1.1f;

    public override Tween ExecuteOpen(float duration, Dictionary<object, object?>? parameters) =>
        Play(Fade(1f, duration).SetEase(Ease.OutQuart), content.Transform.DoScale(normalScale, duration).SetEase(Spring));

    public override void ExecuteOpenInstant(Dictionary<object, object?>? parameters)
    {
        base.ExecuteOpenInstant(parameters);
        Scale(normalScale);
    }

    public override Tween ExecuteClose(float duration, Dictionary<object, object?>? parameters) =>
        Play(Fade(0f, duration), content.Transform.DoScale(maxScale, duration));

    public override void ExecuteCloseInstant(Dictionary<object, object?>? parameters)
    {
        base.ExecuteCloseInstant(parameters);
        Scale(0f);
    }

    public override void ResetBeforeExecuteOpenWhenViewClosed(Dictionary<object, object?>? parameters)
    {
        base.ResetBeforeExecuteOpenWhenViewClosed(parameters);
        Scale(minScale);
    }

    public override void ResetBeforeExecuteCloseWhenViewOpened(Dictionary<object, object?>? parameters)
    {
        base.ResetBeforeExecuteCloseWhenViewOpened(parameters);
        Scale(normalScale);
    }

    /// <summary>Ease that overshoots by a third and swings back.</summary>
    private static float Spring(float t) => 1f - MathF.Exp(-1.5f * t) * MathF.Cos(t * 2.5f * MathF.PI) * (1f - t);

    private Sequence Play(Tween fading, Tween scaling) =>
        new Sequence().Insert(0f, fading).Insert(0f, scaling).SetUnscaled(ignoreTimeScale).SetTarget(this);

    private void Scale(float to) => content.Transform.LocalScale = new Vector2(to);
}
