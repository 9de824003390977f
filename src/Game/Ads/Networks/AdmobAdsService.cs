/*
 * Connects the game's ad formats to the house network. The nested services each hold one default
 * placement and create the cell that handles a placement when the base class asks for it.
 * Initialization first swaps in the test placements if test mode is on, then starts the network,
 * and reports the outcome through a single token shared by all callers.
 */
using HouseAds;

namespace Nimbrel.AdsSystem;

/// <summary>The ads service that the game uses. Despite its name, it shows the ads of the <see cref="HouseNetwork"/>.</summary>
public sealed class AdmobAdsService : AdsService
{
    public const string interstitialAdUnitTest = "house/test/interstitial";
    public const string rewardedAdUnitTest = "house/test/rewarded";
    public const string bannerAdUnitTest = "house/test/banner";
    public const string appOpenAdUnitTest = "house/test/app-open";

    private WaitToken<bool>? wtExecuteInitialize;

    /// <summary>True to request the network's test ads instead of the placements' own ads.</summary>
    public bool enableTestMode;

    public override InterstitialAdsService Interstitial { get; } =
        new AdmobInterstitialAdsService { listPlacement = [AdsPlacement.CreateDefault("house/interstitial")] };

    public override RewardedAdsService Rewarded { get; } =
        new AdmobRewardedAdsService { listPlacement = [AdsPlacement.CreateDefault("house/rewarded")] };

    public override BannerAdsService Banner { get; } =
        new AdmobBannerAdsService { listPlacement = [AdsPlacement.CreateDefault("house/banner")] };

    public override AppOpenAdsService AppOpen { get; } =
        new AdmobAppOpenAdsService { listPlacement = [AdsPlacement.CreateDefault("house/app-open")] };

    /// <summary>
    /// The token is stored before the network starts, because the callback completes it through the
    /// field, and so that repeated calls get the same token instead of initializing again. The
    /// result is true as soon as the network responds, whatever it says about available ads, and
    /// false if the start-up action itself fails.
    /// </summary>
    protected override WaitToken<bool> ExecuteInitialize()
    {
        if (wtExecuteInitialize is not null) return wtExecuteInitialize;
        wtExecuteInitialize = new WaitToken<bool>();
        var hasBegun = SafeCall.Run(() =>
        {
            ApplyTestModeIfEnable();
            HouseNetwork.Initialize(_ => wtExecuteInitialize.SetResult(true));
        });
        if (!hasBegun) wtExecuteInitialize.SetResult(false);
        return wtExecuteInitialize;
    }

    /// <summary>
    /// Runs during the first initialization, so changing the flag after that does not swap any
    /// placements.
    /// </summary>
    private void ApplyTestModeIfEnable()
    {
        if (!enableTestMode) return;
        Use(Interstitial, interstitialAdUnitTest);
        Use(Rewarded, rewardedAdUnitTest);
        Use(Banner, bannerAdUnitTest);
        Use(AppOpen, appOpenAdUnitTest);

        static void Use(SubAdsService service, string adUnit)
        {
            // The list is emptied first so that the test key replaces the configured placements
            // instead of joining them. Interstitial, for example, is left with one placement,
            // which requests "house/test/interstitial".
            service.ClearListPlacement();
            service.AddPlacement(AdsPlacement.defaultName, adUnit);
        }
    }
}

public sealed class AdmobInterstitialAdsService : InterstitialAdsService
{
    protected override InterstitialAdsCell CreateAdsCell(AdsPlacement placement) => new AdmobInterstitialAdsCell(AdsService, placement);
}

public sealed class AdmobRewardedAdsService : RewardedAdsService
{
    protected override RewardedAdsCell CreateAdsCell(AdsPlacement placement) => new AdmobRewardedAdsCell(AdsService, placement);
}

public sealed class AdmobAppOpenAdsService : AppOpenAdsService
{
    protected override AppOpenAdsCell CreateAdsCell(AdsPlacement placement) => new AdmobAppOpenAdsCell(AdsService, placement);
}

public sealed class AdmobBannerAdsService : BannerAdsService
{
    protected override BannerAdsCell CreateAdsCell(AdsPlacement placement, BannerPosition position, BannerSize size) =>
        new AdmobBannerAdsCell(AdsService, placement, position, size);
}
