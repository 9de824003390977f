namespace Vantoria;

public static partial class GlobalStream
{
    public static class DailyRewardAds
    {
        /// <summary>Emits an offer's id when its reward is claimed, after the last required ad.</summary>
        public static readonly Subject<string> onClaimReward = new();
    }
}
