using Nimbrel.AdsSystem;

namespace AdsSystem;

/// <summary>Forbids ads once the player has paid to remove them. Not used for rewarded ads.</summary>
public sealed class AdsConditionRemovedAdsForever : AdsCondition
{
    public override bool CanShow() => !AdsDI.IsRemovedAdsForever;

    protected override void OnStart() => AdsDI.onRemoveAdsForeverChanged.SubscribeUntilDestroy(HideVisibleAds, this);

    private static void HideVisibleAds(RemoveAdsForeverChangedData data)
    {
        if (!data.removedAdsForever || AdsManager.Instance is null) return;
        AdsManager.Banner.HideAll();
        AdsManager.MRec.HideAll();
    }
}
