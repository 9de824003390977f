using Nimbrel.ViewAnimSystem.TweenAnimProviders;

namespace Nimbrel.ViewAnimSystem;

/// <summary>A view moved by tweens that a provider makes.</summary>
public sealed class ViewAnimTween : ViewAnim
{
    private Tween? currentTween;

    /// <summary>The one on the same object when none is set.</summary>
    public TweenAnimProvider tweenAnimProvider { get => field ??= Object.Require<TweenAnimProvider>(); init; }

    public override void OpenWithOption(OpenOption option)
    {
        if (this.IsAlive() && Status is ViewStatus.Closed or ViewStatus.Null)
        {
            var isNew = Status == ViewStatus.Null;
            tweenAnimProvider.ResetBeforeExecuteOpenWhenViewClosed(option.parameters);
            Status = ViewStatus.Closed;
            // Until its time comes it must not lie over the screen unseen and take the touches.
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
        currentTween = Ready().ExecuteOpen(duration, parameters).OnComplete(onFinished);

    protected override void ExecuteOpenInstant(Dictionary<object, object?>? parameters) => Ready().ExecuteOpenInstant(parameters);

    protected override void ExecuteClose(float duration, Dictionary<object, object?>? parameters, Action onFinished) =>
        currentTween = Ready().ExecuteClose(duration, parameters).OnComplete(onFinished);

    protected override void ExecuteCloseInstant(Dictionary<object, object?>? parameters) => Ready().ExecuteCloseInstant(parameters);

    private TweenAnimProvider Ready()
    {
        currentTween?.Kill();
        currentTween = null;
        tweenAnimProvider.ignoreTimeScale = ignoreTimeScale;
        return tweenAnimProvider;
    }
}
