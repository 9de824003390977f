using System.Collections;
using Nimbrel.SaveGameSystem;

namespace Vantoria.Missions;

/// <summary>Starts the special mission: the first when the player has come far enough, a new one when the game starts after a week.</summary>
public sealed class SpecialMissionManager : Component
{
    private static SpecialMissionManager? instance;

    static SpecialMissionManager() => Statics.OnReset(() => instance = null);

    public static SpecialMissionManager? Instance => instance;

    protected override void OnWake() => OnlyOne.TryBecome(ref instance, this);

    protected override void OnStart() => StartRoutine(BeginAfterLogin());

    protected override void OnDestroyed()
    {
        if (instance == this) instance = null;
    }

    private IEnumerator BeginAfterLogin()
    {
        while (!SaveGame.IsLoggedIn(SaveGame.DefaultDatabaseId)) yield return null;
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
