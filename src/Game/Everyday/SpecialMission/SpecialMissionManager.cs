using System.Collections;
using Nimbrel.SaveGameSystem;

namespace Vantoria.Missions;

/// <summary>Starts the special mission: the first when the player has come far enough, a new one when the game starts after a week.</summary>
public sealed class SpecialMissionManager : OnlyOne<SpecialMissionManager>
{
    public static SpecialMissionManager? Instance => Living;

    protected override void OnStart() => StartRoutine(BeginAfterLogin());

    private IEnumerator BeginAfterLogin()
    {
        while (!SaveGame.IsDefaultLoggedIn) yield return null;
        GlobalStream.Battle.onWinCampaignLevel.SubscribeUntilDestroy(OnWinCampaignLevel, this);
        // The clock was ahead when the mission began; without this it would last until then.
        if (SpecialMissionDI.StartTime > Clock.Now) SpecialMissionDI.StartTime = Clock.Now;
        if (!SpecialMissionDI.IsCanStartMission || SpecialMissionDI.IsMissionRunning) yield break;
        SpecialMissionDI.ResetMission();
        Log.Info("SpecialMissionManager Reset Mission On Start Game");
    }

    private static void OnWinCampaignLevel(int level)
    {
        if (level < SpecialMissionDI.campaignLevelRequired || SpecialMissionDI.IsMissionStarted) return;
        SpecialMissionDI.ResetMission();
        Log.Info("Vượt level 10, Reset Mission to start");
    }
}
