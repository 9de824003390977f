using System.Collections;
using DataSystem.Language;
using Nimbrel.LocalizationSystem;
using Nimbrel.PopupNotify;
using Nimbrel.TutorialSystem;
using Vantoria.Content.UI;
using Vantoria.Tutorial;

namespace Vantoria.Gallery;

/// <summary>A screen or popup for screenshots, opened without the screens that lead to it.</summary>
/// <param name="Open">Opens the screen. Called when no other view is open.</param>
public sealed record PictureStop(string Name, Action Open)
{
    /// <summary>Seconds to wait before the screenshot, so that all animations have ended.</summary>
    public float Seconds { get; init; } = 1f;

    public string Scene { get; init; } = MainMenuManager.SceneName;

    /// <summary>Cleanup after the screenshot, such as resuming a paused game. Views are closed automatically.</summary>
    public Action? Close { get; init; }
}

/// <summary>All screens and popups of the game, for taking screenshots in every language.</summary>
public static class PictureTour
{
    private const int LevelsWon = 10;

    /// <summary>All screens, in the order in which a player meets them.</summary>
    public static readonly PictureStop[] Stops =
    [
        new("home", () => { }),
        new("lit button", () => TutorialHighlighter.Instance.HighlightButton(
            MainMenuManager.Instance!.viewTab.GetTab(MenuPlan.Hangar)!.button!, endHighlightOnClick: true, "lesson upgrade"))
            { Close = () => TutorialHighlighter.Instance.Back() },
        new("terms", () => Open("popup gdrp")),
        new("shop", () => MainMenuManager.OpenTabByPath("shop/currency")) { Seconds = 1.5f },
        new("shop packs", () => MainMenuManager.OpenTabByPath("shop/packs")) { Seconds = 1.5f },
        new("starter pack", () => OpenPack("starter_pack_3")),
        new("sale pack", () => PackGroup.Sale.OpenAvailable()),
        new("drone pack", () => OpenPack("sale_pack_drone_1")),
        new("evolution pack", () => OpenPack("sale_pack_evolution_1")),
        new("gem pack", () => OpenPack("sale_pack_gem_1")),
        new("hot sale", () => PackGroup.HotSale.OpenAvailable()),
        new("subscription", () => ShopPackSubscriptionTable.Rows[1].OpenPopup()),
        new("newbie gift", () => PopupNewbieGift.OpenStatic()),
        new("test store", () => Store.Buy(NewbieGiftProduct.Id)),
        new("piggy bank", () =>
        {
            for (var i = 0; i < 5; i++) PiggyBankDI.PlusProgress();
            PopupPiggyBankMain.OpenStatic();
        }),
        new("piggy bank fills", () => PopupPiggyBankPlusProgress.OpenAndPlusProgressStatic()) { Seconds = 1.6f },
        new("piggy bank full", () =>
        {
            while (!PiggyBankDI.IsFullProgress) PiggyBankDI.PlusProgress();
            PopupPiggyBankMain.OpenStatic();
        }),
        new("vip", () =>
        {
            VipDI.PlusPoint(7);
            PopupVipManager.OpenStatic();
        }),
        new("remove ads", PopupRemoveAdsManager.OpenStatic),
        new("rate", () => PopupRateManager.OpenStatic()) { Seconds = 2.5f },
        new("login reward", () => PopupDailyRewardManager.OpenStatic()),
        new("daily goods", () => PopupDailyRewardAds.OpenStatic()),
        new("pass", () => Open(PopupCampaignPassManager.ViewName)),
        new("wheel", () => Open(LuckyWheelViewManager.ViewName)),
        new("wheel odds", () => Open(LuckyWheelInfoViewManager.ViewName)),
        new("chests", () => MainMenuManager.OpenTabByPath("chests")),
        new("chest odds", () => PopupGachaChestInfoManager.ShowChestInfo("chest_2")),
        new("chest opening", () => PopupOpenGachaChestManager.OpenOwned("chest_3")) { Seconds = 4f },
        new("settings", () => Open("settings")),
        new("language", () => Open("language")),
        new("quit", () => PopupYesNo.Default.Show_L("ban co muon thoat khong", null, TextGroup.UI, null))
            { Close = () => PopupYesNo.Default.Close() },
        new("buy energy", () => PopupBuyEnergyManager.Show()),
        new("map", () => Open(ViewIdLibrary.gameModeSelector)) { Seconds = 2f },
        new("map after a win", () =>
        {
            CampaignLevelDI.SetLevelCompleted(GlobalVariable.campaignLevelSelected, DifficultType.Easy);
            // The map shows new bosses only after the menu has been loaded again, as after a battle.
            BattleExits.leave!(GameModeType.Campaign, false);
        }) { Seconds = 4f },
        new("before a level", () => PopupPreCampaignBattleManager.ShowForLevel(GlobalVariable.campaignLevelSelected)),
        new("buy ticket", () => PopupBuyTicketUseShipManager.OpenStatic("ship_4")),
        new("buy booster", () => PopupBuyBoosterManager.Show(GameItemIdCommon.slowTime)),
        new("new ship", () => PopupAdvertiseNewShipCanUnlock.Show("ship_5")),
        new("boss hunt", () => OpenBattles(GameModeSelectorManager.bossModeTabId)) { Seconds = 1.4f },
        new("boss hunt locked", () =>
        {
            OpenBattles(GameModeSelectorManager.bossModeTabId);
            RunAfter(0.6f, SelectLockedBoss);
        }) { Seconds = 1.4f },
        new("endless", () => OpenBattles(GameModeSelectorManager.endlessModeTabId)) { Seconds = 1.4f },
        new("before a stage", () => PopupPreEndlessBattleManager.ShowForStage(1)),
        new("missions", () => MainMenuManager.OpenTabByPath("missions/daily")) { Seconds = 2f },
        new("achievements", () => MainMenuManager.OpenTabByPath("missions/achievement")),
        new("special mission", () => MainMenuManager.OpenTabByPath("missions/special")),
        new("hangar", () => MainMenuManager.OpenTabByPath("upgrade/ship")) { Seconds = 2.5f },
        new("hangar locked", () => OpenHangar("ship_6")) { Seconds = 1.5f },
        new("hangar without stones", () =>
        {
            var stone = ShipTable.GetEvolutionStoneId("ship_3")!;
            GameItemDI.MinusItem(stone, GameItemDI.GetAmount(stone));
            OpenHangar("ship_3");
        }) { Seconds = 1.5f },
        new("hangar evolution", () => OpenHangar("ship_2")) { Seconds = 1.5f },
        new("evolution", () =>
        {
            // The ceremony shows the hangar's ship preview, so the ship must be selected there first.
            OpenHangar("ship_2");
            RunAfter(0.8f, () => EvolutionCeremony.Show("ship_2"));
        }) { Seconds = 3.3f },
        new("drones", () => MainMenuManager.OpenTabByPath("upgrade/drone")) { Seconds = 2f },
        new("drones locked", () =>
        {
            MainMenuManager.OpenTabByPath("upgrade/drone");
            RunAfter(0.5f, () => ViewResources.Instance.Require<UpgradeDroneViewManager>("upgrade drone").SelectDrone("drone_3"));
        }) { Seconds = 1.5f },
        new("fusion", () => PopupFusionEvolutionStone.OpenStatic()),
        new("fusing", Fuse) { Seconds = 2.6f },
        new("fused", Fuse) { Seconds = 4.6f },
        new("developers", () => Open("popup enable cheat")),
        new("cheats", () =>
        {
            GameConfigLibrary.enableCheat = true;
            Open(PopupCheatManager.ViewName);
        }) { Close = () => GameConfigLibrary.enableCheat = false },
        new("rewards", () =>
        {
            List<GameItem> rewards = [.. SampleResult.listItemReward, new GameItem(GameItemIdCommon.gem, 50f)];
            PopupRewardsReceivedManager.Instance.Show(rewards, canWatchAdsToX: true);
        }) { Seconds = 2f },
        new("get more", () => PopupAskGetMore.Show(LocalizationManager.GetText("not enough gem, get more", TextGroup.UI)!, () => { })),
        new("battle", () => { }) { Scene = Campaign.SceneName, Seconds = 9f },
        new("pause", () => Battle.PauseGameWithUI()) { Scene = Campaign.SceneName, Close = () => Battle.ResumeGame() },
        new("revive", () => Battle.popupRevive.Open(SampleResult, new MoneyObject { moneyType = MoneyType.Gem, amount = 30f }))
            { Scene = Campaign.SceneName, Close = Decline },
        new("shop over a battle", () => Open("shop currency bridge")) { Scene = Campaign.SceneName },
        new("revive free", () => Battle.popupRevive.OpenFree(SampleResult)) { Scene = Campaign.SceneName, Close = Decline },
        new("lose", () => Battle.popupLose.Show(SampleDefeat, GlobalVariable.campaignLevelSelected)) { Scene = Campaign.SceneName, Seconds = 2f },
        new("win", () =>
        {
            CampaignLevelDI.SetLevelCompleted(GlobalVariable.campaignLevelSelected, DifficultType.Easy);
            Battle.popupWin.Show(SampleResult);
        }) { Scene = Campaign.SceneName, Seconds = 2f },
        new("lose a stage", () => Battle.popupLose.Show(SampleResult, 1)) { Scene = BattleScenes.EndlessMode, Seconds = 2f },
        new("win a stage", () => Battle.popupWin.Show(SampleResult)) { Scene = BattleScenes.EndlessMode, Seconds = 2f },
        new("lose a hunt", () => Battle.popupLose.Show(SampleDefeat, 1)) { Scene = BattleScenes.BossMode, Seconds = 2f },
        new("win a hunt", () => Battle.popupWin.Show(SampleResult)) { Scene = BattleScenes.BossMode, Seconds = 2f },
        new("first touch", () => { }) { Scene = TutorialModeManager.SceneName, Seconds = 7f },
    ];

