using Nimbrel.LocalizationSystem;
using Nimbrel.TutorialSystem;

namespace Game.Tests.Shop;

/// <summary>Tests the popups of offers, including purchases and daily rewards.</summary>
public sealed class OfferPopupTests : IDisposable
{
    private readonly Host host = new Host().StartGame();
    private readonly Cashier cashier = new();

    public OfferPopupTests()
    {
        LocalizationManager.SetLanguage("en");
        for (var level = 1; level <= 12; level++) CampaignLevelDI.SetLevelCompleted(level, DifficultType.Easy);
        Store.Current = cashier;
    }

    public void Dispose() => host.Dispose();

    private static PopupRewardsReceivedManager Rewards => PopupRewardsReceivedManager.Instance;

    /// <summary>Total amount of all items that the player owns, except infinite energy.</summary>
    private static float Owned => GameItemTable.Rows.Where(x => x.Type != GameItemType.InfiniteEnergy).Sum(x => GameItemDI.GetAmount(x.Id));

    [Fact]
    public void A_purchased_pack_is_no_longer_offered_anywhere()
    {
        var (packs, button) = (new SceneObject("packs"), new ButtonShowStarterPackPopup());
        var home = host.Add(new SceneObject("home")
        {
            new StarterPackBannerShower { bannerContainer = packs }, packs, new SceneObject("button") { button },
        });
        Assert.True(button.IsOffered);
        Assert.Null(button.EndOfOffer);
        host.Frame();
        var banner = home.GetInChildren<BannerShopIap>()!;
        Assert.Equal(("starter_pack_2", "9.99$", "4.99$"), (banner.packId, banner.textPrice.Text, banner.textPriceSale.Text));
        Assert.Equal(TimeSpan.FromDays(2), button.EndOfOffer - ShopPackIapDI.GetPackSgData(banner.packId)!.StartTime);
        Assert.True(IsAdvertised(banner.packId));

        banner.buttonOpen.Click();
        host.Run(1);
        var popup = Scenes.Find<PopupShopPackIapWithShip>()!;
        popup.buttonBuy.Click();
        popup.buttonBuy.Click();
        cashier.FinishPayment(PurchaseStatus.Bought);
        host.Run(1);
        Assert.Equal("starter_pack_2_sale", cashier.Asked);
        Assert.True(ShipDI.IsShipUnlocked("ship_6"));
        Assert.Equal((true, true, false, false), (popup.ViewAnim.IsOpened, Rewards.viewAnim.IsOpened, banner.Object.Active, button.Object.Active));
        Rewards.viewAnim.Close();
        host.Run(1);
        Assert.False(popup.IsAlive());
        Assert.Equal((400f, 5), (MoneyDI.Gem, VipDI.GetCurrentPoint()));
        Assert.False(IsAdvertised(banner.packId));
        Assert.Empty(host.Errors);
    }

    /// <summary>True if one of the next house ads shows the pack.</summary>
    private bool IsAdvertised(string packId)
    {
        var ads = Enumerable.Range(0, 20).Select(_ => host.Add(Templates.Require("House Ads/Full Screen").Build())).ToList();
        var isFound = ads.Exists(ad => ad.GetAllInChildren<Label>().Any(x => x.Text == LocalizationManager.GetText(packId, TextGroup.Name)));
        foreach (var ad in ads) ad.Destroy();
        return isFound;
    }

    /// <summary>Names of all offers, and functions that open an offer and return its buy button.</summary>
    public static TheoryData<string, Func<Button>> BuyButtons => new()
    {
        { "pack", () => PackGroup.HotSale.OpenAvailable()!.Object.Require<PopupShopPackIap>().buttonBuy },
        { "subscription for 7 days", () => OpenSubscription().buttonBuy7Day },
        { "subscription for 30 days", () => OpenSubscription().buttonBuy30Day },
        { "subscription for 90 days", () => OpenSubscription().buttonBuy90Day },
        { "newbie gift", () => PopupNewbieGift.OpenStatic().buttonBuy },
        { "piggy bank", () =>
        {
            while (!PiggyBankDI.IsFullProgress) PiggyBankDI.PlusProgress();
            return PopupPiggyBankMain.OpenStatic().buttonBuy;
        } },
        { "remove ads", () => Open<PopupRemoveAdsManager>(PopupRemoveAdsManager.ViewName).buttonBuy },
        { "campaign pass", () =>
        {
            PopupBuyPassPremium.Show("campaign_pass_1", 100);
            return Scenes.Find<PopupBuyPassPremium>()!.buttonBuy;
        } },
        { "gems", () => Open<ViewAnim>("shop currency bridge").Object.GetAllInChildren<ShopCurrencyGemItemUI>()
            .Select(x => x.buttonBuyWithIap).First(x => x.Object.Active) },
        { "ship", () =>
        {
            UpgradeShipViewManager.selectShipIdWhenOpen = "ship_7";
            var hangar = Open<UpgradeShipViewManager>("upgrade ship");
            // In the game, the hangar is on the menu's canvas, so here it needs its own.
            if (hangar.Get<Canvas>() is null) hangar.Object.Add(new Canvas());
            return hangar.unlockShipUI.buttonBuyWithIAP.ButtonAttached;
        } },
    };

