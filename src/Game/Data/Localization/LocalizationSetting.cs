using System.Text.Json;
using System.Text.Json.Serialization;

namespace Nimbrel.LocalizationSystem;

/// <summary>The groups in which texts are kept.</summary>
public enum TextGroup { UI, Name, Description, Language }

public sealed record LocalizationGroup(int id, string name);

/// <param name="id">In lower case, such as "vi".</param>
/// <param name="name">As its speakers call it.</param>
public sealed record LocalizationLanguage(string id, string name);

/// <summary>The languages of the game and where their texts come from.</summary>
public sealed class LocalizationSetting
{
    public static readonly string settingAssetPath = "Settings/Localization";

    private static LocalizationSetting? cached;

    public string defaultLanguageId = "en";
    public List<LocalizationGroup> listTextGroup = [];
    public List<LocalizationLanguage> listLanguage = [];
    public LocalizationTextProvider? localizationTextProvider;

    /// <summary>Opens the text database that the build made.</summary>
    public string passwordFileSetup = "";

    /// <summary>Opens the copy of it in the data folder.</summary>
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