    private static BattleStatus SampleResult => new()
    {
        totalCoin = 8500, totalEnemyKilled = 148, totalBossKilled = 1, time = 214, levelProgress = 0.64f,
        listItemReward = [new GameItem(GameItemIdCommon.fragment, 12f), new GameItem(GameItemIdCommon.droneTicket, 2f)],
    };

    /// <summary>Statistics of a lost battle. They contain no coins, since only endless mode pays for defeats.</summary>
    private static BattleStatus SampleDefeat => new() { totalEnemyKilled = 148, time = 214, levelProgress = 0.64f };

    private static void OpenPack(string packId)
    {
        ShopPackIapDI.StartPackIfNotRunning(packId);
        ShopPackIapTable.GetRowById(packId)!.OpenPopup();
    }

    private static ProgressModeManager Battle => Scenes.Find<ProgressModeManager>()!;

    /// <summary>Opens all screens in every language. The first language shows a beginner, the others show a player who has everything.</summary>
    /// <param name="take">Saves a screenshot under the given name. Called once per screen and language.</param>
    public static IEnumerator Run(Action<string> take)
    {
        GrantSampleProgress();
        foreach (var language in LocalizationManager.GetListLanguageId())
        {
            LanguageDI.SetLanguageIdSelected(language);
            LanguageDI.ApplyLanguageSelected();
            // The open menu still shows the player's earlier progress.
            yield return Load(MainMenuManager.SceneName);
            foreach (var stop in Stops)
            {
                yield return Visit(stop);
                take($"{stop.Name} {language}");
                yield return null;
                Leave(stop);
                yield return new WaitRealSeconds(0.25f);
            }
            // For the next language.
            GrantEverything();
        }
    }

