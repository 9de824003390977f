using Nimbrel.LocalizationSystem;
using Nimbrel.PopupNotify;
using Nimbrel.SaveGameSystem;
using Nimbrel.ToastSystem;
using Nimbrel.TutorialSystem;
using Nimbrel.UI;

namespace Game.Tests.UI;

/// <summary>Tests how players get from the start of the game to a battle and back.</summary>
public sealed class MenuTests : IDisposable
{
    private readonly Host host = new Host().StartGame();

    // Automatic popups have their own tests, so they are disabled here.
    public MenuTests() => MainMenuManager.showers.Clear();

    public void Dispose() => host.Dispose();

    private static T Find<T>() where T : class =>
        Scenes.Find<T>(includeInactive: true) ?? throw new InvalidOperationException($"There is no {typeof(T).Name}.");

    private static GameModeSelectorManager Modes => Find<GameModeSelectorManager>();

    private static string Toasts => string.Join(", ", Scenes.FindAll<ToastView>().Select(toast => toast.Object.GetInChildren<Label>()!.Text));

    /// <param name="isNew">True for a player who has completed only the first battle.</param>
    private void Start(bool isNew = false)
    {
        if (isNew) TutorialDI.SetTutorialCompleted(TutorialDI.DefaultCategory, Vantoria.Tutorial.TutorialMotor_First.Id);
        else TutorialDI.SetAllCompleted();
        PersistentObjects.Install();
        Scenes.Load(Boot.SceneName);
        Assert.True(host.RunUntilDone(() => GameStart.HasReachedScene(MainMenuManager.SceneName)), "The menu never came.");
        Assert.True(host.RunUntil(() => SceneTransitioner.Default.viewAnimAttached.IsClosed), "The loading view never closed.");
        host.Run(0.3);
    }

    private void Back()
    {
        host.Press(Input.BackKey);
        host.Run(0.6);
    }

    /// <summary>Leaves a battle, and waits until the ship on the map starts to fly to the next level.</summary>
    private void ReturnToMap()
    {
        var oldMenu = MainMenuManager.Instance;
        BattleExits.leave!(GameModeType.Campaign, false);
        Assert.True(host.RunUntil(() => MainMenuManager.Instance is { HasShownPopups: true } menu && menu != oldMenu));
    }

    private void Tap(Vector2 position)
    {
        host.Tap(position);
        host.Run(1);
    }

    private static void Win(int levels)
    {
        for (var level = 1; level <= levels; level++) CampaignLevelDI.SetLevelCompleted(level, DifficultType.Easy);
    }

    private PopupPreCampaignBattleManager OpenLevel(int level)
    {
        var popup = PopupPreCampaignBattleManager.ShowForLevel(level);
        host.Run(0.5);
        return popup;
    }

    [Fact]
    public void The_hangar_has_its_own_music_and_each_tune_continues_with_another_section()
    {
        const float SecondsPerSection = 15f;
        Start();
        var positions = new List<float>();
        foreach (var (tab, tune) in new[] { ("home", "Menu"), ("upgrade", "Hangar"), ("home", "Menu") })
        {
            MainMenuManager.OpenTabByPath(tab);
            host.Run(2);
            var music = Assert.Single(Sounds.Playing, x => x.Channel.Name == "Music");
            Assert.Equal($"Sound/Music/{tune}", music.Clip.Path);
            positions.Add(music.Position);
        }
        Assert.True(Math.Abs(positions[2] - positions[0]) > SecondsPerSection, $"The menu's tune played from {positions[0]} s and {positions[2]} s.");
    }

    [Fact]
    public void Sliders_and_toggles_change_the_setting_named_on_their_label()
    {
        Start();
        LocalizationManager.SetLanguage("en");
        Scenes.FindAll<Image>().Find(image => image.Sprite == Art.Sprite("icon/settings"))!.Object.GetInParents<Button>()!.Click();
        host.Run(0.5);
        Named("Music").GetInChildren<Slider>()!.Value = 0.5f;
        Named("Sound").GetInChildren<Slider>()!.Value = 0.25f;
        Named("Off").Require<Toggle>().Click();
        Assert.Equal((0.5f, 0.25f, 0.25f, false),
            (SoundSettingDI.MusicVolume, SoundSettingDI.SFXVolume, SoundSettingDI.UIVolume, SettingDI.IsBloom()));

        SceneObject Named(string text) =>
            Find<PopupSettingManager>().Object.GetAllInChildren<Label>().Find(label => label.Text == text)!.Object.Parent!;
    }

