using Nimbrel.AdsSystem;

namespace Game.Tests.Ads;

/// <summary>Tests that each ad request gets exactly one result, whatever the network's callbacks do.</summary>
public class CallbackTests
{
    private const double MaxShowSeconds = 121;

    // The first column lists the network's callbacks. Numbers between them are waits in seconds.
    [Theory]
    [InlineData("open, reward, close", ShowRewardedResult.Finished)]
    [InlineData("open, reward, reward, close, close", ShowRewardedResult.Finished)]
    [InlineData("reward, close", ShowRewardedResult.Finished)]
    [InlineData("open, 5, close", ShowRewardedResult.Skipped)]
    [InlineData("open, close, close", ShowRewardedResult.Skipped)]
    [InlineData("open, close, 0.5, reward", ShowRewardedResult.Finished)]
    [InlineData("open, close, 0.5, close, reward", ShowRewardedResult.Finished)]
    [InlineData("open, close, 1, reward", ShowRewardedResult.Skipped)]
    [InlineData("open, 31, close", ShowRewardedResult.Finished)]
    [InlineData("open, 29.5, close", ShowRewardedResult.Skipped)]
    [InlineData("fail", ShowRewardedResult.Failed)]
    [InlineData("fail, reward, close, open", ShowRewardedResult.Failed)]
    [InlineData("open, close, 0.1, fail", ShowRewardedResult.Failed)]
    [InlineData("", ShowRewardedResult.Failed, 10)]
    [InlineData("11, open, reward, close", ShowRewardedResult.Failed)]
    [InlineData("open", ShowRewardedResult.Finished, MaxShowSeconds)]
    [InlineData("open, reward", ShowRewardedResult.Finished, MaxShowSeconds)]
    [InlineData("reward", ShowRewardedResult.Finished, MaxShowSeconds)]
    public void A_rewarded_ad_returns_one_result_even_if_its_network_misbehaves(string answers, ShowRewardedResult expected, double timeout = 0)
    {
        foreach (var onOtherThread in new[] { false, true })
        {
            var network = new ScriptedAds { serviceId = "net" };
            using var host = ScriptedAds.Play(network);
            var (ends, earned, closed) = (new List<ShowRewardedResult>(), 0, 0);
            host.Listen(AdsManager.Rewarded.PhaseEvents.OnAfterShow, shown => ends.Add(shown.showResult));
            host.Listen(AdsManager.Rewarded.Events.OnEarnedReward, _ => earned++);
            host.Listen(AdsManager.Rewarded.Events.OnClosed, _ => closed++);

            var show = AdsManager.Rewarded.Show("shop", "gems");
            network.Answer(host, answers, onOtherThread);
            host.Run(timeout + 1);

            Assert.True(show.HasResulted);
            Assert.Equal([expected], ends);
            Assert.Equal(expected, show.Result);
            Assert.Equal((expected == ShowRewardedResult.Finished ? 1 : 0, expected == ShowRewardedResult.Failed ? 0 : 1), (earned, closed));
            Assert.False(AdsManager.IsShowingAnyFullScreenAds);
            // The network must load its next ad.
            Assert.True(host.RunUntil(() => AdsManager.Rewarded.IsAnyReady(), atMostSeconds: 4));
        }
    }

