using System.Security.Cryptography;
using System.Text;

namespace Nimbrel.LocalizationSystem;

/// <summary>What the build, which writes the text database, and the game, which reads it, must do alike.</summary>
internal static class TextDatabase
{
    /// <summary>"In GamePlay" is kept in in_gameplay.</summary>
    public static string TableOf(string groupName) =>
        string.Join('_', groupName.ToLowerInvariant().Split(' ', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries));

    /// <summary>
    /// The password as a ready key. SQLCipher would stretch the password itself for half a second at every start,
    /// which protects nothing here, because the password comes with the game.
    /// </summary>
    public static string KeyOf(string password) => $"x'{Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(password)))}'";
}