    /// <summary>Loads the screen's scene, opens the screen, and waits until its animations have ended.</summary>
    public static IEnumerator Visit(PictureStop stop)
    {
        if (Scenes.Current.Name != stop.Scene) yield return Load(stop.Scene);
        stop.Open();
        // Use the capped delta, because one long frame must not cut the animation short.
        for (var left = stop.Seconds; left > 0f; left -= Time.CappedUnscaledDelta) yield return null;
    }

    private static IEnumerator Load(string scene)
    {
        var lastShip = ShipTable.Rows[^1].Id;
        var hasEverything = ShipDI.IsShipUnlocked(lastShip);
        GlobalVariable.campaignLevelSelected = hasEverything ? CampaignLevelTable.Rows.Count : LevelsWon + 1;
        // A player's first battle has no boosters and only the starter ship.
        GlobalVariable.Battle.SetListItemEquipped(scene == TutorialModeManager.SceneName ? [GlobalVariable.StarterShip]
            : [GameItemIdCommon.boom, GameItemIdCommon.shieldHp, GameItemIdCommon.slowTime, hasEverything ? lastShip : "ship_2"]);
        var isThere = false;
        SceneTransitioner.EventStaticOnce.onTransitionEnd += _ => isThere = true;
        SceneTransitioner.Default.LoadSceneAsync(scene);
        while (!isThere) yield return null;
        yield return new WaitRealSeconds(0.5f);
        // No one steers the ship here, so the enemies would destroy it.
        if (PlayerShipSingleton.GetShipObject(0) is { } ship) ship.Require<ObjectDamageable>().invulnerable = true;
    }

