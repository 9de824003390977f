namespace Vantoria;

public static partial class GlobalStream
{
    public static class LuckyWheel
    {
        /// <summary>The wheel begins to turn.</summary>
        public static readonly Subject onSpin = new();
    }
}
