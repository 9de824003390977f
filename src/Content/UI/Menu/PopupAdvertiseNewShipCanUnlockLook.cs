namespace Vantoria.Content.UI;

/// <summary>Builds the popup that announces a ship that can be unlocked now.</summary>
public static class PopupAdvertiseNewShipCanUnlockLook
{
    [Template("View/popup advertise new ship can unlock")]
    public static readonly Template<PopupAdvertiseNewShipCanUnlock> View = new(() =>
    {
        var icon = Kit.Picture((Sprite?)null, UiRect.Center(270f, 306f, y: 46f));
        var name = Kit.Text($" ", 50f, UiRect.Along(Align.Bottom, 60f, inset: 28f, margin: 20f));
        var go = Kit.Button("go to unlock", tone: Tone.Amber, at: UiRect.At(Align.Bottom, 0f, 40f, 420f, 112f), icon: "item/ships", size: 42f);
        var popup = Kit.Popup("new ship", 600f, 680f,
            Kit.Panel("panel_inner", UiRect.Fill(40f, 176f, 40f, 104f),
                Kit.Picture("fx/rays", UiRect.Center(380f, 380f, y: 40f), Color.Hex("#7ff0ff50")),
                icon.With(new Hover()), name), go);
        return popup.With(new PopupAdvertiseNewShipCanUnlock
        {
            viewAnim = popup.Require<ViewAnim>(), shipIcon = icon.Require<Image>(),
            buttonGoToUnlock = go.Require<Button>(), textName = name.WithDynamicText("new ship"),
        });
    });
}
