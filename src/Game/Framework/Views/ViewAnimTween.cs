using Nimbrel.ViewAnimSystem.TweenAnimProviders;

namespace Nimbrel.ViewAnimSystem;

/// <summary>A view that is animated by the tweens of a <see cref="TweenAnimProvider"/>.</summary>
public sealed class ViewAnimTween : ViewAnim
{
    private Tween? currentTween;

    /// <summary>Creates the tweens. Defaults to the provider on the same object.</summary>
    public TweenAnimProvider tweenAnimProvider { get => field ??= Object.Require<TweenAnimProvider>(); init; }

    public override void OpenWithOption(OpenOption option)
    {
        if (this.IsAlive() && Status is ViewStatus.Closed or ViewStatus.Null)
        {
            var isNew = Status == ViewStatus.Null;
            tweenAnimProvider.ResetBeforeExecuteOpenWhenViewClosed(option.parameters);
            Status = ViewStatus.Closed;
            // During the delay, the invisible view must not block touches.
            if (isNew && option.delay != 0f && disableWhenClosed) GetViewObject().Active = false;
        }
        base.OpenWithOption(option);
    }

    public override void CloseWithOption(CloseOption option)
    {
        if (this.IsAlive() && Status is ViewStatus.Opened or ViewStatus.Null)
        {
            tweenAnimProvider.ResetBeforeExecuteCloseWhenViewOpened(option.parameters);
            Status = ViewStatus.Opened;
        }
        base.CloseWithOption(option);
    }

    protected override void ExecuteOpen(float duration, Dictionary<object, object?>? parameters, Action onFinished) =>
        currentTween = PrepareProvider().ExecuteOpen(duration, parameters).OnComplete(onFinished);

    protected override void ExecuteOpenInstant(Dictionary<object, object?>? parameters) => PrepareProvider().ExecuteOpenInstant(parameters);

    protected override void ExecuteClose(float duration, Dictionary<object, object?>? parameters, Action onFinished) =>
        currentTween = PrepareProvider().ExecuteClose(duration, parameters).OnComplete(onFinished);

    protected override void ExecuteCloseInstant(Dictionary<object, object?>? parameters) => PrepareProvider().ExecuteCloseInstant(parameters);

    private TweenAnimProvider PrepareProvider()
    {
        currentTween?.Kill();
        currentTween = null;
        tweenAnimProvider.ignoreTimeScale = ignoreTimeScale;
        return tweenAnimProvider;
    }
}
