namespace Vantoria.UI;

/// <summary>The ways between the menu and what knows nothing of it: battles, and the parts that all screens share.</summary>
public static class MenuRoutes
{
    public static void Install()
    {
        BattleExits.prepare = Prepare;
        BattleExits.leave = Leave;
        MainMenuDoors.openTabByPath = MainMenuManager.OpenTabByPath;
        MainMenuDoors.buyEnergy = () => PopupBuyEnergyManager.Show();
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

    private static void Leave(GameModeType mode, bool toHome)
    {
        HomeViewManager.openGameModeWhenOpen = !toHome;
        if (mode == GameModeType.BossBattle && !toHome) GameModeSelectorManager.SetOpenBossModeFirst();
        if (mode == GameModeType.Endless && !toHome) GameModeSelectorManager.SetOpenEndlessModeFirst();
        SceneTransitioner.Default.LoadSceneAsync(MainMenuManager.SceneName);
    }
}
