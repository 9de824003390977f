namespace Vantoria;

public static partial class GlobalStream
{
    public static class Gacha
    {
        /// <summary>Emits the chest's id.</summary>
        public static readonly Subject<string> onOpenChest = new();
    }
}
