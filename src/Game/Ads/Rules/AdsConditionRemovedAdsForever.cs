using Nimbrel.AdsSystem;

namespace AdsSystem;

/// <summary>Whoever paid for it sees only the ads that he asks for.</summary>
public sealed class AdsConditionRemovedAdsForever : AdsCondition
{
    public override bool CanShow() => !AdsDI.IsRemovedAdsForever;

    protected override void OnStart() => AdsDI.onRemoveAdsForeverChanged.SubscribeUntilDestroy(HideWhatShows, this);

    private static void HideWhatShows(RemoveAdsForeverChangedData data)
    {
        if (!data.removedAdsForever || AdsManager.Instance is null) return;
        AdsManager.Banner.HideAll();
        AdsManager.MRec.HideAll();
    }
}
