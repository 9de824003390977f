using System.Collections;
using Nimbrel.SaveGameSystem;

namespace Vantoria.Missions;

/// <summary>Starts the special mission when it is due.</summary>
public sealed class SpecialMissionManager : Singleton<SpecialMissionManager>
{
    public static SpecialMissionManager? Instance => InstanceOrNull;

    protected override void OnSingletonWake() => Scenes.Loaded += OnSceneLoaded;

    protected override void OnStart() => StartRoutine(BeginAfterLogin());

    protected override void OnDestroyed()
    {
        Scenes.Loaded -= OnSceneLoaded;
        base.OnDestroyed();
    }

    private IEnumerator BeginAfterLogin()
    {
        while (!SaveGame.IsDefaultLoggedIn) yield return null;
        GlobalStream.Battle.onWinCampaignLevel.SubscribeUntilDestroy(OnWinCampaignLevel, this);
        if (SpecialMissionDI.StartIfDue()) Log.Info("SpecialMissionManager Reset Mission On Start Game");
    }

    private static void OnSceneLoaded(Scene scene)
    {
        if (scene.Name == MainMenuManager.SceneName && SaveGame.IsDefaultLoggedIn) SpecialMissionDI.StartIfDue();
    }

    private static void OnWinCampaignLevel(int level)
    {
        if (level < SpecialMissionDI.campaignLevelRequired || SpecialMissionDI.IsMissionStarted) return;
        SpecialMissionDI.ResetMission();
        Log.Info("Vượt level 10, Reset Mission to start");
    }
}
