using HouseAds;
using Nimbrel.AdsSystem;
using Nimbrel.LocalizationSystem;
using Nimbrel.ToastSystem;
using Nimbrel.TutorialSystem;
using Nimbrel.UserEventHistorySystem;

namespace Game.Tests.Ads;

/// <summary>Tests the rules for when ads are shown, with the ad configuration of the released game.</summary>
public sealed class AdsRulesTests : IDisposable
{
    private readonly Host host = new Host().StartGame();

    public AdsRulesTests()
    {
        LocalizationManager.SetLanguage("en");
        Advertising.GetOrCreate().Initialize();
        // The gallery initialises the ads again after the startup. This second call must do nothing.
        Advertising.GetOrCreate().Initialize();
        Assert.True(host.RunUntil(() => AdsManager.IsInitialized && AdsManager.Rewarded.IsAnyReady(), atMostSeconds: 3));
    }

    public void Dispose() => host.Dispose();

    [Fact]
    public void Buying_ad_removal_removes_all_ads_except_rewarded_ones()
    {
        var changes = new List<bool>();
        host.Listen(GlobalStream.Ads.onRemoveAdsForeverChanged, x => changes.Add(x.removedAdsForever));
        Assert.False(AdsDI.IsRemovedAdsForever);
        var banner = AdsManager.Banner.Show();
        host.Run(1);
        Assert.True(banner.HasResulted && AdsManager.Banner.IsAnyShowing());

        AdsDI.SetRemovedAdsForeverStatus(true);
        AdsDI.SetRemovedAdsForeverStatus(true);
        Assert.Equal([true, true], changes);
        Assert.False(AdsManager.Banner.IsAnyShowing());
        Assert.Equal(ShowBannerResult.NotEnoughCondition, AdsManager.Banner.Show().Result);
        Assert.Equal(ShowInterstitialResult.NotEnoughCondition, AdsManager.Interstitial.Show().Result);
        Assert.Equal(ShowAppOpenResult.NotEnoughCondition, AdsManager.AppOpen.Show().Result);
        Assert.False(AdsManager.Rewarded.Show().IsFinished);
    }

    [Fact]
    public void App_open_ads_appear_on_resume_but_not_to_new_players_or_during_a_battle()
    {
        Assert.Null(AdAfterReturn());
        OpenGameDI.NumberOfTimeOpenGame = 2;
        // A player who quit during the first battle sees no ad.
        Assert.Null(AdAfterReturn());
        TutorialDI.SetAllCompleted();
        App.SetFocus(false);
        App.SetFocus(true);
        host.Run(1);
        Assert.Null(Scenes.Find<HouseAdView>());
        Assert.NotNull(AdAfterReturn());
        Scenes.Find<HouseAdView>()!.Close();
        host.Run(5);

        // No ad appears during a battle or just before one, because the ship could be destroyed behind it.
        SceneTransitioner.Default.LoadSceneAsync("Campaign");
        App.SetPaused(true);
        host.Frame();
        App.SetPaused(false);
        host.Run(1);
        Assert.Equal("Campaign", Scenes.Current.Name);
        Assert.Null(Scenes.Find<HouseAdView>());
        Assert.Null(AdAfterReturn());

        HouseAdView? AdAfterReturn()
        {
            App.SetPaused(true);
            host.Run(1);
            App.SetPaused(false);
            host.Run(1);
            return Scenes.Find<HouseAdView>();
        }
    }

