using Nimbrel.LocalizationSystem;
using Nimbrel.PopupNotify;
using Nimbrel.SaveGameSystem;
using Nimbrel.ToastSystem;
using Nimbrel.TutorialSystem;
using Vantoria.Tutorial;

namespace Game.Tests.UI;

/// <summary>The way from the program's start to a battle and back, as a player takes it.</summary>
public sealed class MenuTests : IDisposable
{
    private readonly Host host = new Host().StartGame();

    // These players were greeted already; what does that has tests of its own.
    public MenuTests() => MainMenuManager.showers.Clear();

    public void Dispose() => host.Dispose();

    private static T Find<T>() where T : class =>
        Scenes.Find<T>(includeInactive: true) ?? throw new InvalidOperationException($"There is no {typeof(T).Name}.");

    private static GameModeSelectorManager Modes => Find<GameModeSelectorManager>();

    private static string Toasts => string.Join(", ", Scenes.FindAll<ToastView>().Select(toast => toast.Object.GetInChildren<Label>()!.Text));

    /// <param name="isNew">He knows his first battle and nothing else.</param>
    private void Start(bool isNew = false)
    {
        if (isNew) TutorialDI.SetTutorialCompleted(TutorialDI.DefaultCategory, Vantoria.Tutorial.TutorialMotor_First.Id);
        else TutorialDI.SetAllCompleted();
        PersistentObjects.Install();
        Scenes.Load(Boot.SceneName);
        Assert.True(host.RunUntilDone(() => GameStart.HasLedTo(MainMenuManager.SceneName)), "The menu never came.");
        host.Run(1);
    }

    private void Back()
    {
        host.Press(Input.BackKey);
        host.Run(0.6);
    }

    private void Tap(Vector2 place)
    {
        host.Tap(place);
        host.Run(1);
    }

    private static void Win(int levels)
    {
        for (var level = 1; level <= levels; level++) CampaignLevelDI.SetLevelCompleted(level, DifficultType.Easy);
    }

    private PopupPreCampaignBattleManager Prepare(int level)
    {
        var popup = PopupPreCampaignBattleManager.ShowForLevel(level);
        host.Run(0.5);
        return popup;
    }

    [Fact]
    public void The_hangar_has_a_tune_of_its_own()
    {
        Start();
        foreach (var (tab, tune) in new[] { ("home", "Menu"), ("upgrade", "Hangar"), ("home", "Menu") })
        {
            MainMenuManager.OpenTabByPath(tab);
            host.Run(2);
            Assert.Equal($"Sound/Music/{tune}", Assert.Single(Sounds.Playing, x => x.Channel.Name == "Music").Clip.Path);
        }
    }

    [Fact]
    public void The_settings_at_home_change_what_they_name()
    {
        Start();
        LocalizationManager.SetLanguage("en");
        Scenes.FindAll<Image>().Find(image => image.Sprite == Art.Sprite("icon/settings"))!.Object.GetInParents<Button>()!.Click();
        host.Run(0.5);
        Named("Music").GetInChildren<Slider>()!.Value = 0.5f;
        Named("Off").Require<Toggle>().Click();
        Assert.Equal((0.5f, 1f, false), (SoundSettingDI.MusicVolume, SoundSettingDI.SFXVolume, SettingDI.IsBloom()));

        SceneObject Named(string text) => Find<PopupSettingManager>().Object.GetAllInChildren<Label>().Find(label => label.Text == text)!.Object.Parent!;
    }

    [Fact]
    public void A_toast_ends_with_its_tab()
    {
        Start();
        MainMenuManager.OpenTabByPath("upgrade/ship");
        host.Run(0.5);
        Find<UpgradeShipViewManager>().buttonSkin.Click();
        host.Run(0.5);
        Assert.NotEmpty(Toasts);
        MainMenuManager.OpenTabByPath("upgrade/drone");
        host.Run(0.5);
        Assert.Empty(Toasts);
    }

