using Nimbrel.AdsSystem;

namespace HouseAds;

/// <summary>A full-screen house ad. Each instance can be shown only once.</summary>
public sealed class HouseAd(AdsFormat format)
{
    private HouseAdView? view;
    private bool isDestroyed;

    public event Action? Opened;
    public event Action<HouseError>? FailedToShow;
    public event Action? Closed;
    public event Action<HousePayment>? Paid;

    /// <param name="earned">Called when the player has watched long enough to earn the reward.</param>
    public void Show(Action? earned = null) => HouseNetwork.RunDelayed(() =>
    {
        if (isDestroyed) return;
        if (!SafeCall.Run(() => Open(earned)))
            HouseNetwork.Respond(() => FailedToShow?.Invoke(new HouseError(HouseErrorCode.Internal, "Cannot create the ad's view")));
    });

    /// <summary>Closes the ad, or prevents it from opening.</summary>
    public void Destroy()
    {
        isDestroyed = true;
        Closed = null;
        view?.Close();
    }

    private void Open(Action? earned)
    {
        var root = Templates.Require("House Ads/Full Screen").Build();
        // Persistent, since a scene change must not remove the ad while the player is watching.
        Scenes.Persistent.Add(root);
        view = root.Require<HouseAdView>();
        view.Play(format, () => HouseNetwork.Respond(earned), () => HouseNetwork.Respond(Closed));
        HouseNetwork.Respond(Opened);
        HouseNetwork.Respond(() => Paid?.Invoke(HouseBanner.NoRevenue));
    }
}

/// <summary>A house ad at an edge of the screen. A click on it opens a full-screen ad.</summary>
public sealed class HouseBanner(BannerPosition position, BannerSize size)
{
    /// <summary>Payment reported for house ads, which earn nothing.</summary>
    internal static readonly HousePayment NoRevenue = new(0, "USD", HouseNetwork.Adapter);

    private HouseBannerView? view;
    private bool isFullScreenAdOpen;

    public event Action? Loaded;
    public event Action<HouseError>? LoadFailed;

    /// <summary>Raised when a click on the banner has opened a full-screen ad.</summary>
    public event Action? Opened;

    public event Action? Closed;
    public event Action<HousePayment>? Paid;

    public void Load(string key) => HouseNetwork.Load(AdsFormat.Banner, key, (_, error) =>
    {
        if (error is null) Loaded?.Invoke();
        else LoadFailed?.Invoke(error);
    });

    public void Show()
    {
        if (!view.IsAlive())
        {
            var root = Templates.Require("House Ads/Banner").Build();
            Scenes.Persistent.Add(root);
            view = root.Require<HouseBannerView>();
            view.Place(position, size);
            view.button.Clicked.Add(OpenFullScreenAd);
            HouseNetwork.Respond(() => Paid?.Invoke(NoRevenue));
        }
        view.Object.Active = true;
    }

    public void Hide()
    {
        if (view.IsAlive()) view.Object.Active = false;
    }

    public void Destroy()
    {
        if (view.IsAlive()) view.Object.Destroy();
    }

    private void OpenFullScreenAd()
    {
        if (isFullScreenAdOpen) return;
        isFullScreenAdOpen = true;
        var fullScreenAd = new HouseAd(AdsFormat.AppOpen);
        fullScreenAd.Opened += () => Opened?.Invoke();
        fullScreenAd.FailedToShow += _ => isFullScreenAdOpen = false;
        fullScreenAd.Closed += () =>
        {
            isFullScreenAdOpen = false;
            Closed?.Invoke();
        };
        fullScreenAd.Show();
    }
}
