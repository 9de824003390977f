using Game.Tests.UI;
using Nimbrel.LocalizationSystem;

namespace Game.Tests.Everyday;

public sealed class WheelTests : IDisposable
{
    private readonly Host host = new Host().StartGame();

    public WheelTests()
    {
        LocalizationManager.SetLanguage("en");
        RewardedVideo.Current = new Videos();
        // The wheel always stops at the last slot.
        LuckyWheelTable.InitTable([.. Enumerable.Range(1, 10).Select(i =>
            new LuckyWheelRow { Category = "default", Index = i, Probability = i == 10 ? 100 : 0, GameItemId = "coin", Amount = 2000 })]);
    }

    public void Dispose() => host.Dispose();

    private LuckyWheelViewManager Open()
    {
        var wheel = ViewResources.Instance.Require<LuckyWheelViewManager>(LuckyWheelViewManager.ViewName);
        wheel.viewAnim.Open();
        host.Run(0.5);
        return wheel;
    }

    private static void BecomeVip(string benefit, float value)
    {
        VipTable.InitTable([new() { Level = 1, PointRequired = 10 }]);
        VipBenefitTable.InitTable([.. VipBenefitTable.DictRow.Keys.Select(id =>
            new VipBenefitRow { Level = 1, BenefitId = id, BenefitValue = id == benefit ? value : 0 })]);
        VipDI.PlusPoint(10);
    }

    [Theory]
    [InlineData(0, 30)]
    [InlineData(10, 27)]
    [InlineData(15, 25)]
    [InlineData(33, 20)]
    public void VIP_players_pay_less_for_a_spin_of_the_lucky_wheel(float percent, int price)
    {
        BecomeVip(VipBenefitLibrary.reduce_spin_cost_percent, percent);
        Assert.Equal(price, LuckyWheelDI.priceGem);
    }

    [Theory]
    [InlineData(32, "default")]
    [InlineData(33, "vuot qua level 33")]
    public void Completing_level_33_replaces_the_prizes_of_the_lucky_wheel(int level, string category)
    {
        CampaignLevelDI.SetLevelCompleted(level, DifficultType.Easy);
        Assert.Equal(category, LuckyWheelDI.GetCategory());
    }

    [Fact]
    public void The_lucky_wheel_grants_its_prize_before_the_spin_and_shows_it_afterwards()
    {
        var bar = MainTopBarManager.Open()!;
        MoneyDI.PlusGem(35);
        var wheel = Open();
        wheel.buttonSpinByGem.Click();
        Assert.Equal((5f, 1000f), (MoneyDI.Gem, MoneyDI.Coin));
        host.Run(1);
        Assert.Equal(("5", "0"), (bar.m_textGemAmount.Text, bar.m_textCoinAmount.Text));
        Assert.False(PopupRewardsReceivedManager.Instance.ViewAnim.IsOpen);
        host.Run(wheel.spinDuration);
        Assert.Equal((36f * 9 + 2160, true), (wheel.diaQuay.Transform.LocalRotation, PopupRewardsReceivedManager.Instance.ViewAnim.IsOpen));
        // When the popup closes, the coins fly to the balance.
        PopupRewardsReceivedManager.Instance.ViewAnim.Close();
        host.Run(3);
        Assert.Equal("1,000", bar.m_textCoinAmount.Text);

        wheel.buttonSpinByGem.Click();
        Assert.Equal((5f, 1000f), (MoneyDI.Gem, MoneyDI.Coin));
        Assert.Empty(host.Errors);
    }

    [Fact]
    public void Steady_clicks_on_the_free_spin_never_buy_a_spin()
    {
        BecomeVip(VipBenefitLibrary.increase_max_spin_free_in_day, 1);
        DayChange.RunIfNewDay();
        MoneyDI.Gem = 100f;
        var wheel = Open();
        var position = wheel.buttonSpinFree.Object.Rect!.ScreenPosition;
        for (var click = 0; click < 30; click++)
        {
            host.Tap(position);
            host.Run(0.7);
        }
        Assert.Equal((100f, true), (MoneyDI.Gem, wheel.buttonSpinByGem.Object.Active));
        host.Run(1);
        host.Tap(position);
        Assert.Equal(70f, MoneyDI.Gem);
    }

    [Fact]
    public void Free_spins_and_spins_for_ads_have_a_daily_limit()
    {
        BecomeVip(VipBenefitLibrary.increase_max_spin_free_in_day, 1);
        DayChange.RunIfNewDay();
        var (spins, wheel) = (0, Open());
        GlobalStream.LuckyWheel.onSpin.Subscribe(() => spins++);
        for (var day = 1; day <= 2; day++)
        {
            Assert.Equal(("Free spin (1/1)", true, false),
                (wheel.textButtonSpinFree.textComponent.Text, wheel.buttonSpinFree.Object.Active, wheel.buttonSpinByGem.Object.Active));
            wheel.buttonSpinFree.Click();
            Assert.Equal((false, true), (wheel.buttonSpinFree.Object.Active, wheel.buttonSpinByGem.Object.Active));
            for (var i = 0; i < 7; i++)
            {
                host.Run(wheel.spinDuration + 0.5);
                wheel.buttonSpinByWatchAds.Click();
            }
            Assert.Equal((6 * day, "0/5", true), (spins, wheel.textNumberSpinnedByAds.Text, wheel.greyEffectButtonSpin.IsGrey));
            host.Calendar.Advance(TimeSpan.FromDays(1));
            DayChange.RunIfNewDay();
        }
        Assert.Empty(host.Errors);
    }
}
