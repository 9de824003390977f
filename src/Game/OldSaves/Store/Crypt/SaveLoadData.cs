namespace Nimbrel.SaveGameObsSystem;

/// <summary>Saves and loads records in <see cref="Preferences"/>. Every change is written immediately.</summary>
public static class SaveLoadData
{
    /// <summary>Saves a record. Returns true if it has reached the disk.</summary>
    public static bool SaveObject(string key, object data) => SaveText(key, RecordJson.Write(data));

    /// <summary>Loads a record. If the record is missing or unreadable, saves and returns the default.</summary>
    public static T? LoadObject<T>(string key, Func<T?>? createDefaultData = null) where T : class =>
        LoadObject(key, text => text, createDefaultData, created => SaveObject(key, created));

    internal static bool SaveText(string key, string text)
    {
        Preferences.Set(key.ToLowerInvariant(), text);
        return Preferences.Flush();
    }

    internal static T? LoadObject<T>(string key, Func<string, string> decode, Func<T?>? createDefaultData, Action<T> save) where T : class
    {
        key = key.ToLowerInvariant();
        var text = Preferences.Get(key);
        return RecordJson.ReadOrDefault(
            $"The preference \"{key}\" cannot be read",
            () => string.IsNullOrEmpty(text) ? null : decode(text),
            KeepUnreadable, createDefaultData, save);

        string KeepUnreadable()
        {
            var backupKey = RecordJson.GetBackupName(key, Preferences.Has);
            SaveText(backupKey, text!);
            return backupKey;
        }
    }
}