    private static PopupShopPackSubscription OpenSubscription() =>
        ShopPackSubscriptionTable.Rows[0].OpenPopup()!.Object.Require<PopupShopPackSubscription>();

    private static T Open<T>(string view) where T : Component
    {
        ViewResources.Instance.OpenViewForce(view);
        return ViewResources.Instance.Require<T>(view);
    }

    [Theory, MemberData(nameof(BuyButtons), DisableDiscoveryEnumeration = true)]
    public void Real_money_purchase_buttons_ignore_clicks_immediately_after_they_appear(string offer, Func<Button> open)
    {
        for (var time = 1; time <= 2; time++)
        {
            var price = open();
            Assert.Equal(("", "", true), (AskedAfter(0.5), AskedAfter(0.5), AskedAfter(0.6).Length > 0));
            cashier.FinishPayment(PurchaseStatus.Cancelled);
            cashier.Asked = "";
            price.Object.GetInParents<ViewAnim>()!.Close();
            host.Run(1);

            string AskedAfter(double seconds)
            {
                host.Run(seconds);
                host.Tap(price.Object.Rect!.ScreenPosition);
                return cashier.Asked;
            }
        }
        Assert.False(host.Errors.Any(), offer);
    }

    [Fact]
    public void A_purchase_in_progress_succeeds_even_if_its_offer_expires()
    {
        var popup = PackGroup.HotSale.OpenAvailable()!;
        var pack = popup.Object.Require<PopupShopPackIap>();
        host.Run(1);
        pack.buttonBuy.Click();
        host.Calendar.Advance(TimeSpan.FromHours(12));
        host.Run(2);
        cashier.FinishPayment(PurchaseStatus.Bought);
        host.Run(1);
        Assert.Equal((true, true), (MoneyDI.Gem > 0f, Rewards.viewAnim.IsOpened));
        Assert.Null(PackGroup.HotSale.OpenAvailable());

        // Loading a scene destroys the popup, even while a payment is being confirmed.
        var (left, coins) = (PackGroup.Sale.OpenAvailable()!, MoneyDI.Coin);
        host.Run(1);
        left.Object.Require<PopupShopPackIap>().buttonBuy.Click();
        Scenes.Load("elsewhere", new SceneTemplate(() => []));
        host.Run(1);
        cashier.FinishPayment(PurchaseStatus.Bought);
        host.Run(1);
        Assert.False(left.IsAlive());
        Assert.True(MoneyDI.Coin > coins, "The player paid but got no coins.");
        Assert.Null(PackGroup.Sale.OpenAvailable());
        Assert.Empty(host.Errors);
    }

    /// <summary>The price, the reference price and the resulting VIP points are each rounded. Halves are rounded to the even number.</summary>
    [Theory]
    [InlineData(4.99, 1.99, 5)]
    [InlineData(2.5, 1.99, 2)]
    [InlineData(3.5, 1.99, 4)]
    [InlineData(4.99, 3.99, 2)]
    [InlineData(4.99, 0.4, 0)]
    [InlineData(-1, 1.99, 0)]
    public void Purchases_with_real_money_earn_VIP_points(float price, float reference, int points) =>
        Assert.Equal(points, VipPoints.GetPoints(price, reference));

