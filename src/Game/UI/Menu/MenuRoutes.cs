using System.Collections;

namespace Vantoria.UI;

/// <summary>The ways between the menu and what knows nothing of it: battles, and the parts that all screens share.</summary>
public static class MenuRoutes
{
    private const string ShipTab = "upgrade/ship";

    /// <summary>Returns true if the way out of a battle should lead to the hangar before the next battle is chosen.</summary>
    public static Func<bool>? leadsToHangar { get; set; }

    public static void Install()
    {
        BattleExits.prepare = Prepare;
        BattleExits.leave = Leave;
        BattleExits.leaveTry = OpenHangar;
        BattleExits.offerShip = OfferShip;
        MainMenuHooks.openTabByPath = MainMenuManager.OpenTabByPath;
        MainMenuHooks.buyEnergy = () => PopupBuyEnergyManager.Show();
        MainMenuHooks.placeOf = MainMenuManager.PlaceOf;
    }

    /// <summary>Over the battle: Fight starts the next one. The way back leads to the menu, or to the pause of a battle that is still on.</summary>
    private static void Prepare(GameModeType mode, int level)
    {
        if (mode == GameModeType.BossBattle)
        {
            // Bosses are chosen where they wait.
            Leave(mode, toHome: false);
            if (BossModeSelectorManager.IsUnlocked(level)) BossModeSelectorManager.levelWhenOpen = level;
            return;
        }
        PopupPreBattle popup = mode == GameModeType.Endless
            ? PopupPreEndlessBattleManager.ShowForStage(level)
            : PopupPreCampaignBattleManager.ShowForLevel(level);
        var isStillOn = Scenes.Find<BattleModeManager>() is { battleState: BattleState.Null };
        popup.overrideBackActionOnce = isStillOn ? null : () => Leave(mode, toHome: false);
    }

    /// <summary>The player shall see what he won before he is led away.</summary>
    private static IEnumerator OfferShip(string shipId)
    {
        PopupOverlayAll.Show();
        yield return new WaitRealSeconds(0.75f);
        PopupOverlayAll.Hide();
        PopupAdvertiseNewShipCanUnlock.Show(shipId);
    }

    private static void Leave(GameModeType mode, bool toHome)
    {
        HomeViewManager.openGameModeWhenOpen = !toHome;
        if (mode == GameModeType.BossBattle && !toHome)
        {
            GameModeSelectorManager.SetOpenBossModeFirst();
            BossModeSelectorManager.levelWhenOpen = GlobalVariable.bossLevelSelected;
        }
        if (mode == GameModeType.Endless && !toHome) GameModeSelectorManager.SetOpenEndlessModeFirst();
        // The selector then opens as soon as the player leaves the hangar for home.
        if (!toHome && leadsToHangar?.Invoke() == true) MainMenuManager.tabPathToOpenWhenSceneLoaded = ShipTab;
        SceneTransitioner.Default.LoadSceneAsync(MainMenuManager.SceneName);
    }

    /// <summary>Where this ship or drone stands.</summary>
    public static void OpenHangar(TryModeType type, string id)
    {
        if (type == TryModeType.Ship)
            (MainMenuManager.tabPathToOpenWhenSceneLoaded, UpgradeShipViewManager.selectShipIdWhenOpen) = (ShipTab, id);
        else (MainMenuManager.tabPathToOpenWhenSceneLoaded, UpgradeDroneViewManager.selectDroneIdWhenOpen) = ("upgrade/drone", id);
        SceneTransitioner.Default.LoadSceneAsync(MainMenuManager.SceneName);
    }
}
