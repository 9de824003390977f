using System.Security.Cryptography;
using System.Text.Json;
using Nimbrel.SaveGameObsSystem;
using Nimbrel.SaveGameSystem.Security;

namespace Nimbrel.SaveGameSystem.PassHolder;

/// <summary>An encrypted password, and the name (key) under which it is stored.</summary>
public sealed class PasswordData
{
    public string key = "";
    public string pass = "";
}

/// <summary>All passwords that were generated on this device, in their encrypted form.</summary>
public sealed class PasswordHolderData
{
    public List<PasswordData> listPass = [];

    public PasswordData? GetPasswordData(string key) => listPass.Find(data => data.key == key);
    public void AddPasswordData(PasswordData data) => listPass.Add(data);
    public void RemovePassword(string key) => listPass.RemoveAll(data => data.key == key);
    public void RemoveAllPassword() => listPass.Clear();
}

/// <summary>Stores named passwords in the preferences. A new name gets a random password.</summary>
public sealed class PasswordHolder
{
    private const string keyPasswordHolderData = "nimbrel.passwordholder";
    private const int m_minLength = 16;
    private const int m_maxLength = 32;

    /// <summary>Characters of generated passwords: all visible ASCII characters.</summary>
    private static readonly char[] Characters = [.. Enumerable.Range(33, 94).Select(code => (char)code)];

    private static AesKey keyEncryptPassword => SaveSettings.Current.passwordHolderKey;

    /// <summary>Returns the password with the given name, and creates it on first use. Throws if saving it fails.</summary>
    public string GetPassword(string key)
    {
        key = Normalize(key);
        var data = Load();
        if (data.GetPasswordData(key) is { } existing) return AESEncrypt.DecryptText(existing.pass, keyEncryptPassword);
        var created = RandomPassword();
        data.AddPasswordData(new PasswordData { key = key, pass = AESEncrypt.EncryptText(created, keyEncryptPassword) });
        if (Save(data)) return created;
        // Discard the password, because data encrypted with it could not be read after a restart.
        DeletePassword(key);
        throw new IOException($"The new password for \"{key}\" could not be saved.");
    }

    /// <summary>Returns the passwords stored under a key. There are two if the preferences and their backup differ.</summary>
    public static List<string> FindPasswords(string key)
    {
        var passwords = new List<string>();
        foreach (var text in Preferences.GetWithCopy(keyPasswordHolderData))
        {
            try
            {
                if (RecordJson.Read<PasswordHolderData>(text)?.GetPasswordData(Normalize(key)) is { } existing)
                    passwords.Add(AESEncrypt.DecryptText(existing.pass, keyEncryptPassword));
            }
            catch (Exception error) when (error is JsonException or FormatException or CryptographicException or ArgumentException)
            {
                Log.Warning($"A password for \"{key}\" is damaged: {error.Message}");
            }
        }
        return passwords;
    }

    public void DeletePassword(string key)
    {
        var data = Load();
        data.RemovePassword(Normalize(key));
        Save(data);
    }

    public void DeleteAllPassword()
    {
        var data = Load();
        data.RemoveAllPassword();
        Save(data);
    }

    private static string RandomPassword() =>
        RandomNumberGenerator.GetString(Characters, RandomNumberGenerator.GetInt32(m_minLength, m_maxLength + 1));

    private static string Normalize(string key) => key.Trim().ToLowerInvariant();

    private static PasswordHolderData Load() => SaveLoadData.LoadObject<PasswordHolderData>(keyPasswordHolderData, () => new())!;

    private static bool Save(PasswordHolderData data) => SaveLoadData.SaveObject(keyPasswordHolderData, data);
}
