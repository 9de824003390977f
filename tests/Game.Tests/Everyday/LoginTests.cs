using Game.Tests.UI;
using Nimbrel.LocalizationSystem;

namespace Game.Tests.Everyday;

/// <summary>Tests the daily login reward and the offers that are paid for by watching ads.</summary>
public sealed class LoginTests : IDisposable
{
    [Scene("test/greeting")]
    public static readonly SceneTemplate Greeting = new(() => [new SceneObject("greeting") { new DailyRewardCheckAndShow() }]);

    private readonly Host host = new Host().StartGame();
    private readonly Videos videos = new();

    public LoginTests()
    {
        LocalizationManager.SetLanguage("en");
        RewardedVideo.Current = videos;
        DailyRewardTable.InitTable([new() { Day = 1, GameItemId = "boom", Amount = 1 }, new() { Day = 2, GameItemId = "boom", Amount = 10 }]);
        DayChange.RunIfNewDay();
    }

    public void Dispose() => host.Dispose();

    private static PopupDailyRewardManager Popup => PopupDailyRewardManager.OpenStatic();

    private static string Shown => string.Join(" ", Popup.listItemUI.Select(day => day.receiveStatus));

    private void StartNextDay()
    {
        host.Calendar.Advance(TimeSpan.FromDays(1));
        DayChange.RunIfNewDay();
        host.Run(0.5);
    }

    [Fact]
    public void The_login_reward_can_be_claimed_only_once_a_day()
    {
        var reminders = new Reminders();
        IReminders.Service = reminders;
        foreach (var (owned, before, after) in ((float, string, string)[])
            [
                (1, "CanReceive CannotReceive", "Received CannotReceive"), (11, "Received CanReceive", "Received Received"),
                (12, "CanReceive CannotReceive", "Received CannotReceive"),
            ])
        {
            Assert.Equal(before, Shown);
            host.Run(0.5);
            Popup.buttonCollect.Click();
            Popup.buttonCollect.Click();
            host.Run(0.5);
            Assert.Equal(after, Shown);
            Assert.Equal((owned, false), (GameItemDI.GetAmount("boom"), Popup.buttonCollectX2.Interactable));
            Assert.Equal(Clock.Today.AddDays(1).AddHours(9), Assert.Single(reminders.Pending).Value.fireTime);
            // The popup stays open past midnight.
            StartNextDay();
        }
        Assert.Empty(host.Errors);
    }

    [Theory]
    [InlineData(false, false, 1)]
    [InlineData(true, false, 2)]
    [InlineData(false, true, 2)]
    [InlineData(true, true, 4)]
    public void VIP_and_a_watched_ad_each_double_the_login_reward(bool isVip, bool withAd, float expected)
    {
        VipTable.InitTable([new() { Level = 1, PointRequired = 10 }]);
        VipBenefitTable.InitTable([new() { Level = 1, BenefitId = VipBenefitLibrary.double_daily_reward, BenefitValue = 1 }]);
        if (isVip) VipDI.PlusPoint(10);
        var popup = Popup;
        Assert.Equal(isVip ? "2" : "1", popup.listItemUI[0].textAmount.Text);
        videos.IsWatched = false;
        popup.buttonCollectX2.Click();
        Assert.True(DailyRewardDI.IsCanReceiveToday());
        videos.IsWatched = true;
        (withAd ? popup.buttonCollectX2 : popup.buttonCollect).Click();
        host.Run(0.5);
        Assert.Equal((expected, 1), (GameItemDI.GetAmount("boom"), DailyRewardDI.ReceivedToDay));
        Assert.Equal(expected, Assert.Single(PopupRewardsReceivedManager.Instance.Object.GetAllInChildren<RewardItemUI>()).amount);
    }

    [Fact]
    public void The_second_click_of_a_double_click_on_the_login_reward_does_not_start_an_ad()
    {
        var collect = Popup.buttonCollect;
        host.Run(0.5);
        var place = collect.Object.Rect!.ScreenPosition;
        collect.Click();
        host.Run(0.5);
        Assert.True(PopupRewardsReceivedManager.Instance.viewAnim.IsOpen);
        host.Tap(place);
        Assert.Equal((1f, false), (GameItemDI.GetAmount("boom"), PopupRewardsReceivedManager.Instance.viewAnim.IsOpen));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_login_reward_opens_automatically_only_once_per_session(bool byScene)
    {
        for (var arrival = 1; arrival <= 3; arrival++)
        {
            if (byScene)
            {
                Templates.AddFrom(typeof(LoginTests).Assembly);
                SceneTransitioner.Default.LoadSceneAsync("test/greeting");
            }
            else DailyRewardShower.CheckAndShow();
            host.Run(3);
            var popup = ViewResources.Instance.GetView("daily reward");
            Assert.Equal(arrival == 1, popup?.IsOpen == true);
            popup?.Close();
            host.Run(0.5);
        }
    }

    [Fact]
    public void An_item_that_costs_several_ads_is_granted_after_the_last_one()
    {
        DailyRewardAdsTable.InitTable([new() { Id = "purse", GameItemId = "coin", GameItemAmount = 2, NumberSalePerDay = 2, PriceAds = 3 }]);
        var claimed = 0;
        host.Listen(GlobalStream.DailyRewardAds.onClaimReward, _ => claimed++);
        var sources = new List<(string?, string?)>();
        host.Listen(MoneyDI.onTransaction, money => sources.Add((money.where, money.reason)));
        var cell = PopupDailyRewardAds.OpenStatic().Object.GetInChildren<DailyRewardAdsCellUI>()!;
        var seen = new List<string>();
        for (var i = 0; i < 8; i++)
        {
            seen.Add($"{cell.textPriceAds.Text} {MoneyDI.Coin}");
            cell.buttonWatchAds.Click();
        }
        Assert.Equal(["0/3 0", "1/3 0", "2/3 0", "0/3 2", "1/3 2", "2/3 2", "0/3 4", "0/3 4"], seen);
        Assert.Equal((true, 2), (cell.buttonWatchAdsGreyEffect.IsGrey, claimed));
        Assert.Equal([(AdsGoods.Where, AdsGoods.Reason), (AdsGoods.Where, AdsGoods.Reason)], sources);
        StartNextDay();
        Assert.Equal(("Left today: 2/2", false), (cell.textNumberSaleRemaining.textComponent.Text, cell.buttonWatchAdsGreyEffect.IsGrey));
    }
}
