using Nimbrel.SaveGameSystem.Security;

namespace Nimbrel.SaveGameObsSystem;

/// <summary>Encrypted records and texts among the preferences.</summary>
public sealed class PlayerPrefsCrypt
{
    private static AesKey m_keyEncrypt => SaveSettings.Current.preferenceKey;

    public void SaveObject(string key, object data) => SaveString(key, RecordJson.Write(data));

    /// <summary>The record; where there is none that can be read, the default, which is saved at once.</summary>
    public T? LoadObject<T>(string key, Func<T?>? createDefaultData = null) where T : class =>
        SaveLoadData.LoadObject(key, Decrypt, createDefaultData, made => SaveObject(key, made));

    public void SaveString(string key, string text) => SaveLoadData.SaveText(key, AESEncrypt.EncryptText(text, m_keyEncrypt));

    /// <summary>None when there is no such text; an error when it cannot be decrypted.</summary>
    public string? LoadString(string key) => Preferences.Get(key.ToLowerInvariant()) is { } text ? Decrypt(text) : null;

    /// <summary>False when there is no such text.</summary>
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
