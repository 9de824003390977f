using Nimbrel.SaveGameSystem.Security;

namespace Nimbrel.SaveGameObsSystem;

/// <summary>Saves and loads encrypted records and strings in the preferences.</summary>
public sealed class PlayerPrefsCrypt
{
    private static AesKey m_keyEncrypt => SaveSettings.Current.preferenceKey;

    public void SaveObject(string key, object data) => SaveString(key, RecordJson.Write(data));

    /// <summary>Loads a record. If it is missing or unreadable, saves the default immediately and returns it.</summary>
    public T? LoadObject<T>(string key, Func<T?>? createDefaultData = null) where T : class =>
        SaveLoadData.LoadObject(key, Decrypt, createDefaultData, created => SaveObject(key, created));

    public void SaveString(string key, string text) => SaveLoadData.SaveText(key, AESEncrypt.EncryptText(text, m_keyEncrypt));

    /// <summary>Loads a string. Null if it does not exist. Throws if it cannot be decrypted.</summary>
    public string? LoadString(string key) => Preferences.Get(key.ToLowerInvariant()) is { } text ? Decrypt(text) : null;

    /// <summary>Deletes a string. Returns false if the key does not exist.</summary>
    public bool Delete(string key)
    {
        key = key.ToLowerInvariant();
        if (!Preferences.Has(key)) return false;
        Preferences.Delete(key);
        Preferences.Flush();
        return true;
    }

    private static string Decrypt(string text) => AESEncrypt.DecryptText(text, m_keyEncrypt);
}