    [Fact]
    public void The_home_screen_shows_the_contents_of_the_packs_on_offer()
    {
        ShopPackIapDI.StartPackIfNotRunning("sale_pack_drone_1");
        Scenes.Load(MainMenuManager.SceneName);
        host.Run(2);
        Assert.Equal((ShipTable.GetIcon("ship_6"), Art.Sprite("item/pack_drone")), (Icon("starter pack"), Icon("sale pack")));

        static Sprite? Icon(string offer) => Scenes.FindAll<Image>().Find(x => x.Object.Name == "icon" && x.Object.Parent?.Name == offer)?.Sprite;
    }

    [Fact]
    public void The_starter_pack_appears_in_a_puff_of_smoke_each_time_the_home_page_is_shown()
    {
        var isMenuShown = false;
        SceneTransitioner.EventStaticOnce.onTransitionEnd += _ => isMenuShown = true;
        SceneTransitioner.Default.LoadSceneAsync(MainMenuManager.SceneName);
        Assert.True(host.RunUntil(() => isMenuShown, atMostSeconds: 10));
        host.Run(0.1);
        var button = Scenes.Find<ButtonShowStarterPackPopup>()!;
        for (var i = 0; i < 2; i++)
        {
            Assert.Equal((true, false), (button.iconStart!.Object.Active, button.iconIdle!.Active));
            host.Run(0.5);
            Assert.Equal((false, true), (button.iconStart.Object.Active, button.iconIdle.Active));
            // As when the player leaves the home page and returns.
            button.Object.Active = false;
            button.Object.Active = true;
            host.Frame();
        }
    }

    [Theory]
    [InlineData("infinite_energy_1_day", 3, "3")]
    [InlineData("coin", 1200, "1200")]
    [InlineData("energy", 2.5f, "2.5")]
    public void Rewards_show_their_amount_as_a_plain_number(string item, float amount, string text)
    {
        Rewards.Show(new GameItem(item, amount), canWatchAdsToX2: false);
        Assert.Equal(text, Rewards.Shown.Single().Cell.textAmount.Text);
    }

    [Fact]
    public void The_VIP_button_shows_a_dot_while_any_reward_can_be_claimed()
    {
        VipDI.PlusPoint(5);
        var badge = host.Add(new SceneObject("home") { new Canvas(), Vantoria.Content.Shop.PopupVipLook.HomeButton(UiRect.Center(170f, 60f)) });
        var lit = new List<bool>();
        PopupVipManager.OpenStatic();
        host.Run(0.5);
        foreach (var level in Scenes.FindAll<VipLevelUI>().Where(x => x.buttonCollectReward.Object.Active))
        {
            lit.Add(HasDot());
            var had = Owned;
            level.buttonCollectReward.Click();
            Assert.Equal(had + VipTable.GetRowById(level.VipLevel)!.ListReward.Sum(x => x.amount), Owned);
        }
        Assert.Equal([true, true], lit);
        Assert.False(HasDot());

        bool HasDot() => badge.GetAllInChildren<Image>(includeInactive: true).Find(x => x.Object.Name == "dot")!.Object.ActiveInHierarchy;
    }

    [Fact]
    public void An_empty_piggy_bank_shows_the_amount_of_a_full_one()
    {
        var bank = PopupPiggyBankMain.OpenStatic();
        host.Run(0.5);
        Assert.Superset(new HashSet<string> { "0", "250" }, Texts());
        // The next piggy bank starts empty, so fill it. The same popup must then show the new bank.
        PiggyBankDI.ProgressPercent = 100f;
        bank.Open();
        host.Run(0.5);
        bank.buttonBuy.Click();
        cashier.FinishPayment(PurchaseStatus.Bought);
        host.Run(1);
        Rewards.viewAnim.CloseInstant();
        bank.Open();
        host.Run(0.5);
        Assert.Superset(new HashSet<string> { "250", "550" }, Texts());

        HashSet<string> Texts() => [.. bank.Object.GetAllInChildren<Label>().Select(x => x.Text)];
    }

    [Fact]
    public void The_first_gems_fall_into_a_piggy_bank_that_shows_the_amount_of_a_full_one()
    {
        var bank = PopupPiggyBankPlusProgress.OpenAndPlusProgressStatic();
        host.Frame();
        Assert.Contains("250", bank.Object.GetAllInChildren<Label>().Select(x => x.Text));
    }

