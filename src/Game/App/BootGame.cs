using System.Collections;
using DataSystem.Language;
using Nimbrel.AdsSystem;
using Nimbrel.FirebaseServices;
using Nimbrel.LocalizationSystem;
using Nimbrel.RemoteConfigSystem;
using Nimbrel.SaveGameSystem;
using Nimbrel.SaveGameSystem.Security;
using Nimbrel.SceneTransitionerSystem;
using Nimbrel.TutorialSystem;
using Vantoria.Missions;
using Vantoria.Tutorial;

namespace Vantoria.Services;

/// <summary>Prepares the game at startup, then opens the menu or a new player's first battle.</summary>
public sealed class BootGame : Component
{
    public const float CoinsOfNewPlayer = 10000f;

    /// <summary>Seconds to wait for the remote configuration. If it arrives later, the game starts without it.</summary>
    private const float ConfigurationTimeOut = 3f;

    private const float CloudTimeOut = 5f, SecondsOfFullBar = 7f;

    /// <summary>Seconds to wait for the app-open ad at startup.</summary>
    private const float LaunchAdTimeOut = 5f;

    private const float LaunchAdPollSeconds = 0.5f;

    /// <summary>Number of frames after which the display's refresh rate is known.</summary>
    private const int FramesToSettle = 5;

    private static readonly string[] FirstShips = ["ship_1", "ship_2", "ship_3"];

    /// <summary>Startup steps, in order of execution. An exception in one step does not prevent the others.</summary>
    private static readonly Action[] Steps =
    [
        () => DayChange.RunIfNewDay(),
        UnlockFirstShipIfNot,
        () => MoneyDI.SetDefaultCoin(CoinsOfNewPlayer),
        PaidPurchases.GrantPending,
        AnalyticsSetUserProperty.SetAll,
        () => AnalyticsManager.LogEvent("boot_game_finished"),
        CacheSomeTable,
        AchievementDI.StartAllAchievementMotor,
        DailyMissionDI.StartDailyMissionMotorToday,
        ScheduleReminders,
        // The game can stay open in the background for days.
        () => TimeOnlineDI.onResetDay.SubscribeUntilDestroy(ScheduleReminders, MobileNotificationCenter.Instance),
        ReportInterruptedBattle,
        () => Log.Info("ConfigType: " + GameConfigLibrary.configType),
    ];

    private Routine? crProgressorRunningFake;

    /// <summary>Objects that may collect personal data. Inactive until the player has answered the consent form.</summary>
    public List<SceneObject> listSceneObjectEnableAfterAskATT { get; init; } = [];

    private static SceneTransitioner Loading => SceneTransitioner.Default;

    /// <summary>Throws if a setting has a wrong value. If it came later, the exception could stop the start, and the game would wait forever.</summary>
    public static void CheckSettings() => _ =
        (PrivacySetting.Current, SceneTransitionerSetting.Instance, SupportSetting.Current, Store.Current, CheatSetting.Current, SaveSettings.Current);

    protected override void OnStart() => StartRoutine(BootTimeline());

    private IEnumerator BootTimeline()
    {
        for (var i = 0; i < FramesToSettle; i++) yield return WaitEndOfFrame.Instance;
        if (App.RefreshRate > 0) SafeCall.Run(FrameRateOptimizer.Optimize);
        // The language is applied first, so that the consent form is shown in the player's language.
        SafeCall.Run(LanguageDI.ApplyLanguageSelected);
        yield return StartRoutine(AskForPrivacy());

        crProgressorRunningFake = StartRoutine(ProgressorRunningFake());
        yield return null;
        yield return null;
        foreach (var x in listSceneObjectEnableAfterAskATT) x.Active = true;
        AdsManager.Instance?.Initialize();
        var launchAd = StartRoutine(IEShowAOA());
        SafeCall.Run(AnalyticsLogEventLibrary.Progression.Initialize);
        Loading.viewAnimAttached.Open();
        while (Loading.viewAnimAttached.IsOpening) yield return null;
        yield return new WaitAtMost(FirebaseManager.Instance.waitTokenInit, CloudTimeOut);
        Log.Info("FirebaseManager init finished");
        AnalyticsManager.LogEvent("fire_manager_init_finished");
        for (var i = 0; i < FramesToSettle; i++) yield return WaitEndOfFrame.Instance;

        AnalyticsManager.LogEvent("login_save_game_start");
        SafeCall.Run(() => SaveGame.Login());
        AnalyticsManager.LogEvent("login_save_game_finished");
        SafeCall.Run(OpenGameDI.IncreaseNumberOfTimeOpenGame);
        yield return RemoteConfigManager.WaitFetchConfigFinished(ConfigurationTimeOut);
        foreach (var step in Steps) SafeCall.Run(step);

        crProgressorRunningFake.Stop();
        yield return launchAd;
        LoadNextScene();
    }

