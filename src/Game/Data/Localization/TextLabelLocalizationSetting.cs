using System.Text.Json;
using System.Text.Json.Serialization;

namespace Nimbrel.LocalizationSystem;

/// <summary>Fonts and materials that each language uses for the game's text styles.</summary>
public sealed class TextLabelLocalizationSetting
{
    public static readonly string settingAssetPath = "Nimbrel/LocalizationSystem/LBL_Localization_Setting";

    private static TextLabelLocalizationSetting? cached;

    /// <summary>Names and ids of the fonts and their materials.</summary>
    public List<LabelFontInfo> listFontInfo = [];

    public List<LabelFontLocalization> listFontLocalization = [];

    static TextLabelLocalizationSetting() => Statics.OnReset(() => cached = null);

    /// <summary>The loaded settings. Null if the file is missing, in which case labels keep their fonts.</summary>
    public static TextLabelLocalizationSetting? Instance => cached ??= LoadSettingsAsset();

    public static TextLabelLocalizationSetting? LoadSettingsAsset() => Resources.Load<string>(settingAssetPath) is { } text
        ? JsonSerializer.Deserialize(text, LabelFontJson.Default.TextLabelLocalizationSetting)
        : null;

    public LabelFontLocalization? GetFontLocalization(string languageId) => listFontLocalization.Find(x => x.languageId == languageId);

    public LabelFont? GetLabelFont(string languageId, int fontId) => GetFontLocalization(languageId)?.listFont.Find(x => x.id == fontId);

    public LabelMaterial? GetLabelMaterial(string languageId, int fontId, int materialId) =>
        GetLabelFont(languageId, fontId)?.listMaterial.Find(x => x.id == materialId);
}

public sealed record LabelFontInfo(int id, string name, List<LabelMaterialInfo> listMaterialInfo);

public sealed record LabelMaterialInfo(int id, string name);

public sealed record LabelFontLocalization(string languageId, List<LabelFont> listFont);

/// <param name="fontPath">Resource path of the font.</param>
public sealed record LabelFont(int id, string fontPath, List<LabelMaterial> listMaterial)
{
    [JsonIgnore]
    public Font? fontAsset => Font.Find(fontPath);
}

/// <param name="shader">Name of the material's shader. If empty, the default material is used.</param>
public sealed record LabelMaterial(int id, string shader)
{
    [JsonIgnore]
    public Material material => field ??= shader.Length == 0 ? Material.Default : new Material { Shader = shader };
}

[JsonSourceGenerationOptions(IncludeFields = true, ReadCommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true)]
[JsonSerializable(typeof(TextLabelLocalizationSetting))]
internal sealed partial class LabelFontJson : JsonSerializerContext;
