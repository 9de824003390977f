using System.Text.Json;
using System.Text.Json.Serialization;

namespace Nimbrel.LocalizationSystem;

/// <summary>Groups of texts. Each group has its own keys.</summary>
public enum TextGroup { UI, Name, Description, Language }

public sealed record LocalizationGroup(int id, string name);

/// <param name="id">Language code in lower case, such as "vi".</param>
/// <param name="name">Native name of the language.</param>
public sealed record LocalizationLanguage(string id, string name);

/// <summary>The languages of the game and the source of their texts.</summary>
public sealed class LocalizationSetting
{
    public static readonly string settingAssetPath = "Nimbrel/LocalizationSystem/Localization_Setting";

    private static LocalizationSetting? cached;

    public string defaultLanguageId = "en";
    public List<LocalizationGroup> listTextGroup = [];
    public List<LocalizationLanguage> listLanguage = [];
    public LocalizationTextProvider? localizationTextProvider;

    /// <summary>Password of the text database that the build creates.</summary>
    public string passwordFileSetup = "";

    /// <summary>Password of the text database's installed copy. The shipped file has its own password.</summary>
    public string passwordAfterSetup = "";

    static LocalizationSetting() => Statics.OnReset(() => cached = null);

    public static LocalizationSetting? Instance
    {
        get
        {
            if ((cached ??= LoadSettingsAsset()) is null) Log.Error("Localization setting not found! Please create in Localization Window!");
            return cached;
        }
    }

    public static LocalizationSetting? LoadSettingsAsset() => Resources.Load<string>(settingAssetPath) is { } text
        ? JsonSerializer.Deserialize(text, LocalizationJson.Default.LocalizationSetting)
        : null;
}

[JsonSourceGenerationOptions(IncludeFields = true, ReadCommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true)]
[JsonSerializable(typeof(LocalizationSetting))]
internal sealed partial class LocalizationJson : JsonSerializerContext;
