namespace Nimbrel.AdsSystem;

/// <summary>A point in time on the three clocks used by the ad rules.</summary>
/// <param name="UnscaledAppTime">Seconds that the game has spent in the foreground.</param>
public readonly record struct AdsMoment(float RealTime, float UnscaledAppTime, int Frame)
{
    /// <summary>Time of an event that has not happened yet. Lies so far in the past that no check treats it as recent.</summary>
    public static readonly AdsMoment Never = new(-999f, -999f, -999);

    public static AdsMoment Now => new(Time.UnscaledNow, NimbrelRx.UnscaledAppTime, Time.FrameCount);
}

/// <summary>Reports whether a full-screen ad of one format is showing, and when the last ad that was actually shown ended.</summary>
public interface IFullScreenAdsManager
{
    bool IsShowing { get; }
    AdsMoment LastEndShowSuccess { get; }
}

/// <summary>Manages full-screen ads of one format. Only one full-screen ad is shown at a time.</summary>
public abstract class SubFullScreenAdsManager<TCell, TValidate, TShow>(AdsFormat format, Func<AdsService, FullScreenAdsService<TCell, TShow>> of)
    : SubAdsManager<FullScreenAdsService<TCell, TShow>, TValidate, TShow>(format, of), IFullScreenAdsManager
    where TCell : FullScreenAdsCell
    where TValidate : struct, Enum
    where TShow : struct, Enum
{
    public bool IsShowing { get; private set; }
    public AdsMoment LastStartShow { get; private set; } = AdsMoment.Never;
    public AdsMoment LastEndShow { get; private set; } = AdsMoment.Never;
    public AdsMoment LastEndShowSuccess { get; private set; } = AdsMoment.Never;

    protected override string? BusyReason => AdsManager.IsShowingAnyFullScreenAds ? "Another ads is showing" : null;

    protected abstract bool IsSuccess(TShow result);

    /// <param name="placementName">Null for any placement.</param>
    public WaitToken<TShow> Show(string? placementName = null, Dictionary<object, object>? parameters = null) =>
        Show(placementName, parameters, (service, name) => service.Show(name, parameters));

    /// <param name="where">Screen or mode that requests the ad.</param>
    /// <param name="reason">Purpose of the ad, for analytics.</param>
    public WaitToken<TShow> Show(string where, string reason) => Show(null, AdsEventDataBase.Parameters(where, reason));

    public WaitToken<TShow> Show(string placementName, string where, string reason) =>
        Show(placementName, AdsEventDataBase.Parameters(where, reason));

    protected override void OnShowStarted(string placementName)
    {
        IsShowing = true;
        LastStartShow = AdsMoment.Now;
    }

    protected override void OnShowEnded(TShow result)
    {
        LastEndShow = AdsMoment.Now;
        if (IsSuccess(result)) LastEndShowSuccess = LastEndShow;
        IsShowing = false;
    }
}

/// <summary>Manages interstitials: ads between two activities, such as two battles.</summary>
public sealed class InterstitialAdsManager()
    : SubFullScreenAdsManager<InterstitialAdsCell, ValidateInterstitialResult, ShowInterstitialResult>(AdsFormat.Interstitial, x => x.Interstitial)
{
    protected override bool IsSuccess(ShowInterstitialResult result) => result >= ShowInterstitialResult.Skipped;
}

/// <summary>Manages ads that the player chooses to watch for a reward.</summary>
public sealed class RewardedAdsManager()
    : SubFullScreenAdsManager<RewardedAdsCell, ValidateRewardedResult, ShowRewardedResult>(AdsFormat.Rewarded, x => x.Rewarded)
{
    protected override bool IsSuccess(ShowRewardedResult result) => result >= ShowRewardedResult.Skipped;
}

/// <summary>Manages ads that appear when the game starts or returns from the background.</summary>
public sealed class AppOpenAdsManager()
    : SubFullScreenAdsManager<AppOpenAdsCell, ValidateAppOpenResult, ShowAppOpenResult>(AdsFormat.AppOpen, x => x.AppOpen)
{
    protected override bool IsSuccess(ShowAppOpenResult result) => result == ShowAppOpenResult.Success;
}
