using AdsSystem;
using Nimbrel.AdsSystem;
using Vantoria.Tutorial;

namespace Vantoria.Content;

/// <summary>Prevents ads during a battle, such as the one shown when the player switches back to the game.</summary>
internal sealed class AdsConditionOutsideBattle : AdsCondition
{
    public override bool CanShow() => Scenes.Find<BattleModeManager>() is null && !IsBattleAboutToStart;

    // The loading view also opens when the game starts, which shows an ad on purpose.
    private static bool IsBattleAboutToStart =>
        Scenes.Find<SceneTransitioner>() is { viewAnimAttached.IsOpening: true } && Scenes.Find<BootGame>() is null;
}

/// <summary>The game's ad networks, in order of preference, and the conditions for each ad format.</summary>
public static class Advertising
{
    [Template("Advertising")]
    public static readonly Template<AdsManager> Template = new(() =>
    {
        var (adsNotRemoved, enteredGameMode) = (new AdsConditionRemovedAdsForever(), new AdsConditionEnterGameMode());
        var (outsideBattle, knowsGame) = (new AdsConditionOutsideBattle(), new AdsConditionKnowsGame());
        var house = new AdmobAdsService { serviceId = "admob" };
        var fake = new FakeAdsService { serviceId = FakeAdsService.id };
        return new SceneObject("advertising")
        {
            new AdsManager
            {
                autoInitializeOnStart = false,
                // Fake ads are ready only if a developer has enabled them. Then they replace the game's own ads.
                listAdsService = [fake, house],
                // Rewarded ads are missing here: they have no conditions, because players who removed the ads can still choose to watch them.
                interstitial = new() { listCondition = [adsNotRemoved, enteredGameMode] },
                appOpen = new() { listCondition = [adsNotRemoved, outsideBattle, knowsGame] },
                banner = new() { listCondition = [adsNotRemoved] },
                mRec = new() { listCondition = [adsNotRemoved] },
                native = new() { listCondition = [adsNotRemoved] },
            },
            adsNotRemoved, enteredGameMode, outsideBattle, knowsGame, house, fake,
            // Show no ad when the app opens, because the boot sequence shows its own.
            new AutoShowAppOpenAds { showWhenOpenApp = false },
            new AdsActionHistoryRecorder(),
            new ToastWhenShowRewardAdsFailed(),
            new ShowingAdsOverlay(),
        };
    });

    /// <summary>Returns the ads manager, and creates it if there is none. To start its networks, call <see cref="AdsManager.Initialize"/>.</summary>
    public static AdsManager GetOrCreate()
    {
        if (AdsManager.Instance is null) Scenes.Persistent.Add(Template.Build());
        return AdsManager.Instance!;
    }
}
