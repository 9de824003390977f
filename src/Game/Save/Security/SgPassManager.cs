using System.Security.Cryptography;
using System.Text;

namespace Nimbrel.SaveGameSystem.Security;

/// <summary>Creates and reads the databases' random passwords. Each password is stored next to the records of its database.</summary>
public static class SgPassManager
{
    private const string characters = "abcdefghijklmnopqrstuvwxyz0123456789!@#$%^&*()ABCDEFGHIJKLMNOPQRSTUVWXYZ";
    private const int Length = 32;
    private const int DevicePieceLength = 8;

    /// <summary>Returns the database's password. Creates one if neither the password file nor its copy exists.</summary>
    /// <param name="records">Paths of encrypted files. If the password file and its copy differ, the password that decrypts these is used.</param>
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
            var confirmed = areAlike
                ? passwords[0]
                : records.Select(record => passwords.Find(password => DecryptsRecord(record, password))).FirstOrDefault(found => found is not null);
            // No file confirms either password, so use the first one for now. Keep both password files, because either may be right.
            if (confirmed is null) return passwords[0];
            if (isOld) Log.Info("Mã hóa DbPass với P mới");
            TryRewrite(confirmed);
            return confirmed;
        }
        // Do not fall back to a default password: the unreadable file may hold the only one that decrypts the records.
        if (unreadable is not null) throw unreadable;
        // Earlier versions used no password if the password file was empty, and fallbackPassword if it was corrupt.
        if (stored.Length > 0) return stored.All(s => s.Length == 0) ? "" : SaveSettings.Current.fallbackPassword;

        var created = RandomDbPass();
        WriteDbPassToFile(filePath, databaseId, created);
        return created;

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

        // One of the files already holds the password, so a failed write is not an error here.
        void TryRewrite(string password)
        {
            try
            {
                WriteDbPassToFile(filePath, databaseId, password);
            }
            catch (Exception error) when (error is IOException or UnauthorizedAccessException)
            {
                Log.Error($"Cannot rewrite {filePath}, so the old file is kept: {error.Message}");
            }
        }
    }

    public static void WriteDbPassToFile(string filePath, string databaseId, string password) =>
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

    /// <summary>True if the password decrypts the file to a record, not just to random bytes.</summary>
    private static bool DecryptsRecord(string record, string password)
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
        if (TryDecrypt(cipher, GetP(databaseId), out password) && IsValidPassword(password)) return true;
        isOld = true;
        return TryDecrypt(cipher, GetP_Old(databaseId), out password) && IsValidPassword(password);
    }

    /// <summary>True if the string could be a generated password, rather than garbage from a corrupt file.</summary>
    private static bool IsValidPassword(string text) => text.Length > 0 && text.All(characters.Contains);
}
