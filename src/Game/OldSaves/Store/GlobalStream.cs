using Nimbrel.SaveGameObsSystem;

namespace Vantoria;

public static partial class GlobalStream
{
    /// <summary>What happens in the older store.</summary>
    public static class SaveGame
    {
        public static Subject<UEChangedData> onUEChanged => UserEvent.onChanged;
    }
}
