namespace Nimbrel.LocalizationSystem;

public static partial class LocalizationManager
{
    private static readonly Dictionary<int, Font> labelFontAssetLookup = [];
    private static readonly Dictionary<int, Dictionary<int, Material>> labelMaterialAssetLookup = [];
    private static readonly Dictionary<string, LabelFontInfo> labelFontInfoLookupByName = [];

    public static Font? GetLabelFontAsset(int fontId)
    {
        if (labelFontAssetLookup.TryGetValue(fontId, out var font)) return font;
        Log.Info($"<color=red>Cannot find LBL Font Asset with id: {fontId}</color>");
        return null;
    }

    public static Material? GetLabelMaterialAsset(int fontId, int materialId)
    {
        if (!labelMaterialAssetLookup.TryGetValue(fontId, out var materials)) Log.Info($"<color=red>Cannot find Font with id: {fontId}</color>");
        else if (materials.TryGetValue(materialId, out var material)) return material;
        else Log.Info($"<color=red>Cannot find LBL Font Material with material id {materialId} of font Id {fontId}</color>");
        return null;
    }

    /// <summary>Returns the id of the font with the given name. -1 if there is none.</summary>
    public static int GetFontIdByName(string name) => labelFontInfoLookupByName.GetValueOrDefault(NormalizeName(name))?.id ?? -1;

    public static int GetMaterialIdByName(int fontId, string name) =>
        labelFontInfoLookupByName.Values.FirstOrDefault(x => x.id == fontId)?.listMaterialInfo
            .Find(x => NormalizeName(x.name) == NormalizeName(name))?.id ?? -1;

    private static void InitFontLookUp(LocalizationLanguage language)
    {
        ClearFonts();
        if (TextLabelLocalizationSetting.Instance is not { } setting) return;
        if (setting.GetFontLocalization(language.id) is not { } fonts)
        {
            Log.Error("Cannot find font localization with language id: " + language.id);
            return;
        }
        foreach (var font in fonts.listFont)
        {
            if (font.fontAsset is { } asset) labelFontAssetLookup.Add(font.id, asset);
            labelMaterialAssetLookup.Add(font.id, font.listMaterial.ToDictionary(x => x.id, x => x.material));
        }
        foreach (var info in setting.listFontInfo) labelFontInfoLookupByName.Add(NormalizeName(info.name), info);
    }

    private static void ClearFonts()
    {
        labelFontAssetLookup.Clear();
        labelMaterialAssetLookup.Clear();
        labelFontInfoLookupByName.Clear();
    }
}
