using Nimbrel.AdsSystem;

namespace AdsSystem;

/// <summary>Covers the game while an ad is on its way or on the screen, so that nobody plays on behind it.</summary>
public sealed class ShowingAdsOverlay : Component
{
    private ShowingAdsOverlayUI? showingAdsOverlayUI;

    public ShowingAdsOverlayUI UI => showingAdsOverlayUI ??=
        Templates.Require("Nimbrel/AdsSystem/ShowingAdsOverlay/Showing Ads Overlay UI").CreateObject(parent: Object).Require<ShowingAdsOverlayUI>();

    protected override void OnStart()
    {
        AdsManager.Interstitial.PhaseEvents.OnAfterValidate.SubscribeUntilDestroy(
            asked => OpenWhen(asked.validateResult == ValidateInterstitialResult.Success), this);
        AdsManager.Interstitial.PhaseEvents.OnAfterShow.SubscribeUntilDestroy(_ => CloseWhenOver(), this);
        AdsManager.Rewarded.PhaseEvents.OnAfterValidate.SubscribeUntilDestroy(
            asked => OpenWhen(asked.validateResult == ValidateRewardedResult.Success), this);
        AdsManager.Rewarded.PhaseEvents.OnAfterShow.SubscribeUntilDestroy(_ => CloseWhenOver(), this);
    }

    /// <summary>A second request that is refused ends nothing.</summary>
    private void CloseWhenOver()
    {
        if (!AdsManager.IsShowingAnyFullScreenAds) UI.Close();
    }

    private void OpenWhen(bool isShowing)
    {
        if (isShowing) UI.Open();
    }
}

/// <summary>A layer over the whole game with an icon that turns.</summary>
public sealed class ShowingAdsOverlayUI : Component
{
    public required Transform loadingIcon;

    /// <summary>Degrees a second.</summary>
    public float rotateSpeed = 180f;

    public void Open() => Object.Active = true;

    public void Close() => Object.Active = false;

    protected override void OnUpdate() => loadingIcon.LocalRotation += rotateSpeed * Time.UnscaledDelta;
}
