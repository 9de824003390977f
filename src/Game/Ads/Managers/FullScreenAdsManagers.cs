namespace Nimbrel.AdsSystem;

/// <summary>A moment by the three clocks that rules about ads may ask; long ago when it never was.</summary>
/// <param name="UnscaledAppTime">Counts only while the game is in the foreground.</param>
public readonly record struct AdsMoment(float RealTime, float UnscaledAppTime, int Frame)
{
    public static readonly AdsMoment Never = new(-999f, -999f, -999);

    public static AdsMoment Now => new(Time.UnscaledNow, NimbrelRx.UnscaledAppTime, Time.FrameCount);
}

/// <summary>What is on the screen now, or was last, of a format that covers it.</summary>
public interface IFullScreenAdsManager
{
    bool IsShowing { get; }
    AdsMoment LastEndShowSuccess { get; }
}

/// <summary>A format that covers the screen. Only one such ad shows at a time.</summary>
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

    protected override string? Busy => AdsManager.IsShowingAnyFullScreenAds ? "Another ads is showing" : null;

    protected abstract bool IsSuccess(TShow result);

    /// <param name="placementName">None for any.</param>
    public WaitToken<TShow> Show(string? placementName = null, Dictionary<object, object>? parameters = null) =>
        Show(placementName, parameters, (service, name) => service.Show(name, parameters));

    /// <param name="where">The screen or mode that asks.</param>
    /// <param name="reason">What it asks for.</param>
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

/// <summary>Ads between two things that the player does.</summary>
public sealed class InterstitialAdsManager()
    : SubFullScreenAdsManager<InterstitialAdsCell, ValidateInterstitialResult, ShowInterstitialResult>(AdsFormat.Interstitial, x => x.Interstitial)
{
    protected override bool IsSuccess(ShowInterstitialResult result) => result >= ShowInterstitialResult.Skipped;
}

/// <summary>Ads that the player chooses to watch for something.</summary>
public sealed class RewardedAdsManager()
    : SubFullScreenAdsManager<RewardedAdsCell, ValidateRewardedResult, ShowRewardedResult>(AdsFormat.Rewarded, x => x.Rewarded)
{
    protected override bool IsSuccess(ShowRewardedResult result) => result >= ShowRewardedResult.Skipped;
}

/// <summary>Ads before the game, when it starts or comes back.</summary>
public sealed class AppOpenAdsManager()
    : SubFullScreenAdsManager<AppOpenAdsCell, ValidateAppOpenResult, ShowAppOpenResult>(AdsFormat.AppOpen, x => x.AppOpen)
{
    protected override bool IsSuccess(ShowAppOpenResult result) => result == ShowAppOpenResult.Success;
}
