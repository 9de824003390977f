using Nimbrel.LocalizationSystem;

namespace Vantoria.Content;

/// <summary>Texts in the player's language.</summary>
public static class LocalizedText
{
    /// <summary>Lets the label show the text of this key, with the values in the places of {0}, {1} and so on.</summary>
    public static SceneObject InLanguage(this SceneObject label, string key, TextGroup group = TextGroup.UI, params object?[] values)
    {
        // The fonts of "Settings/LabelFonts": 0 for titles and buttons, 1 for running text.
        var text = new TextLabelLocalization { key = key, group = group, fontId = label.Need<Label>().Font == Font.Bold ? 1 : 0 };
        text.SetParameters(values);
        label.Add(text);
        return label;
    }
}