    [Fact]
    public void An_ad_request_gets_a_result_even_if_the_network_throws_or_never_responds()
    {
        var (throwing, mute, blank, good) = (
            new ScriptedAds { serviceId = "mad" }, new ScriptedAds { serviceId = "mute", ShowOverride = () => new() },
            new ScriptedAds { serviceId = "blank", ShowOverride = () => null }, new ScriptedAds { serviceId = "good" });
        using var host = ScriptedAds.Play(throwing, mute, blank, good);
        throwing.ThrowsForRewardedAds = true;
        var never = AdsManager.Rewarded.Show();
        // The time limit must also end an ad that is shown while the battle is paused.
        Time.Scale = 0f;
        host.Run(120);
        Assert.False(never.IsFinished);
        host.Run(11);
        Assert.Equal((ShowRewardedResult.Failed, false), (never.Result, AdsManager.IsShowingAnyFullScreenAds));
        Time.Scale = 1f;

        AdsManager.ListAdsService.Remove(mute);
        Assert.Equal(ShowRewardedResult.Failed, AdsManager.Rewarded.Show().Result);

        AdsManager.ListAdsService.Remove(blank);
        // The network wrongly reports that an ad was closed, although none has been shown yet.
        good.Answer(host, "close");
        var show = AdsManager.Rewarded.Show();
        good.Answer(host, "open, reward, close, 0.1");
        Assert.Equal(ShowRewardedResult.Finished, show.Result);
        Assert.Single(host.Errors, x => x.Contains("The network has failed."));
    }

    [Theory]
    [InlineData("loaded, loaded", true)]
    [InlineData("loaded, no fill", true)]
    [InlineData("no fill, loaded", false)]
    [InlineData("no fill, no fill", false)]
    public void Repeated_load_callbacks_for_an_ad_are_ignored(string answers, bool isReady)
    {
        var network = new ScriptedAds { serviceId = "net", LoadsAtOnce = false };
        using var host = ScriptedAds.Play(network);
        var callbackCount = 0;
        host.Listen(AdsManager.Rewarded.Events.OnLoaded, _ => callbackCount++);
        host.Listen(AdsManager.Rewarded.Events.OnLoadFailed, _ => callbackCount++);
        network.Answer(host, answers, onOtherThread: true);
        host.Frame();
        Assert.Equal((isReady, 1), (AdsManager.Rewarded.IsAnyReady(), callbackCount));
    }

    [Fact]
    public void An_ad_that_never_finishes_loading_is_requested_again()
    {
        var network = new ScriptedAds { serviceId = "net", LoadsAtOnce = false };
        using var host = ScriptedAds.Play(network);
        var forgotten = network.Last;
        network.Calls.Clear();
        host.Run(28);
        Assert.Empty(network.Calls);
        Assert.Equal(ShowRewardedResult.NoAdsServiceReady, AdsManager.Rewarded.Show().Result);
        network.LoadsAtOnce = true;
        host.Run(12);
        Assert.True(AdsManager.Rewarded.IsAnyReady());
        host.ClearLogs();
        forgotten.SetAdsLoaded();
        Assert.Equal("net rewarded ads cannot SetAdsLoaded because AdsStatus is not Loading. Ads Placement: default", Assert.Single(host.Errors));
    }

    [Fact]
    public void A_banner_that_was_hidden_while_loading_stays_hidden()
    {
        var network = new ScriptedAds { serviceId = "net", LoadsAtOnce = false };
        using var host = ScriptedAds.Play(network);
        network.Calls.Clear();
        var show = AdsManager.Banner.Show();
        Assert.Equal((true, false), (AdsManager.Banner.IsAnyShowingOrWillShow(), AdsManager.Banner.IsAnyShowing()));
        AdsManager.Banner.HideAll();
        network.Answer(host, "loaded", onOtherThread: true);
        host.Run(0.1);
        Assert.Equal((ShowBannerResult.Success, false), (show.Result, AdsManager.Banner.IsAnyShowing()));
        Assert.Equal(ShowBannerResult.Success, AdsManager.Banner.Show().Result);
        Assert.Equal("load hide show", network.Calls.TakeAll());

        Assert.Equal(ShowBannerResult.Pending, AdsManager.Banner.Show("second").Result);
        AdsManager.Banner.Hide("default");
        var never = AdsManager.Banner.Show("second");
        host.Run(31);
        Assert.Equal(ShowBannerResult.Failed, never.Result);
        Assert.Equal(ShowBannerResult.Success, AdsManager.Banner.Show("default").Result);
    }
}
