using System.Collections;
using Nimbrel.AdsSystem;

namespace Vantoria.UI;

/// <summary>Shows videos that the player can watch for a reward.</summary>
public interface IRewardedVideo
{
    /// <summary>Shows a video. The result is true if the player watched it to the end.</summary>
    WaitToken<bool> Show(string where, string reason);
}

/// <summary>Shows videos that the player can watch for a reward. These are ads, unless a test replaces <see cref="Current"/>.</summary>
public static class RewardedVideo
{
    static RewardedVideo() => Statics.OnReset(() => Current = new RewardedAds());

    public static IRewardedVideo Current { get; set; } = new RewardedAds();

    /// <summary>Shows a video. Returns true if the player watched it to the end.</summary>
    /// <param name="where">The screen that offers the video, for the statistics.</param>
    /// <param name="reason">What the player gets for watching, for the statistics.</param>
    public static async Task<bool> IsWatched(string where, string reason) =>
        await Current.Show(where, reason) is { HasResulted: true, Result: true };

    private sealed class RewardedAds : IRewardedVideo
    {
        /// <summary>Seconds to wait for a video. After that, a toast says that none is available.</summary>
        private const float LoadTimeoutSeconds = 2f;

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
                // Cover the screen, so that the player cannot leave the offer before the video starts.
                var cover = Scenes.Find<ShowingAdsOverlay>()?.ShowingAdsOverlayUI;
                cover?.Open();
                AdsManager.Rewarded.LoadAllPlacementNotReady();
                for (var begin = Time.UnscaledNow; !AdsManager.Rewarded.IsAnyReady() && Time.UnscaledNow - begin < LoadTimeoutSeconds;)
                    yield return null;
                isWaiting = false;
                cover?.Close();
                Play();
            }

            void Play() => AdsManager.Rewarded.Show(where, reason)
                .OnFinish(ad => watched.SetResult(ad.HasResulted && ad.Result == ShowRewardedResult.Finished));
        }
    }
}