    /// <summary>Closes the screen and everything that it has opened, and returns to the home tab.</summary>
    public static void Leave(PictureStop stop)
    {
        stop.Close?.Invoke();
        // Only popups are closed. The top bar and the tab pages are permanent parts of the menu.
        foreach (var view in Scenes.FindAll<ViewAnim>())
            if (view.IsOpen && view.Get<MainTopBarManager>() is null && view.Object.GetInParents<Canvas>() is { Order: >= CanvasOrder.Popup })
                view.Close();
        ViewResources.Instance.CloseView(ViewIdLibrary.gameModeSelector);
        if (MainMenuManager.Instance is { } menu) menu.viewTab.Open(MenuPlan.Home);
    }

    private static void Open(string view) => ViewResources.Instance.OpenViewForce(view);

    private static void OpenBattles(string tab)
    {
        Open(ViewIdLibrary.gameModeSelector);
        RunAfter(0.3f, () => ViewResources.Instance.Require<GameModeSelectorManager>(ViewIdLibrary.gameModeSelector).viewTab.Open(tab));
    }

    private static void SelectLockedBoss()
    {
        var menu = ViewResources.Instance.Require<BossModeSelectorManager>("boss mode selector");
        for (var i = 0; i < BossModeTable.Rows.Count && menu.LockedBossId is null; i++) menu.buttonNext.Click();
    }

    private static void OpenHangar(string ship)
    {
        MainMenuManager.OpenTabByPath("upgrade/ship");
        RunAfter(0.5f, () => ViewResources.Instance.Require<UpgradeShipViewManager>("upgrade ship").SelectShip(ship));
    }

    private static void Fuse()
    {
        PopupFusionEvolutionStone.OpenStatic();
        RunAfter(1f, () => PopupFusionEvolutionStone.GetView()!.buttonEvolve.button.Click());
    }

    private static void Decline() => Scenes.Find<PopupRevive>()?.buttonClose.Click();

    private static void RunAfter(float seconds, Action act) => NimbrelRx.RunActionDelayUnscaledTime(act, seconds);

