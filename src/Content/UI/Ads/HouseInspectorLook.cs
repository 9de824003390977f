using HouseAds;

namespace Vantoria.Content.UI;

/// <summary>Builds the popup that requests a test ad of each format and shows the results.</summary>
public static class HouseInspectorLook
{
    [Template("View/" + HouseInspector.ViewName)]
    public static readonly Template<HouseInspector> View = new(() =>
    {
        var answers = Kit.Note($" ", 30f, UiRect.Fill(44f, 30f, 44f, 120f), Align.TopLeft);
        return Kit.Popup($"Ads", 640f, 350f, answers).With(new HouseInspector { textResponses = answers.Require<Label>() });
    });
}
