namespace Vantoria;

public static partial class GlobalStream
{
    public static class Gacha
    {
        /// <summary>Emits the id of a chest when it is opened.</summary>
        public static readonly Subject<string> onOpenChest = new();
    }
}
