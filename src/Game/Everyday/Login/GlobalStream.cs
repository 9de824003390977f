namespace Vantoria;

public static partial class GlobalStream
{
    public static class DailyRewardAds
    {
        /// <summary>Emits an offer's id when the player has watched the last ad needed for it.</summary>
        public static readonly Subject<string> onClaimReward = new();
    }
}
