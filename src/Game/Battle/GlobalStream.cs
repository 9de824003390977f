namespace Vantoria;

/// <summary>What happens in the game, for all who want to know without knowing each other.</summary>
public static partial class GlobalStream
{
    public static class Battle
    {
        public static readonly Subject onWin = new();
        public static readonly Subject onLose = new();
    }
}
