namespace Nimbrel.UserEventHistorySystem;

/// <summary>Names of counted events. Never change them, because they are saved.</summary>
public static class UEHLibrary
{
    public const string plus_gem = "plus gem";
    public const string plus_coin = "plus coin";
    public const string minus_gem = "minus gem";
    public const string minus_coin = "minus coin";

    /// <summary>Event that counts the seconds played.</summary>
    public const string online = "online";

    /// <summary>Event that counts rewarded videos watched to the end.</summary>
    public const string xemRewardVideo = "xem reward video";
    public const string xemInterstitialVideo = "xem interstitial video";

    /// <summary>Event that counts in-app purchases.</summary>
    public const string muaIAP = "mua iap";

    /// <summary>Event that counts the energy spent.</summary>
    public const string suDungEnergy = "su dung/energy";
    public const string start_camp = "start_camp";
    public const string start_endless = "start_endless";
    public const string start_boss = "start_boss";
}
