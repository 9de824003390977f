using Nimbrel.AdsSystem;
using Nimbrel.ToastSystem;
using Nimbrel.UserEventHistorySystem;

namespace AdsSystem;

/// <summary>Counts the ads that the player has watched.</summary>
public sealed class AdsActionHistoryRecorder : Component
{
    private static AdsManager? recorded;

    static AdsActionHistoryRecorder() => Statics.OnReset(() => recorded = null);

    protected override void OnStart()
    {
        // Subscribe only once to each AdsManager, so that no ad is counted twice.
        if (recorded == AdsManager.Instance) return;
        recorded = AdsManager.Instance;
        AdsManager.Interstitial.PhaseEvents.OnAfterShow.Subscribe(shown =>
        {
            if (shown.showResult is ShowInterstitialResult.Skipped or ShowInterstitialResult.Finished) Count(UEHLibrary.xemInterstitialVideo);
        });
        AdsManager.Rewarded.PhaseEvents.OnAfterShow.Subscribe(shown =>
        {
            if (shown.showResult == ShowRewardedResult.Finished) Count(UEHLibrary.xemRewardVideo);
        });
    }

    private static void Count(string eventName) => UEHistory.PlusAmountToday(eventName, 1f);
}

/// <summary>Shows a toast if the player tries to watch a rewarded ad and none is available.</summary>
public sealed class ToastWhenShowRewardAdsFailed : Component
{
    protected override void OnStart() => AdsManager.Rewarded.PhaseEvents.OnAfterShow.SubscribeUntilDestroy(shown =>
    {
        if (shown.showResult is ShowRewardedResult.NoAdsServiceReady or ShowRewardedResult.Failed) ToastMultiple.Show_L_UI("no ads now");
    }, this);
}
