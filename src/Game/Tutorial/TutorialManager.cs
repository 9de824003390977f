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
    private const string Upgrade = "upgrade", OpenHangar = "open_hangar";
    private const float Delay = 0.4f;

    /// <summary>Seconds after which the battle result's home button is highlighted, so that the player sees the rewards first.</summary>
    private const float DelayAfterBattle = 0.8f;

    private static MainMenuManager? Menu => MainMenuManager.Instance is { HasShownPopups: true } menu ? menu : null;

    private static UpgradeShipViewManager? Hangar => Find<UpgradeShipViewManager>("upgrade ship");

    private static bool HasUpgraded => ShipDI.GetListShipUnlocked().Select(ShipDI.GetShipDataUnlocked)
        .Any(ship => ship is { powerLevel: > ShipDI.defaultPowerLevel } or { maxBulletLevel: > ShipDI.defaultMaxBulletLevel });

    /// <summary>True if the player can afford the first upgrade, but has not completed the step that leads to the hangar.</summary>
    public static bool IsUpgradeWaiting => !TutorialDI.IsCompleted(Upgrade, OpenHangar) && !HasUpgraded && CanUpgrade;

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

    /// <summary>Returns the step that leads the player from the battle result screen to the hangar.</summary>
    /// <param name="home">Returns the result screen's home button, or null until that screen opens.</param>
    public static TutorialMotor_HighlightButtonSimple UpgradeAfterBattle(Func<Button?> home) => new()
    {
        category = Upgrade, tutorialId = OpenHangar, hint = "lesson upgrade", delay = DelayAfterBattle, blockOtherUserActionWhileDelay = false,
        button = home, isIntermediate = true,
        isDue = () => CanUpgrade,
        isKnown = () => HasUpgraded,
    };

    internal static IEnumerable<TutorialMotor_HighlightButtonSimple> Lessons()
    {
        yield return new()
        {
            category = Upgrade, tutorialId = OpenHangar, hint = "lesson upgrade", delay = Delay,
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
            isDue = () => Menu is not null,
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
            isKnown = () => ShipDI.IsShipUnlocked(Raven),
        };
    }

    /// <summary>Returns the view's component of type T, or null if the view has not been created yet.</summary>
    private static T? Find<T>(string view) where T : Component =>
        ViewResources.Instance.IsHasViewInstance(view) ? ViewResources.Instance.GetView(view)?.Get<T>() : null;
}