    [Fact]
    public void A_late_payment_for_an_earlier_piggy_bank_does_not_affect_the_current_one()
    {
        (PiggyBankDI.CurrentLevel, PiggyBankDI.ProgressPercent) = (2, 50f);
        Store.Buy("piggy_bank_sale_1");
        cashier.FinishPayment(PurchaseStatus.Bought);
        Assert.Equal((250f, 2, 50f), (MoneyDI.Gem, PiggyBankDI.CurrentLevel, PiggyBankDI.ProgressPercent));
        PiggyBankDI.ProgressPercent = 100f;
        Store.Buy("piggy_bank_sale_2");
        cashier.FinishPayment(PurchaseStatus.Bought);
        Assert.Equal((800f, 3, 0f), (MoneyDI.Gem, PiggyBankDI.CurrentLevel, PiggyBankDI.ProgressPercent));
    }

    [Fact]
    public void A_piggy_bank_is_offered_as_soon_as_it_is_full()
    {
        PiggyBankDI.ProgressPercent = 95f;
        // The offer must also appear if the player has opened the popup before.
        PopupPiggyBankMain.OpenStatic().ViewAnim.CloseInstant();
        var shower = PiggyBankShower.CheckAndShowAndPlusProgress()!;
        Assert.Equal(100f, PiggyBankDI.ProgressPercent);
        Assert.True(host.RunUntil(() => ViewResources.Instance.GetView(PopupPiggyBankMain.viewName) is { IsOpened: true }));
        var bank = ViewResources.Instance.Require<PopupPiggyBankMain>(PopupPiggyBankMain.viewName);
        bank.buttonBuy.Click();
        cashier.FinishPayment(PurchaseStatus.Bought);
        host.Run(1);
        Assert.False(shower.IsFinished);
        Rewards.viewAnim.Close();
        Assert.True(host.RunUntil(() => shower.IsFinished, 2));
        Assert.Equal((250f, 2), (MoneyDI.Gem, PiggyBankDI.CurrentLevel));
    }

    [Fact]
    public void Every_daily_gift_from_VIP_status_or_a_purchase_is_granted_once_per_day()
    {
        foreach (var product in (string[])["subscription_supply_7", "subscription_evolution_7", "newbie_gift"])
        {
            Store.Buy(product);
            cashier.FinishPayment(PurchaseStatus.Bought);
        }
        Assert.Equal(PurchaseStatus.Failed, Store.Buy("subscription_supply_30").Result.status);
        Assert.Equal("", Titles(SubscriptionDailyRewardShower.CheckAndShow));
        host.Calendar.Advance(TimeSpan.FromDays(1));
        Assert.Equal("Your VIP gift for today", Titles(VipDailyRewardShower.CheckAndShow));
        Assert.Equal("Daily supplies, Daily stones", Titles(SubscriptionDailyRewardShower.CheckAndShow));
        Assert.Equal("", Titles(VipDailyRewardShower.CheckAndShow) + Titles(SubscriptionDailyRewardShower.CheckAndShow));

        var shower = NewbieGiftShower.CheckAndShow();
        host.Run(1);
        var gift = ViewResources.Instance.Require<PopupNewbieGift>(PopupNewbieGift.ViewName);
        var gems = MoneyDI.Gem;
        gift.buttonClaimReward.Click();
        gift.buttonClaimReward.Click();
        host.Run(1);
        Assert.Equal((1, 150f, true), (NewbieGiftDI.MaxDayReceived, MoneyDI.Gem - gems, shower.IsFinished));
        Assert.Empty(host.Errors);

        // Returns the titles of the reward popups, and checks that all rewards shown have been granted.
        string Titles(Func<WaitTokenBase> show)
        {
            var (titles, owned, daily) = (new List<string>(), Owned, show());
            while (host.RunUntil(() => daily.IsFinished || Rewards.viewAnim.IsOpened) && !daily.IsFinished)
            {
                titles.Add(Rewards.textTitle.Text);
                owned += Rewards.Shown.Sum(x => x.Item.amount);
                Rewards.viewAnim.Close();
                host.Run(0.5);
            }
            Assert.Equal(owned, Owned);
            return string.Join(", ", titles);
        }
    }

