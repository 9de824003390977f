using GrdpSystem;

namespace Vantoria.Content.Tutorial;

/// <summary>Builds the popup that asks the player to accept the terms of service and the privacy policy.</summary>
public static class PopupGDRPLook
{
    [Template("View/popup gdrp")]
    public static readonly Template<PopupGDRPManager> View = new(() =>
    {
        var terms = Kit.Button("terms of service", tone: Tone.Blue, at: UiRect.At(Align.Bottom, -136f, 176f, 256f, 84f), size: 28f);
        var privacy = Kit.Button("privacy policy", tone: Tone.Blue, at: UiRect.At(Align.Bottom, 136f, 176f, 256f, 84f), size: 28f);
        var accept = Kit.Button("accept", at: UiRect.At(Align.Bottom, 0f, 40f, 420f, 112f), icon: "icon/check", size: 46f);
        var popup = Kit.Popup("welcome aboard", 600f, 520f, hasClose: false,
            Kit.Note("accept the terms", 30f, UiRect.Along(Align.Top, 130f, inset: 104f, margin: 50f), Align.Center), terms, privacy, accept);
        return popup.With(new PopupGDRPManager
        {
            viewAnim = popup.Require<ViewAnim>(), buttonTermOfService = terms.Require<Button>(), buttonPrivacyPolicy = privacy.Require<Button>(),
            buttonAccept = accept.Require<Button>(),
        });
    });
}
