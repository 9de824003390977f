namespace Nimbrel.AdsSystem;

public enum FakeAdsActiveMode
{
    Off,
    On,

    /// <summary>Where the game is made, but not where it is played.</summary>
    OnlyOnEditor,
}

public enum FakeAdsShowMode
{
    Normal,

    /// <summary>Interstitial and rewarded ads count as watched at once.</summary>
    Silent,
}

/// <summary>A network without ads: panels with a button for each way in which an ad may end, to try every path of the game by hand.</summary>
public sealed class FakeAdsService : AdsService
{
    public const string id = "fake";

    private FakeAdsFullScreenUI? fakeAdsFullScreenUI;
    private FakeAdsBannerUI? fakeAdsBannerUI;
    private FakeAdsAppOpenUI? fakeAdsAppOpenUI;

    static FakeAdsService() => Statics.OnReset(() => IsInEditor = false);

    public FakeAdsService()
    {
        Interstitial = new FakeInterstitialAdsService(this);
        Rewarded = new FakeRewardedAdsService(this);
        AppOpen = new FakeAppOpenAdsService(this);
        Banner = new FakeBannerAdsService(this);
        MRec = new FakeMRecAdsService(this);
        Native = new FakeNativeAdsService(this);
        foreach (var service in GetAllSubAdsService())
        {
            service.listPlacement = [AdsPlacement.CreateDefault("fake_placement_id_default")];
            service.AlreadyThere = "Đã tồn tại placement với name: ";
        }
    }

    /// <summary>Set where the game is made: by the gallery and by tests.</summary>
    public static bool IsInEditor { get; set; }

    public FakeAdsActiveMode ActiveMode { get; set; } = FakeAdsActiveMode.OnlyOnEditor;
    public FakeAdsShowMode ShowMode { get; set; }

    // Seconds that an ad lets the game wait.
    public float delayShowAds = 0.5f;
    public float delayShowBanner = 1f;
    public float delayShowNative = 1f;

    // The pictures of the native ad.
    public required Sprite nativeMainIcon;
    public required Sprite nativeChoicesIcon;
    public required Sprite nativeImage;

    public override InterstitialAdsService Interstitial { get; }
    public override RewardedAdsService Rewarded { get; }
    public override AppOpenAdsService AppOpen { get; }
    public override BannerAdsService Banner { get; }
    public override MRecAdsService MRec { get; }
    public override NativeAdsService Native { get; }

    public FakeAdsFullScreenUI FakeAdsFullScreenUI => fakeAdsFullScreenUI ??= Make<FakeAdsFullScreenUI>("Fake Ads Full Screen UI");
    public FakeAdsBannerUI FakeAdsBannerUI => fakeAdsBannerUI ??= Make<FakeAdsBannerUI>("Fake Ads Banner UI");
    public FakeAdsAppOpenUI FakeAdsAppOpenUI => fakeAdsAppOpenUI ??= Make<FakeAdsAppOpenUI>("Fake Ads App Open UI");

    public bool HasFakeAdsBannerUiInstance => fakeAdsBannerUI is not null;

    /// <summary>Each placement of each format.</summary>
    public bool IsReady() => ActiveMode switch
    {
        FakeAdsActiveMode.On => true,
        FakeAdsActiveMode.OnlyOnEditor => IsInEditor,
        _ => false,
    };

    /// <summary>After so many real seconds, whatever becomes of the service meanwhile.</summary>
    internal static void Later(float seconds, Action act) => NimbrelRx.RunActionDelayUnscaledTime(act, seconds);

    /// <summary>Opens the panel whose buttons say how the ad ends.</summary>
    internal WaitToken<TResult> ShowFullScreen<TResult>(string title, TResult whenSilent) where TResult : struct, Enum
    {
        if (ShowMode == FakeAdsShowMode.Silent) return WaitToken<TResult>.CreateHasResulted(whenSilent);
        var token = new WaitToken<TResult>();
        Later(delayShowAds, () => FakeAdsFullScreenUI.Open(
            title,
            skip: () => End(nameof(ShowRewardedResult.Skipped)),
            finish: () => End(nameof(ShowRewardedResult.Finished)),
            fail: () => End(nameof(ShowRewardedResult.Failed))));
        return token;

        void End(string result) => token.SetResult(AdsResult.Of<TResult>(result));
    }

    protected override WaitToken<bool> ExecuteInitialize() => WaitToken<bool>.CreateHasResulted(true);

    private T Make<T>(string name) where T : Component => Templates.Require($"Nimbrel/AdsSystem/FakeAds/{name}").CreateObject(parent: Object).Require<T>();
}
