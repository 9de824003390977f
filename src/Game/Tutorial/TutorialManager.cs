using Nimbrel.TutorialSystem;
using Vantoria.Missions;

namespace Vantoria.Tutorial;

/// <summary>Runs the tutorial steps in the menu. Each step is shown when the player can carry it out.</summary>
public sealed class TutorialManager : Component
{
    /// <summary>Number of completed levels after which the next level is no longer highlighted.</summary>
    private const int LevelsOfExperience = 5;

    /// <summary>The ship that the hangar shows first.</summary>
    private const string FirstShip = ShipDI.defaultShipId;

    private const string Raven = "ship_4";
    private const string Upgrade = "upgrade";
    private const float Delay = 0.4f;

    private static MainMenuManager? Menu => MainMenuManager.Instance is { HasShownPopups: true } menu ? menu : null;

    private static UpgradeShipViewManager? Hangar => Find<UpgradeShipViewManager>("upgrade ship");

    private static bool HasUpgraded => ShipDI.GetListShipUnlocked().Select(ShipDI.GetShipDataUnlocked)
        .Any(ship => ship is { powerLevel: > ShipDI.defaultPowerLevel } or { maxBulletLevel: > ShipDI.defaultMaxBulletLevel });

    private static bool CanUpgrade => ShipDI.GetShipDataUnlocked(FirstShip) is { } ship
        && ShipUpgradePowerTable.GetRowById(FirstShip, ship.powerLevel + 1) is { PriceDataGameItem: { } price } next
        && CampaignLevelDI.MaxLevelCompleted >= next.RequiredCampaignLevel && GameItemDI.IsEnough(price.gameItemId, price.amount);

    /// <summary>True if the player can buy the ship now. Prices in real money do not count.</summary>
    private static bool CanUnlockRaven => CampaignLevelDI.MaxLevelCompleted >= ShipTable.GetRequiredCampaignLevelToUnlock(Raven)
        && ShipTable.GetRowById(Raven)?.ListPriceData.Exists(x =>
            x.priceData is PriceData_GameItem price && GameItemDI.IsEnough(price.gameItemId, price.amount)) == true;

    protected override void OnStart()
    {
        foreach (var lesson in Lessons()) Object.Add(new SceneObject(lesson.tutorialId) { lesson });
    }

    internal static IEnumerable<TutorialMotor_HighlightButtonSimple> Lessons()
    {
        yield return new()
        {
            category = Upgrade, tutorialId = "open_hangar", hint = "lesson upgrade", delay = Delay,
            button = () => Menu?.viewTab.GetTab("upgrade")?.button,
            isDue = () => Menu?.viewTab.GetCurrentTabId() == "home" && CanUpgrade,
            isKnown = () => HasUpgraded || (Hangar is { Object.ActiveInHierarchy: true } && CanUpgrade),
        };
        yield return new()
        {
            category = Upgrade, tutorialId = "upgrade_ship", hint = "lesson upgrade ship", delay = Delay,
            button = () => Hangar?.shipUpgradePowerUI.buttonUpgradeWithCoin.ButtonAttached,
            isDue = () => Menu is not null && Hangar?.currentShipId == FirstShip && CanUpgrade,
            isKnown = () => HasUpgraded,
        };
        yield return new()
        {
            category = "map", tutorialId = "next_level", hint = "lesson next level", delay = Delay,
            button = () => Find<CampaignLevelSelectorManager>("campaign level selector")?.listButtonLevelUI
                .Find(x => x.Level == CampaignLevelDI.MaxLevelCanPlay)?.button,
            // After a battle, the menu opens with the map. A highlighted level would keep players from the home tab and their first upgrade.
            isDue = () => Menu is not null && (HasUpgraded || !CanUpgrade),
            isKnown = () => CampaignLevelDI.MaxLevelCompleted >= LevelsOfExperience,
        };
        yield return new()
        {
            category = "missions", tutorialId = "first_reward", hint = "lesson mission", delay = Delay,
            button = () => Menu?.viewTab.GetTab("missions")?.button,
            // Ignore achievements, because the missions tab first shows the daily missions.
            isDue = () => Menu?.viewTab.GetCurrentTabId() == "home" && CampaignLevelDI.MaxLevelCompleted > 0
                && DailyMissionDI.HasAnyMissionRewardCanReceive(),
            isKnown = () => DailyMissionDI.CountMissionRewardReceivedToday() > 0
                || AchievementTable.Rows.Exists(row => AchievementDI.GetReceivedRewardLevel(row.Id) > 0),
        };
        yield return new()
        {
            category = "raven", tutorialId = "choose_raven", hint = "lesson raven", delay = Delay,
            button = () => Hangar?.listShipBottomUI.GetShipItemUiById(Raven)?.ButtonAttached,
            isDue = () => Menu is not null && CanUnlockRaven,
            // After a victory, an offer may have opened the hangar with this ship selected.
            isKnown = () => ShipDI.IsShipUnlocked(Raven)
                || (Hangar is { Object.ActiveInHierarchy: true, currentShipId: Raven } && CanUnlockRaven),
        };
    }

    /// <summary>Returns the view's component of type T, or null if the view has not been created yet.</summary>
    private static T? Find<T>(string view) where T : Component =>
        ViewResources.Instance.IsHasViewInstance(view) ? ViewResources.Instance.GetView(view)?.Get<T>() : null;
}
