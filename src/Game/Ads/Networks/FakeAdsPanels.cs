/*
 * Provides the panels on which a tester picks the result of a fake ad. FakeAdsService creates each
 * panel once and reuses it, so Open replaces the callbacks of the previous ad before activating
 * the object. The banner panel has no result to report and only switches its object on and off.
 */
namespace Nimbrel.AdsSystem;

/// <summary>A panel that closes when one of its buttons is clicked.</summary>
public abstract class FakeAdsPanel : Component
{
    /// <summary>
    /// Set by Open and cleared by the first click, so one opening reports at most one result.
    /// </summary>
    private bool isOpen;

    protected void Open()
    {
        isOpen = true;
        Object.Active = true;
    }

    /// <summary>
    /// The panel is marked closed and hidden before the callback runs, so a callback may open it
    /// again without the new ad being hidden afterwards.
    /// </summary>
    protected void CloseWith(Action? callback)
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
        // The lambdas read the fields at the time of the click. Subscribing once is therefore
        // enough for all later openings.
        buttonSkip.Clicked.Add(() => CloseWith(skip));
        buttonFinish.Clicked.Add(() => CloseWith(finish));
        buttonFail.Clicked.Add(() => CloseWith(fail));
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
        buttonSuccess.Clicked.Add(() => CloseWith(success));
        buttonFailed.Clicked.Add(() => CloseWith(failed));
    }
}

public sealed class FakeAdsBannerUI : Component
{
    /// <summary>
    /// Also false while a parent object is inactive.
    /// </summary>
    public bool IsOpening => Object.ActiveInHierarchy;

    public void Open() => Object.Active = true;

    public void Close() => Object.Active = false;
}
