using System.Collections;
using DataSystem.Language;
using Nimbrel.LocalizationSystem;
using Nimbrel.PopupNotify;
using Vantoria.Content.UI;

namespace Vantoria.Gallery;

/// <summary>One screen or popup of the game, and how to get there from the one before.</summary>
public sealed record PictureStop(string Name, Action Open)
{
    /// <summary>What has to be over before the picture is taken.</summary>
    public float Seconds { get; init; } = 1f;
}

/// <summary>Leads through all screens and popups in every language, for pictures that can be put side by side.</summary>
public static class PictureTour
{
    private const int LevelsWon = 10;

    private static ViewAnim? offer;

    private static readonly PictureStop[] Stops =
    [
        new("home", () => SceneTransitioner.Default.LoadSceneAsync(MainMenuManager.SceneName)) { Seconds = 3f },
        new("starter pack", () => OpenPack(PackGroup.Starter)),
        new("sale pack", () => OpenPack(PackGroup.Sale)),
        new("hot sale", () => OpenPack(PackGroup.HotSale)),
        new("subscription", () => ShowNext(ShopPackSubscriptionTable.Rows[1].OpenPopup())),
        new("newbie gift", () => ShowNext(PopupNewbieGift.OpenStatic().ViewAnim)),
        new("piggy bank", () =>
        {
            for (var i = 0; i < 5; i++) PiggyBankDI.PlusProgress();
            ShowNext(PopupPiggyBankMain.OpenStatic().ViewAnim);
        }),
        new("vip", () =>
        {
            VipDI.PlusPoint(7);
            ShowNext(PopupVipManager.OpenStatic().ViewAnim);
        }),
        new("login reward", () =>
        {
            ShowNext(null);
            PopupDailyRewardManager.OpenStatic();
        }),
        new("daily goods", () =>
        {
            Close("daily reward");
            PopupDailyRewardAds.OpenStatic();
        }),
        new("pass", () =>
        {
            Close("popup daily reward ads");
            Open(PopupCampaignPassManager.ViewName);
        }),
        new("wheel", () =>
        {
            Close(PopupCampaignPassManager.ViewName);
            Open(LuckyWheelViewManager.ViewName);
        }),
        new("wheel odds", () => Open(LuckyWheelInfoViewManager.ViewName)),
        new("chests", () =>
        {
            Close(LuckyWheelInfoViewManager.ViewName);
            Close(LuckyWheelViewManager.ViewName);
            MainMenuManager.OpenTabByPath("chests");
        }),
        new("chest odds", () => PopupGachaChestInfoManager.ShowChestInfo("chest_2")),
        new("chest opening", () =>
        {
            Close("popup gacha chest info");
            PopupOpenGachaChestManager.OpenOwned("chest_3");
        }) { Seconds = 2.5f },
        new("settings", () =>
        {
            Close("popup open gacha chest");
            MainMenuManager.OpenTabByPath("home");
            Open("settings");
        }),
        new("language", () => Open("language")),
        new("quit", () =>
        {
            Close("language");
            Close("settings");
            PopupYesNo.Default.Show_L("ban co muon thoat khong", null, TextGroup.UI, null);
        }),
        new("buy energy", () =>
        {
            PopupYesNo.Default.Close();
            PopupBuyEnergyManager.Show();
        }),
        new("map", () =>
        {
            Close("popup buy energy");
            Open(ViewIdLibrary.gameModeSelector);
        }),
        new("map after a win", () =>
        {
            Close(ViewIdLibrary.gameModeSelector);
            CampaignLevelDI.SetLevelCompleted(CampaignLevelDI.MaxLevelCanPlay, DifficultType.Easy);
            NimbrelRx.RunActionDelayUnscaledTime(() => Open(ViewIdLibrary.gameModeSelector), 0.3f);
        }) { Seconds = 1.4f },
        new("before a level", () => PopupPreCampaignBattleManager.ShowForLevel(LevelsWon + 1)),
        new("buy ticket", () => PopupBuyTicketUseShipManager.OpenStatic("ship_4")),
        new("buy booster", () =>
        {
            Close("popup buy ticket use ship");
            PopupBuyBoosterManager.Show(GameItemIdCommon.superPower);
        }),
        new("new ship", () =>
        {
            Close("popup buy booster");
            PopupAdvertiseNewShipCanUnlock.Show("ship_5");
        }),
        new("boss hunt", () =>
        {
            Close("popup advertise new ship can unlock");
            Close(ViewIdLibrary.preCampaignBattle);
            Modes.viewTab.Open(GameModeSelectorManager.bossModeTabId);
        }),
        new("endless", () => Modes.viewTab.Open(GameModeSelectorManager.endlessModeTabId)),
        new("before a stage", () => PopupPreEndlessBattleManager.ShowForStage(1)),
        new("missions", () => MainMenuManager.OpenTabByPath("missions/daily")) { Seconds = 2f },
        new("achievements", () => MainMenuManager.OpenTabByPath("missions/achievement")),
        new("special mission", () => MainMenuManager.OpenTabByPath("missions/special")),
        new("hangar", () => MainMenuManager.OpenTabByPath("upgrade/ship")) { Seconds = 2.5f },
        new("hangar locked", () => Ships.SelectShip("ship_4")),
        new("hangar evolution", () => Ships.SelectShip("ship_2")),
        new("evolution", () => EvolutionCeremony.Show("ship_2")) { Seconds = 2.5f },
        new("drones", () =>
        {
            Close("evolution ceremony");
            MainMenuManager.OpenTabByPath("upgrade/drone");
        }) { Seconds = 2f },
        new("drones locked", () => ViewResources.Instance.Need<UpgradeDroneViewManager>("upgrade drone").SelectDrone("drone_3")),
        new("fusion", () => PopupFusionEvolutionStone.OpenStatic()),
        new("fusing", () => PopupFusionEvolutionStone.GetView()!.buttonEvolve.button.Click()) { Seconds = 1.6f },
        new("fused", () => { }) { Seconds = 2f },
        new("developers", () =>
        {
            PopupFusionEffect.GetView()!.ViewAnim.Close();
            Close("popup fusion evolution stone");
            Open("popup enable cheat");
        }),
        new("cheats", () =>
        {
            Close("popup enable cheat");
            GameConfigLibrary.enableCheat = true;
            Open(PopupCheatManager.ViewName);
        }),
        new("battle", () =>
        {
            GlobalVariable.campaignLevelSelected = LevelsWon + 1;
            GlobalVariable.Battle.SetListItemEquipped([GameItemIdCommon.boom, GameItemIdCommon.shieldHp, GameItemIdCommon.slowTime, "ship_2"]);
            SceneTransitioner.Default.LoadSceneAsync(Campaign.SceneName);
        }) { Seconds = 9f },
        new("pause", () => Battle.PauseGameWithUI()),
        new("revive", () =>
        {
            Scenes.Find<PopupPauseManager>()!.viewAnim.Close();
            Battle.popupRevive.Open(Tally, new MoneyObject { moneyType = MoneyType.Gem, amount = 30f });
        }),
        new("revive free", () =>
        {
            Scenes.Find<PopupRevive>()!.buttonClose.Click();
            NimbrelRx.RunActionDelayUnscaledTime(() => Battle.popupRevive.OpenFree(Tally), 0.5f);
        }) { Seconds = 1.5f },
        new("get more", () =>
        {
            Scenes.Find<PopupRevive>()!.buttonClose.Click();
            PopupAskGetMore.Show(LocalizationManager.GetText("not enough gem, get more", TextGroup.UI)!, () => { });
        }),
        new("lose", () =>
        {
            Close("popup ask get more");
            Battle.popupLose.Show(Tally, LevelsWon + 1);
        }) { Seconds = 2f },
        new("win", () =>
        {
            Scenes.Find<PopupLoseManager>()!.viewAnim.Close();
            Battle.popupWin.Show(Tally);
        }) { Seconds = 2f },
        new("rewards", () =>
        {
            List<GameItem> rewards = [.. Tally.listItemReward, new GameItem(GameItemIdCommon.gem, 50f)];
            PopupRewardsReceivedManager.Instance.Show(rewards, canWatchAdsToX: true);
        }) { Seconds = 2f },
    ];

