using HouseAds;

namespace Nimbrel.AdsSystem;

public sealed class AdmobInterstitialAdsCell : InterstitialAdsCell
{
    private readonly FullScreenAd interstitial;

    public AdmobInterstitialAdsCell(AdsService service, AdsPlacement placement) : base(service, placement) =>
        interstitial = new(this, AdsFormat.Interstitial);

    protected override void ExecuteLoad() => interstitial.Load();

    protected override void ExecuteShow() => interstitial.Show();

    protected override void ExecuteDestroy() => interstitial.Destroy();
}

public sealed class AdmobRewardedAdsCell : RewardedAdsCell
{
    private readonly FullScreenAd rewarded;

    public AdmobRewardedAdsCell(AdsService service, AdsPlacement placement) : base(service, placement) => rewarded = new(this, AdsFormat.Rewarded);

    protected override void ExecuteLoad() => rewarded.Load();

    protected override void ExecuteShow() => rewarded.Show(SetEarnedReward);

    protected override void ExecuteDestroy() => rewarded.Destroy();
}

public sealed class AdmobAppOpenAdsCell : AppOpenAdsCell
{
    private readonly FullScreenAd appOpen;

    public AdmobAppOpenAdsCell(AdsService service, AdsPlacement placement) : base(service, placement) => appOpen = new(this, AdsFormat.AppOpen);

    protected override void ExecuteLoad() => appOpen.Load();

    protected override void ExecuteShow() => appOpen.Show();

    protected override void ExecuteDestroy() => appOpen.Destroy();
}

public sealed class AdmobBannerAdsCell : BannerAdsCell
{
    private readonly HouseBanner banner;

    public AdmobBannerAdsCell(AdsService service, AdsPlacement placement, BannerPosition position, BannerSize size)
        : base(service, placement, position, size)
    {
        banner = new(Enum.IsDefined(bannerPosition) ? bannerPosition : BannerPosition.Bottom, bannerSize);
        banner.Loaded += SetAdsLoaded;
        banner.LoadFailed += error => SetAdsLoadFailed((int)error.Code, error.Message);
        banner.Opened += () =>
        {
            Log.Info("1234 Admob Banner Opened");
            NotifyAdsDisplayed();
        };
        banner.Closed += () =>
        {
            Log.Info("1234 Admob Banner Closed");
            SetAdsClosed();
        };
        banner.Paid += payment => AdsPayments.Report(AdsFormat.Banner, placement.key, payment);
    }

    protected override void ExecuteLoad() => banner.Load(AdsPlacement.key);

    protected override void ExecuteShow() => banner.Show();

    protected override void ExecuteHide() => banner.Hide();

    protected override void ExecuteDestroy() => banner.Destroy();
}

/// <summary>Connects a full-screen ad to the cell that tracks its status.</summary>
internal sealed class FullScreenAd(FullScreenAdsCell cell, AdsFormat format)
{
    private HouseAd? ad;
    private bool isDestroyed;

    public void Load() => HouseNetwork.Load(format, cell.AdsPlacement.key, (loaded, error) =>
    {
        if (loaded is null || error is not null)
        {
            cell.SetAdsLoadFailed((int?)error?.Code, error?.Message);
            return;
        }
        if (isDestroyed)
        {
            // The cell was destroyed while its ad was loading.
            loaded.Destroy();
            return;
        }
        loaded.Opened += cell.NotifyAdsDisplayed;
        loaded.FailedToShow += failure => cell.SetAdsDisplayFailed((int)failure.Code, failure.Message);
        loaded.Closed += cell.SetAdsClosed;
        loaded.Paid += payment => AdsPayments.Report(format, cell.AdsPlacement.key, payment);
        ad = loaded;
        cell.SetAdsLoaded();
    });

    public void Show(Action? earned = null) => ad!.Show(earned);

    public void Destroy()
    {
        isDestroyed = true;
        AdsUtility.CallDelay(AdsConst.delayTimeDestroyAdsCell, () => ad?.Destroy());
    }
}

/// <summary>Reports ad revenue through the event OnAdsPaid.</summary>
public static class AdsPayments
{
    public static void Report(AdsFormat format, string adUnit, HousePayment payment) =>
        AdsManager.Events.OnAdsPaid.Emit(Generate(format, adUnit, payment));

    public static OnAdsPaidData Generate(AdsFormat format, string adUnit, HousePayment payment) => new()
    {
        adsServiceId = "admob",
        adsServiceName = "Admob",
        revenue = payment.Micros / 1_000_000d,
        currency = payment.CurrencyCode,
        adsFormat = format == AdsFormat.Interstitial ? "INTER" : format.ToString().ToUpperInvariant(),
        adsUnit = adUnit,
        adsNetworkName = NetworkOf(payment.AdapterClassName),
    };

    /// <summary>Returns the network's name from its adapter's class name: "Foo" for "Some.Path.FooAdapter".</summary>
    private static string NetworkOf(string? adapterClassName) => adapterClassName?.Split('.')[^1].Replace("Adapter", "") ?? "";
}
