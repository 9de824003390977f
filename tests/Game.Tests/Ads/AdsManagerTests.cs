/*
 * Tests how AdsManager starts its networks and picks one for an ad, with scripted networks in a
 * test host. The tests move time on with host.Run or a network script, then compare the results,
 * the calls that the networks logged and the events gathered in a list. TakeAll empties a list as
 * it reads it, so a check sees only what came after the one before.
 */
using Nimbrel.AdsSystem;

namespace Game.Tests.Ads;

public class AdsManagerTests
{
    [Fact]
    public void Slow_ad_networks_are_skipped_until_they_are_ready()
    {
        // The test holds this token open, so the "late" network is still starting until SetResult
        // is called near the end.
        var (started, late) = (0, new WaitToken<bool>());
        ScriptedAds Network(string id, Func<WaitToken<bool>> start) => new()
        {
            serviceId = id, Start = () =>
            {
                started++;
                return start();
            },
        };
        using var host = new Host().StartGame();
        // One network for each way a start can go: no answer, a late yes, a no, canceled, faulted,
        // an exception and a prompt yes. Later checks pick networks by position, so the order
        // matters.
        ScriptedAds[] networks =
        [
            Network("never", () => new()), Network("late", () => late), Network("no", () => WaitToken<bool>.CreateHasResulted(false)),
            Network("canceled", WaitToken<bool>.CreateCanceled), Network("faulted", () => WaitToken<bool>.CreateFaulted("broken")),
            Network("throws", () => throw new InvalidOperationException("broken")), Network("good", () => WaitToken<bool>.CreateHasResulted(true)),
        ];
        var events = new List<string>();
        AdsManager.OnHasInstance(() => events.Add("instance"));
        AdsManager.OnInitialized(() => events.Add("initialized"));
        // The null entry is an empty slot in the list. The expected lists below show that it stays
        // there while failed networks are taken out.
        var root = new SceneObject("ads") { new AdsManager { listAdsService = [.. networks, null] } };
        foreach (var network in networks) root.Add(network);
        // Set before host.Add, so that the manager does not start by itself and the test controls
        // both calls of Initialize.
        root.Require<AdsManager>().autoInitializeOnStart = false;
        host.Add(root);
        Assert.Equal("instance", events.TakeAll());
        // An inactive AdsManager cannot be initialised. The failed attempt must not prevent the next one.
        root.Active = false;
        AdsManager.Instance!.Initialize();
        root.Active = true;
        AdsManager.Instance.Initialize();

        host.Run(0.5);
        // A count of seven also shows that the attempt on the inactive object started no network.
        // "never" and "late" are still open, so initialising is not over yet.
        Assert.Equal((networks.Length, false), (started, AdsManager.IsInitialized));
        // A network that is ready loads its ads without waiting for the others.
        Assert.Contains("load", networks[^1].Calls);
        // This makes 5.3 seconds in all. The manager stops waiting for silent networks somewhere
        // after 0.5 seconds and before that, and keeps only the one that said yes, plus the null.
        host.Run(4.8);
        Assert.True(AdsManager.IsInitialized);
        Assert.Equal("initialized", events.TakeAll());
        Assert.Equal(["good", null], AdsManager.ListAdsService.Select(service => service?.ServiceId));
        host.Run(1.1);
        Assert.True(AdsManager.Rewarded.IsAnyReady());

        late.SetResult(true);
        host.Run(0.1);
        // A network that answers after the wait is over still joins, and takes its configured
        // place ahead of "good" instead of going to the end.
        Assert.Equal(["late", "good", null], AdsManager.ListAdsService.Select(service => service?.ServiceId));
        Assert.Contains("load", networks[1].Calls);
    }

