using System.Collections;

namespace Vantoria.UI;

/// <summary>Connects battles and shared UI to the menu, so that they need no reference to it.</summary>
public static class MenuRoutes
{
    private const string ShipTab = "upgrade/ship";

    public static void Install()
    {
        BattleExits.prepare = Prepare;
        BattleExits.leave = Leave;
        BattleExits.leaveTry = OpenHangar;
        BattleExits.offerShip = OfferShip;
        MainMenuHooks.openTabByPath = MainMenuManager.OpenTabByPath;
        MainMenuHooks.buyEnergy = () => PopupBuyEnergyManager.Show();
        MainMenuHooks.getTabRect = MainMenuManager.GetTabRect;
    }

    /// <summary>Opens the popup that starts a battle, in front of the current scene.</summary>
    private static void Prepare(GameModeType mode, int level)
    {
        if (mode == GameModeType.BossBattle)
        {
            // Other modes open a popup for the level, but bosses are selected in the menu itself.
            Leave(mode, toHome: false);
            return;
        }
        PopupPreBattle popup = mode == GameModeType.Endless
            ? PopupPreEndlessBattleManager.ShowForStage(level)
            : PopupPreCampaignBattleManager.ShowForLevel(level);
        popup.overrideBackActionOnce = () => Leave(mode, toHome: false);
    }

    /// <summary>Offers a new ship after a short delay. If another popup is open by then, the offer waits until it is closed.</summary>
    private static IEnumerator OfferShip(string shipId)
    {
        PopupOverlayAll.Show();
        try
        {
            yield return new WaitSeconds(0.75f);
        }
        finally
        {
            // Also runs if a scene change stops this routine. Otherwise, the overlay would block the next scene.
            PopupOverlayAll.Hide();
        }
        yield return Shower.WaitUntilNoPopup();
        PopupAdvertiseNewShipCanUnlock.Show(shipId);
    }

    private static void Leave(GameModeType mode, bool toHome)
    {
        HomeViewManager.openGameModeWhenOpen = !toHome;
        if (mode == GameModeType.BossBattle && !toHome) GameModeSelectorManager.SetOpenBossModeFirst();
        if (mode == GameModeType.Endless && !toHome) GameModeSelectorManager.SetOpenEndlessModeFirst();
        SceneTransitioner.Default.LoadSceneAsync(MainMenuManager.SceneName);
    }

    /// <summary>Loads the menu and opens the hangar with the given ship or drone selected.</summary>
    public static void OpenHangar(TryModeType type, string id)
    {
        if (type == TryModeType.Ship)
            (MainMenuManager.tabPathToOpenWhenSceneLoaded, UpgradeShipViewManager.selectShipIdWhenOpen) = (ShipTab, id);
        else (MainMenuManager.tabPathToOpenWhenSceneLoaded, UpgradeDroneViewManager.selectDroneIdWhenOpen) = ("upgrade/drone", id);
        SceneTransitioner.Default.LoadSceneAsync(MainMenuManager.SceneName);
    }
}
