using System.Collections;
using DataSystem.Language;
using Nimbrel.AdsSystem;
using Nimbrel.FirebaseServices;
using Nimbrel.LocalizationSystem;
using Nimbrel.RemoteConfigSystem;
using Nimbrel.TutorialSystem;
using Vantoria.Missions;
using Vantoria.Tutorial;

namespace Vantoria.Services;

/// <summary>
/// Makes the game ready for its player, and opens the menu, or the first battle for who is new. Whatever it waits for may fail or never answer:
/// the game starts all the same.
/// </summary>
public sealed class BootGame : Component
{
    public const float CoinsOfNewPlayer = 10000f;

    /// <summary>Whoever has no network plays with the settings that the game brought along.</summary>
    private const float ConfigurationTimeOut = 3f;

    private const float CloudTimeOut = 5f, SecondsOfFullBar = 7f;

    /// <summary>Networks need longer than the rest of the start, but nobody looks at a full bar for long.</summary>
    private const float LaunchAdTimeOut = 2f;

    /// <summary>The display tells its rate only after some pictures.</summary>
    private const int FramesToSettle = 5;

    private static readonly string[] FirstShips = ["ship_1", "ship_2", "ship_3"];

    /// <summary>
    /// Done in this order, each on its own: one that stumbles over something odd in the save must not keep the player from the menu.
    /// </summary>
    private static readonly Action[] Steps =
    [
        () => DayChange.RunIfNewDay(),
        UnlockFirstShipIfNot,
        () => MoneyDI.SetDefaultCoin(CoinsOfNewPlayer),
        SkipTutorialOfWhoHasPlayed,
        PaidPurchases.GrantLate,
        AnalyticsSetUserProperty.SetAll,
        () => AnalyticsManager.LogEvent("boot_game_finished"),
        CacheSomeTable,
        AchievementDI.StartAllAchievementMotor,
        DailyMissionDI.StartDailyMissionMotorToday,
        () => Schedule("after 3 day play game", Clock.Now.Date.AddDays(4).AddHours(21), repeats: false),
        () => Schedule("play game reminder", Clock.Now.Date.AddDays(1).AddHours(20), repeats: true),
        ReportBattleCutOff,
        () => Log.Info("ConfigType: " + GameConfigLibrary.configType),
    ];

    private Routine? crProgressorRunningFake;

    /// <summary>What may collect who the player is: asleep until he was asked.</summary>
    public List<SceneObject> listSceneObjectEnableAfterAskATT { get; init; } = [];

    private static SceneTransitioner Loading => SceneTransitioner.Default;

    protected override void OnStart() => StartRoutine(BootTimeline());

    private IEnumerator BootTimeline()
    {
        for (var i = 0; i < FramesToSettle; i++) yield return WaitEndOfFrame.Instance;
        if (App.RefreshRate > 0) SafeCall.Run(FrameRateOptimizer.Optimize);
        // The questions have words.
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
        yield return new AtMost(FirebaseManager.Instance.waitTokenInit, CloudTimeOut);
        Log.Info("FirebaseManager init finished");
        AnalyticsManager.LogEvent("fire_manager_init_finished");
        for (var i = 0; i < FramesToSettle; i++) yield return WaitEndOfFrame.Instance;

        AnalyticsManager.LogEvent("login_save_game_start");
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
        var tracking = AppTrackingTransparencyManager.CheckAndAsk();
        yield return tracking;
        var isRefused = !tracking.HasResulted
            || tracking.Result is AppTrackingTransparencyManager.Status.Denied or AppTrackingTransparencyManager.Status.Restricted;
        FacebookManager.SetNecessariesForAdsTracking(!isRefused);
    }

    /// <summary>The bar creeps on, so that nobody thinks that the game stands still.</summary>
    private static IEnumerator ProgressorRunningFake()
    {
        for (var time = 0f; time < SecondsOfFullBar; time += Time.Delta)
        {
            Loading.m_progressor?.Progress = time / SecondsOfFullBar;
            yield return WaitEndOfFrame.Instance;
        }
    }

    /// <summary>An ad before the game, for who knows the game.</summary>
    private static IEnumerator IEShowAOA()
    {
        if (!MayShowLaunchAd) yield break;
        // Ahead of the others, or it would come too late.
        if (AdsManager.GetAdsService<AdmobAdsService>() is { } network)
            network.Initialize().OnFinish(ready =>
            {
                if (ready.HasResulted && ready.Result) network.AppOpen.LoadAllPlacementNotReady();
            });
        var end = Time.UnscaledNow + LaunchAdTimeOut;
        while (!AdsManager.IsInitialized || !AdsManager.AppOpen.IsAnyReady())
        {
            yield return null;
            if (Time.UnscaledNow < end) continue;
            Log.Info("Auto Show AppOpenAds When Open App Timeout");
            yield break;
        }
        WaitToken<ShowAppOpenResult>? ad = null;
        SafeCall.Run(() => ad = AdsManager.AppOpen.Show());
        yield return ad;
    }

    /// <summary>Whoever will see none does not wait for one either.</summary>
    private static bool MayShowLaunchAd
    {
        get
        {
            var may = false;
            SafeCall.Run(() => may = AdsManager.Instance is not null && AdsManager.AppOpen.IsEnoughConditionShow());
            return may;
        }
    }

    /// <summary>Not for a save that cannot say so: there is a player.</summary>
    private static bool IsFirstBattleDue
    {
        get
        {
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

    /// <summary>Whatever save he comes from.</summary>
    private static void SkipTutorialOfWhoHasPlayed()
    {
        if (IsFirstBattleDue && CampaignLevelDI.MaxLevelCompleted > 0) TutorialDI.SetAllCompleted();
    }

    /// <summary>What the first screens ask for.</summary>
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

    /// <summary>Each start moves it on, so that only who stays away hears of it.</summary>
    private static void Schedule(string id, DateTime fireTime, bool repeats) => MobileNotificationCenter.Instance.SendNotification(new MobileNotification
    {
        id = id,
        title = LocalizationManager.GetText("n_title " + id, TextGroup.UI) ?? "",
        body = LocalizationManager.GetText("n_body " + id, TextGroup.UI) ?? "",
        fireTime = fireTime,
        repeats = repeats,
    });

    /// <summary>The last run ended in the middle of a battle, which counts as left.</summary>
    private static void ReportBattleCutOff()
    {
        if (!InBattleDI.IsInBattle) return;
        GlobalStream.Battle.onReport.Emit(new BattleReport(BattleTurn.Leave, InBattleDI.GameMode, InBattleDI.Level, InBattleDI.Difficult));
        InBattleDI.Clear();
    }
}
