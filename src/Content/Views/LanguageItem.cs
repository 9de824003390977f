using Nimbrel.LocalizationSystem;
using UI.LanguageSelector;

namespace Vantoria.Content.Views;

/// <summary>One row of the language selector: the flag, the language's own name, and a frame around the chosen one.</summary>
public static class LanguageItem
{
    public static readonly Template<LanguageItemUI> Template = new(() =>
    {
        var row = Kit.Button("…", tone: Tone.Blue, at: UiRect.Center(300f, 92f), icon: "ui/flag_en");
        var name = new TextLabelLocalization { group = TextGroup.Language };
        row.GetInChildren<Label>(includeInactive: true)!.Object.Add(name);
        var frame = new SceneObject("chosen") { UiRect.Fill(-8f), new Image { Sprite = Art.Sprite("ui/frame_select"), TakesTouches = false } };
        return row.With(frame, new LanguageItemUI { icon = row.Find("face/picture")!.Need<Image>(), textName = name, button = row.Need<Button>(), imageSelected = frame });
    });
}
