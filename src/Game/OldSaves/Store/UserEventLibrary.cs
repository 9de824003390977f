using Nimbrel.UserEventHistorySystem;

namespace Nimbrel.SaveGameObsSystem;

/// <summary>Names of the events that the legacy save counts. The current save uses the same names.</summary>
public static class UserEventLibrary
{
    public const string plus_gem = UEHLibrary.plus_gem;
    public const string plus_coin = UEHLibrary.plus_coin;
    public const string minus_gem = UEHLibrary.minus_gem;
    public const string minus_coin = UEHLibrary.minus_coin;
    public const string online = UEHLibrary.online;
    public const string xemRewardVideo = UEHLibrary.xemRewardVideo;
    public const string xemInterstitialVideo = UEHLibrary.xemInterstitialVideo;
    public const string muaIAP = UEHLibrary.muaIAP;
    public const string suDungEnergy = UEHLibrary.suDungEnergy;
}
