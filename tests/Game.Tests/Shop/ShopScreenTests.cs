using Game.Tests.UI;
using Nimbrel.LocalizationSystem;
using Nimbrel.ToastSystem;
using Vantoria.Content.Shop;

namespace Game.Tests.Shop;

/// <summary>Tests the currency shop, in the menu and during a battle.</summary>
public sealed class ShopScreenTests : IDisposable
{
    private readonly Host host = new Host().StartGame();

    public ShopScreenTests()
    {
        LocalizationManager.SetLanguage("en");
        RewardedVideo.Current = new Videos();
    }

    public void Dispose() => host.Dispose();

    private static string Toasts => string.Join(", ", Scenes.FindAll<ToastView>().Select(toast => toast.Object.Label().Text));

    private static ShopCurrencyGemItemUI Gems(string packId) => Scenes.FindAll<ShopCurrencyGemItemUI>().Find(x => x.packId == packId)!;

    private void Tap(Button button)
    {
        button.Click();
        host.Run(0.3);
        PopupRewardsReceivedManager.Instance.viewAnim.CloseInstant();
    }

    [Fact]
    public void Only_five_videos_a_day_can_be_watched_for_gems()
    {
        ViewResources.Instance.OpenViewForce("shop");
        host.Run(0.5);
        var free = Gems("gem_free");
        for (var i = 0; i < 5; i++) Tap(free.buttonBuyWithAds);
        Assert.Equal((25f, "0/5", ""), (MoneyDI.Gem, free.textAdsWatched.Text, Toasts));
        Tap(free.buttonBuyWithAds);
        Assert.Equal((25f, "Daily limit reached"), (MoneyDI.Gem, Toasts));
        host.Calendar.Advance(TimeSpan.FromDays(1));
        DayChange.RunIfNewDay();
        Assert.Equal("5/5", free.textAdsWatched.Text);
        ((Videos)RewardedVideo.Current).IsWatched = false;
        Tap(free.buttonBuyWithAds);
        Assert.Equal((25f, "5/5"), (MoneyDI.Gem, free.textAdsWatched.Text));
    }

    [Fact]
    public void Coins_cannot_be_bought_without_enough_gems()
    {
        MoneyDI.Gem = 25f;
        ViewResources.Instance.OpenViewForce("shop");
        host.Run(0.5);
        var coins = Scenes.FindAll<ShopCurrencyCoinItemUI>()[0];
        Tap(coins.buttonBuyWithGem);
        Assert.Equal((5f, 8000f, ""), (MoneyDI.Gem, MoneyDI.Coin, Toasts));
        Tap(coins.buttonBuyWithGem);
        Assert.Equal((5f, 8000f, "Not enough gems"), (MoneyDI.Gem, MoneyDI.Coin, Toasts));
    }

    [Fact]
    public void The_gems_for_a_revive_can_be_bought_during_the_battle()
    {
        Scenes.Load(Campaign.SceneName);
        host.Run(1);
        var revive = Scenes.Find<PopupRevive>(includeInactive: true)!;
        TimeScaleController.Instance.PauseTime();
        var decision = revive.Open(new BattleStatus(), new MoneyObject { moneyType = MoneyType.Gem, amount = 150f });
        host.Run(1);
        revive.buttonReviveWithGem.Click();
        host.Run(0.5);
        Scenes.Find<PopupAskGetMore>()!.buttonGetMore.Click();
        host.Run(7);
        Gems("gem_2").buttonBuyWithIap.Click();
        host.Run(0.5);
        ViewResources.Instance.Require<PopupTestStore>(PopupTestStore.ViewName).buttonBuy.Click();
        host.Run(1);
        var bar = MainTopBarManager.Instance!;
        Assert.Equal((210f, "0", false), (MoneyDI.Gem, bar.m_textGemAmount.Text, bar.buttonGem.Object.ActiveInHierarchy));
        PopupRewardsReceivedManager.Instance.viewAnim.Close();
        host.Run(3);
        Assert.Equal("210", bar.m_textGemAmount.Text);
        ViewResources.Instance.CloseView("shop currency bridge");
        host.Run(0.5);
        Assert.Equal((true, false), (bar.viewAnim.IsClosed, decision.IsFinished));
        revive.buttonReviveWithGem.Click();
        Assert.Equal((DecideType.Revive, 60f), (decision.Result, MoneyDI.Gem));
    }
    [Fact]
    public void Ad_removal_can_be_bought_only_once()
    {
        var (row, corner) = (PopupRemoveAdsLook.ShopRow(), PopupRemoveAdsLook.HomeButton(UiRect.Center(60f, 60f)));
        host.Add(new SceneObject("shop") { new Canvas(), row, corner });
        host.Frame();
        corner.Require<Button>().Click();
        var popup = Scenes.Find<PopupRemoveAdsManager>()!;
        host.Run(0.5);
        Assert.Equal("4.99$", popup.textButtonBuy.Text);
        popup.buttonBuy.Click();
        host.Run(0.5);
        ViewResources.Instance.Require<PopupTestStore>(PopupTestStore.ViewName).buttonBuy.Click();
        host.Run(0.5);
        Assert.Equal(("Ads removed. Thank you!", false, false), (popup.textNotify.textComponent.Text, popup.buttonBuy.Object.Active, corner.Active));
        // The row's background and icon are the only images that are still visible.
        Assert.Equal(2, row.GetAllInChildren<Image>().Count(x => x.IsActiveAndEnabled));
        Assert.Equal(["Ads removed. Thank you!"],
            row.GetAllInChildren<Label>().Where(x => x.IsActiveAndEnabled && x.Text.Length > 0).Select(x => x.Text));
        popup.viewAnim.Close();
        host.Run(0.5);
        row.Require<Button>().Click();
        host.Run(0.5);
        Assert.True(popup.viewAnim.IsClosed);
    }
}