    [Fact]
    public void Rewarded_ads_show_a_toast_only_if_they_fail()
    {
        host.Add(GameServices.Create());
        Assert.True(host.RunUntilDone(() => host.Logs.Any(x => x.Text.Contains("Bật FirebaseAnalytics"))));
        var show = AdsManager.Rewarded.Show("shop", "gems");
        Assert.True(Scenes.Find<ShowingAdsOverlayUI>()!.Object.ActiveInHierarchy);
        Assert.True(host.RunUntil(() => Scenes.Find<HouseAdView>() is { IsRewardEarned: true }, atMostSeconds: 12));
        Scenes.Find<HouseAdView>()!.buttonClose.Click();
        host.Run(0.5);
        Assert.Equal(ShowRewardedResult.Finished, show.Result);
        Assert.Null(Scenes.Find<ShowingAdsOverlayUI>());
        Assert.Null(Scenes.Find<HouseAdView>());
        Assert.Equal((1f, 0f), (UEHistory.GetTotalAmount(UEHLibrary.xemRewardVideo), UEHistory.GetTotalAmount(UEHLibrary.xemInterstitialVideo)));
        Assert.Null(Scenes.Find<ToastView>());

        // The next ad is not loaded yet.
        Assert.Equal(ShowRewardedResult.NoAdsServiceReady, AdsManager.Rewarded.Show("shop", "gems").Result);
        Assert.Equal("Ads not available now, please try again later", Scenes.Find<ToastView>()!.m_textMessage.Text);
        Assert.Equal(
            [
                "Event reward_ads_call_show where=shop, reason=gems", "Event reward_ads_finished where=shop, reason=gems",
                "Event reward_ads_call_show where=shop, reason=gems",
            ],
            host.Logs.Select(x => x.Text).Where(x => x.StartsWith("Event ")));
        host.Run(5);
        AdsManager.Rewarded.PhaseEvents.OnAfterShow.Emit(new(ShowRewardedResult.Failed, "", "", null));
        Assert.NotNull(Scenes.Find<ToastView>());
    }

    [Fact]
    public void A_rewarded_video_that_is_still_loading_starts_as_soon_as_it_is_ready()
    {
        Watch(AdsManager.Rewarded.Show());
        var video = RewardedVideo.Current.Show("shop", "gems");
        // The overlay blocks input while the ad is showing.
        Assert.NotNull(Ui.TopmostAt(Ui.ScreenCenter)?.GetInParents<ShowingAdsOverlayUI>());
        // A second click requests no second video.
        Assert.False(RewardedVideo.Current.Show("shop", "gems").Result);
        Watch(video);
        Assert.True(video.Result);

        HouseNetwork.Faults = HouseFaults.NoFill;
        video = RewardedVideo.Current.Show("shop", "gems");
        Assert.Null(Scenes.Find<ToastView>());
        host.Run(2.5);
        Assert.False(video.Result);
        Assert.Equal("Ads not available now, please try again later", Scenes.Find<ToastView>()!.m_textMessage.Text);

        void Watch(WaitTokenBase shown)
        {
            Assert.True(host.RunUntil(() => Scenes.Find<HouseAdView>() is { IsRewardEarned: true }, atMostSeconds: 12));
            Scenes.Find<HouseAdView>()!.buttonClose.Click();
            host.Run(0.5);
            Assert.True(shown.IsFinished);
        }
    }

    [Fact]
    public void The_back_key_closes_a_full_screen_ad_as_soon_as_it_can_be_closed()
    {
        // Pressing the back key by accident must not forfeit the reward.
        var video = AdsManager.Rewarded.Show("shop", "gems");
        host.Run(5);
        PressBack();
        Assert.False(video.IsFinished);
        // A second request must not remove the overlay.
        AdsManager.Rewarded.Show("shop", "gems");
        Assert.NotNull(Scenes.Find<ShowingAdsOverlayUI>());
        host.Run(6);
        PressBack();
        host.Run(1);
        Assert.Equal(ShowRewardedResult.Finished, video.Result);

        var show = AdsManager.Interstitial.Show("battle", "leave");
        PressBack();
        host.Run(2);
        PressBack();
        Assert.False(show.IsFinished);
        host.Run(2);
        PressBack();
        Assert.Equal(ShowInterstitialResult.Skipped, show.Result);

        void PressBack()
        {
            Assert.NotNull(BackManager.Topmost);
            host.Press(Input.BackKey);
        }
    }

