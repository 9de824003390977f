namespace Nimbrel.ViewAnimSystem.TweenAnimProviders;

/// <summary>Makes the tweens with which a view opens and closes.</summary>
public abstract class TweenAnimProvider : Component
{
    /// <summary>The view sets it to its own before every step.</summary>
    public bool ignoreTimeScale { get; set; } = true;

    public abstract Tween ExecuteOpen(float duration, Dictionary<object, object?>? parameters);
    public abstract void ExecuteOpenInstant(Dictionary<object, object?>? parameters);
    public abstract Tween ExecuteClose(float duration, Dictionary<object, object?>? parameters);
    public abstract void ExecuteCloseInstant(Dictionary<object, object?>? parameters);

    /// <summary>Gives a closed view the look with which its opening begins.</summary>
    public virtual void ResetBeforeExecuteOpenWhenViewClosed(Dictionary<object, object?>? parameters) { }

    public virtual void ResetBeforeExecuteCloseWhenViewOpened(Dictionary<object, object?>? parameters) { }
}

/// <summary>Fades the whole view.</summary>
public class FadeProvider : TweenAnimProvider
{
    private const float BlindSeconds = 0.15f;

    /// <summary>The one on the same object when none is set.</summary>
    public UiGroup canvasGroup { get => field ??= Object.Require<UiGroup>(); init; }

    public override Tween ExecuteOpen(float duration, Dictionary<object, object?>? parameters) => Fade(1f, duration);

    public override void ExecuteOpenInstant(Dictionary<object, object?>? parameters) => Show(1f);

    public override Tween ExecuteClose(float duration, Dictionary<object, object?>? parameters) => Fade(0f, duration);

    public override void ExecuteCloseInstant(Dictionary<object, object?>? parameters) => Show(0f);

    public override void ResetBeforeExecuteOpenWhenViewClosed(Dictionary<object, object?>? parameters) => Show(0f);

    public override void ResetBeforeExecuteCloseWhenViewOpened(Dictionary<object, object?>? parameters) => Show(1f);

    /// <summary>
    /// What is on its way out answers no second tap. What is on its way in answers as soon as one can see it, so that a double tap on
    /// the button that opens a question does not answer it.
    /// </summary>
    private protected Tween Fade(float to, float duration)
    {
        canvasGroup.Interactable = false;
        var fade = canvasGroup.DoFade(to, duration).SetUnscaled(ignoreTimeScale);
        return fade.OnUpdate(() => canvasGroup.Interactable = to > 0f && fade.Elapsed >= MathF.Min(BlindSeconds, duration * 0.5f));
    }

    private void Show(float alpha)
    {
        canvasGroup.Alpha = alpha;
        canvasGroup.Interactable = alpha > 0f;
    }
}

/// <summary>Fades the whole view, while its content springs up to its size, or grows a little as it goes.</summary>
public sealed class FadeAndScaleProvider : FadeProvider
{
    /// <summary>What is scaled. When none is set, the child named "content", or else the whole view.</summary>
    public SceneObject content { get => field ??= Object.Find("content") ?? Object; init; }

    public float minScale { get; init; } = 0.9f;
    public float normalScale { get; init; } = 1f;
    public float maxScale { get; init; } = 1.1f;

    public override Tween ExecuteOpen(float duration, Dictionary<object, object?>? parameters)
    {
        // Also when it is called back on its way out: it may ask something else now.
        Scale(minScale);
        return Play(Fade(1f, duration).SetEase(Ease.OutQuart), content.Transform.DoScale(normalScale, duration).SetEase(Spring));
    }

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

    /// <summary>Shoots a third past its goal and swings back: the way is short, and the swing must be seen.</summary>
    private static float Spring(float t) => 1f - MathF.Exp(-1.5f * t) * MathF.Cos(t * 2.5f * MathF.PI) * (1f - t);

    private Sequence Play(Tween fading, Tween scaling) =>
        new Sequence().Insert(0f, fading).Insert(0f, scaling).SetUnscaled(ignoreTimeScale).SetTarget(this);

    private void Scale(float to) => content.Transform.LocalScale = new Vector2(to);
}
