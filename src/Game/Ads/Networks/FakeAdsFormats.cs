/*
 * Simulates the ad formats without contacting a network. Each service keeps the FakeAdsService
 * that created it and takes its readiness, delays and panels from there. Interstitial and rewarded
 * ads share one full-screen panel, while app-open ads and banners have their own. Show returns a
 * token that is completed at once, after a delay, or by a button click, depending on the format
 * and mode. Show does not check IsReady, and placement names are ignored, so all placements of a
 * format act as one.
 */
namespace Nimbrel.AdsSystem;

// Fake ads need no loading. Whether they are ready depends only on the network's ActiveMode.

public sealed class FakeInterstitialAdsService(FakeAdsService fake) : InterstitialAdsService
{
    public override bool IsReady(string placementName) => fake.IsReady();

    public override void Load(string placementName) { }

    /// <summary>
    /// The clicked button decides the result. Silent mode answers Skipped, which
    /// AdsActionHistoryRecorder still counts as a watched interstitial.
    /// </summary>
    public override WaitToken<ShowInterstitialResult> Show(string placementName, Dictionary<object, object>? parameters) =>
        fake.ShowFullScreen("Đây là interstitial ads test", whenSilent: ShowInterstitialResult.Skipped);
}

public sealed class FakeRewardedAdsService(FakeAdsService fake) : RewardedAdsService
{
    public override bool IsReady(string placementName) => fake.IsReady();

    public override void Load(string placementName) { }

    /// <summary>
    /// Silent mode must answer Finished here, because it is the only rewarded result that
    /// AdsActionHistoryRecorder counts as watched.
    /// </summary>
    public override WaitToken<ShowRewardedResult> Show(string placementName, Dictionary<object, object>? parameters) =>
        fake.ShowFullScreen("Đây là rewarded ads test", whenSilent: ShowRewardedResult.Finished);
}

public sealed class FakeAppOpenAdsService(FakeAdsService fake) : AppOpenAdsService
{
    public override bool IsReady(string placementName) => fake.IsReady();

    public override void Load(string placementName) { }

    /// <summary>
    /// Bypasses ShowFullScreen, so the silent mode has no effect on this format: the panel opens
    /// after delayShowAds, and the token stays pending until a button is clicked.
    /// </summary>
    public override WaitToken<ShowAppOpenResult> Show(string placementName, Dictionary<object, object>? parameters)
    {
        var token = new WaitToken<ShowAppOpenResult>();
        FakeAdsService.RunAfter(fake.delayShowAds, () => fake.FakeAdsAppOpenUI.Open(
            success: () => token.SetResult(ShowAppOpenResult.Success),
            failed: () => token.SetResult(ShowAppOpenResult.Failed)));
        return token;
    }
}

public sealed class FakeBannerAdsService(FakeAdsService fake) : BannerAdsService
{
    /// <summary>
    /// True from a call of Show until its delay ends or Hide cancels it.
    /// </summary>
    private bool willShow;

    public override bool IsReady(string placementName) => fake.IsReady();

    public override bool IsShowing(string placementName) => fake.FakeAdsBannerUI.IsOpening;

    /// <summary>
    /// Covers the delay as well as the visible banner. With the default delay of 1 second, half a
    /// second after Show this is true while IsShowing is still false for a closed banner.
    /// </summary>
    public override bool IsShowingOrWillShow(string placementName) => willShow || IsShowing(placementName);

    /// <summary>
    /// The token completes with Success when the delay ends, even if Hide has cancelled the banner
    /// by then.
    /// </summary>
    public override WaitToken<ShowBannerResult> Show(
        string placementName, BannerPosition position, BannerSize size, Dictionary<object, object>? parameters)
    {
        willShow = true;
        var token = new WaitToken<ShowBannerResult>();
        FakeAdsService.RunAfter(fake.delayShowBanner, () =>
        {
            // The banner may have been hidden during the delay.
            if (willShow) fake.FakeAdsBannerUI.Open();
            willShow = false;
            token.SetResult(ShowBannerResult.Success);
        });
        return token;
    }

    public override void Hide(string placementName)
    {
        willShow = false;
        // The check comes first because reading FakeAdsBannerUI creates the panel if there is
        // none, which would be pointless just to close it.
        if (fake.HasFakeAdsBannerUiInstance) fake.FakeAdsBannerUI.Close();
    }
}

/// <summary>Fake ads in the MREC format. Every request to show one succeeds, but nothing is shown.</summary>
public sealed class FakeMRecAdsService(FakeAdsService fake) : MRecAdsService
{
    public override bool IsReady(string placementName) => fake.IsReady();

    public override WaitToken<ShowMRecResult> Show(
        string placementName, MRecPosition position, MRecSize size, Dictionary<object, object>? parameters) =>
        WaitToken<ShowMRecResult>.CreateHasResulted(ShowMRecResult.Success);

    public override void Hide(string placementName) { }
}

public sealed class FakeNativeAdsService(FakeAdsService fake) : NativeAdsService
{
    public override bool IsReady(string placementName) => fake.IsReady();

    public override void Load(string placementName) { }

    /// <summary>
    /// The layout is filled in place when the delay ends, so it must still be usable then. The
    /// token completes only after that, so whoever waits for it finds the contents set.
    /// </summary>
    public override WaitToken<ShowNativeResult> Show(string placementName, NativeLayout layout, Dictionary<object, object>? parameters)
    {
        var token = new WaitToken<ShowNativeResult>();
        FakeAdsService.RunAfter(fake.delayShowNative, () =>
        {
            Fill(layout);
            token.SetResult(ShowNativeResult.Success);
        });
        return token;
    }

    private static void Fill(NativeLayout layout)
    {
        layout.mainIcon.SetContent(GetSprite("main icon"));
        layout.choicesIcon.SetContent(GetSprite("choices icon"));
        // Rounds to one decimal, giving 4.0 to 5.0: a random 4.234 becomes 42.34, then 42, then
        // 4.2.
        layout.starRating.SetContent(MathF.Round(Rng.Range(4f, 5f) * 10f) / 10f);
        layout.textHeadline.SetContent("Fake Headline");
        layout.textBody.SetContent("Fake Body");
        layout.textCallToAction.SetContent("Fake Call To Action");
        layout.textAdvertiser.SetContent("Fake Advertiser");
        layout.textStore.SetContent("Fake Store");
        layout.textPrice.SetContent("Fake Price");
        // A layout may have no image slots. If it has several, only the first is filled.
        if (layout.listImage.Count > 0) layout.listImage[0].SetContent(GetSprite("image 1"));
    }

    private static Sprite GetSprite(string name) => Art.Sprite($"{FakeAdsService.Folder}fake ads native {name}");
}
