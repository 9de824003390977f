using Nimbrel.LocalizationSystem;
using UI.LanguageSelector;

namespace Vantoria.Content.UI;

/// <summary>Builds the popup in which the player selects the language.</summary>
public static class LanguageSelectorLook
{
    /// <summary>The language popup. To open it, call <c>ViewResources.Instance.OpenViewForce("language")</c>.</summary>
    [Template("View/language")]
    public static readonly Template<ViewAnim> View = new(() =>
    {
        // Up to six languages fit. With more, the list scrolls.
        var height = 142f + 112f * Math.Clamp(LocalizationManager.GetListLanguageId().Count, 1, 6);
        var list = Kit.List(UiRect.Fill(40f, 34f, 40f, 96f),
            new VerticalLayout { Spacing = 20f, Padding = new Padding(20f, 14f), ChildWidth = ChildSize.Expand });
        return Kit.Popup("language", 520f, height, list.With(Selector(list.Find("content")!)));
    });

    /// <summary>Row for one language, with its flag and native name. The chosen language has a frame.</summary>
    private static readonly Template<LanguageItemUI> Row = new(() =>
    {
        var row = Kit.Button($"…", tone: Tone.Blue, at: UiRect.Center(250f, 92f), icon: "ui/flag_en");
        var name = new TextLabelLocalization { group = TextGroup.Language };
        row.Label().Object.Add(name);
        var frame = Kit.Mark("frame_select", 8f);
        return row.With(frame, new LanguageItemUI { icon = row.Icon(), textName = name, button = row.Require<Button>(), imageSelected = frame });
    });

    /// <summary>Returns a component that fills a layout with a row for each of the game's languages.</summary>
    public static LanguageSelectorManager Selector(SceneObject layout) => new() { languageItemUiTemplate = Row, languageItemUiContainer = layout };
}
