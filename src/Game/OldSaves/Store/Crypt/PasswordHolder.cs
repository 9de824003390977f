using System.Security.Cryptography;
using System.Text.Json;
using Nimbrel.SaveGameObsSystem;
using Nimbrel.SaveGameSystem.Security;

namespace Nimbrel.SaveGameSystem.PassHolder;

/// <summary>A password by its name, encrypted.</summary>
public sealed class PasswordData
{
    public string key = "";
    public string pass = "";
}

/// <summary>All passwords that were made up on this device, as they are stored.</summary>
public sealed class PasswordHolderData
{
    public List<PasswordData> listPass = [];

    public PasswordData? GetPasswordData(string key) => listPass.Find(data => data.key == key);
    public void AddPasswordData(PasswordData data) => listPass.Add(data);
    public void RemovePassword(string key) => listPass.RemoveAll(data => data.key == key);
    public void RemoveAllPassword() => listPass.Clear();
}

/// <summary>Makes up a password for whoever names one, and keeps it among the preferences.</summary>
public sealed class PasswordHolder
{
    private const string keyPasswordHolderData = "nimbrel.passwordholder";
    private const int m_minLength = 16;
    private const int m_maxLength = 32;

    /// <summary>The visible characters of ASCII.</summary>
    private static readonly char[] Characters = [.. Enumerable.Range(33, 94).Select(code => (char)code)];

    private static AesKey keyEncryptPassword => SaveSettings.Current.passwordHolderKey;

    /// <summary>
    /// The password of this name, always the same. Case and blanks around the name make no difference. An error when a new one cannot
    /// be kept: what it locks would never open again.
    /// </summary>
    public string GetPassword(string key)
    {
        key = Normalize(key);
        var data = Load();
        if (data.GetPasswordData(key) is { } known) return AESEncrypt.DecryptText(known.pass, keyEncryptPassword);
        var made = RandomPassword();
        data.AddPasswordData(new PasswordData { key = key, pass = AESEncrypt.EncryptText(made, keyEncryptPassword) });
        if (Save(data)) return made;
        DeletePassword(key);
        throw new IOException($"The new password for \"{key}\" could not be saved.");
    }

    /// <summary>
    /// The password of this name if there is one; none is made up. Where the preferences and their copy differ, one of the two is damaged,
    /// and only what the password locks can tell which.
    /// </summary>
    public static List<string> FindPasswords(string key)
    {
        var found = new List<string>();
        foreach (var text in Preferences.GetWithCopy(keyPasswordHolderData))
        {
            try
            {
                if (RecordJson.Read<PasswordHolderData>(text)?.GetPasswordData(Normalize(key)) is { } known)
                    found.Add(AESEncrypt.DecryptText(known.pass, keyEncryptPassword));
            }
            catch (Exception error) when (error is JsonException or FormatException or CryptographicException or ArgumentException)
            {
                Log.Warning($"A password for \"{key}\" is damaged: {error.Message}");
            }
        }
        return found;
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
