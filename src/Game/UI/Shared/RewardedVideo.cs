using Nimbrel.AdsSystem;

namespace Vantoria.UI;

/// <summary>A video that the player may watch for something in return, as the screens that offer one know it.</summary>
public interface IRewardedVideo
{
    /// <summary>One could be shown now. Screens leave out an offer that cannot be kept.</summary>
    bool IsReady { get; }

    /// <summary>True once the video was watched to its end.</summary>
    /// <param name="where">The screen that offers it, for the statistics.</param>
    /// <param name="reason">What it is watched for.</param>
    WaitToken<bool> Show(string where, string reason);
}

/// <summary>The videos of this game: those of the ad networks.</summary>
public static class RewardedVideo
{
    static RewardedVideo() => Statics.OnReset(() => Current = new OfNetworks());

    public static IRewardedVideo Current { get; set; } = new OfNetworks();

    private sealed class OfNetworks : IRewardedVideo
    {
        public bool IsReady => AdsManager.IsInitialized && AdsManager.Rewarded.IsAnyReady();

        public WaitToken<bool> Show(string where, string reason)
        {
            if (!IsReady) return WaitToken<bool>.CreateHasResulted(false);
            var watched = new WaitToken<bool>();
            AdsManager.Rewarded.Show(where, reason).OnFinish(shown => watched.SetResult(shown is { HasResulted: true, Result: ShowRewardedResult.Finished }));
            return watched;
        }
    }
}
