namespace Nimbrel.AdsSystem;

/// <summary>An ad whose contents the game shows in its own widgets.</summary>
public abstract class NativeAdsCell(AdsService adsService, AdsPlacement adsPlacement) : AdsCell(AdsFormat.Native, adsService, adsPlacement)
{
    protected abstract void ExecuteShow(NativeLayout layout);

    public void Show(NativeLayout layout)
    {
        if (!TryChangeStatus(AdsCellStatus.WaitToShow, AdsCellStatus.Showing))
        {
            LogError("cannot show because not wait to show");
            return;
        }
        Execute(() => ExecuteShow(layout), AdsCellStatus.Showing);
        TryChangeStatus(AdsCellStatus.Showing, AdsCellStatus.ShowSuccess);
    }
}

/// <summary>An ad at a fixed screen position. Can be shown and hidden repeatedly.</summary>
public abstract class PlacedAdsCell(AdsFormat format, AdsService adsService, AdsPlacement adsPlacement) : AdsCell(format, adsService, adsPlacement)
{
    private bool isWanted = true;

    /// <summary>True if the ad is loading and will be shown once it is loaded.</summary>
    public bool WillShow => AdsStatus == AdsCellStatus.Loading && isWanted;

    protected abstract void ExecuteShow();

    protected abstract void ExecuteHide();

    public void Show()
    {
        isWanted = true;
        if (TryChangeStatus(AdsCellStatus.Hiding, AdsCellStatus.Showing)) Execute(ExecuteShow, AdsCellStatus.Showing);
    }

    public void Hide()
    {
        isWanted = false;
        if (TryChangeStatus(AdsCellStatus.Showing, AdsCellStatus.Hiding)) Execute(ExecuteHide, AdsCellStatus.Hiding);
    }

    /// <summary>Called when the network has loaded the ad. Shows or hides it on the main thread.</summary>
    public override void SetAdsLoaded() => NimbrelRx.RunAction(() =>
    {
        var step = isWanted ? AdsCellStatus.Showing : AdsCellStatus.Hiding;
        if (!TryChangeStatus(AdsCellStatus.Loading, step))
        {
            LogWrongStatus(nameof(SetAdsLoaded), AdsCellStatus.Loading);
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
