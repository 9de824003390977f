namespace Nimbrel.AdsSystem;

/// <summary>Base class of game rules that can forbid ads. A rule applies to the formats whose list of conditions contains it.</summary>
public abstract class AdsCondition : Component
{
    public abstract bool CanShow();
}

/// <summary>An ad that can be shown now.</summary>
public sealed record AdsReadyData(AdsService adsService, string placementName)
{
    public string AdsServiceId => adsService.ServiceId;
}

/// <summary>Replaces the default selection of an ad, which takes the first ready one in the order of the networks.</summary>
public abstract class AdsSelector : Component
{
    public abstract AdsReadyData? SelectAdsReadyOrLoadIfNot();

    public abstract AdsReadyData? SelectAdsReadyOrLoadIfNot(string placementName);
}