    [Fact]
    public void A_refused_ad_request_shows_no_ad_and_returns_the_reason()
    {
        var (network, rule) = (new ScriptedAds { serviceId = "net" }, new Rule());
        using var host = ScriptedAds.Play(network);
        host.Add(new SceneObject("rule") { rule });
        // The null condition causes an error but does not refuse the ad. The refusal comes from
        // rule, which says no until AllowsAds is set.
        AdsManager.Interstitial.listCondition.AddRange([null, rule]);
        var events = new List<string>();
        host.Listen(AdsManager.Interstitial.PhaseEvents.OnAfterValidate, x => events.Add($"{x.validateResult} {x.adsServiceIdWillShow} {x.Where}"));
        host.Listen(AdsManager.Interstitial.PhaseEvents.OnAfterShow, x => events.Add($"{x.showResult} {x.adsServiceIdShowed} {x.Where}"));

        Assert.Equal(ShowInterstitialResult.NotEnoughCondition, AdsManager.Interstitial.Show("battle", "leave").Result);
        Assert.Equal("There is null interstitial condition in the list", Assert.Single(host.Errors));
        // Both events fire for a refused request too. The two spaces in a row surround an empty
        // network id, as no network was picked.
        Assert.Equal("NotEnoughCondition  battle/NotEnoughCondition  battle", events.TakeAll("/"));
        rule.AllowsAds = true;
        Assert.Equal(ShowInterstitialResult.NoAdsServiceReady, AdsManager.Interstitial.Show("unknown place").Result);
        Assert.Equal("NoAdsServiceReady  /NoAdsServiceReady  ", events.TakeAll("/"));
        Assert.Equal((false, AdsMoment.Never), (AdsManager.Interstitial.IsShowing, AdsManager.Interstitial.LastStartShow));

        var show = AdsManager.Interstitial.Show("battle", "leave");
        Assert.Equal((false, "Success net battle"), (show.IsFinished, events.TakeAll("/")));
        // While one full-screen ad is open, further requests of either format get Pending at once.
        // The list is then cleared, so that only the end of the first ad is checked.
        Assert.Equal(ShowInterstitialResult.Pending, AdsManager.Interstitial.Show().Result);
        Assert.Equal(ShowRewardedResult.Pending, AdsManager.Rewarded.Show().Result);
        events.Clear();
        network.Answer(host, "open, close, 0.1");
        Assert.Equal((ShowInterstitialResult.Skipped, "Skipped net battle"), (show.Result, events.TakeAll("/")));
        Assert.True(AdsManager.IsApplicationResumeFromFullScreenAds);
        host.Run(0.5);
        Assert.False(AdsManager.IsApplicationResumeFromFullScreenAds);
    }

    [Fact]
    public void An_ad_is_shown_by_the_first_network_that_has_one_ready()
    {
        var (empty, broken, spare) = (
            new ScriptedAds { serviceId = "empty", LoadsAtOnce = false }, new ScriptedAds { serviceId = "broken", IsBroken = true },
            new ScriptedAds { serviceId = "spare" });
        using var host = ScriptedAds.Play(empty, broken, spare);
        empty.Interstitial.AddPlacement("late", "key");
        // Starting up and adding the placement may log calls too, so the lists are cleared to
        // leave only what Show causes.
        empty.Calls.Clear();
        spare.Calls.Clear();
        var events = new List<string>();
        host.Listen(AdsManager.Interstitial.PhaseEvents.OnAfterValidate, x => events.Add($"{x.validateResult} {x.adsServiceIdWillShow}"));
        host.Listen(AdsManager.Interstitial.PhaseEvents.OnAfterShow, x => events.Add($"{x.showResult} {x.adsServiceIdShowed}"));
        // "broken" is the first network with an ad ready, and its failure ends the request:
        // "spare" gets no call. "empty" is passed over, but is told to load once for a later
        // request.
        Assert.Equal(ShowInterstitialResult.Failed, AdsManager.Interstitial.Show().Result);
        Assert.Equal("SuccessButFailedOnShow broken/Failed broken", events.TakeAll("/"));
        Assert.Equal("load", empty.Calls.TakeAll());
        Assert.Equal("", spare.Calls.TakeAll());
        Assert.False(AdsManager.IsShowingAnyFullScreenAds);
        Assert.Equal(AdsMoment.Never, AdsManager.Interstitial.LastEndShowSuccess);
    }

    [Fact]
    public void An_ad_placement_needs_a_key_and_a_unique_name()
    {
        var network = new ScriptedAds { serviceId = "net" };
        using var host = ScriptedAds.Play(network);
        network.Calls.Clear();
        Assert.False(network.Interstitial.AddPlacement("default", "other"));
        Assert.Equal("Cannot add interstitial placement because exist: default", Assert.Single(host.Errors));
        // A blank key is accepted when the placement is added, but Load then makes no call to the
        // network.
        Assert.True(network.Interstitial.AddPlacement("shop", " "));
        AdsManager.Interstitial.Load("shop");
        Assert.Empty(network.Calls);
        Assert.True(network.Interstitial.RemovePlacement("shop"));
        Assert.False(network.Interstitial.RemovePlacement("shop"));
        // Formats that the network does not support fail immediately.
        Assert.Equal(ShowNativeResult.NoAdsServiceReady, AdsManager.Native.Show(null, new NativeLayout()).Result);
        Assert.Equal(ShowNativeResult.Failed, network.Native.Show("default", new NativeLayout(), null).Result);
        Assert.False(network.AppOpen.AddPlacement("x", "y"));
    }

    private sealed class Rule : AdsCondition
    {
        public bool AllowsAds { get; set; }

        public override bool CanShow() => AllowsAds;
    }
}
