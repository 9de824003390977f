using Vantoria.Missions;

namespace Vantoria;

public static partial class GlobalStream
{
    public static class DailyMission
    {
        public static Observable onResetNewDay => DailyMissionDI.onResetNewDay;
        public static Observable<string> onProgressChanged => DailyMissionDI.onProgressChanged;
        public static Observable<string> onReceivedMissionReward => DailyMissionDI.onReceivedMissionReward;
        public static Observable onReceivedFinalReward => DailyMissionDI.onReceivedFinalReward;
    }
}
