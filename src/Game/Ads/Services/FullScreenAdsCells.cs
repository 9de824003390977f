namespace Nimbrel.AdsSystem;

/// <summary>An ad that covers the screen. It can be shown only once.</summary>
public abstract class FullScreenAdsCell(AdsFormat format, AdsService adsService, AdsPlacement adsPlacement)
    : AdsCell(format, adsService, adsPlacement)
{
    /// <summary>Seconds after which an ad that has not appeared on the screen counts as failed.</summary>
    private const float AppearTimeoutSeconds = 10f;

    /// <summary>Seconds after which an ad counts as closed, even if the network has not reported it.</summary>
    private const float MaxShowSeconds = 120f;

    /// <summary>True once the ad has appeared on the screen.</summary>
    protected volatile bool isDisplayed;

    protected float timeStartShow { get; private set; }

    protected abstract void ExecuteShow();

    public void Show()
    {
        if (!TryChangeStatus(AdsCellStatus.WaitToShow, AdsCellStatus.Showing))
        {
            LogError("cannot show because not wait to show");
            return;
        }
        timeStartShow = Time.UnscaledNow;
        Execute(ExecuteShow, AdsCellStatus.Showing);
    }

    /// <summary>Ends the ad if its network has not shown or closed it in time.</summary>
    public void CheckShowTime()
    {
        var seconds = Time.UnscaledNow - timeStartShow;
        if (!isDisplayed && seconds > AppearTimeoutSeconds) SetAdsDisplayFailed(null, $"not on the screen within {AppearTimeoutSeconds} s");
        else if (seconds > MaxShowSeconds) SetAdsClosed();
    }

    public void NotifyAdsDisplayed()
    {
        isDisplayed = true;
        Events.OnDisplayed.Emit(new(this));
    }

    public void SetAdsDisplayFailed(int? errorCode, string? errorMessage)
    {
        if (!TryChangeStatus(AdsCellStatus.Showing, AdsCellStatus.Failed))
        {
            LogWrongStatus("SetAdsShowFailed", AdsCellStatus.Showing);
            return;
        }
        LogError($"show failed: {errorMessage}");
        Events.OnDisplayFailed.Emit(new(this, errorCode, errorMessage));
    }

    /// <summary>Called when the player has closed the ad.</summary>
    public virtual void SetAdsClosed()
    {
        if (TryChangeStatus(AdsCellStatus.Showing, AdsCellStatus.ShowSuccess)) Events.OnClosed.Emit(new(this));
        else LogWrongStatus(nameof(SetAdsClosed), AdsCellStatus.Showing);
    }
}

public abstract class InterstitialAdsCell(AdsService adsService, AdsPlacement adsPlacement)
    : FullScreenAdsCell(AdsFormat.Interstitial, adsService, adsPlacement);

public abstract class AppOpenAdsCell(AdsService adsService, AdsPlacement adsPlacement)
    : FullScreenAdsCell(AdsFormat.AppOpen, adsService, adsPlacement);

/// <summary>An ad that rewards the player for watching it to the end.</summary>
public abstract class RewardedAdsCell(AdsService adsService, AdsPlacement adsPlacement)
    : FullScreenAdsCell(AdsFormat.Rewarded, adsService, adsPlacement)
{
    /// <summary>Seconds to wait for the reward after the ad is closed, since some networks report it late.</summary>
    private const float LateRewardSeconds = 0.75f;

    /// <summary>Seconds of watching after which the reward is granted even if the ad network has not confirmed it.</summary>
    private const float RewardWithoutReportSeconds = 30f;

    private volatile bool isEarnedRewarded;
    private volatile bool isClosed;

    public void SetEarnedReward()
    {
        if (AdsStatus == AdsCellStatus.Showing) isEarnedRewarded = isDisplayed = true;
        else LogWrongStatus(nameof(SetEarnedReward), AdsCellStatus.Showing);
    }

    public override void SetAdsClosed()
    {
        if (AdsStatus != AdsCellStatus.Showing)
        {
            LogWrongStatus(nameof(SetAdsClosed), AdsCellStatus.Showing);
            return;
        }
        if (isEarnedRewarded) End();
        else if (!isClosed) NimbrelRx.RunActionDelayUnscaledTime(End, LateRewardSeconds);
        isClosed = true;
    }

    private void End()
    {
        var isEarned = isEarnedRewarded || Time.UnscaledNow - timeStartShow > RewardWithoutReportSeconds + LateRewardSeconds;
        if (!TryChangeStatus(AdsCellStatus.Showing, isEarned ? AdsCellStatus.Finished : AdsCellStatus.Skipped)) return;
        if (isEarned) Events.OnEarnedReward.Emit(new(this));
        Events.OnClosed.Emit(new(this));
    }
}
