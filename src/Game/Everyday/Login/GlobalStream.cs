namespace Vantoria;

public static partial class GlobalStream
{
    public static class DailyRewardAds
    {
        /// <summary>Emits the offer's id when the last ad for it was watched.</summary>
        public static readonly Subject<string> onClaimReward = new();
    }
}
