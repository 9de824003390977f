using Vantoria.Missions;

namespace Vantoria;

public static partial class GlobalStream
{
    public static class Achievement
    {
        public static Observable<string> onProgressChanged => AchievementDI.onProgressChanged;
        public static Observable<OnReceivedRewardData> onReceivedReward => AchievementDI.onReceivedReward;
    }
}