    private static IEnumerator AskForPrivacy()
    {
        yield return AdmobGDPR.CheckAndAskConsent();
        AdmobGDPR.LoadConsentFormAndCacheForRevoke();
        yield return AppTrackingTransparencyManager.CheckAndAsk();
        FacebookManager.SetNecessariesForAdsTracking(true);
    }

    /// <summary>Fills the progress bar at a constant speed, regardless of the real progress.</summary>
    private static IEnumerator ProgressorRunningFake()
    {
        for (var time = 0f; time < SecondsOfFullBar; time += Time.Delta)
        {
            Loading.m_progressor?.Progress = time / SecondsOfFullBar;
            yield return WaitEndOfFrame.Instance;
        }
    }

    /// <summary>Waits for an app-open ad and shows it. The ad manager refuses to show it to new players and to those who removed the ads.</summary>
    private static IEnumerator IEShowAOA()
    {
        // The app-open ad is loaded before all other ads. Otherwise, it would be ready too late.
        if (AdsManager.GetAdsService<AdmobAdsService>() is { } network)
            network.Initialize().OnFinish(ready =>
            {
                if (ready.HasResulted && ready.Result) network.AppOpen.LoadAllPlacementNotReady();
            });
        yield return null;
        var startTime = Time.UnscaledNow;
        while (!AdsManager.IsInitialized) yield return new WaitRealSeconds(LaunchAdPollSeconds);
        while (!AdsManager.AppOpen.IsAnyReady())
        {
            if (Time.UnscaledNow - startTime > LaunchAdTimeOut)
            {
                Log.Info("Auto Show AppOpenAds When Open App Timeout");
                yield break;
            }
            yield return new WaitRealSeconds(LaunchAdPollSeconds);
        }
        WaitToken<ShowAppOpenResult>? ad = null;
        SafeCall.Run(() => ad = AdsManager.AppOpen.Show());
        yield return ad;
    }

    /// <summary>True if the game must start with the tutorial battle, because the player has not completed any tutorial.</summary>
    private static bool IsFirstBattleDue
    {
        get
        {
            // An unreadable save still shows that the player has played before, so no tutorial is needed.
            var isDue = false;
            SafeCall.Run(() => isDue = !TutorialDI.HasAnyTutorialCompleted(TutorialDI.DefaultCategory));
            return isDue;
        }
    }

    private static void LoadNextScene() => Loading.LoadSceneAsync(IsFirstBattleDue ? TutorialModeManager.SceneName : MainMenuManager.SceneName);

    private static void UnlockFirstShipIfNot()
    {
        foreach (var id in FirstShips)
            if (!ShipDI.IsShipUnlocked(id)) ShipDI.UnlockShip(id);
    }

    /// <summary>Loads the tables that the first screens need.</summary>
    private static void CacheSomeTable()
    {
        GameItemTable.CacheTable();
        CampaignLevelTable.CacheTable();
        ShipTable.CacheTable();
        ShipUpgradeBulletTable.CacheTable();
        ShipUpgradePowerTable.CacheTable();
        DroneTable.CacheTable();
        DroneUpgradeTable.CacheTable();
        DailyRewardTable.CacheTable();
        LuckyWheelTable.CacheTable();
        AchievementTable.CacheTable();
        DailyMissionTable.CacheTable();
    }

    /// <summary>Schedules the reminders for absent players. Each start of the game and each new day of play postpones them.</summary>
    private static void ScheduleReminders()
    {
        Schedule("after 3 day play game", Clock.Now.Date.AddDays(4).AddHours(21), repeats: false);
        Schedule("play game reminder", Clock.Now.Date.AddDays(1).AddHours(20), repeats: true);
    }

    private static void Schedule(string id, DateTime fireTime, bool repeats) =>
        MobileNotificationCenter.Instance.SendNotification(new MobileNotification
        {
            id = id,
            title = LocalizationManager.GetText("n_title " + id, TextGroup.UI) ?? "",
            body = LocalizationManager.GetText("n_body " + id, TextGroup.UI) ?? "",
            fireTime = fireTime,
            repeats = repeats,
        });

    /// <summary>If the last session ended during a battle, reports that the player left this battle.</summary>
    private static void ReportInterruptedBattle()
    {
        if (!InBattleDI.IsInBattle) return;
        GlobalStream.Battle.onReport.Emit(new BattleReport(BattleTurn.Leave, InBattleDI.GameMode, InBattleDI.Level, InBattleDI.Difficult));
        InBattleDI.Clear();
    }
}