    /// <summary>Gives the current player enough progress and items to fill every screen.</summary>
    public static void GrantSampleProgress()
    {
        TutorialDI.SetAllCompleted();
        foreach (var id in new[] { "ship_1", "ship_2", "ship_3" })
            if (!ShipDI.IsShipUnlocked(id)) ShipDI.UnlockShip(id);
        // No popup may open automatically.
        MainMenuManager.showers.Clear();
        for (var level = 1; level <= LevelsWon; level++)
        {
            CampaignLevelDI.SetLevelCompleted(level, DifficultType.Easy);
            if (level < 9) CampaignLevelDI.SetLevelCompleted(level, DifficultType.Medium);
            if (level < 5) CampaignLevelDI.SetLevelCompleted(level, DifficultType.Hard);
        }
        BossModeDI.SetLevelCompleted(1, DifficultType.Easy);
        SpecialMissionDI.StartIfDue();
        MoneyDI.PlusCoin(128400f, "picture tour", "show");
        MoneyDI.PlusGem(1250f, "picture tour", "show");
        foreach (var row in GameItemTable.Rows.Where(row => row.Type == GameItemType.EvolutionStone)) GameItemDI.PlusItem(row.Id, 12f);
        GameItemDI.PlusItem(GameItemIdCommon.fragment, 40f);
        GameItemDI.PlusItem(GameItemIdCommon.droneTicket, 7f);
        DroneDI.UnlockDrone("drone_1");
        GameItemDI.PlusItem("chest_1", 2f);
        GameItemDI.PlusItem("chest_3", 4f);
        (DailyRewardDI.ReceivedToDay, DailyRewardDI.LastDateReceived) = (4, GameDay.Today);
        while (!ShipDI.IsReachMaxPowerLevel("ship_2")) ShipDI.UpgradePowerLevel("ship_2");
        while (!ShipDI.IsReachMaxBulletLevel("ship_2")) ShipDI.UpgradeMaxBulletLevel("ship_2");
        ShipDI.Evolve("ship_2");
        foreach (var row in BoosterTable.Rows.Take(4)) GameItemDI.PlusItem(row.Id, 3f);
        foreach (var row in ShipTable.Rows.Skip(1).Take(1)) GameItemDI.PlusItem(row.TicketUseId, 12f);
    }

    /// <summary>Gives the current player all ships, drones and wins, the last VIP level, and millions of coins and gems.</summary>
    private static void GrantEverything()
    {
        foreach (var id in ShipTable.Rows.Select(row => row.Id))
        {
            ShipDI.UnlockShip(id);
            while (ShipDI.UpgradePowerLevel(id)) { }
            while (ShipDI.UpgradeMaxBulletLevel(id)) { }
            while (ShipDI.Evolve(id)) { }
        }
        foreach (var id in DroneTable.Rows.Select(row => row.Id))
        {
            DroneDI.UnlockDrone(id);
            while (DroneDI.UpgradePowerLevel(id)) { }
        }
        var difficulties = Enum.GetValues<DifficultType>();
        MenuPart.WinLevels(CampaignLevelTable.Rows.Count, difficulties);
        foreach (var row in BossModeTable.Rows)
            foreach (var difficult in difficulties) BossModeDI.SetLevelCompleted(row.Level, difficult);
        EndlessModeDI.CurrentStage = EndlessStageTable.Rows.Count + 1;
        SpecialMissionDI.CurrentLevel = SpecialMissionTable.Rows.Count;
        VipDI.PlusPoint(VipTable.Rows[^1].PointRequired);
        MoneyDI.PlusCoin(3_456_789f, "picture tour", "show");
        MoneyDI.PlusGem(1_234_567f, "picture tour", "show");
        foreach (var row in GameItemTable.Rows.Where(row => row.Type is GameItemType.Normal or GameItemType.EvolutionStone))
            GameItemDI.PlusItem(row.Id, 1234f);
    }
}
