namespace Vantoria.Core;

/// <summary>For services of which the game has one, whatever scene brings a second.</summary>
internal static class OnlyOne
{
    /// <summary>Keeps the first for the rest of the game. Another one goes with its whole object, and the answer is false.</summary>
    public static bool TryBecome<T>(ref T? one, T newcomer, string? refusal = null) where T : Component
    {
        if (one.IsAlive() && one != newcomer)
        {
            if (refusal is not null) Log.Info(refusal);
            newcomer.Object.Destroy();
            return false;
        }
        one = newcomer;
        newcomer.Object.KeepAcrossScenes();
        return true;
    }
}
