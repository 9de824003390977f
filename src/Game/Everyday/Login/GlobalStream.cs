namespace Vantoria;

public static partial class GlobalStream
{
    public static class DailyRewardAds
    {
        /// <summary>With the id of the goods for which the last ad was watched.</summary>
        public static readonly Subject<string> onClaimReward = new();
    }
}
