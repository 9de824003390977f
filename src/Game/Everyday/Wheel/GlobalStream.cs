namespace Vantoria;

public static partial class GlobalStream
{
    public static class LuckyWheel
    {
        /// <summary>Raised when the wheel starts to spin.</summary>
        public static readonly Subject onSpin = new();
    }
}
