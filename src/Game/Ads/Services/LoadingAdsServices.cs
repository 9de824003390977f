using System.Collections;

namespace Nimbrel.AdsSystem;

/// <summary>Service for ads that are loaded in advance, at most one per placement.</summary>
public abstract class LoadingAdsService<TCell>(AdsFormat format) : SubAdsService<TCell>(format) where TCell : AdsCell
{
    /// <summary>Creates an ad for the placement. Returns null if the network does not support the format.</summary>
    protected virtual TCell? CreateAdsCell(AdsPlacement placement) => null;

    public override bool IsReady(string placementName) => StatusOf(placementName) == AdsCellStatus.WaitToShow;

    public override void Load(string placementName)
    {
        if (dictAdsCell.TryGetValue(placementName, out var old))
        {
            old.CheckLoadTime();
            if (old.AdsStatus != AdsCellStatus.Failed) return;
            Discard(placementName, old);
        }
        if (FindWithKey(placementName) is not { } placement || CreateAdsCell(placement) is not { } cell) return;
        dictAdsCell[placementName] = cell;
        cell.Load();
    }
}

/// <summary>The full-screen ads of one network.</summary>
public abstract class FullScreenAdsService<TCell, TResult>(AdsFormat format) : LoadingAdsService<TCell>(format)
    where TCell : FullScreenAdsCell
    where TResult : struct, Enum
{
    protected abstract TResult ResultOf(AdsCellStatus status);

    /// <summary>Shows the placement's ad. The returned token always gets a result, even if the ad cannot be shown.</summary>
    public virtual WaitToken<TResult> Show(string placementName, Dictionary<object, object>? parameters)
    {
        if (!IsReady(placementName)) return AdsResult.Finished<TResult>(AdsResult.Failed);
        var token = new WaitToken<TResult>();
        // Do not run the routine on this service: disabling the service would stop it, and the caller would wait forever.
        NimbrelRx.RunRoutine(ShowTimeline(placementName, dictAdsCell[placementName], parameters, token));
        return token;
    }

    private IEnumerator ShowTimeline(string placementName, TCell cell, Dictionary<object, object>? parameters, WaitToken<TResult> token)
    {
        cell.Parameters = parameters;
        cell.Show();
        while (cell.AdsStatus == AdsCellStatus.Showing)
        {
            yield return null;
            cell.CheckShowTime();
        }
        Discard(placementName, cell);
        token.SetResult(ResultOf(cell.AdsStatus));
    }
}

public class InterstitialAdsService() : FullScreenAdsService<InterstitialAdsCell, ShowInterstitialResult>(AdsFormat.Interstitial)
{
    protected override ShowInterstitialResult ResultOf(AdsCellStatus status) =>
        status == AdsCellStatus.ShowSuccess ? ShowInterstitialResult.Skipped : ShowInterstitialResult.Failed;
}

public class RewardedAdsService() : FullScreenAdsService<RewardedAdsCell, ShowRewardedResult>(AdsFormat.Rewarded)
{
    protected override ShowRewardedResult ResultOf(AdsCellStatus status) => status switch
    {
        AdsCellStatus.Finished => ShowRewardedResult.Finished,
        AdsCellStatus.Skipped => ShowRewardedResult.Skipped,
        _ => ShowRewardedResult.Failed,
    };
}

public class AppOpenAdsService() : FullScreenAdsService<AppOpenAdsCell, ShowAppOpenResult>(AdsFormat.AppOpen)
{
    protected override ShowAppOpenResult ResultOf(AdsCellStatus status) =>
        status == AdsCellStatus.ShowSuccess ? ShowAppOpenResult.Success : ShowAppOpenResult.Failed;
}

/// <summary>Service for native ads. The game shows their contents in its own widgets.</summary>
public class NativeAdsService() : LoadingAdsService<NativeAdsCell>(AdsFormat.Native)
{
    public virtual WaitToken<ShowNativeResult> Show(string placementName, NativeLayout layout, Dictionary<object, object>? parameters)
    {
        if (!IsReady(placementName)) return AdsResult.Finished<ShowNativeResult>(AdsResult.Failed);
        var cell = dictAdsCell[placementName];
        cell.Parameters = parameters;
        cell.Show(layout);
        Discard(placementName, cell);
        return AdsResult.Finished<ShowNativeResult>(cell.AdsStatus == AdsCellStatus.ShowSuccess ? AdsResult.Success : AdsResult.Failed);
    }
}