    [Fact]
    public void A_fake_ad_returns_the_result_of_the_button_that_was_clicked()
    {
        var fake = AdsManager.GetAdsService<FakeAdsService>(FakeAdsService.id)!;
        Assert.False(fake.IsReady());
        FakeAdsService.IsInEditor = true;
        Assert.Equal((true, fake), (fake.IsReady(), AdsManager.Rewarded.SelectAdsReadyOrLoadIfNot(null)?.adsService));
        fake.ShowMode = FakeAdsShowMode.Silent;
        Assert.Equal(ShowInterstitialResult.Skipped, fake.Interstitial.Show("", null).Result);
        Assert.Equal(ShowRewardedResult.Finished, fake.Rewarded.Show("", null).Result);
        fake.ShowMode = FakeAdsShowMode.Normal;
        Assert.Equal(ShowInterstitialResult.Finished, After(fake.Interstitial.Show("", null), () => fake.FakeAdsFullScreenUI.buttonFinish));
        Assert.Equal(ShowRewardedResult.Skipped, After(fake.Rewarded.Show("", null), () => fake.FakeAdsFullScreenUI.buttonSkip));
        Assert.Equal(ShowAppOpenResult.Failed, After(fake.AppOpen.Show("", null), () => fake.FakeAdsAppOpenUI.buttonFailed));

        var layout = new NativeLayout { listImage = [new()] };
        var headline = "";
        layout.mainIcon.RegisterSetContentAction(_ => throw new InvalidOperationException("A widget is broken."));
        layout.textHeadline.RegisterSetContentAction(text => headline = text);
        var native = AdsManager.Native.Show(null, layout);
        host.Run(1.1);
        Assert.Equal((ShowNativeResult.Success, "Fake Headline"), (native.Result, headline));
        Assert.InRange(layout.starRating.content, 4f, 5f);
        Assert.All([layout.mainIcon, layout.choicesIcon, layout.listImage[0]], image => Assert.False(image.content!.IsPlaceholder));

        T After<T>(WaitToken<T> show, Func<Button> button)
        {
            host.Run(0.6);
            button().Click();
            button().Click();
            return show.Result;
        }
    }

    [Theory]
    [InlineData(AdsFormat.Interstitial, "Some.Path.FooAdapter", "INTER", "Foo")]
    [InlineData(AdsFormat.AppOpen, null, "APPOPEN", "")]
    public void Ad_revenue_events_include_the_network_name(AdsFormat format, string? adapter, string label, string network)
    {
        var paid = AdsPayments.Generate(format, "unit", new HousePayment(2_500_000, "EUR", adapter));
        Assert.Equal((2.5, "EUR", label, network, "unit"), (paid.revenue, paid.currency, paid.adsFormat, paid.adsNetworkName, paid.adsUnit));
    }

    // The last column lists which of four battles are followed by an ad.
    [Theory]
    [InlineData(GameModeType.Campaign, 3, BattleState.Win, "")]
    [InlineData(GameModeType.Campaign, 4, BattleState.Win, "2 4")]
    [InlineData(GameModeType.Campaign, 10, BattleState.Lose, "")]
    [InlineData(GameModeType.Campaign, 11, BattleState.Lose, "2 4")]
    [InlineData(GameModeType.Campaign, 10, BattleState.Null, "2 4")] // left while it was running
    [InlineData(GameModeType.Endless, 0, BattleState.Lose, "1 2 3 4")]
    [InlineData(GameModeType.BossBattle, 0, BattleState.Lose, "1 2 3 4")]
    public void Each_game_mode_has_its_own_interval_between_interstitial_ads(GameModeType mode, int levels, BattleState state, string battles)
    {
        CampaignLevelDI.MaxLevelCompleted = levels;
        var requests = new List<string>();
        host.Listen(AdsManager.Interstitial.PhaseEvents.OnAfterValidate, ad => requests.Add($"{ad.Where} {ad.Reason}"));
        var due = new List<int>();
        for (var battle = 1; battle <= 4; battle++)
        {
            GlobalStream.Battle.onEnterGameMode.Emit(mode);
            AdsBetweenBattles.CheckAndShowInter(mode, state, "leave");
            if (requests.Count > due.Count) due.Add(battle);
        }
        Assert.Equal(battles, string.Join(" ", due));
        Assert.All(requests, x => Assert.Equal($"{(mode == GameModeType.BossBattle ? "boss" : $"{mode}".ToLowerInvariant())} mode leave", x));
    }
}
