using AdsSystem;
using Nimbrel.AdsSystem;
using Vantoria.Tutorial;

namespace Vantoria.Content;

/// <summary>The game's advertising: the networks in their order, the rules for each format, and who listens.</summary>
public static class Advertising
{
    [Template("Advertising")]
    public static readonly Template<AdsManager> Template = new(() =>
    {
        var (removed, entered, knows) = (new AdsConditionRemovedAdsForever(), new AdsConditionEnterGameMode(), new AdsConditionKnowsGame());
        var house = new AdmobAdsService { serviceId = "admob" };
        var fake = new FakeAdsService
        {
            serviceId = FakeAdsService.id,
            nativeMainIcon = Art.Sprite("ui/app_icon"),
            nativeChoicesIcon = Art.Sprite("icon/info"),
            nativeImage = Art.Sprite("background/space_teal"),
        };
        return new SceneObject("advertising")
        {
            new AdsManager
            {
                autoInitializeOnStart = false,
                listAdsService = [house, fake],
                // Whoever removed the ads still sees those that he asks for.
                interstitial = new() { listCondition = [removed, entered] },
                appOpen = new() { listCondition = [removed, knows] },
                banner = new() { listCondition = [removed] },
                mRec = new() { listCondition = [removed] },
                native = new() { listCondition = [removed] },
            },
            removed, entered, knows, house, fake,
            // The start of the game shows its own ad.
            new AutoShowAppOpenAds { showWhenOpenApp = false },
            new AdsActionHistoryRecorder(),
            new ToastWhenShowRewardAdsFailed(),
            new ShowingAdsOverlay(),
        };
    });

    /// <summary>The one that lives, made when there is none yet. Its networks start with <see cref="AdsManager.Initialize"/>.</summary>
    public static AdsManager Need()
    {
        if (AdsManager.Instance is null) Scenes.Kept.Add(Template.Build());
        return AdsManager.Instance!;
    }
}