    [Fact]
    public void A_new_player_fights_after_three_taps_and_a_battle_leads_back_to_the_map()
    {
        Start();
        Assert.Equal((10000f, 3, 1), (MoneyDI.Coin, ShipDI.GetListShipUnlocked().Count, OpenGameDI.NumberOfTimeOpenGame));
        Find<HomeViewManager>().buttonPlay.Click();
        host.Run(0.5);
        Find<CampaignLevelSelectorManager>().listButtonLevelUI[0].button.Click();
        host.Run(0.5);
        Find<PopupPreCampaignBattleManager>().buttonFight.Click();
        // Frantic taps pay once.
        Find<PopupPreCampaignBattleManager>().buttonFight.Click();
        host.Run(2);
        Assert.Equal(("Campaign", 95, 1), (Scenes.Current.Name, EnergyDI.Amount, GlobalVariable.campaignLevelSelected));
        Assert.Equal(["ship_1"], GlobalVariable.Battle.GetListItemEquipped());

        // A look from the pause at what a replay would take costs nothing.
        host.Run(4);
        var battle = Find<CampaignModeManager>();
        battle.PauseGameWithUI();
        host.Run(0.5);
        Find<PopupPauseManager>().buttonReplay.Click();
        host.Run(0.5);
        Assert.True(Find<PopupPreCampaignBattleManager>().viewAnim.IsOpened);
        Back();
        host.Run(1);
        Assert.Equal((0f, true, true), (Time.Scale, Find<PopupPreCampaignBattleManager>().viewAnim.IsClosed, Find<PopupPauseManager>().viewAnim.IsOpened));
        Back();
        Assert.Equal(1f, Time.Scale);

        battle.LoseLevel();
        BattleExits.prepare!(GameModeType.Campaign, 2);
        host.Run(0.5);
        Back();
        host.Run(2);
        Assert.Equal((MainMenuManager.SceneName, true, "campaign"), (Scenes.Current.Name, Modes.viewAnim.IsOpened, Modes.viewTab.GetCurrentTabId()));
        BattleExits.leave!(GameModeType.Campaign, true);
        host.Run(2);
        Assert.False(Modes.viewAnim.IsOpen);
        Assert.Empty(host.Errors);
    }

