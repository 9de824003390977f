namespace Nimbrel.LocalizationSystem;

/// <summary>Naming rules shared by the build, which writes the text database, and the game, which reads it.</summary>
internal static class TextDatabase
{
    /// <summary>Returns the table name of a text group, such as in_gameplay for "In GamePlay".</summary>
    public static string GetTableName(string groupName) =>
        string.Join('_', groupName.ToLowerInvariant().Split(' ', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries));
}
