using System.Security.Cryptography;
using System.Text;

namespace Nimbrel.SaveGameSystem.Security;

/// <summary>
/// Every database has a random password, kept beside its records and wrapped with a key that is made from the database's id
/// whenever it is needed.
/// </summary>
public static class SgPassManager
{
    private const string characters = "abcdefghijklmnopqrstuvwxyz0123456789!@#$%^&*()ABCDEFGHIJKLMNOPQRSTUVWXYZ";
    private const int Length = 32;
    private const int DevicePieceLength = 8;

    /// <summary>
    /// The password in the file or in its copy; a new one when there is neither. Empty when the files are empty, and the
    /// fallback password when no key opens them, so that a database goes on as it did before.
    /// </summary>
    /// <param name="records">Files that the right password opens. Where the two files differ, they decide: one may come from another save.</param>
    public static string GetOrCreateDbPassInFile(string filePath, string databaseId, params IEnumerable<string> records)
    {
        if (string.IsNullOrEmpty(filePath)) throw new ArgumentException("File path cannot empty!");
        if (string.IsNullOrEmpty(Path.GetDirectoryName(filePath))) throw new ArgumentException("Directory path cannot empty!");

        UnreadableFileException? unreadable = null;
        string[] stored = [.. new[] { filePath, TwinFile.CopyOf(filePath) }.Select(Read).OfType<string>()];
        var passwords = new List<string>();
        var isOld = false;
        foreach (var cipher in stored)
        {
            if (!TryOpen(cipher, databaseId, out var password, out var isOldCipher)) continue;
            passwords.Add(password);
            isOld |= isOldCipher;
        }
        if (passwords.Count > 0)
        {
            if (!isOld && stored is [var one, var other] && one == other) return passwords[0];
            var areAlike = unreadable is null && passwords.Count == stored.Length && passwords.Distinct().Count() == 1;
            var right = areAlike
                ? passwords[0]
                : records.Select(record => passwords.Find(password => Opens(record, password))).FirstOrDefault(found => found is not null);
            // What is not proven wrong may be the last copy of the right one.
            if (right is null) return passwords[0];
            if (isOld) Log.Info("Mã hóa DbPass với P mới");
            TryKeep(right);
            return right;
        }
        // The right one may be there: with any other, every record would look damaged.
        if (unreadable is not null) throw unreadable;
        if (stored.Length > 0) return stored.All(s => s.Length == 0) ? "" : SaveSettings.Current.fallbackPassword;

        var made = RandomDbPass();
        KeepDbPassInFile(filePath, databaseId, made);
        return made;

        string? Read(string path)
        {
            try
            {
                return SafeFile.Read(path, canSetAside: false) is { } content ? Encoding.UTF8.GetString(content) : null;
            }
            catch (UnreadableFileException error)
            {
                unreadable = error;
                return null;
            }
        }

        // One of the files holds it, so a full disk is no reason not to open.
        void TryKeep(string password)
        {
            try
            {
                KeepDbPassInFile(filePath, databaseId, password);
            }
            catch (Exception error) when (error is IOException or UnauthorizedAccessException)
            {
                Log.Error($"{filePath} could not be renewed: {error.Message}");
            }
        }
    }

    public static void KeepDbPassInFile(string filePath, string databaseId, string password) =>
        TwinFile.Write(filePath, Encoding.UTF8.GetBytes(SGAesEncrypt.EncryptString(password, GetP(databaseId))));

    public static string RandomDbPass() => RandomNumberGenerator.GetString(characters, Length);

    public static bool TryDecrypt(string cipher, string pass, out string plain)
    {
        try
        {
            plain = SGAesEncrypt.DecryptString(cipher, pass);
            return true;
        }
        catch (Exception error) when (error is FormatException or CryptographicException or ArgumentException)
        {
            plain = "";
            return false;
        }
    }

    internal static string GetP(string databaseId) => string.Format(SaveSettings.Current.wrappingKey, databaseId);

    internal static string GetP_Old(string databaseId)
    {
        var device = Preferences.DeviceId;
        return string.Format(SaveSettings.Current.olderWrappingKey, device[Math.Max(0, device.Length - DevicePieceLength)..], databaseId);
    }

    /// <summary>A wrong password can decrypt by chance, but not into a record.</summary>
    private static bool Opens(string record, string password)
    {
        if (!File.Exists(record)) return false;
        try
        {
            var plain = SGAesEncrypt.DecryptBytes(File.ReadAllBytes(record), password);
            return plain.AsSpan().StartsWith("{\""u8) && plain.AsSpan().EndsWith("}"u8);
        }
        catch (Exception error) when (error is CryptographicException or ArgumentException or IOException or UnauthorizedAccessException)
        {
            return false;
        }
    }

    private static bool TryOpen(string cipher, string databaseId, out string password, out bool isOld)
    {
        isOld = false;
        if (TryDecrypt(cipher, GetP(databaseId), out password) && IsPassword(password)) return true;
        isOld = true;
        return TryDecrypt(cipher, GetP_Old(databaseId), out password) && IsPassword(password);
    }

    /// <summary>A damaged file can still decrypt, into letters that no password has.</summary>
    private static bool IsPassword(string text) => text.Length > 0 && text.All(characters.Contains);
}
