namespace Nimbrel.AdsSystem;

/// <summary>An ad that covers the screen once, until it is closed.</summary>
public abstract class FullScreenAdsCell(AdsFormat format, AdsService adsService, AdsPlacement adsPlacement)
    : AdsCell(format, adsService, adsPlacement)
{
    /// <summary>An ad that is not on the screen by then does not come any more…</summary>
    private const float AppearSeconds = 10f;

    /// <summary>…and one whose end nobody has told by then is over.</summary>
    private const float MaxShowSeconds = 120f;

    /// <summary>It is, or was, on the screen.</summary>
    protected volatile bool isDisplayed;

    protected float timeStartShow { get; private set; }

    protected abstract void ExecuteShow();

    public void Show()
    {
        if (!TryMove(AdsCellStatus.WaitToShow, AdsCellStatus.Showing))
        {
            Complain("cannot show because not wait to show");
            return;
        }
        timeStartShow = Time.UnscaledNow;
        Execute(ExecuteShow, AdsCellStatus.Showing);
    }

    /// <summary>Ends a show of which the network tells nothing any more: whoever asked for it waits.</summary>
    public void CheckShowTime()
    {
        var seconds = Time.UnscaledNow - timeStartShow;
        if (!isDisplayed && seconds > AppearSeconds) SetAdsDisplayFailed(null, $"not on the screen within {AppearSeconds} s");
        else if (seconds > MaxShowSeconds) SetAdsClosed();
    }

    public void NotifyAdsDisplayed()
    {
        isDisplayed = true;
        Events.OnDisplayed.Emit(new(this));
    }

    public void SetAdsDisplayFailed(int? errorCode, string? errorMessage)
    {
        if (!TryMove(AdsCellStatus.Showing, AdsCellStatus.Failed))
        {
            Refuse("SetAdsShowFailed", AdsCellStatus.Showing);
            return;
        }
        Complain($"show failed: {errorMessage}");
        Events.OnDisplayFailed.Emit(new(this, errorCode, errorMessage));
    }

    /// <summary>The player closed the ad.</summary>
    public virtual void SetAdsClosed()
    {
        if (TryMove(AdsCellStatus.Showing, AdsCellStatus.ShowSuccess)) Events.OnClosed.Emit(new(this));
        else Refuse(nameof(SetAdsClosed), AdsCellStatus.Showing);
    }
}

public abstract class InterstitialAdsCell(AdsService adsService, AdsPlacement adsPlacement)
    : FullScreenAdsCell(AdsFormat.Interstitial, adsService, adsPlacement);

public abstract class AppOpenAdsCell(AdsService adsService, AdsPlacement adsPlacement)
    : FullScreenAdsCell(AdsFormat.AppOpen, adsService, adsPlacement);

/// <summary>An ad that earns the player something when he watches it to its end.</summary>
public abstract class RewardedAdsCell(AdsService adsService, AdsPlacement adsPlacement)
    : FullScreenAdsCell(AdsFormat.Rewarded, adsService, adsPlacement)
{
    /// <summary>Some networks tell of the reward only after the close.</summary>
    private const float LateRewardSeconds = 0.75f;

    /// <summary>Whoever stayed with the ad for longer has earned the reward, though the network forgot to say so.</summary>
    private const float EnoughSeconds = 30f;

    private volatile bool isEarnedRewarded;
    private volatile bool isClosed;

    public void SetEarnedReward()
    {
        if (AdsStatus == AdsCellStatus.Showing) isEarnedRewarded = isDisplayed = true;
        else Refuse(nameof(SetEarnedReward), AdsCellStatus.Showing);
    }

    public override void SetAdsClosed()
    {
        if (AdsStatus != AdsCellStatus.Showing)
        {
            Refuse(nameof(SetAdsClosed), AdsCellStatus.Showing);
            return;
        }
        if (isEarnedRewarded) End();
        else if (!isClosed) NimbrelRx.RunActionDelayUnscaledTime(End, LateRewardSeconds);
        isClosed = true;
    }

    private void End()
    {
        var isEarned = isEarnedRewarded || Time.UnscaledNow - timeStartShow > EnoughSeconds + LateRewardSeconds;
        if (!TryMove(AdsCellStatus.Showing, isEarned ? AdsCellStatus.Finished : AdsCellStatus.Skipped)) return;
        if (isEarned) Events.OnEarnedReward.Emit(new(this));
        Events.OnClosed.Emit(new(this));
    }
}
