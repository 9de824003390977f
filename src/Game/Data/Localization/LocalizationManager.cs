namespace Nimbrel.LocalizationSystem;

/// <summary>The texts of the current language. Main thread only.</summary>
public static partial class LocalizationManager
{
    // Called at each language change, in this order.
    private static readonly Action<LocalizationLanguage>[] LoadOnSetLanguage = [LoadLanguage_Text, InitFontLookUp];

    private static readonly Dictionary<int, Dictionary<string, string?>> localizationTextData = [];
    private static readonly Dictionary<int, LocalizationGroup> groupLookUpById = [];
    private static readonly Dictionary<string, LocalizationGroup> groupLookUpByName = [];

    static LocalizationManager() => Statics.OnReset(() =>
    {
        CurrentLanguageId = null;
        ClearTexts();
        ClearFonts();
    });

    /// <summary>Id of the current language. Null until a language is set.</summary>
    public static string? CurrentLanguageId { get; private set; }

    /// <summary>Loads a language's texts and notifies the listeners. Does not save the choice.</summary>
    public static void SetLanguage(string? languageId)
    {
        var id = NormalizeName(languageId ?? "");
        if (id.Length == 0)
        {
            Log.Error("Cannot change language because languageId empty: " + id);
            return;
        }
        if (LocalizationSetting.Instance?.listLanguage.Find(x => x.id == id) is not { } language)
        {
            Log.Error("No has this language in setting: " + id);
            return;
        }
        CurrentLanguageId = id;
        foreach (var load in LoadOnSetLanguage) SafeCall.Run(load, language);
        LocalizationEventDispatcher.PostOnLanguageChanged(id);
    }

    public static string? GetText(string? key) => GetText(key, TextGroup.UI);

    public static string? GetText(string? key, TextGroup group) => GetText(key, (int)group);

    /// <summary>Returns the text in the current language. Null if the language has no such text.</summary>
    public static string? GetText(string? key, int groupId)
    {
        if (!localizationTextData.TryGetValue(groupId, out var texts))
        {
            Log.Error("Cannot found group with id: " + groupId);
            return null;
        }
        if (key is not null && texts.TryGetValue(key, out var text)) return text;
        Log.Info($"<color=red>Cannot found text with key: {key}</color>");
        return null;
    }

    /// <summary>Returns the id of the text group with the given name. -1 if there is none.</summary>
    public static int GetGroupTextIdByName(string groupName) => groupLookUpByName.GetValueOrDefault(NormalizeName(groupName))?.id ?? -1;

    public static string GetGroupTextNameById(int groupId) => groupLookUpById.GetValueOrDefault(groupId)?.name ?? "";

    public static List<string> GetListLanguageId() => LocalizationSetting.Instance?.listLanguage.ConvertAll(x => x.id) ?? [];

    public static string? GetDefaultLanguageId() => LocalizationSetting.Instance?.defaultLanguageId;

    /// <summary>Calls the callback whenever the language changes, until the scene ends or the caller removes the returned callback.</summary>
    public static Action ListenOnLanguageChanged(Action callback) => LocalizationEventDispatcher.ListenOnLanguageChanged(callback, persistent: false);

    public static Action<string> ListenOnLanguageChanged(Action<string> callback) =>
        LocalizationEventDispatcher.ListenOnLanguageChanged(callback, persistent: false);

    /// <summary>Calls the callback whenever the language changes, until the caller removes the returned callback.</summary>
    public static Action ListenOnLanguageChangedPersistent(Action callback) =>
        LocalizationEventDispatcher.ListenOnLanguageChanged(callback, persistent: true);

    public static Action<string> ListenOnLanguageChangedPersistent(Action<string> callback) =>
        LocalizationEventDispatcher.ListenOnLanguageChanged(callback, persistent: true);

    public static bool UnListenOnLanguageChanged(Action callback) =>
        LocalizationEventDispatcher.UnListenOnLanguageChanged(callback, persistent: false);

    public static bool UnListenOnLanguageChanged(Action<string> callback) =>
        LocalizationEventDispatcher.UnListenOnLanguageChanged(callback, persistent: false);

    public static bool UnListenOnLanguageChangedPersistent(Action callback) =>
        LocalizationEventDispatcher.UnListenOnLanguageChanged(callback, persistent: true);

    public static bool UnListenOnLanguageChangedPersistent(Action<string> callback) =>
        LocalizationEventDispatcher.UnListenOnLanguageChanged(callback, persistent: true);

    private static void LoadLanguage_Text(LocalizationLanguage language)
    {
        var setting = LocalizationSetting.Instance!;
        if (setting.localizationTextProvider is not { } provider)
        {
            Log.Error("Cannot load text data because text provider null!");
            return;
        }
        ClearTexts();
        foreach (var group in setting.listTextGroup)
        {
            localizationTextData.Add(group.id, provider.LoadData(language, group));
            groupLookUpByName.Add(NormalizeName(group.name), group);
            groupLookUpById.Add(group.id, group);
        }
    }

    private static void ClearTexts()
    {
        localizationTextData.Clear();
        groupLookUpById.Clear();
        groupLookUpByName.Clear();
    }

    private static string NormalizeName(string name) => name.Trim().ToLowerInvariant();
}
