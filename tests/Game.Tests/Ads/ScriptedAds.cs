using AdsSystem;
using Nimbrel.AdsSystem;

namespace Game.Tests.Ads;

/// <summary>Fake ad network whose callbacks are triggered by the test.</summary>
internal sealed class ScriptedAds : AdsService
{
    public ScriptedAds()
    {
        Interstitial = new Interstitials(this) { listPlacement = [AdsPlacement.CreateDefault("key")] };
        Rewarded = new Rewards(this) { listPlacement = [AdsPlacement.CreateDefault("key")] };
        Banner = new Banners(this) { listPlacement = [AdsPlacement.CreateDefault("key"), new("second", "key")] };
    }

    public override InterstitialAdsService Interstitial { get; }
    public override RewardedAdsService Rewarded { get; }
    public override BannerAdsService Banner { get; }

    /// <summary>The ad on which the game last called Load, Show or Hide.</summary>
    public AdsCell Last { get; private set; } = null!;

    /// <summary>Called to initialise the network. If null, the network is ready immediately.</summary>
    public Func<WaitToken<bool>>? Start { get; init; }

    /// <summary>True if every ad is loaded as soon as it is requested.</summary>
    public bool LoadsAtOnce { get; set; } = true;

    /// <summary>True to throw an exception when a loaded ad is shown.</summary>
    public bool IsBroken { get; init; }

    /// <summary>True to throw an exception when the game checks whether a rewarded ad is ready.</summary>
    public bool ThrowsForRewardedAds { get; set; }

    /// <summary>Called instead of showing a rewarded ad. Null for the default behaviour.</summary>
    public Func<WaitToken<ShowRewardedResult>?>? ShowOverride { get; init; }

    /// <summary>Calls that the network has received, such as "load" and "show".</summary>
    public List<string> Calls { get; } = [];

    /// <summary>Starts a game with the given ad networks, and waits until they are ready.</summary>
    public static Host Play(params ReadOnlySpan<ScriptedAds> networks)
    {
        var host = new Host().StartGame();
        Join(host, networks);
        return host;
    }

    /// <summary>Adds the given networks to a running game.</summary>
    public static void Join(Host host, params ReadOnlySpan<ScriptedAds> networks)
    {
        var root = new SceneObject("ads") { new AdsManager { listAdsService = [.. networks] }, new AdsConditionEnterGameMode() };
        foreach (var network in networks) root.Add(network);
        host.Add(root);
        Assert.True(host.RunUntil(() => AdsManager.IsInitialized, atMostSeconds: 6));
        host.Run(1.1);
    }

    /// <summary>Triggers the callbacks listed in a script, such as "open, 2, close". Numbers are waits in seconds.</summary>
    public void Answer(Host host, string script, bool onOtherThread = false)
    {
        var ad = Last;
        foreach (var word in script.Split(',', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries))
        {
            if (double.TryParse(word, out var seconds)) host.Run(seconds);
            else if (onOtherThread) Threads.RunOnOtherThread(() => Answer(ad, word));
            else Answer(ad, word);
        }
    }

    protected override WaitToken<bool> ExecuteInitialize() => Start?.Invoke() ?? WaitToken<bool>.CreateHasResulted(true);

    private static void Answer(AdsCell ad, string word)
    {
        switch (word)
        {
            case "loaded": ad.SetAdsLoaded(); break;
            case "no fill": ad.SetAdsLoadFailed(3, "no fill"); break;
            case "open": ((FullScreenAdsCell)ad).NotifyAdsDisplayed(); break;
            case "fail": ((FullScreenAdsCell)ad).SetAdsDisplayFailed(null, "broken"); break;
            case "close": ((FullScreenAdsCell)ad).SetAdsClosed(); break;
            case "reward": ((RewardedAdsCell)ad).SetEarnedReward(); break;
            default: throw new ArgumentException(word);
        }
    }

    private void Record(AdsCell ad, string what)
    {
        Last = ad;
        Calls.Add(what);
        if (what == "load" && LoadsAtOnce) ad.SetAdsLoaded();
        if (what == "show" && IsBroken) throw new InvalidOperationException("The network is broken.");
    }

    private sealed class Interstitials(ScriptedAds ads) : InterstitialAdsService
    {
        protected override InterstitialAdsCell CreateAdsCell(AdsPlacement placement) => new Cell(ads, placement);

        private sealed class Cell(ScriptedAds ads, AdsPlacement placement) : InterstitialAdsCell(ads, placement)
        {
            protected override void ExecuteLoad() => ads.Record(this, "load");
            protected override void ExecuteShow() => ads.Record(this, "show");
            protected override void ExecuteDestroy() { }
        }
    }

    private sealed class Rewards(ScriptedAds ads) : RewardedAdsService
    {
        public override bool IsReady(string placementName) =>
            ads.ThrowsForRewardedAds ? throw new InvalidOperationException("The network has failed.") : base.IsReady(placementName);

        public override WaitToken<ShowRewardedResult> Show(string placementName, Dictionary<object, object>? parameters) =>
            ads.ShowOverride is { } show ? show()! : base.Show(placementName, parameters);

        protected override RewardedAdsCell CreateAdsCell(AdsPlacement placement) => new Cell(ads, placement);

        private sealed class Cell(ScriptedAds ads, AdsPlacement placement) : RewardedAdsCell(ads, placement)
        {
            protected override void ExecuteLoad() => ads.Record(this, "load");
            protected override void ExecuteShow() => ads.Record(this, "show");
            protected override void ExecuteDestroy() { }
        }
    }

    private sealed class Banners(ScriptedAds ads) : BannerAdsService
    {
        protected override BannerAdsCell CreateAdsCell(AdsPlacement placement, BannerPosition position, BannerSize size) =>
            new Cell(ads, placement, position, size);

        private sealed class Cell(ScriptedAds ads, AdsPlacement placement, BannerPosition position, BannerSize size)
            : BannerAdsCell(ads, placement, position, size)
        {
            protected override void ExecuteLoad() => ads.Record(this, "load");
            protected override void ExecuteShow() => ads.Record(this, NimbrelRx.IsMainThread ? "show" : "show elsewhere");
            protected override void ExecuteHide() => ads.Record(this, NimbrelRx.IsMainThread ? "hide" : "hide elsewhere");
            protected override void ExecuteDestroy() { }
        }
    }
}
