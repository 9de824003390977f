using Nimbrel.LocalizationSystem.LocalizationComponents;

namespace Nimbrel.LocalizationSystem;

/// <summary>Translates the label on the same object into the current language and applies that language's font.</summary>
public sealed class TextLabelLocalization : TextLocalization
{
    private int currentFontId;
    private int currentMaterialId;

    /// <summary>False to leave font and material unchanged.</summary>
    public bool useFontLocalization { get; init; } = true;

    public int fontId
    {
        get => currentFontId;
        init => currentFontId = value;
    }

    public int materialId
    {
        get => currentMaterialId;
        init => currentMaterialId = value;
    }

    public Label textComponent => field ??= Object.Require<Label>();

    protected override string Text
    {
        get => textComponent.Text;
        set => textComponent.Text = value;
    }

    public void SetFont(int fontId, int materialId)
    {
        (currentFontId, currentMaterialId) = (fontId, materialId);
        UpdateFont();
    }

    public void SetFont(string fontName, string materialName)
    {
        var font = LocalizationManager.GetFontIdByName(fontName);
        SetFont(font, LocalizationManager.GetMaterialIdByName(font, materialName));
    }

    protected override void OnStart()
    {
        base.OnStart();
        if (updateTextOnStart) UpdateFont();
    }

    protected override void OnLanguageChanged()
    {
        base.OnLanguageChanged();
        UpdateFont();
    }

    private void UpdateFont()
    {
        if (!useFontLocalization) return;
        if (LocalizationManager.GetLabelFontAsset(fontId) is not { } font)
        {
            Log.Error("LBL Font Asset empty -> not set font: " + fontId, Object);
            return;
        }
        if (LocalizationManager.GetLabelMaterialAsset(fontId, materialId) is not { } material)
        {
            Log.Error("LBL Font Material empty -> not set material: " + materialId, Object);
            return;
        }
        textComponent.Font = font;
        textComponent.Material = material;
    }
}
