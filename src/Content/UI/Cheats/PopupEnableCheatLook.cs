namespace Vantoria.Content.UI;

/// <summary>Builds the popup that asks for the phrase that enables the cheats.</summary>
public static class PopupEnableCheatLook
{
    [Template("View/popup enable cheat")]
    public static readonly Template<PopupEnableCheat> View = new(() =>
    {
        var typed = new Label { Size = 30f, MinSize = 18f, Align = Align.Left, Font = Font.Bold };
        var phrase = new TextField { Label = typed, MaxLength = 60 };
        var (enable, open) = (Kit.Button($"Enable", at: UiRect.At(Align.BottomLeft, 40f, 36f, 240f, 92f)),
            Kit.Button($"Cheats", tone: Tone.Violet, at: UiRect.At(Align.BottomRight, -40f, 36f, 240f, 92f)));
        var popup = Kit.Popup($"Developers", 600f, 380f,
            Kit.Panel("text_field", UiRect.Along(Align.Top, 84f, inset: 112f, margin: 40f), phrase,
                new SceneObject("typed") { UiRect.Fill(24f, 8f, 24f, 8f), typed }),
            enable, open);
        return popup.With(new PopupEnableCheat
        {
            viewAnim = popup.Require<ViewAnim>(), ipfPassword = phrase,
            buttonEnable = enable.Require<Button>(), buttonOpenPopupCheat = open.Require<Button>(),
        });
    });
}
