using System.Collections;

namespace Vantoria.UI;

/// <summary>The ways between the menu and what knows nothing of it: battles, and the parts that all screens share.</summary>
public static class MenuRoutes
{
    /// <summary>Whether something waits at home that the player should see before his next battle.</summary>
    public static Func<bool>? isNeededAtHome { get; set; }

    public static void Install()
    {
        BattleExits.prepare = Prepare;
        BattleExits.leave = Leave;
        BattleExits.leaveTry = OpenHangar;
        BattleExits.offerShip = OfferShip;
        MainMenuDoors.openTabByPath = MainMenuManager.OpenTabByPath;
        MainMenuDoors.buyEnergy = () => PopupBuyEnergyManager.Show();
        MainMenuDoors.placeOf = MainMenuManager.PlaceOf;
    }

    /// <summary>Over the battle that has just ended: its Fight starts the next one, and its way back leads to the menu.</summary>
    private static void Prepare(GameModeType mode, int level)
    {
        switch (mode)
        {
            case GameModeType.Campaign:
                PopupPreCampaignBattleManager.ShowForLevel(level).overrideBackActionOnce = () => Leave(mode, toHome: false);
                break;
            case GameModeType.Endless:
                PopupPreEndlessBattleManager.ShowForStage(level).overrideBackActionOnce = () => Leave(mode, toHome: false);
                break;
            default:
                // Bosses are chosen where they wait.
                Leave(mode, toHome: false);
                break;
        }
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
        toHome |= isNeededAtHome?.Invoke() == true;
        HomeViewManager.openGameModeWhenOpen = !toHome;
        if (mode == GameModeType.BossBattle && !toHome) GameModeSelectorManager.SetOpenBossModeFirst();
        if (mode == GameModeType.Endless && !toHome) GameModeSelectorManager.SetOpenEndlessModeFirst();
        SceneTransitioner.Default.LoadSceneAsync(MainMenuManager.SceneName);
    }

    /// <summary>Where this ship or drone stands.</summary>
    public static void OpenHangar(TryModeType type, string id)
    {
        if (type == TryModeType.Ship)
            (MainMenuManager.tabPathToOpenWhenSceneLoaded, UpgradeShipViewManager.selectShipIdWhenOpen) = ("upgrade/ship", id);
        else (MainMenuManager.tabPathToOpenWhenSceneLoaded, UpgradeDroneViewManager.selectDroneIdWhenOpen) = ("upgrade/drone", id);
        SceneTransitioner.Default.LoadSceneAsync(MainMenuManager.SceneName);
    }
}
