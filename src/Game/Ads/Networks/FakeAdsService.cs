namespace Nimbrel.AdsSystem;

public enum FakeAdsActiveMode
{
    Off,
    On,

    /// <summary>Enabled in the gallery and in tests, but not in the released game.</summary>
    OnlyOnEditor,
}

public enum FakeAdsShowMode
{
    Normal,

    /// <summary>Interstitials and rewarded ads are immediately reported as watched, without showing anything.</summary>
    Silent,
}

/// <summary>An ad network for manual tests. Its ads have one button for each possible result.</summary>
public sealed class FakeAdsService : AdsService
{
    public const string id = "fake";

    /// <summary>Folder of the panels and sprites that the fake ads show.</summary>
    internal const string Folder = "Nimbrel/AdsSystem/FakeAds/";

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
            service.DuplicatePlacementMessage = "Đã tồn tại placement với name: ";
        }
    }

    /// <summary>True in the gallery and in tests, where <see cref="FakeAdsActiveMode.OnlyOnEditor"/> enables fake ads.</summary>
    public static bool IsInEditor { get; set; }

    public FakeAdsActiveMode ActiveMode { get; set; } = FakeAdsActiveMode.OnlyOnEditor;
    public FakeAdsShowMode ShowMode { get; set; }

    // Seconds until an ad appears.
    public float delayShowAds = 0.5f;
    public float delayShowBanner = 1f;
    public float delayShowNative = 1f;

    public override InterstitialAdsService Interstitial { get; }
    public override RewardedAdsService Rewarded { get; }
    public override AppOpenAdsService AppOpen { get; }
    public override BannerAdsService Banner { get; }
    public override MRecAdsService MRec { get; }
    public override NativeAdsService Native { get; }

    public FakeAdsFullScreenUI FakeAdsFullScreenUI => fakeAdsFullScreenUI ??= CreatePanel<FakeAdsFullScreenUI>("Fake Ads Full Screen UI");
    public FakeAdsBannerUI FakeAdsBannerUI => fakeAdsBannerUI ??= CreatePanel<FakeAdsBannerUI>("Fake Ads Banner UI");
    public FakeAdsAppOpenUI FakeAdsAppOpenUI => fakeAdsAppOpenUI ??= CreatePanel<FakeAdsAppOpenUI>("Fake Ads App Open UI");

    public bool HasFakeAdsBannerUiInstance => fakeAdsBannerUI is not null;

    /// <summary>Returns true if ads are ready. The result is the same for all placements and formats.</summary>
    public bool IsReady() => ActiveMode switch
    {
        FakeAdsActiveMode.On => true,
        FakeAdsActiveMode.OnlyOnEditor => IsInEditor,
        _ => false,
    };

    /// <summary>Runs the action after a delay in real seconds, even if the service is destroyed meanwhile.</summary>
    internal static void RunAfter(float seconds, Action action) => NimbrelRx.RunActionDelayUnscaledTime(action, seconds);

    /// <summary>Opens a panel whose buttons choose the result of the ad. In silent mode, immediately returns <paramref name="whenSilent"/>.</summary>
    internal WaitToken<TResult> ShowFullScreen<TResult>(string title, TResult whenSilent) where TResult : struct, Enum
    {
        if (ShowMode == FakeAdsShowMode.Silent) return WaitToken<TResult>.CreateHasResulted(whenSilent);
        var token = new WaitToken<TResult>();
        RunAfter(delayShowAds, () => FakeAdsFullScreenUI.Open(
            title,
            skip: () => End(nameof(ShowRewardedResult.Skipped)),
            finish: () => End(nameof(ShowRewardedResult.Finished)),
            fail: () => End(nameof(ShowRewardedResult.Failed))));
        return token;

        void End(string result) => token.SetResult(AdsResult.Of<TResult>(result));
    }

    protected override WaitToken<bool> ExecuteInitialize() => WaitToken<bool>.CreateHasResulted(true);

    private T CreatePanel<T>(string name) where T : Component =>
        Templates.Require(Folder + name).CreateObject(parent: Object).Require<T>();
}
