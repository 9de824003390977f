using AdsSystem;
using Nimbrel.AdsSystem;

namespace Game.Tests.Ads;

/// <summary>A network that does nothing by itself: the test says when and how it answers.</summary>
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

    /// <summary>The last ad that was asked for.</summary>
    public AdsCell Last { get; private set; } = null!;

    /// <summary>How the network starts; at once when none is given.</summary>
    public Func<WaitToken<bool>>? Start { get; init; }

    /// <summary>Has each ad as soon as it is asked for.</summary>
    public bool LoadsAtOnce { get; set; } = true;

    /// <summary>It cannot show what it has loaded.</summary>
    public bool IsBroken { get; init; }

    /// <summary>It throws whatever it is asked about its rewarded ads.</summary>
    public bool IsMad { get; set; }

    /// <summary>Its own way to show a rewarded ad, and to answer.</summary>
    public Func<WaitToken<ShowRewardedResult>?>? OwnShow { get; init; }

    /// <summary>What it was told to do.</summary>
    public List<string> Calls { get; } = [];

    /// <summary>A game with these networks, which are ready.</summary>
    public static Host Play(params ReadOnlySpan<ScriptedAds> networks)
    {
        var host = new Host().StartGame();
        Join(host, networks);
        return host;
    }

    /// <summary>Brings these networks into a game that runs already.</summary>
    public static void Join(Host host, params ReadOnlySpan<ScriptedAds> networks)
    {
        var home = new SceneObject("ads") { new AdsManager { listAdsService = [.. networks] }, new AdsConditionEnterGameMode() };
        foreach (var network in networks) home.Add(network);
        host.Add(home);
        Assert.True(host.RunUntil(() => AdsManager.IsInitialized, atMostSeconds: 6));
        host.Run(1.1);
    }

    /// <summary>
    /// Lets the network answer: "open", "reward", "close", "fail", "loaded" and "no fill"; a number lets so many seconds pass.
    /// </summary>
    public void Answer(Host host, string script, bool elsewhere = false)
    {
        var ad = Last;
        foreach (var word in script.Split(',', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries))
        {
            if (double.TryParse(word, out var seconds)) host.Run(seconds);
            else if (elsewhere) Threads.Elsewhere(() => Answer(ad, word));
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

    private void Do(AdsCell ad, string what)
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
            protected override void ExecuteLoad() => ads.Do(this, "load");
            protected override void ExecuteShow() => ads.Do(this, "show");
            protected override void ExecuteDestroy() { }
        }
    }

    private sealed class Rewards(ScriptedAds ads) : RewardedAdsService
    {
        public override bool IsReady(string placementName) =>
            ads.IsMad ? throw new InvalidOperationException("The network is mad.") : base.IsReady(placementName);

        public override WaitToken<ShowRewardedResult> Show(string placementName, Dictionary<object, object>? parameters) =>
            ads.OwnShow is { } show ? show()! : base.Show(placementName, parameters);

        protected override RewardedAdsCell CreateAdsCell(AdsPlacement placement) => new Cell(ads, placement);

        private sealed class Cell(ScriptedAds ads, AdsPlacement placement) : RewardedAdsCell(ads, placement)
        {
            protected override void ExecuteLoad() => ads.Do(this, "load");
            protected override void ExecuteShow() => ads.Do(this, "show");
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
            protected override void ExecuteLoad() => ads.Do(this, "load");
            protected override void ExecuteShow() => ads.Do(this, NimbrelRx.IsMainThread ? "show" : "show elsewhere");
            protected override void ExecuteHide() => ads.Do(this, NimbrelRx.IsMainThread ? "hide" : "hide elsewhere");
            protected override void ExecuteDestroy() { }
        }
    }
}
