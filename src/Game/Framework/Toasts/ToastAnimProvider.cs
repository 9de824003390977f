using Nimbrel.ViewAnimSystem.TweenAnimProviders;

namespace Nimbrel.ToastSystem;

/// <summary>Animations of a toast. A toast is closed as soon as it opens, so its close animation is everything: fade in, wait, fade out.</summary>
public sealed class ToastAnimProvider : TweenAnimProvider
{
    private const float AppearSeconds = 0.2f;
    private const float FadeSeconds = 0.35f;

    /// <summary>The group that is faded. Defaults to the one on the same object.</summary>
    public UiGroup canvasGroup { get => field ??= Object.Require<UiGroup>(); init; }

    public override Tween ExecuteOpen(float duration, Dictionary<object, object?>? parameters) =>
        canvasGroup.DoFade(1f, duration).SetUnscaled(ignoreTimeScale);

    public override void ExecuteOpenInstant(Dictionary<object, object?>? parameters) => canvasGroup.Alpha = 1f;

    public override Tween ExecuteClose(float duration, Dictionary<object, object?>? parameters)
    {
        var appear = MathF.Min(AppearSeconds, duration * 0.25f);
        var fade = MathF.Min(FadeSeconds, duration * 0.25f);
        canvasGroup.Alpha = 0f;
        Transform.LocalScale = new Vector2(0.8f);
        return new Sequence()
            .Insert(0f, canvasGroup.DoFade(1f, appear * 0.5f))
            .Insert(0f, Transform.DoScale(1f, appear).SetEase(Ease.OutBack))
            .Insert(duration - fade, canvasGroup.DoFade(0f, fade))
            .SetUnscaled(ignoreTimeScale).SetTarget(this);
    }

    public override void ExecuteCloseInstant(Dictionary<object, object?>? parameters) => canvasGroup.Alpha = 0f;
}
