namespace Nimbrel.AdsSystem;

/// <summary>A rule of the game that may forbid ads of the formats that list it.</summary>
public abstract class AdsCondition : Component
{
    public abstract bool CanShow();
}

/// <summary>An ad that can be shown now.</summary>
public sealed record AdsReadyData(AdsService adsService, string placementName)
{
    public string AdsServiceId => adsService.ServiceId;
}

/// <summary>Takes the place of the usual choice, which is the first ready ad in the order of the networks.</summary>
public abstract class AdsSelector : Component
{
    public abstract AdsReadyData? SelectAdsReadyOrLoadIfNot();

    public abstract AdsReadyData? SelectAdsReadyOrLoadIfNot(string placementName);
}
