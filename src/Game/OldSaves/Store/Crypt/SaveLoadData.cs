namespace Nimbrel.SaveGameObsSystem;

/// <summary>Records among the preferences. The case of their keys makes no difference, and each is on the disk at once.</summary>
public static class SaveLoadData
{
    /// <summary>Whether it reached the disk.</summary>
    public static bool SaveObject(string key, object data) => SaveText(key, RecordJson.Write(data));

    /// <summary>The record; where there is none that can be read, the default, which is saved at once.</summary>
    public static T? LoadObject<T>(string key, Func<T?>? createDefaultData = null) where T : class =>
        LoadObject(key, text => text, createDefaultData, made => SaveObject(key, made));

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
            $"The preference \"{key}\" cannot be read", () => string.IsNullOrEmpty(text) ? null : decode(text), KeepAside, createDefaultData, save);

        string KeepAside()
        {
            var aside = RecordJson.NameAside(key, Preferences.Has);
            SaveText(aside, text!);
            return aside;
        }
    }
}
