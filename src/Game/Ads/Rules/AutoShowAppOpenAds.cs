/*
 * Runs two routines that lead to an app-open ad: one polls after the start until an ad is ready or
 * time runs out, the other waits after a resume until no other full-screen ad is showing.
 * OnApplicationPause cancels pending routines so that they do not compete.
 */
using System.Collections;
using Nimbrel.AdsSystem;

namespace AdsSystem;

/// <summary>Shows an ad when the game starts or returns from the background.</summary>
public sealed class AutoShowAppOpenAds : Singleton<AutoShowAppOpenAds>
{
    private const float ReadyPollSeconds = 0.5f;
    private const float OtherAdsPollSeconds = 0.25f;

    private Routine? checkAndShowAdsWhenOpenAppCr;
    private Routine? checkAndShowAdsEveryTimeResumeAppCr;

    public bool ignoreFirstTimeOpenGame = true;
    public bool showWhenOpenApp = true;

    /// <summary>Seconds to wait for an ad when the game starts.</summary>
    public float showWhenOpenAppTimeout = 10f;

    public bool showEveryTimeResumeApp = true;

    /// <summary>
    /// The first session, with a count of 1, shows no ads; the second does.
    /// </summary>
    private bool IsIgnore => ignoreFirstTimeOpenGame && OpenGameDI.NumberOfTimeOpenGame < 2;

    protected override void OnStart()
    {
        if (showWhenOpenApp && !IsIgnore) checkAndShowAdsWhenOpenAppCr = StartRoutine(ShowWhenReady());
    }

    protected override void OnApplicationPause(bool paused)
    {
        // The resume routine takes over from the start routine. If ads on resume are off, the
        // start routine may keep waiting.
        if (showEveryTimeResumeApp) StopRoutine(checkAndShowAdsWhenOpenAppCr);
        StopRoutine(checkAndShowAdsEveryTimeResumeAppCr);
        if (!paused && showEveryTimeResumeApp && !IsIgnore) checkAndShowAdsEveryTimeResumeAppCr = StartRoutine(ShowAfterOtherAds());
    }

    private IEnumerator ShowWhenReady()
    {
        var startTime = Time.UnscaledNow;
        while (AdsManager.Instance is null || !AdsManager.AppOpen.IsAnyReady())
        {
            // Tested only after the readiness check fails, so an ad that is ready at the last poll
            // is still shown.
            if (Time.UnscaledNow - startTime > showWhenOpenAppTimeout)
            {
                Log.Info("Auto Show AppOpenAds When Open App Timeout");
                yield break;
            }
            yield return new WaitRealSeconds(ReadyPollSeconds);
        }
        AdsManager.AppOpen.Show();
    }

    private static IEnumerator ShowAfterOtherAds()
    {
        if (AdsManager.Instance is null) yield break;
        while (AdsManager.IsShowingAnyFullScreenAds) yield return new WaitRealSeconds(OtherAdsPollSeconds);
        AdsManager.AppOpen.Show();
    }
}
