using System.Collections;
using Nimbrel.SaveGameSystem;

namespace Vantoria.Missions;

/// <summary>Starts the special mission when the game starts, or when the player first wins the campaign level that unlocks it.</summary>
public sealed class SpecialMissionManager : Singleton<SpecialMissionManager>
{
    public static SpecialMissionManager? Instance => InstanceOrNull;

    protected override void OnStart() => StartRoutine(BeginAfterLogin());

    private IEnumerator BeginAfterLogin()
    {
        while (!SaveGame.IsDefaultLoggedIn) yield return null;
        GlobalStream.Battle.onWinCampaignLevel.SubscribeUntilDestroy(OnWinCampaignLevel, this);
        if (SpecialMissionDI.StartIfDue()) Log.Info("SpecialMissionManager Reset Mission On Start Game");
    }

    private static void OnWinCampaignLevel(int level)
    {
        if (level < SpecialMissionDI.campaignLevelRequired || SpecialMissionDI.IsMissionStarted) return;
        SpecialMissionDI.ResetMission();
        Log.Info("Vượt level 10, Reset Mission to start");
    }
}
