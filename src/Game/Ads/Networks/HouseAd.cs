using Nimbrel.AdsSystem;

namespace HouseAds;

/// <summary>One ad of the house that covers the screen, for one show.</summary>
public sealed class HouseAd(AdsFormat format)
{
    private HouseAdView? view;
    private bool isDestroyed;

    public event Action? Opened;
    public event Action<HouseError>? FailedToShow;
    public event Action? Closed;
    public event Action<HousePayment>? Paid;

    /// <param name="earned">Hears when the player has watched enough for his reward.</param>
    public void Show(Action? earned = null) => HouseNetwork.Later(() =>
    {
        if (isDestroyed) return;
        if (!SafeCall.Run(() => Open(earned))) HouseNetwork.Answer(() => FailedToShow?.Invoke(new HouseError(HouseErrorCode.Internal, "The picture could not be made")));
    });

    /// <summary>Takes the ad away, also from the screen.</summary>
    public void Destroy()
    {
        isDestroyed = true;
        Closed = null;
        view?.Close();
    }

    private void Open(Action? earned)
    {
        var picture = Templates.Require("House Ads/Full Screen").Build();
        // A new scene must not take the ad away from under its player.
        Scenes.Persistent.Add(picture);
        view = picture.Require<HouseAdView>();
        view.Play(format, () => HouseNetwork.Answer(earned), () => HouseNetwork.Answer(Closed));
        HouseNetwork.Answer(Opened);
        HouseNetwork.Answer(() => Paid?.Invoke(HouseBanner.Nothing));
    }
}

/// <summary>One ad of the house that stands at an edge of the screen. A tap on it shows the large picture.</summary>
public sealed class HouseBanner(BannerPosition position, BannerSize size)
{
    /// <summary>The house pays itself nothing.</summary>
    internal static readonly HousePayment Nothing = new(0, "USD", HouseNetwork.Adapter);

    private HouseBannerView? view;
    private bool isLarge;

    public event Action? Loaded;
    public event Action<HouseError>? LoadFailed;

    /// <summary>The large picture.</summary>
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
            var picture = Templates.Require("House Ads/Banner").Build();
            Scenes.Persistent.Add(picture);
            view = picture.Require<HouseBannerView>();
            view.Place(position, size);
            view.button.Clicked.Add(OpenLarge);
            HouseNetwork.Answer(() => Paid?.Invoke(Nothing));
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

    private void OpenLarge()
    {
        if (isLarge) return;
        isLarge = true;
        var large = new HouseAd(AdsFormat.AppOpen);
        large.Opened += () => Opened?.Invoke();
        large.FailedToShow += _ => isLarge = false;
        large.Closed += () =>
        {
            isLarge = false;
            Closed?.Invoke();
        };
        large.Show();
    }
}