    [Fact]
    public void Open_popups_are_refreshed_when_a_new_day_begins()
    {
        DayChange.RunIfNewDay();
        NewbieGiftDI.SetPurchased();
        NewbieGiftDI.SetReceivedRewardToday();
        for (var i = 0; i < PopupBuyEnergyManager.maxBuyWithGemPerDay; i++) EnergyDI.IncreaseBoughtWithGemToday();
        ShopPackSubscriptionDI.StartSubscription("subscription_gem", 7);
        var (gift, energy, subscription) = (PopupNewbieGift.OpenStatic(), PopupBuyEnergyManager.Show(), OpenSubscription());
        host.Run(1);
        Assert.Equal((false, true), (gift.buttonClaimReward.Object.Active, energy.buttonBuyWithGemGreyEffect.IsGrey));
        host.Calendar.Advance(TimeSpan.FromDays(1));
        DayChange.RunIfNewDay();
        Assert.Equal((true, false), (gift.buttonClaimReward.Object.Active, energy.buttonBuyWithGemGreyEffect.IsGrey));
        Assert.Equal("Days left: 5", subscription.textRemainingDay.textComponent.Text);
        gift.buttonClaimReward.Click();
        Assert.Equal(NewbieGiftTable.GetListReward(2)!.Select(x => $"{x}"), Rewards.Shown.Select(x => $"{x.Item}"));
    }

    /// <summary>Also checks that each popup closes with a single press of the back key.</summary>
    [Fact]
    public void All_offers_that_are_due_open_one_after_another_in_the_menu()
    {
        string[] visits =
        [
            "PopupDailyRewardManager, PopupNewbieGift, PopupShopPackIapWithShip, PopupShopPackIap, PopupShopPackSubscription",
            "PopupShopPackIap", "",
        ];
        foreach (var expected in visits) Assert.Equal(expected, GetPopups());

        string GetPopups() => GetPopupsShown(MainMenuManager.showers);
    }

    [Fact]
    public void Offers_also_open_when_trial_mode_returns_the_player_to_the_hangar()
    {
        TutorialDI.SetAllCompleted();
        PersistentObjects.Install();
        BattleExits.leaveTry!(TryModeType.Ship, "ship_5");
        host.Run(3);
        var login = Scenes.Find<PopupDailyRewardManager>()!;
        Assert.True(login.viewAnim.IsOpened);
        login.viewAnim.Close();
        Assert.True(host.RunUntil(() => Scenes.Find<PopupNewbieGift>() is { ViewAnim.IsOpened: true }));
        Assert.Equal("ship_5", Scenes.Find<UpgradeShipViewManager>()!.currentShipId);
    }

    [Fact]
    public void Only_the_first_win_of_a_campaign_level_adds_to_the_piggy_bank()
    {
        Assert.Equal("PopupShopPackIap", After(GameModeType.BossBattle, isFirstWin: true));
        Assert.Equal("", After(GameModeType.Campaign, isFirstWin: false));
        Assert.Equal("PopupPiggyBankPlusProgress", After(GameModeType.Campaign, isFirstWin: true));
        Assert.Equal(12.5f, PiggyBankDI.ProgressPercent);

        string After(GameModeType mode, bool isFirstWin) =>
            GetPopupsShown(BattleExits.afterWin.Select<Func<WinInfo, WaitTokenBase?>, Func<WaitTokenBase?>>(
                show => () => show(new(mode, 12, isFirstWin, []))));
    }

    /// <summary>Presses the back key to close each popup that opens, and returns the names of the popups.</summary>
    private string GetPopupsShown(IEnumerable<Func<WaitTokenBase?>> showers)
    {
        var seen = new List<string>();
        var chain = NimbrelRx.RunRoutine(Shower.RunInOrder(showers))!;
        while (!chain.IsDone && seen.Count < 20)
        {
            host.Run(1);
            if (Ui.TopmostAt(Ui.ScreenCenter)?.GetInParents<ViewAnim>() is not { IsOpened: true } popup) continue;
            seen.Add(popup.Object.GetAllInChildren<Component>().First(part => part.GetType().Name.StartsWith("Popup")).GetType().Name);
            Input.FeedKey(Input.BackKey, down: true);
            host.Run(0.5);
            Input.FeedKey(Input.BackKey, down: false);
            host.RunUntil(() => !popup.IsAlive() || !popup.IsOpen, 3);
        }
        return string.Join(", ", seen);
    }

    /// <summary>Fake store whose payments stay open until the test completes them.</summary>
    private sealed class Cashier : IStore
    {
        private WaitToken<PurchaseStatus> answer = new();

        public string Asked { get; set; } = "";

        public WaitToken<PurchaseStatus> Pay(ProductRow product, ProductGoods goods)
        {
            Asked = product.ProductId;
            return answer = new();
        }

        public void FinishPayment(PurchaseStatus status) => answer.SetResult(status);
    }
}