    /// <summary>Of a battle with something to tell.</summary>
    private static BattleStatus Tally => new()
    {
        totalCoin = 8500, totalEnemyKilled = 148, totalBossKilled = 1, time = 214, levelProgress = 0.64f,
        listItemReward = [new GameItem(GameItemIdCommon.fragment, 12f), new GameItem(GameItemIdCommon.droneTicket, 2f)],
    };

    private static CampaignModeManager Battle => Scenes.Find<CampaignModeManager>()!;

    private static UpgradeShipViewManager Ships => ViewResources.Instance.Need<UpgradeShipViewManager>("upgrade ship");

    private static GameModeSelectorManager Modes => ViewResources.Instance.Need<GameModeSelectorManager>(ViewIdLibrary.gameModeSelector);

    /// <param name="take">Saves what is on the screen under this name.</param>
    public static IEnumerator Run(Action<string> take)
    {
        BecomeSomebody();
        foreach (var language in LocalizationManager.GetListLanguageId())
        {
            LanguageDI.SetLanguageIdSelected(language);
            LanguageDI.ApplyLanguageSelected();
            foreach (var stop in Stops)
            {
                stop.Open();
                yield return new WaitRealSeconds(stop.Seconds);
                take($"{stop.Name} {language}");
                yield return null;
            }
            PopupRewardsReceivedManager.Instance.viewAnim.Close();
        }
    }

