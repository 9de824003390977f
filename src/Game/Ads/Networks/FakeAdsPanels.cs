namespace Nimbrel.AdsSystem;

/// <summary>A panel that one of its buttons closes; each show hears of one tap.</summary>
public abstract class FakeAdsPanel : Component
{
    private bool isOpen;

    protected void Open()
    {
        isOpen = true;
        Object.Active = true;
    }

    protected void Answer(Action? callback)
    {
        if (!isOpen) return;
        isOpen = false;
        Object.Active = false;
        callback?.Invoke();
    }
}

public sealed class FakeAdsFullScreenUI : FakeAdsPanel
{
    private Action? skip, finish, fail;

    public required Label textTitleAds;
    public required Button buttonSkip;
    public required Button buttonFinish;
    public required Button buttonFail;

    public void Open(string title, Action skip, Action finish, Action fail)
    {
        (this.skip, this.finish, this.fail) = (skip, finish, fail);
        textTitleAds.Text = title;
        Open();
    }

    protected override void OnWake()
    {
        buttonSkip.Clicked.Add(() => Answer(skip));
        buttonFinish.Clicked.Add(() => Answer(finish));
        buttonFail.Clicked.Add(() => Answer(fail));
    }
}

public sealed class FakeAdsAppOpenUI : FakeAdsPanel
{
    private Action? success, failed;

    public required Button buttonSuccess;
    public required Button buttonFailed;

    public void Open(Action success, Action failed)
    {
        (this.success, this.failed) = (success, failed);
        Open();
    }

    protected override void OnWake()
    {
        buttonSuccess.Clicked.Add(() => Answer(success));
        buttonFailed.Clicked.Add(() => Answer(failed));
    }
}

public sealed class FakeAdsBannerUI : Component
{
    public bool IsOpening => Object.ActiveInHierarchy;

    public void Open() => Object.Active = true;

    public void Close() => Object.Active = false;
}
