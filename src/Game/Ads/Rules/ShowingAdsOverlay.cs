namespace Nimbrel.AdsSystem;

/// <summary>Covers the game while a full-screen ad is opening or showing.</summary>
public sealed class ShowingAdsOverlay : Component
{
    private ShowingAdsOverlayUI? showingAdsOverlayUI;

    public ShowingAdsOverlayUI ShowingAdsOverlayUI => showingAdsOverlayUI ??=
        Templates.Require("Nimbrel/AdsSystem/ShowingAdsOverlay/Showing Ads Overlay UI").CreateObject(parent: Object).Require<ShowingAdsOverlayUI>();

    protected override void OnStart()
    {
        AdsManager.Interstitial.PhaseEvents.OnAfterValidate.SubscribeUntilDestroy(
            request => OpenWhen(request.validateResult == ValidateInterstitialResult.Success), this);
        AdsManager.Interstitial.PhaseEvents.OnAfterShow.SubscribeUntilDestroy(_ => CloseWhenOver(), this);
        AdsManager.Rewarded.PhaseEvents.OnAfterValidate.SubscribeUntilDestroy(
            request => OpenWhen(request.validateResult == ValidateRewardedResult.Success), this);
        AdsManager.Rewarded.PhaseEvents.OnAfterShow.SubscribeUntilDestroy(_ => CloseWhenOver(), this);
    }

    private void CloseWhenOver()
    {
        // OnAfterShow is also raised for a request that is refused because another ad is showing.
        if (!AdsManager.IsShowingAnyFullScreenAds) ShowingAdsOverlayUI.Close();
    }

    private void OpenWhen(bool isShowing)
    {
        if (isShowing) ShowingAdsOverlayUI.Open();
    }
}

/// <summary>Covers the game with a rotating icon while a full-screen ad is opening or showing.</summary>
public sealed class ShowingAdsOverlayUI : Component
{
    public required Transform loadingIcon;

    /// <summary>Rotation speed of the icon in degrees per second.</summary>
    public float rotateSpeed = 180f;

    public void Open() => Object.Active = true;

    public void Close() => Object.Active = false;

    protected override void OnUpdate() => loadingIcon.LocalRotation += rotateSpeed * Time.UnscaledDelta;
}
