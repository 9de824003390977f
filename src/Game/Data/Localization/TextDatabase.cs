namespace Nimbrel.LocalizationSystem;

/// <summary>What the build, which writes the text database, and the game, which reads it, must do alike.</summary>
internal static class TextDatabase
{
    /// <summary>"In GamePlay" is kept in in_gameplay.</summary>
    public static string TableOf(string groupName) =>
        string.Join('_', groupName.ToLowerInvariant().Split(' ', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries));
}
