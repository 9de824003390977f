using AdsSystem;
using Nimbrel.AdsSystem;
using Vantoria.Tutorial;

namespace Vantoria.Content;

/// <summary>Whoever comes back to his battle must find it, and not an ad behind which his ship dies.</summary>
internal sealed class AdsConditionOutsideBattle : AdsCondition
{
    public override bool CanShow() => Scenes.Find<BattleModeManager>() is null;
}

/// <summary>The game's advertising: the networks in their order, the rules for each format, and who listens.</summary>
public static class Advertising
{
    [Template("Advertising")]
    public static readonly Template<AdsManager> Template = new(() =>
    {
        var (removed, entered) = (new AdsConditionRemovedAdsForever(), new AdsConditionEnterGameMode());
        var (outside, knows) = (new AdsConditionOutsideBattle(), new AdsConditionKnowsGame());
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
                appOpen = new() { listCondition = [removed, outside, knows] },
                banner = new() { listCondition = [removed] },
                mRec = new() { listCondition = [removed] },
                native = new() { listCondition = [removed] },
            },
            removed, entered, outside, knows, house, fake,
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
        if (AdsManager.Instance is null) Scenes.Persistent.Add(Template.Build());
        return AdsManager.Instance!;
    }
}