    private static void OpenPack(PackGroup group) => ShowNext(group.OpenAvailable());

    /// <summary>The popup takes the place of the one before it.</summary>
    private static void ShowNext(ViewAnim? popup)
    {
        if (offer.IsAlive()) offer!.Close();
        offer = popup;
    }

    private static void Open(string view) => ViewResources.Instance.OpenViewForce(view);

    private static void Close(string view) => ViewResources.Instance.CloseView(view);

    /// <summary>A player who has something to show.</summary>
    private static void BecomeSomebody()
    {
        // Nothing shows itself in between.
        MainMenuManager.showers.Clear();
        for (var level = 1; level <= LevelsWon; level++)
        {
            CampaignLevelDI.SetLevelCompleted(level, DifficultType.Easy);
            if (level < 9) CampaignLevelDI.SetLevelCompleted(level, DifficultType.Medium);
            if (level < 5) CampaignLevelDI.SetLevelCompleted(level, DifficultType.Hard);
        }
        MoneyDI.PlusCoin(128400f, "picture tour", "show");
        MoneyDI.PlusGem(1250f, "picture tour", "show");
        foreach (var row in GameItemTable.Rows.Where(row => row.Type == GameItemType.EvolutionStone)) GameItemDI.PlusItem(row.Id, 12f);
        GameItemDI.PlusItem(GameItemIdCommon.fragment, 40f);
        GameItemDI.PlusItem(GameItemIdCommon.droneTicket, 7f);
        DroneDI.UnlockDrone("drone_1");
        GameItemDI.PlusItem("chest_1", 2f);
        GameItemDI.PlusItem("chest_3", 4f);
        for (var day = DailyRewardDI.ReceivedToDay + 1; day <= 4; day++) DailyRewardDI.MarkDayReceived(day);
        while (!ShipDI.IsReachMaxPowerLevel("ship_2")) ShipDI.UpgradePowerLevel("ship_2");
        while (!ShipDI.IsReachMaxBulletLevel("ship_2")) ShipDI.UpgradeMaxBulletLevel("ship_2");
        ShipDI.Evolve("ship_2");
        foreach (var row in BoosterTable.Rows.Take(4)) GameItemDI.PlusItem(row.Id, 3f);
        foreach (var row in ShipTable.Rows.Skip(1).Take(3)) GameItemDI.PlusItem(row.TicketUseId, 12f);
    }
}