    [Theory]
    [InlineData(true, 2)]
    [InlineData(false, 1)]
    public void A_battle_leads_into_the_next_one(bool isWon, int next)
    {
        Start();
        Prepare(1).buttonFight.Click();
        Assert.True(host.RunUntil(() => Scenes.Find<CampaignModeManager>() is not null && PlayerShipSingleton.GetShipObject(0) is not null));
        host.Run(6);
        var battle = Find<CampaignModeManager>();
        if (isWon) battle.WinLevel();
        else battle.LoseLevel();
        var onward = isWon ? Find<PopupWinManager>().buttonNext : Find<PopupLoseManager>().buttonReplay;
        if (isWon)
        {
            // What the first win gives comes before the choice.
            Assert.True(host.RunUntil(() => Scenes.Find<PopupRewardsReceivedManager>() is { viewAnim.IsOpened: true }), "There are no rewards.");
            PopupRewardsReceivedManager.Instance.viewAnim.Close();
        }
        Assert.True(host.RunUntil(() => onward.IsActiveAndEnabled && onward.Interactable && Ui.TopmostAt(onward.Object.Rect!.OnScreen) == onward.Object), "Nobody can go on.");
        host.Run(0.5);
        onward.Click();
        host.Run(1);
        var popup = Find<PopupPreCampaignBattleManager>();
        Assert.Equal((true, $"Level {next}"), (popup.ViewAnim.IsOpened, popup.textTitle.textComponent.Text));
        popup.buttonFight.Click();
        host.Run(3);
        Assert.Equal(("Campaign", next, 1f, 90), (Scenes.Current.Name, GlobalVariable.campaignLevelSelected, Time.Scale, EnergyDI.Amount));
        Assert.NotSame(battle, Find<CampaignModeManager>());
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_player_who_never_upgraded_is_led_to_the_hangar_after_a_battle_and_then_to_the_map(bool byTheLitButton)
    {
        Start(isNew: true);
        Prepare(1).buttonFight.Click();
        Assert.True(host.RunUntil(() => Scenes.Find<CampaignModeManager>() is not null && PlayerShipSingleton.GetShipObject(0) is not null));
        host.Run(6);
        Find<CampaignModeManager>().LoseLevel();
        Assert.True(host.RunUntil(() => TutorialHighlighter.Instance.IsBusy), "The way home is not lit.");
        host.Run(0.7);
        if (byTheLitButton)
        {
            Tap(TutorialHighlighter.Instance.currentHighlightObjectClone!.OnScreen);
        }
        else
        {
            // Whoever has something else to do here taps beside it.
            Tap(Ui.ScreenCenter);
            Assert.False(TutorialHighlighter.Instance.IsBusy);
            Tap(Find<PopupLoseManager>().buttonReplay.Object.Rect!.OnScreen);
            Assert.True(host.RunUntil(() => Scenes.Find<PopupPreCampaignBattleManager>() is { ViewAnim.IsOpened: true }));
            Find<PopupPreCampaignBattleManager>().buttonBack.Click();
        }
        Assert.True(host.RunUntil(() => Scenes.Current.Name == MainMenuManager.SceneName));
        host.Run(3);
        Assert.Equal(("upgrade", false, true),
            (MainMenuManager.Instance!.viewTab.GetCurrentTabId(), Modes.viewAnim.IsOpen, TutorialHighlighter.Instance.IsBusy));
        Tap(TutorialHighlighter.Instance.currentHighlightObjectClone!.OnScreen);
        Assert.Equal(2, ShipDI.GetShipDataUnlocked("ship_1")!.powerLevel);
        Back();
        Assert.Equal(("home", true), (MainMenuManager.Instance.viewTab.GetCurrentTabId(), Modes.viewAnim.IsOpened));
        Assert.Empty(host.Errors);
    }

    [Fact]
    public void Whoever_never_upgraded_learns_it_on_the_ship_that_he_flies()
    {
        Win(4);
        ShipDI.shipIdSelected = "ship_4";
        MoneyDI.Coin = 50_000f;
        Start(isNew: true);
        Assert.True(TutorialManager.IsUpgradeWaiting, "A ship that is only lent to him is no reason to learn nothing.");
        ShipDI.UnlockShip("ship_4");
        MainMenuManager.OpenTabByPath("upgrade/ship");
        Assert.True(host.RunUntil(() => TutorialHighlighter.Instance.IsBusy), "No button is lit.");
        host.Run(0.5);
        Tap(TutorialHighlighter.Instance.currentHighlightObjectClone!.OnScreen);
        Assert.Equal(2, ShipDI.GetShipDataUnlocked("ship_4")!.powerLevel);
    }

    [Fact]
    public void A_battle_that_was_cut_off_is_reported_once_and_a_known_player_keeps_what_he_has()
    {
        var reports = new List<BattleReport>();
        GlobalStream.Battle.onReport.SubscribeUntilDestroy(reports.Add, Scenes.Persistent.Add(new SceneObject("ear")));
        MoneyDI.Coin = 0f;
        InBattleDI.SaveForEndless(3);
        Start();
        Scenes.Load(Boot.SceneName);
        host.Run(3);
        var report = Assert.Single(reports);
        Assert.Equal((BattleTurn.Leave, GameModeType.Endless, 3, 0f), (report.turn, report.mode, report.level, MoneyDI.Coin));
    }

    [Fact]
    public void Whatever_stands_in_the_save_the_menu_comes()
    {
        Start();
        InBattleDI.SaveForEndless(3);
        Scenes.Load("empty", new SceneTemplate(() => []));
        host.Frame();
        foreach (var node in SaveGame.Default) MakeOdd(node);
        Scenes.Load(Boot.SceneName);
        Assert.True(host.RunUntilDone(() => GameStart.HasLedTo(MainMenuManager.SceneName)), "The menu never came.");

        // Each value is of another kind than whoever reads it expects.
        static void MakeOdd(SGNode node)
        {
            if (node.NodeType == NodeType.Object) foreach (var child in node) MakeOdd(child);
            else if (node.NodeType == NodeType.String) node.IntValue = 7;
            else node.StringValue = "odd";
        }
    }

    [Fact]
    public void The_back_key_goes_one_step_back_and_at_home_asks_to_leave()
    {
        Start();
        Find<HomeViewManager>().OpenGameModeView();
        host.Run(0.5);
        var popup = Prepare(1);
        Back();
        Assert.Equal((true, true), (popup.ViewAnim.IsClosed, Modes.viewAnim.IsOpened));
        Back();
        Assert.True(Modes.viewAnim.IsClosed);
        Back();
        Assert.True(PopupYesNo.Default.ViewAnimAttached.IsOpened);
        Back();
        Assert.True(PopupYesNo.Default.ViewAnimAttached.IsClosed);
        Back();
        PopupYesNo.Default.ButtonYes_OnClick();
        Assert.True(App.IsQuitting);
    }

    [Fact]
    public void Opening_a_tab_closes_all_that_lies_above_the_menu()
    {
        Start();
        Find<HomeViewManager>().OpenGameModeView();
        host.Run(0.5);
        var popup = Prepare(1);
        MainMenuManager.OpenTabByPath("home");
        host.Run(1.5);
        Assert.Equal((true, true, false), (popup.ViewAnim.IsClosed, Modes.viewAnim.IsClosed, PopupYesNo.Default.ViewAnimAttached.IsOpen));
    }

    [Fact]
    public void Home_is_drawn_only_while_it_can_be_seen()
    {
        Start();
        Win(20);
        var backend = new CountingBackend();
        FrameRenderer.Backend = backend;
        Assert.NotEqual(0, QuadsOfHome());
        ViewResources.Instance.OpenViewForce(ViewIdLibrary.gameModeSelector);
        foreach (var tab in new[] { GameModeSelectorManager.campaignTabId, GameModeSelectorManager.bossModeTabId, GameModeSelectorManager.endlessModeTabId })
        {
            Modes.viewTab.Open(tab);
            Assert.Equal((tab, 0), (Modes.viewTab.GetCurrentTabId(), QuadsOfHome()));
        }
        Modes.viewAnim.Close();
        Assert.NotEqual(0, QuadsOfHome());
        ViewResources.Instance.OpenViewForce(LuckyWheelViewManager.ViewName);
        Assert.Equal(0, QuadsOfHome());

        // The last pass is what lies above all cameras.
        int QuadsOfHome()
        {
            host.Run(1);
            return backend.Last.Commands[..backend.Last.Passes[^1].FirstCommand].ToArray().Sum(command => command.QuadCount);
        }
    }

    [Fact]
    public void The_map_shows_what_was_won_since_it_was_last_seen()
    {
        Start();
        var map = Find<CampaignLevelSelectorManager>();
        var allStars = CampaignLevelTable.Rows.Count * 3;
        foreach (var (won, stars) in new[] { (0, $"0/{allStars}"), (1, $"1/{allStars}") })
        {
            Win(won);
            Find<HomeViewManager>().OpenGameModeView();
            host.Run(3);
            Assert.Equal((true, won > 0, stars), (map.listButtonLevelUI[won].button.Interactable, map.listButtonLevelUI[1].button.Interactable,
                map.textTotalStarReached.Text));
            Back();
        }
    }

    [Theory]
    [InlineData(4, "boss", "campaign", "Clear level 5 to open this mode")]
    [InlineData(5, "boss", "boss", "")]
    [InlineData(8, "endless", "campaign", "Clear level 9 to open this mode")]
    [InlineData(9, "endless", "endless", "")]
    public void Modes_open_as_the_campaign_goes_on(int levelsWon, string tab, string open, string toast)
    {
        Win(levelsWon);
        Start();
        Find<HomeViewManager>().OpenGameModeView();
        host.Run(0.5);
        Modes.viewTab.GetTab(tab)!.button!.Click();
        host.Run(0.5);
        Assert.Equal((open, toast), (Modes.viewTab.GetCurrentTabId(), Toasts));
    }

    [Fact]
    public void What_greets_the_player_comes_one_after_another_each_time_he_arrives()
    {
        var shown = new List<string>();
        var first = new WaitToken();
        MainMenuManager.showers.Add(() => Say("first", first));
        MainMenuManager.showers.Add(() => Say("second", WaitToken.CreateHasResulted()));
        Start();
        Assert.Equal(["first"], shown);
        first.SetResult();
        host.Run(0.1);
        Assert.Equal(["first", "second"], shown);
        BattleExits.leave!(GameModeType.Campaign, true);
        host.Run(3);
        Assert.Equal(["first", "second", "first", "second"], shown);

        WaitToken Say(string name, WaitToken until)
        {
            shown.Add(name);
            return until;
        }
    }

    [Fact]
    public void A_slow_machine_prepares_only_what_comes_first()
    {
        Clock.Source = new SlowClock();
        Scenes.Load(MainMenuManager.SceneName);
        host.Frame();
        Assert.Equal((true, true, false), (Has("home"), Has("campaign level selector"), Has("boss mode selector")));

        static bool Has(string view) => ViewResources.Instance.IsHasViewInstance(view);
    }

    [Fact]
    public void The_menu_opens_at_the_tab_that_a_battle_asked_for()
    {
        MainMenuManager.OpenTabPathWhenSceneLoaded("home");
        Scenes.Load(MainMenuManager.SceneName);
        host.Run(0.5);
        Assert.Equal((null, "home"), (MainMenuManager.tabPathToOpenWhenSceneLoaded, MainMenuManager.Instance!.viewTab.GetCurrentTabId()));
    }

    [Fact]
    public void A_fight_takes_all_of_its_price_or_nothing()
    {
        LocalizationManager.SetLanguage("en");
        Win(10);
        var used = new List<string>();
        host.Listen(GlobalStream.Battle.onUseBooster, used.Add);
        GameItemDI.PlusItem("boom", 1f);
        GameItemDI.PlusItem("ticket_use_ship_2", 1f);
        EnergyDI.Amount = 4;
        var popup = Prepare(3);
        popup.shipSelector.SelectShip("ship_2");
        Choose(popup, "boom");
        popup.buttonFight.Click();
        host.Run(0.5);
        Assert.True(Find<PopupBuyEnergyManager>().ViewAnim.IsOpened);
        Assert.Equal((4, 1f, 1f), (EnergyDI.Amount, GameItemDI.GetAmount("boom"), GameItemDI.GetAmount("ticket_use_ship_2")));
        Assert.Empty(used);

        // Who buys none stands before the battle as he was.
        Find<PopupBuyEnergyManager>().ViewAnim.Close();
        host.Run(0.5);
        Assert.True(popup.ViewAnim.IsOpened);
        popup.buttonFight.Click();
        host.Run(0.5);

        // Enough energy arrives while the offer is open: the fight begins by itself.
        EnergyDI.Amount = 5;
        Find<PopupBuyEnergyManager>().ViewAnim.Close();
        Assert.Equal((0, 0f, 0f), (EnergyDI.Amount, GameItemDI.GetAmount("boom"), GameItemDI.GetAmount("ticket_use_ship_2")));
        Assert.Equal(["boom"], used);
        Assert.Equal(["boom", "ship_2"], GlobalVariable.Battle.GetListItemEquipped());
    }

    [Fact]
    public void Energy_bought_for_a_fight_leads_straight_into_it()
    {
        (EnergyDI.Amount, MoneyDI.Gem) = (0, 50f);
        Prepare(1).buttonFight.Click();
        host.Run(0.5);
        // The plus beside the energy opens the same offer once more.
        MainMenuHooks.buyEnergy!();
        Find<PopupBuyEnergyManager>().buttonBuyWithGem.Click();
        host.Frame();
        Assert.Null(Scenes.Find<PopupRewardsReceivedManager>());
        host.Run(2);
        Assert.Equal(("Campaign", 45), (Scenes.Current.Name, EnergyDI.Amount));
    }

    [Fact]
    public void Endless_energy_opens_every_fight()
    {
        EnergyDI.Amount = 0;
        EnergyDI.SetInfiniteEnergyForever(true);
        Prepare(1).buttonFight.Click();
        host.Run(2);
        Assert.Equal("Campaign", Scenes.Current.Name);
    }

    [Fact]
    public void The_last_difficulty_is_kept_as_far_as_the_stars_allow()
    {
        for (var level = 1; level <= 3; level++)
            foreach (var difficult in Enum.GetValues<DifficultType>()) CampaignLevelDI.SetLevelCompleted(level, difficult);
        var popup = Prepare(2);
        popup.buttonHard.ButtonAttached.Click();
        popup.buttonEasy.ButtonAttached.Click();
        Assert.Equal(DifficultType.Easy, PopupPreCampaignBattleManager.difficultSelected);
        popup.buttonHard.ButtonAttached.Click();
        Assert.Equal((DifficultType.Hard, $"9/{CampaignLevelTable.GetRowById(2)!.HardRequiredStar}"), (PopupPreCampaignBattleManager.difficultSelected, popup.buttonHard.textStar.Text));
        popup.Back();
        host.Run(0.5);
        Prepare(CampaignLevelTable.Rows.First(x => x.Level > 3 && x.MediumRequiredStar <= 9 && x.HardRequiredStar > 9).Level);
        Assert.Equal((DifficultType.Medium, true), (PopupPreCampaignBattleManager.difficultSelected, popup.iconPlus.Active));
        popup.Back();
        host.Run(0.5);
        Prepare(CampaignLevelTable.Rows.First(x => x.MediumRequiredStar > 9).Level);
        Assert.Equal(DifficultType.Easy, PopupPreCampaignBattleManager.difficultSelected);
    }

    [Fact]
    public void Home_and_the_map_show_the_ship_that_would_fly_now()
    {
        VipTable.InitTable([new() { Level = 1, PointRequired = 1 }]);
        VipBenefitTable.InitTable([new() { Level = 1, BenefitId = VipBenefitLibrary.free_use_more_first_x_ship, BenefitValue = 3 }]);
        Start();
        LocalizationManager.SetLanguage("en");
        GameItemDI.PlusItem("ticket_use_ship_4", 1f);
        Find<HomeViewManager>().OpenGameModeView();
        host.Run(0.5);
        var popup = Prepare(1);
        Shows("Swift", "ship_1");
        popup.shipSelector.SelectShip("ship_4");
        Shows("Raven", "ship_4");
        popup.Back();
        host.Run(0.5);
        GameItemDI.MinusItem("ticket_use_ship_4", 1f);
        Shows("Swift", "ship_1");
        GameItemDI.PlusItem("ticket_use_ship_4", 1f);
        Shows("Raven", "ship_4");
        GameItemDI.MinusItem("ticket_use_ship_4", 1f);
        VipDI.PlusPoint(1);
        Shows("Raven", "ship_4");

        void Shows(string name, string id)
        {
            var home = Find<HomeViewManager>().Object;
            Assert.Equal(name, home.Find("ship plate")!.GetInChildren<Label>()!.Text);
            Assert.NotNull(home.Find($"ship/flight/ship/{id}"));
            Assert.Contains(Find<CampaignLevelSelectorManager>().Object.GetAllInChildren<Image>(), image => image.Sprite == Art.Sprite($"ship/{id}"));
        }
    }

    [Fact]
    public void A_ship_without_a_ticket_stays_chosen_while_the_first_one_flies()
    {
        GameItemDI.PlusItem("ticket_use_ship_4", 1f);
        var popup = Prepare(1);
        popup.shipSelector.SelectShip("ship_4");
        foreach (var flies in new[] { "ship_1", "ship_4" })
        {
            popup.Back();
            host.Run(0.5);
            if (flies == "ship_1") GameItemDI.MinusItem("ticket_use_ship_4", 1f);
            else GameItemDI.PlusItem("ticket_use_ship_4", 1f);
            Prepare(1);
            Assert.Equal((flies, "ship_4"), (popup.shipSelector.GetShipIdSelected(), ShipDI.shipIdSelected));
        }
    }

    [Fact]
    public void A_booster_that_a_VIP_has_free_counts_as_used_and_stays()
    {
        Win(10);
        VipTable.InitTable([new() { Level = 1, PointRequired = 1 }]);
        VipBenefitTable.InitTable([new() { Level = 1, BenefitId = VipBenefitLibrary.free_boom_booster, BenefitValue = 1 }]);
        VipDI.PlusPoint(1);
        var used = new List<string>();
        host.Listen(GlobalStream.Battle.onUseBooster, used.Add);
        GameItemDI.PlusItem("boom", 1f);
        var popup = Prepare(3);
        Choose(popup, "boom");
        popup.buttonFight.Click();
        Assert.Equal(1f, GameItemDI.GetAmount("boom"));
        Assert.Equal(["boom"], used);
    }

    [Fact]
    public void A_ship_without_a_ticket_is_chosen_once_one_is_bought()
    {
        MoneyDI.Coin = 10000f;
        var popup = Prepare(1);
        popup.shipSelector.SelectShip("ship_4");
        host.Run(0.5);
        Assert.Equal("ship_1", popup.shipSelector.GetShipIdSelected());
        var offer = Find<PopupBuyTicketUseShipManager>();
        offer.buttonBuy.Click();
        offer.buttonBuy.Click();
        Assert.Equal(("ship_4", 1f), (popup.shipSelector.GetShipIdSelected(), GameItemDI.GetAmount("ticket_use_ship_4")));
        Assert.Equal(10000f - ShipTable.GetTicketUsePrice("ship_4"), MoneyDI.Coin);
        Assert.Equal("ship_4", ShipDI.shipIdSelected);
    }

    [Fact]
    public void A_ship_that_a_new_VIP_level_frees_needs_no_ticket_at_once()
    {
        VipTable.InitTable([new() { Level = 1, PointRequired = 1 }]);
        VipBenefitTable.InitTable([new() { Level = 1, BenefitId = VipBenefitLibrary.free_use_more_first_x_ship, BenefitValue = 1 }]);
        var popup = Prepare(1);
        var cell = popup.Object.GetAllInChildren<ShipItemUiForPreBattle>().First(x => x.Id == "ship_2");
        Assert.Equal((false, "0"), (cell.imageTicketUseShipUnLimited.Active, cell.textTicketUseShipAmount.Text));
        popup.Back();
        host.Run(0.5);
        VipDI.PlusPoint(1);
        Prepare(1);
        Assert.Equal((true, false), (cell.imageTicketUseShipUnLimited.Active, cell.textTicketUseShipAmount.Object.Active));
    }

    [Fact]
    public void Without_coins_nothing_is_bought()
    {
        LocalizationManager.SetLanguage("en");
        MoneyDI.Coin = 10f;
        var popup = Prepare(1);
        popup.shipSelector.SelectShip("ship_4");
        host.Run(0.5);
        Find<PopupBuyTicketUseShipManager>().buttonBuy.Click();
        host.Run(0.5);
        Assert.Equal((10f, 0f, "ship_1"), (MoneyDI.Coin, GameItemDI.GetAmount("ticket_use_ship_4"), popup.shipSelector.GetShipIdSelected()));
        Assert.True(Find<PopupAskGetMore>().viewAnim.IsOpened);
    }

    [Fact]
    public void Items_are_locked_bought_and_remembered()
    {
        LocalizationManager.SetLanguage("en");
        var opens = BoosterTable.GetCampaignLevelRequired("shield_hp");
        Win(opens - 1);
        MoneyDI.Coin = 10000f;
        var popup = Prepare(1);
        Assert.Equal($"Level {opens + 1}", Scenes.FindAll<ItemBoosterUI>().Find(cell => cell.id == "shield_hp")!.textLevelRequired.textComponent.Text);
        Choose(popup, "shield_hp");
        host.Run(0.3);
        Assert.Equal($"Reach level {opens + 1} to use this item", Toasts);
        Choose(popup, "boom");
        host.Run(0.5);
        Assert.Empty(popup.itemBoosterSelector.GetListSelected());
        Find<PopupBuyBoosterManager>().buttonBuyWithCoin.Click();
        Assert.Equal(["boom"], popup.itemBoosterSelector.GetListSelected());
        popup.Back();
        host.Run(0.5);

        // The other popup knows the choice too, and forgets what is used up.
        var stage = PopupPreEndlessBattleManager.ShowForStage(1);
        host.Run(0.5);
        Assert.Equal(["boom"], stage.itemBoosterSelector.GetListSelected());
        stage.Back();
        host.Run(0.5);
        GameItemDI.MinusItem("boom", 1f);
        Prepare(1);
        Assert.Empty(popup.itemBoosterSelector.GetListSelected());
    }

    [Fact]
    public void Energy_is_sold_five_times_a_day_and_may_exceed_its_maximum()
    {
        MoneyDI.Gem = 1000f;
        RewardedVideo.Current = new Videos();
        for (var i = 0; i < 14; i++)
        {
            var offer = PopupBuyEnergyManager.Show(showEnergyReceived: false);
            host.Run(0.5);
            var button = i % 2 == 0 ? offer.buttonBuyWithGem : offer.buttonBuyWithAds;
            // A tap that the grey button should not have let through.
            button.Clicked.Invoke();
            button.Clicked.Invoke();
            offer.ViewAnim.Close();
            host.Run(0.5);
        }
        Assert.Equal((750f, 100 + 5 * 50 + 5 * 10), (MoneyDI.Gem, EnergyDI.Amount));
    }

    [Fact]
    public void A_boss_battle_costs_five_energy_and_flies_the_first_ship()
    {
        Win(12);
        ShipDI.shipIdSelected = "ship_2";
        Start();
        GameModeSelectorManager.SetOpenBossModeFirst();
        Find<HomeViewManager>().OpenGameModeView();
        host.Run(0.5);
        var hunt = Find<BossModeSelectorManager>();
        Assert.Equal((true, false), (hunt.buttonEasy.button.Interactable, hunt.buttonMedium.button.Interactable));
        hunt.buttonNext.Click();
        hunt.buttonEasy.button.Click();
        hunt.buttonEasy.button.Click();
        Assert.Equal((95, 2), (EnergyDI.Amount, GlobalVariable.bossLevelSelected));
        Assert.Equal(["ship_1"], GlobalVariable.Battle.GetListItemEquipped());
    }

    [Theory]
    [InlineData(2, 2, 2)]
    [InlineData(2, 3, 3)]
    [InlineData(3, 4, 3)]
    [InlineData(3, null, 1)]
    public void A_hunt_leads_back_to_its_boss_or_to_the_next_who_is_open(int hunted, int? wanted, int shown)
    {
        Win(12);
        Start();
        GlobalVariable.bossLevelSelected = hunted;
        if (wanted is { } level) BattleExits.prepare!(GameModeType.BossBattle, level);
        else BattleExits.leave!(GameModeType.BossBattle, true);
        host.Run(2);
        if (wanted is null)
        {
            GameModeSelectorManager.SetOpenBossModeFirst();
            Find<HomeViewManager>().OpenGameModeView();
            host.Run(0.5);
        }
        var hunt = Find<BossModeSelectorManager>();
        Assert.Equal(($"{shown}", false), (hunt.textBossLevel.Text, hunt.textRequireLevel.Object.Active));
        hunt.buttonNext.Click();
        hunt.buttonNext.Click();
        hunt.buttonNext.Click();
        Assert.Equal($"Clear level {BossModeTable.GetRowById(shown + 3)!.CampaignLevelRequire}", hunt.textRequireLevel.textComponent.Text);
        Assert.Equal((true, false), (hunt.textRequireLevel.Object.Active, hunt.buttonEasy.button.Interactable));
    }

    [Fact]
    public void The_way_back_to_harder_hunts_is_lit_until_all_are_won()
    {
        Win(12);
        BossModeDI.SetLevelCompleted(1, DifficultType.Easy);
        Start();
        GameModeSelectorManager.SetOpenBossModeFirst();
        Find<HomeViewManager>().OpenGameModeView();
        host.Run(0.5);
        var hunt = Find<BossModeSelectorManager>();
        var dot = hunt.buttonPrev.Object.Find("sign/dot")!;
        Assert.Equal(("2", true), (hunt.textBossLevel.Text, dot.ActiveInHierarchy));
        foreach (var difficult in (DifficultType[])[DifficultType.Medium, DifficultType.Hard]) BossModeDI.SetLevelCompleted(1, difficult);
        hunt.buttonNext.Click();
        Assert.False(dot.ActiveInHierarchy);
    }

    [Fact]
    public void An_endless_stage_that_was_flown_and_not_paid_is_paid_once_in_the_menu()
    {
        Win(12);
        Start();
        EndlessModeDI.IncreaseCompletedToWave(EndlessStageTable.GetRowByIdWithLog(1)!.TotalWave);
        GameModeSelectorManager.SetOpenEndlessModeFirst();
        Find<HomeViewManager>().OpenGameModeView();
        host.Run(0.5);
        var reward = EndlessStageTable.GetReward(1)!;
        var had = GameItemDI.GetAmount(reward.id);
        var collect = Find<EndlessModeSelector>().buttonCollect;
        Assert.True(collect.Object.ActiveInHierarchy);
        collect.Clicked.Invoke();
        collect.Clicked.Invoke();
        Assert.Equal((had + reward.amount, 2, false), (GameItemDI.GetAmount(reward.id), EndlessModeDI.CurrentStage, collect.Object.Active));
        PopupRewardsReceivedManager.Instance.viewAnim.Close();
        host.Run(0.5);
        Find<EndlessModeSelector>().buttonFight.Click();
        host.Run(0.5);
        Find<PopupPreEndlessBattleManager>().buttonFight.Click();
        host.Run(2);
        Assert.Equal((BattleScenes.EndlessMode, 2), (Scenes.Current.Name, GlobalVariable.endlessStageSelected));
    }

    private static void Choose(PopupPreBattle popup, string booster) =>
        popup.Object.GetAllInChildren<ItemBoosterUI>().First(cell => cell.id == booster).ButtonAttached!.Click();

    /// <summary>Each look at it takes two seconds.</summary>
    private sealed class SlowClock : TimeProvider
    {
        private long looks;

        public override long TimestampFrequency => 1;

        public override long GetTimestamp() => looks += 2;
    }
}
