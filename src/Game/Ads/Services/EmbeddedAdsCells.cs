namespace Nimbrel.AdsSystem;

/// <summary>An ad whose pieces the game shows in its own widgets. It is over as soon as they are filled.</summary>
public abstract class NativeAdsCell(AdsService adsService, AdsPlacement adsPlacement) : AdsCell(AdsFormat.Native, adsService, adsPlacement)
{
    protected abstract void ExecuteShow(NativeLayout layout);

    public void Show(NativeLayout layout)
    {
        if (!TryMove(AdsCellStatus.WaitToShow, AdsCellStatus.Showing))
        {
            Complain("cannot show because not wait to show");
            return;
        }
        Execute(() => ExecuteShow(layout), AdsCellStatus.Showing);
        TryMove(AdsCellStatus.Showing, AdsCellStatus.ShowSuccess);
    }
}

/// <summary>
/// An ad that stands beside the game at a place of its own. It may be shown and hidden any number of times; while it loads, the last wish
/// counts.
/// </summary>
public abstract class PlacedAdsCell(AdsFormat format, AdsService adsService, AdsPlacement adsPlacement) : AdsCell(format, adsService, adsPlacement)
{
    private bool isWanted = true;

    /// <summary>It loads, and will be seen then.</summary>
    public bool WillShow => AdsStatus == AdsCellStatus.Loading && isWanted;

    protected abstract void ExecuteShow();

    protected abstract void ExecuteHide();

    public void Show()
    {
        isWanted = true;
        if (TryMove(AdsCellStatus.Hiding, AdsCellStatus.Showing)) Execute(ExecuteShow, AdsCellStatus.Showing);
    }

    public void Hide()
    {
        isWanted = false;
        if (TryMove(AdsCellStatus.Showing, AdsCellStatus.Hiding)) Execute(ExecuteHide, AdsCellStatus.Hiding);
    }

    /// <summary>Shows or hides the ad, which only the main thread may do.</summary>
    public override void SetAdsLoaded() => NimbrelRx.RunAction(() =>
    {
        var step = isWanted ? AdsCellStatus.Showing : AdsCellStatus.Hiding;
        if (!TryMove(AdsCellStatus.Loading, step))
        {
            Refuse(nameof(SetAdsLoaded), AdsCellStatus.Loading);
            return;
        }
        Execute(isWanted ? ExecuteShow : ExecuteHide, step);
        Events.OnLoaded.Emit(new(this));
    });

    public void NotifyAdsDisplayed() => Events.OnDisplayed.Emit(new(this));

    public void SetAdsClosed() => Events.OnClosed.Emit(new(this));
}

public abstract class BannerAdsCell(AdsService adsService, AdsPlacement adsPlacement, BannerPosition position, BannerSize size)
    : PlacedAdsCell(AdsFormat.Banner, adsService, adsPlacement)
{
    public BannerPosition bannerPosition => position;
    public BannerSize bannerSize => size;
}

public abstract class MRecAdsCell(AdsService adsService, AdsPlacement adsPlacement, MRecPosition position, MRecSize size)
    : PlacedAdsCell(AdsFormat.MRec, adsService, adsPlacement)
{
    public MRecPosition mRecPosition => position;
    public MRecSize mRecSize => size;
}
