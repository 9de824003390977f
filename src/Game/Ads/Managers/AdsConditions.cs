namespace Nimbrel.AdsSystem;

/// <summary>Base class of rules that can forbid ads. Each ad format has its own list of rules.</summary>
public abstract class AdsCondition : Component
{
    public abstract bool CanShow();
}

/// <summary>An ad that can be shown now.</summary>
public sealed record AdsReadyData(AdsService adsService, string placementName)
{
    public string AdsServiceId => adsService.ServiceId;
}

/// <summary>Selects the ad to show. Without a selector, the first ready ad is shown.</summary>
public abstract class AdsSelector : Component
{
    public abstract AdsReadyData? SelectAdsReadyOrLoadIfNot();

    public abstract AdsReadyData? SelectAdsReadyOrLoadIfNot(string placementName);
}
