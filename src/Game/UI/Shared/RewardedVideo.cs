using System.Collections;
using AdsSystem;
using Nimbrel.AdsSystem;

namespace Vantoria.UI;

/// <summary>Whoever shows the videos that the player may watch for something in return.</summary>
public interface IRewardedVideo
{
    /// <inheritdoc cref="RewardedVideo.IsWatched"/>
    WaitToken<bool> Show(string where, string reason);
}

/// <summary>The videos of this game: its rewarded ads.</summary>
public static class RewardedVideo
{
    static RewardedVideo() => Statics.OnReset(() => Current = new RewardedAds());

    public static IRewardedVideo Current { get; set; } = new RewardedAds();

    /// <summary>True once the video was watched to its end. When there is none, the player is told, and the answer is false at once.</summary>
    /// <param name="where">The screen that offers it, for the statistics.</param>
    /// <param name="reason">What it is watched for.</param>
    public static async Task<bool> IsWatched(string where, string reason) =>
        await Current.Show(where, reason) is { HasResulted: true, Result: true };

    private sealed class RewardedAds : IRewardedVideo
    {
        /// <summary>The next one is on its way for a moment after each video.</summary>
        private const float Patience = 2f;

        private bool isWaiting;

        public WaitToken<bool> Show(string where, string reason)
        {
            if (AdsManager.Instance is null || isWaiting) return WaitToken<bool>.CreateHasResulted(false);
            var watched = new WaitToken<bool>();
            if (AdsManager.Rewarded.IsAnyReady()) Play();
            else NimbrelRx.RunRoutine(PlayWhenReady());
            return watched;

            IEnumerator PlayWhenReady()
            {
                isWaiting = true;
                // Who plays on meanwhile would watch it for nothing.
                var cover = Scenes.Find<ShowingAdsOverlay>()?.UI;
                cover?.Open();
                AdsManager.Rewarded.LoadAllPlacementNotReady();
                for (var begin = Time.UnscaledNow; !AdsManager.Rewarded.IsAnyReady() && Time.UnscaledNow - begin < Patience;) yield return null;
                isWaiting = false;
                cover?.Close();
                Play();
            }

            void Play() => AdsManager.Rewarded.Show(where, reason)
                .OnFinish(ad => watched.SetResult(ad.HasResulted && ad.Result == ShowRewardedResult.Finished));
        }
    }
}