    [Fact]
    public void The_player_can_start_a_battle_from_the_map_and_return()
    {
        Start();
        Assert.Equal((10000f, 3, 1), (MoneyDI.Coin, ShipDI.GetListShipUnlocked().Count, OpenGameDI.NumberOfTimeOpenGame));
        Find<HomeViewManager>().buttonPlay.Click();
        host.Run(0.5);
        Find<CampaignLevelSelectorManager>().listButtonLevelUI[0].button.Click();
        host.Run(0.5);
        Find<PopupPreCampaignBattleManager>().buttonFight.Click();
        // A second tap must not deduct the energy again.
        Find<PopupPreCampaignBattleManager>().buttonFight.Click();
        host.Run(2);
        Assert.Equal(("Campaign", 95, 1), (Scenes.Current.Name, EnergyDI.Amount, GlobalVariable.campaignLevelSelected));
        Assert.Equal(["ship_1"], GlobalVariable.Battle.GetListItemEquipped());

        // From the replay popup, the back key leads to the map, even if the battle was only paused.
        host.Run(4);
        Find<CampaignModeManager>().PauseGameWithUI();
        host.Run(0.5);
        Find<PopupPauseManager>().buttonReplay.Click();
        host.Run(0.5);
        Assert.True(Find<PopupPreCampaignBattleManager>().viewAnim.IsOpened);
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
    public void The_player_can_start_the_next_battle_from_the_result_screen(bool isWon, int next)
    {
        Start();
        OpenLevel(1).buttonFight.Click();
        Assert.True(host.RunUntil(() => Scenes.Find<CampaignModeManager>() is not null && PlayerShipSingleton.GetShipObject(0) is not null));
        host.Run(6);
        var battle = Find<CampaignModeManager>();
        if (isWon) battle.WinLevel();
        else battle.LoseLevel();
        var onward = isWon ? Find<PopupWinManager>().buttonNext : Find<PopupLoseManager>().buttonReplay;
        if (isWon)
        {
            // The rewards of a first win are shown before the player can continue.
            Assert.True(host.RunUntil(() => Scenes.Find<PopupRewardsReceivedManager>() is { viewAnim.IsOpened: true }), "There are no rewards.");
            PopupRewardsReceivedManager.Instance.viewAnim.Close();
        }
        Assert.True(
            host.RunUntil(() =>
                onward.IsActiveAndEnabled && onward.Interactable && Ui.TopmostAt(onward.Object.Rect!.ScreenPosition) == onward.Object),
            "The button to continue is not available.");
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

    [Fact]
    public void The_upgrade_tutorial_upgrades_the_ship_that_the_hangar_opens_on()
    {
        Win(4);
        ShipDI.shipIdSelected = "ship_4";
        MoneyDI.Coin = 50_000f;
        Start(isNew: true);
        ShipDI.UnlockShip("ship_4");
        MainMenuManager.OpenTabByPath("upgrade/ship");
        Assert.True(host.RunUntil(() => TutorialHighlighter.Instance.IsBusy), "No button is highlighted.");
        host.Run(0.5);
        Tap(TutorialHighlighter.Instance.currentHighlightObjectClone!.ScreenPosition);
        Assert.Equal(2, ShipDI.GetShipDataUnlocked("ship_1")!.powerLevel);
    }

    [Fact]
    public void The_tutorial_does_not_point_at_a_new_ship_that_is_already_selected()
    {
        Win(6);
        MoneyDI.Coin = 50_000f;
        UpgradeShipViewManager.selectShipIdWhenOpen = "ship_4";
        Start(isNew: true);
        MainMenuManager.OpenTabByPath("upgrade/ship");
        host.Run(2);
        Assert.Equal(("ship_4", false), (Find<UpgradeShipViewManager>().currentShipId, TutorialHighlighter.Instance.IsBusy));
    }

    [Fact]
    public void A_battle_interrupted_by_closing_the_game_is_reported_once_at_the_next_launch()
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
    public void The_menu_opens_even_if_the_save_contains_values_of_the_wrong_types()
    {
        Start();
        InBattleDI.SaveForEndless(3);
        Scenes.Load("empty", new SceneTemplate(() => []));
        host.Frame();
        foreach (var node in SaveGame.Default) ChangeTypes(node);
        Scenes.Load(Boot.SceneName);
        Assert.True(host.RunUntilDone(() => GameStart.HasReachedScene(MainMenuManager.SceneName)), "The menu never came.");

        // Changes the type of each value to one that the game does not expect.
        static void ChangeTypes(SGNode node)
        {
            if (node.NodeType == NodeType.Object) foreach (var child in node) ChangeTypes(child);
            else if (node.NodeType == NodeType.String) node.IntValue = 7;
            else node.StringValue = "odd";
        }
    }

    [Fact]
    public void The_back_key_closes_one_view_at_a_time_and_then_asks_whether_to_quit()
    {
        Start();
        Find<HomeViewManager>().OpenGameModeView();
        host.Run(0.5);
        var popup = OpenLevel(1);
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
    public void Opening_a_tab_closes_all_views_in_front_of_the_menu()
    {
        Start();
        Find<HomeViewManager>().OpenGameModeView();
        host.Run(0.5);
        var popup = OpenLevel(1);
        MainMenuManager.OpenTabByPath("home");
        host.Run(1.5);
        Assert.Equal((true, true, false), (popup.ViewAnim.IsClosed, Modes.viewAnim.IsClosed, PopupYesNo.Default.ViewAnimAttached.IsOpen));
    }

    [Fact]
    public void The_home_tab_is_not_drawn_while_another_screen_covers_it()
    {
        Start();
        Win(20);
        var backend = new CountingBackend();
        FrameRenderer.Backend = backend;
        Assert.NotEqual(0, QuadsOfHome());
        ViewResources.Instance.OpenViewForce(ViewIdLibrary.gameModeSelector);
        foreach (var tab in (string[])
            [GameModeSelectorManager.campaignTabId, GameModeSelectorManager.bossModeTabId, GameModeSelectorManager.endlessModeTabId])
        {
            Modes.viewTab.Open(tab);
            Assert.Equal((tab, 0), (Modes.viewTab.GetCurrentTabId(), QuadsOfHome()));
        }
        Modes.viewAnim.Close();
        Assert.NotEqual(0, QuadsOfHome());
        ViewResources.Instance.OpenViewForce(LuckyWheelViewManager.ViewName);
        Assert.Equal(0, QuadsOfHome());

        // Counts the quads of all render passes except the last, which draws the UI.
        int QuadsOfHome()
        {
            host.Run(1);
            return backend.Last.Commands[..backend.Last.Passes[^1].FirstCommand].ToArray().Sum(command => command.QuadCount);
        }
    }

    [Fact]
    public void The_map_updates_levels_and_stars_each_time_it_opens()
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

    [Fact]
    public void The_next_level_on_the_map_keeps_its_size_after_a_tap()
    {
        Start();
        Find<HomeViewManager>().OpenGameModeView();
        host.Run(1);
        var next = Find<CampaignLevelSelectorManager>().listButtonLevelUI[0];
        var size = next.Transform.LocalScale;
        Tap(next.Object.Rect!.ScreenPosition);
        Assert.Equal((true, size), (Find<PopupPreCampaignBattleManager>().viewAnim.IsOpened, next.Transform.LocalScale));
    }

    [Fact]
    public void The_next_level_on_the_map_grows_even_if_it_is_tapped_just_before_the_ship_arrives()
    {
        Start();
        Find<HomeViewManager>().OpenGameModeView();
        host.Run(1);
        Win(1);
        ReturnToMap();
        var next = Find<CampaignLevelSelectorManager>().listButtonLevelUI[1];
        Assert.True(host.RunUntil(() =>
        {
            if (next.button.Image!.Sprite == Art.Sprite("ui/node_current")) return true;
            next.Object.Require<ButtonClickEffect_Scale>().ShowReleased();
            // Less than the effect's duration, so that it is always running.
            host.Run(0.1);
            return false;
        }));
        host.Run(1);
        Assert.InRange(next.Transform.LocalScale.X, 1.1f, 2f);
    }

    [Fact]
    public void A_boss_on_the_map_loses_the_eyes_of_its_shadow_as_soon_as_its_level_is_unlocked()
    {
        Start();
        Win(2);
        Find<HomeViewManager>().OpenGameModeView();
        host.Run(1);
        Win(3);
        ReturnToMap();
        Assert.Equal((false, true), (HasShiningEyes(4), HasShiningEyes(8)));

        static bool HasShiningEyes(int level) => Find<CampaignLevelSelectorManager>().listButtonLevelUI[level - 1].Object.Find("eyes")!.Active;
    }

    [Fact]
    public void After_a_win_the_ship_on_the_map_waits_for_the_popups_of_the_menu()
    {
        Start();
        Find<HomeViewManager>().OpenGameModeView();
        host.Run(1);
        Win(1);
        ViewAnim? offer = null;
        MainMenuManager.showers.Add(() => Shower.Show(() => offer = PopupBuyEnergyManager.Show().ViewAnim));
        BattleExits.leave!(GameModeType.Campaign, false);
        Assert.True(host.RunUntil(() => offer is { IsOpened: true }));
        Assert.Equal(1, NextAfter(3));
        offer!.Close();
        Assert.Equal(2, NextAfter(3));

        int NextAfter(double seconds)
        {
            host.Run(seconds);
            return Find<CampaignLevelSelectorManager>().listButtonLevelUI.MaxBy(level => level.Transform.LocalScale.X)!.Level;
        }
    }

    [Fact]
    public void The_map_always_has_an_opaque_sky_while_it_scrolls_back_and_forth_between_two_chapters()
    {
        Start();
        Find<HomeViewManager>().OpenGameModeView();
        host.Run(1);
        var map = Find<CampaignLevelSelectorManager>();
        var list = map.Object.GetInChildren<ScrollView>()!;
        var skies = map.Object.Find("sky/backdrops")!.Children;
        // The sky changes when the first level of the second chapter is 100 pixels above the middle.
        var border = list.Content!.Height - list.Object.Rect!.Height * 0.5f + 100f - map.listButtonLevelUI[12].Object.Rect!.AnchoredPosition.Y;
        for (var i = 0; i < 60; i++)
        {
            list.Offset = new Vector2(0f, border + (i / 6 % 2 == 0 ? 20f : -20f));
            host.Frame();
            Assert.Contains(1f, skies.Select(sky => sky.Require<UiGroup>().Alpha));
        }
    }

    [Fact]
    public void The_captions_on_the_home_page_change_together_with_the_language()
    {
        Start();
        LocalizationManager.SetLanguage("en");
        host.Run(1.2);
        LocalizationManager.SetLanguage("vi");
        host.Frame();
        Assert.Equal("Quà", Find<HomeViewManager>().Object.Find("free/gifts/text")!.Require<Label>().Text);
    }

    [Theory]
    [InlineData(4, "boss", "campaign", "Clear level 5 to open this mode")]
    [InlineData(5, "boss", "boss", "")]
    [InlineData(8, "endless", "campaign", "Clear level 9 to open this mode")]
    [InlineData(9, "endless", "endless", "")]
    public void Game_modes_unlock_at_their_campaign_levels(int levelsWon, string tab, string open, string toast)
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
    public void Automatic_popups_appear_one_after_another_whenever_the_menu_opens()
    {
        var shown = new List<string>();
        var first = new WaitToken();
        MainMenuManager.showers.Add(() => Show("first", first));
        MainMenuManager.showers.Add(() => Show("second", WaitToken.CreateHasResulted()));
        Start();
        Assert.Equal(["first"], shown);
        first.SetResult();
        host.Run(0.1);
        Assert.Equal(["first", "second"], shown);
        BattleExits.leave!(GameModeType.Campaign, true);
        host.Run(3);
        Assert.Equal(["first", "second", "first", "second"], shown);

        WaitToken Show(string name, WaitToken until)
        {
            shown.Add(name);
            return until;
        }
    }

    [Fact]
    public void Slow_computers_preload_only_the_most_important_views()
    {
        Clock.Source = new SlowClock();
        Scenes.Load(MainMenuManager.SceneName);
        host.Frame();
        Assert.Equal((true, true, false), (Has("home"), Has("campaign level selector"), Has("boss mode selector")));

        static bool Has(string view) => ViewResources.Instance.IsHasViewInstance(view);
    }

    [Fact]
    public void The_menu_opens_on_the_tab_that_was_requested_before_it_loaded()
    {
        MainMenuManager.OpenTabPathWhenSceneLoaded("home");
        Scenes.Load(MainMenuManager.SceneName);
        host.Run(0.5);
        Assert.Equal((null, "home"), (MainMenuManager.tabPathToOpenWhenSceneLoaded, MainMenuManager.Instance!.viewTab.GetCurrentTabId()));
    }

    [Fact]
    public void Starting_a_battle_charges_the_full_price_or_nothing()
    {
        LocalizationManager.SetLanguage("en");
        Win(10);
        var used = new List<string>();
        host.Listen(GlobalStream.Battle.onUseBooster, used.Add);
        GameItemDI.PlusItem("boom", 1f);
        GameItemDI.PlusItem("ticket_use_ship_2", 1f);
        EnergyDI.Amount = 4;
        var popup = OpenLevel(3);
        popup.shipSelector.SelectShip("ship_2");
        Choose(popup, "boom");
        popup.buttonFight.Click();
        host.Run(0.5);
        Assert.True(Find<PopupBuyEnergyManager>().ViewAnim.IsOpened);
        Assert.Equal((4, 1f, 1f), (EnergyDI.Amount, GameItemDI.GetAmount("boom"), GameItemDI.GetAmount("ticket_use_ship_2")));
        Assert.Empty(used);

        // The pre-battle popup closes if the player buys no energy.
        Find<PopupBuyEnergyManager>().ViewAnim.Close();
        host.Run(0.5);
        Assert.True(popup.ViewAnim.IsClosed);
        OpenLevel(3).buttonFight.Click();
        host.Run(0.5);

        // The player now has enough energy, so closing the offer starts the battle.
        EnergyDI.Amount = 5;
        Find<PopupBuyEnergyManager>().ViewAnim.Close();
        Assert.Equal((0, 0f, 0f), (EnergyDI.Amount, GameItemDI.GetAmount("boom"), GameItemDI.GetAmount("ticket_use_ship_2")));
        Assert.Equal(["boom"], used);
        Assert.Equal(["boom", "ship_2"], GlobalVariable.Battle.GetListItemEquipped());
    }

    [Fact]
    public void Buying_the_missing_energy_starts_the_battle_immediately()
    {
        (EnergyDI.Amount, MoneyDI.Gem) = (0, 50f);
        OpenLevel(1).buttonFight.Click();
        host.Run(0.5);
        // The plus button next to the energy opens the same offer again.
        MainMenuHooks.buyEnergy!();
        Find<PopupBuyEnergyManager>().buttonBuyWithGem.Click();
        host.Frame();
        Assert.Null(Scenes.Find<PopupRewardsReceivedManager>());
        host.Run(2);
        Assert.Equal(("Campaign", 45), (Scenes.Current.Name, EnergyDI.Amount));
    }

    [Fact]
    public void Received_items_fly_to_the_element_that_shows_them_unless_it_is_covered()
    {
        Start();
        host.FramesPerSecond = 240f;
        var bar = MainTopBarManager.Instance!;
        foreach (var (item, target) in new[]
        {
            ("coin", bar.m_coinDes), ("energy", bar.m_energyDes), ("infinite_energy_1_day", bar.m_energyDes),
            ("fragment", MainMenuManager.GetTabRect("fragment")!),
        })
            Assert.True(Vector2.Distance(target.ScreenPosition, Receive(item) ?? default) < 10f, item);
        ViewResources.Instance.OpenViewForce(LuckyWheelViewManager.ViewName);
        Assert.Null(Receive("fragment"));

        // Returns the screen position at which the item lands, or null if it does not fly.
        Vector2? Receive(string item)
        {
            var rewards = PopupRewardsReceivedManager.Instance;
            rewards.Show(item, 1, canWatchAdsToX2: false);
            host.Run(0.5);
            rewards.viewAnim.Close();
            Vector2? position = null;
            host.RunUntil(() =>
            {
                var icons = bar.m_flyEffect.m_defaultConfig.objectContainer.Object.Children;
                if (icons.Count > 0) position = icons[0].Rect!.ScreenPosition;
                return position is not null && icons.Count == 0;
            }, 1.5);
            return position;
        }
    }

    [Fact]
    public void A_battle_can_be_started_at_0_energy_if_the_player_has_infinite_energy()
    {
        EnergyDI.Amount = 0;
        EnergyDI.SetInfiniteEnergyForever(true);
        OpenLevel(1).buttonFight.Click();
        host.Run(2);
        Assert.Equal("Campaign", Scenes.Current.Name);
    }

    [Fact]
    public void The_last_selected_difficulty_is_kept_if_the_player_has_enough_stars_for_it()
    {
        for (var level = 1; level <= 3; level++)
            foreach (var difficult in Enum.GetValues<DifficultType>()) CampaignLevelDI.SetLevelCompleted(level, difficult);
        var popup = OpenLevel(2);
        popup.buttonHard.ButtonAttached.Click();
        popup.buttonEasy.ButtonAttached.Click();
        Assert.Equal(DifficultType.Easy, PopupPreCampaignBattleManager.difficultSelected);
        popup.buttonHard.ButtonAttached.Click();
        Assert.Equal((DifficultType.Hard, $"9/{CampaignLevelTable.GetRowById(2)!.HardRequiredStar}"),
            (PopupPreCampaignBattleManager.difficultSelected, popup.buttonHard.textStar.Text));
        popup.Back();
        host.Run(0.5);
        OpenLevel(CampaignLevelTable.Rows.First(x => x.Level > 3 && x.MediumRequiredStar <= 9 && x.HardRequiredStar > 9).Level);
        Assert.Equal((DifficultType.Medium, true), (PopupPreCampaignBattleManager.difficultSelected, popup.iconPlus.Active));
        popup.Back();
        host.Run(0.5);
        OpenLevel(CampaignLevelTable.Rows.First(x => x.MediumRequiredStar > 9).Level);
        Assert.Equal(DifficultType.Easy, PopupPreCampaignBattleManager.difficultSelected);
    }

    [Fact]
    public void Every_difficulty_shows_its_stars_whether_it_is_locked_or_not()
    {
        for (var level = 1; level <= 7; level++) CampaignLevelDI.SetLevelCompleted(level, DifficultType.Easy);
        var popup = OpenLevel(CampaignLevelTable.Rows.First(x => x.MediumRequiredStar > 7).Level);
        Assert.Equal((true, false), (popup.buttonEasy.unlocked, popup.buttonMedium.unlocked));
        Assert.Equal("7/0", popup.buttonEasy.textStar.Text);
        Assert.All((ButtonDifficult[])[popup.buttonEasy, popup.buttonMedium, popup.buttonHard], x => Assert.True(x.textStar.IsActiveAndEnabled));
    }

    [Fact]
    public void The_home_tab_and_the_map_show_the_ship_that_will_be_used_in_the_next_battle()
    {
        VipTable.InitTable([new() { Level = 1, PointRequired = 1 }]);
        VipBenefitTable.InitTable([new() { Level = 1, BenefitId = VipBenefitLibrary.free_use_more_first_x_ship, BenefitValue = 3 }]);
        Start();
        LocalizationManager.SetLanguage("en");
        GameItemDI.PlusItem("ticket_use_ship_4", 1f);
        Find<HomeViewManager>().OpenGameModeView();
        host.Run(0.5);
        var popup = OpenLevel(1);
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
    public void The_first_ship_is_selected_if_the_player_has_no_ticket_for_the_last_one()
    {
        GameItemDI.PlusItem("ticket_use_ship_4", 1f);
        var popup = OpenLevel(1);
        popup.shipSelector.SelectShip("ship_4");
        popup.Back();
        host.Run(0.5);
        GameItemDI.MinusItem("ticket_use_ship_4", 1f);
        OpenLevel(1);
        Assert.Equal(("ship_1", "ship_1"), (popup.shipSelector.GetShipIdSelected(), ShipDI.shipIdSelected));
    }

    [Fact]
    public void Boosters_that_are_free_for_VIP_players_are_not_consumed()
    {
        Win(10);
        VipTable.InitTable([new() { Level = 1, PointRequired = 1 }]);
        VipBenefitTable.InitTable([new() { Level = 1, BenefitId = VipBenefitLibrary.free_boom_booster, BenefitValue = 1 }]);
        VipDI.PlusPoint(1);
        var used = new List<string>();
        host.Listen(GlobalStream.Battle.onUseBooster, used.Add);
        GameItemDI.PlusItem("boom", 1f);
        var popup = OpenLevel(3);
        Choose(popup, "boom");
        popup.buttonFight.Click();
        Assert.Equal(1f, GameItemDI.GetAmount("boom"));
        Assert.Empty(used);
    }

    [Fact]
    public void Buying_the_ticket_for_a_ship_selects_the_ship()
    {
        MoneyDI.Coin = 10000f;
        var popup = OpenLevel(1);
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
    public void The_ship_selection_immediately_shows_ships_that_a_new_VIP_level_makes_free()
    {
        VipTable.InitTable([new() { Level = 1, PointRequired = 1 }]);
        VipBenefitTable.InitTable([new() { Level = 1, BenefitId = VipBenefitLibrary.free_use_more_first_x_ship, BenefitValue = 1 }]);
        var popup = OpenLevel(1);
        var cell = popup.Object.GetAllInChildren<ShipItemUiForPreBattle>().First(x => x.Id == "ship_2");
        Assert.Equal((false, "0", 1f),
            (cell.imageTicketUseShipUnLimited.Active, cell.textTicketUseShipAmount.Text, cell.textTicketUseShipAmount.Alpha));
        popup.Back();
        host.Run(0.5);
        VipDI.PlusPoint(1);
        OpenLevel(1);
        Assert.Equal((true, false), (cell.imageTicketUseShipUnLimited.Active, cell.textTicketUseShipAmount.Object.Active));
    }

    [Fact]
    public void The_ship_selection_shows_a_ship_as_locked_unless_the_player_owns_it_or_has_its_ticket()
    {
        ShipDI.UnlockShip("ship_2");
        GameItemDI.PlusItem("ticket_use_ship_3", 1f);
        var cells = OpenLevel(1).Object.GetAllInChildren<ShipItemUiForPreBattle>();
        Assert.Equal(["ship_1", "ship_2", "ship_3"], cells.Where(x => !x.lockMark.Active && x.groupAlpha.Alpha == 1f).Select(x => x.Id));
    }

    [Fact]
    public void Buying_a_ticket_with_too_few_coins_opens_an_offer_for_coins()
    {
        LocalizationManager.SetLanguage("en");
        MoneyDI.Coin = 10f;
        var popup = OpenLevel(1);
        popup.shipSelector.SelectShip("ship_4");
        host.Run(0.5);
        Find<PopupBuyTicketUseShipManager>().buttonBuy.Click();
        host.Run(0.5);
        Assert.Equal((10f, 0f, "ship_1"), (MoneyDI.Coin, GameItemDI.GetAmount("ticket_use_ship_4"), popup.shipSelector.GetShipIdSelected()));
        Assert.True(Find<PopupAskGetMore>().viewAnim.IsOpened);
    }

    [Fact]
    public void The_selection_of_boosters_is_kept_for_the_next_battle()
    {
        LocalizationManager.SetLanguage("en");
        var opens = BoosterTable.GetCampaignLevelRequired("shield_hp");
        Win(opens - 1);
        MoneyDI.Coin = 10000f;
        var popup = OpenLevel(1);
        Assert.Equal($"Level {opens + 1}",
            Scenes.FindAll<ItemBoosterUI>().Find(cell => cell.id == "shield_hp")!.textLevelRequired.textComponent.Text);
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

        // All pre-battle popups share the selection of boosters. A used-up booster is deselected.
        var stage = PopupPreEndlessBattleManager.ShowForStage(1);
        host.Run(0.5);
        Assert.Equal(["boom"], stage.itemBoosterSelector.GetListSelected());
        stage.Back();
        host.Run(0.5);
        GameItemDI.MinusItem("boom", 1f);
        OpenLevel(1);
        Assert.Empty(popup.itemBoosterSelector.GetListSelected());
    }

    [Fact]
    public void Energy_can_be_bought_five_times_a_day_with_gems_and_five_times_with_videos()
    {
        MoneyDI.Gem = 1000f;
        RewardedVideo.Current = new Videos();
        for (var i = 0; i < 14; i++)
        {
            var offer = PopupBuyEnergyManager.Show(showEnergyReceived: false);
            host.Run(0.5);
            var button = i % 2 == 0 ? offer.buttonBuyWithGem : offer.buttonBuyWithAds;
            // Call the click listeners directly, because the button ignores taps while it is grey.
            button.Clicked.Invoke();
            button.Clicked.Invoke();
            offer.ViewAnim.Close();
            host.Run(0.5);
        }
        Assert.Equal((750f, 100 + 5 * 50 + 5 * 10), (MoneyDI.Gem, EnergyDI.Amount));
    }

    [Fact]
    public void Every_boss_battle_costs_five_energy_and_is_fought_with_the_starter_ship()
    {
        Win(12);
        ShipDI.shipIdSelected = "ship_2";
        Start();
        GameModeSelectorManager.SetOpenBossModeFirst();
        Find<HomeViewManager>().OpenGameModeView();
        host.Run(0.5);
        var hunt = Find<BossModeSelectorManager>();
        Assert.Equal((true, false), (hunt.buttonEasy.button.Interactable, hunt.buttonMedium.button.Interactable));
        Assert.Contains("<sprite=item/energy> 5", hunt.buttonEasy.Object.GetAllInChildren<Label>().Select(x => x.Text));
        hunt.buttonNext.Click();
        hunt.buttonEasy.button.Click();
        hunt.buttonEasy.button.Click();
        Assert.Equal((95, 2), (EnergyDI.Amount, GlobalVariable.bossLevelSelected));
        Assert.Equal(["ship_1"], GlobalVariable.Battle.GetListItemEquipped());
    }

    [Fact]
    public void After_a_boss_battle_the_menu_opens_at_the_first_boss_that_is_not_beaten()
    {
        Win(12);
        Start();
        BossModeDI.SetLevelCompleted(1, DifficultType.Easy);
        BossModeDI.SetLevelCompleted(1, DifficultType.Medium);
        BossModeDI.SetLevelCompleted(1, DifficultType.Hard);
        GlobalVariable.bossLevelSelected = 3;
        BattleExits.prepare!(GameModeType.BossBattle, 4);
        host.Run(2);
        var hunt = Find<BossModeSelectorManager>();
        Assert.Equal(("2", false), (hunt.textBossLevel.Text, hunt.textRequireLevel.Object.Active));
        hunt.buttonNext.Click();
        hunt.buttonNext.Click();
        hunt.buttonNext.Click();
        Assert.Equal($"Require level {BossModeTable.GetRowById(5)!.CampaignLevelRequire}", hunt.textRequireLevel.textComponent.Text);
        Assert.Equal((true, false), (hunt.textRequireLevel.Object.Active, hunt.buttonEasy.button.Interactable));
    }

    [Fact]
    public void The_arrow_to_earlier_bosses_shows_a_notification_dot_until_they_are_defeated_on_all_difficulties()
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
        BossModeDI.SetLevelCompleted(1, DifficultType.Medium);
        Assert.True(hunt.HasEarlierHarderBoss);
        BossModeDI.SetLevelCompleted(1, DifficultType.Hard);
        hunt.buttonNext.Click();
        Assert.False(dot.ActiveInHierarchy);
    }

    [Fact]
    public void The_reward_for_an_endless_stage_can_be_claimed_later_in_the_menu()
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

    /// <summary>Simulates a slow device: two seconds pass between any two readings of the clock.</summary>
    private sealed class SlowClock : TimeProvider
    {
        private long seconds;

        public override long TimestampFrequency => 1;

        public override long GetTimestamp() => seconds += 2;
    }
}
