namespace Nimbrel.AdsSystem;

public enum AdsFormat { Banner, Interstitial, Rewarded, Native, AppOpen, MRec }

public enum ValidateInterstitialResult { Null = -1, Pending, NotEnoughCondition, NoAdsServiceReady, Success, SuccessButFailedOnShow }

public enum ValidateRewardedResult { Null = -1, Pending, NotEnoughCondition, NoAdsServiceReady, Success, SuccessButFailedOnShow }

public enum ValidateAppOpenResult { Null = -1, Pending, NotEnoughCondition, NoAdsServiceReady, Success, SuccessButFailedOnShow }

public enum ValidateBannerResult { Null = -1, Pending, NotEnoughCondition, NoAdsServiceReady, Success }

public enum ValidateMRecResult { Null = -1, Pending, NotEnoughCondition, NoAdsServiceReady, Success }

public enum ValidateNativeResult { Null = -1, NotEnoughCondition, NoAdsServiceReady, Success, SuccessButFailedOnShow }

/// <summary>Result of showing an interstitial. Only fake ads return Finished. Real networks return Skipped even after a complete ad.</summary>
public enum ShowInterstitialResult { Null = -1, Pending, NotEnoughCondition, NoAdsServiceReady, Failed, Skipped, Finished }

/// <summary>Result of showing a rewarded ad. Only Finished earns the reward.</summary>
public enum ShowRewardedResult { Null = -1, Pending, NotEnoughCondition, NoAdsServiceReady, Failed, Skipped, Finished }

public enum ShowAppOpenResult { Null = -1, Pending, NotEnoughCondition, NoAdsServiceReady, Failed, Success }

public enum ShowBannerResult { Null = -1, Pending, NotEnoughCondition, NoAdsServiceReady, Failed, Success }

public enum ShowMRecResult { Null = -1, Pending, NotEnoughCondition, NoAdsServiceReady, Failed, Success }

public enum ShowNativeResult { Null = -1, NotEnoughCondition, NoAdsServiceReady, Failed, Success }

/// <summary>Names shared by the result enums. Their numeric values differ, so results are converted by name.</summary>
internal static class AdsResult
{
    public const string Pending = nameof(Pending);
    public const string NotEnoughCondition = nameof(NotEnoughCondition);
    public const string NoAdsServiceReady = nameof(NoAdsServiceReady);
    public const string Failed = nameof(Failed);
    public const string Success = nameof(Success);
    public const string SuccessButFailedOnShow = nameof(SuccessButFailedOnShow);

    public static TResult Of<TResult>(string name) where TResult : struct, Enum => Enum.Parse<TResult>(name);

    public static WaitToken<TResult> Finished<TResult>(string name) where TResult : struct, Enum =>
        WaitToken<TResult>.CreateHasResulted(Of<TResult>(name));
}
