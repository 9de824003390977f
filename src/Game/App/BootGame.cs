using System.Collections;
using DataSystem.Language;
using Nimbrel.RemoteConfigSystem;
using Nimbrel.SaveGameSystem;
using Vantoria.Missions;

namespace Vantoria.Services;

/// <summary>Makes the game ready for its player, and opens the menu.</summary>
public sealed class BootGame : Component
{
    private const float CoinsOfNewPlayer = 10000f;

    /// <summary>Whoever has no network plays with the settings that the game brought along.</summary>
    private const float ConfigurationTimeOut = 3f;

    private static readonly string[] FirstShips = ["ship_1", "ship_2", "ship_3"];

    /// <summary>
    /// Done in this order, each on its own: one that stumbles over something odd in the save must not keep the player from the menu.
    /// </summary>
    private static readonly Action[] Steps =
    [
        () => DayChange.RunIfNewDay(),
        UnlockFirstShipIfNot,
        LanguageDI.ApplyLanguageSelected,
        () => MoneyDI.SetDefaultCoin(CoinsOfNewPlayer),
        PaidPurchases.GrantLate,
        AnalyticsSetUserProperty.SetAll,
        AchievementDI.StartAllAchievementMotor,
        DailyMissionDI.StartDailyMissionMotorToday,
        ReportBattleCutOff,
        () => Log.Info("ConfigType: " + GameConfigLibrary.configType),
    ];

    protected override void OnStart() => StartRoutine(BootTimeline());

    private static IEnumerator BootTimeline()
    {
        // The display tells its rate from the first picture on.
        yield return WaitEndOfFrame.Instance;
        if (App.RefreshRate > 0) Guard.Run(FrameRateOptimizer.Optimize);
        Guard.Run(OpenGameDI.IncreaseNumberOfTimeOpenGame);
        var configuration = RemoteConfigManager.WaitFetchConfigFinished(ConfigurationTimeOut);
        while (!configuration.IsFinished) yield return null;
        foreach (var step in Steps) Guard.Run(step);
        SceneTransitioner.Default.LoadSceneAsync(MainMenuManager.SceneName);
    }

    private static void UnlockFirstShipIfNot()
    {
        foreach (var id in FirstShips)
            if (!ShipDI.IsShipUnlocked(id)) ShipDI.UnlockShip(id);
    }

    /// <summary>The last run ended in the middle of a battle, which counts as left.</summary>
    private static void ReportBattleCutOff()
    {
        if (!InBattleDI.IsInBattle) return;
        GlobalStream.Battle.onReport.Emit(new BattleReport(BattleTurn.Leave, InBattleDI.GameMode, InBattleDI.Level, InBattleDI.Difficult));
        InBattleDI.Clear();
    }
}
