using Nimbrel.UserEventHistorySystem;

namespace Vantoria;

public static partial class GlobalStream
{
    /// <summary>What the player did is counted.</summary>
    public static class UserEventHistory
    {
        public static Subject<OnUEHChangedData> onChanged => UEHistory.onChanged;
    }
}
