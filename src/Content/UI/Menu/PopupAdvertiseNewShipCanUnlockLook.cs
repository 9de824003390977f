namespace Vantoria.Content.UI;

/// <summary>Tells of a ship that can be unlocked now.</summary>
public static class PopupAdvertiseNewShipCanUnlockLook
{
    [Template("View/popup advertise new ship can unlock")]
    public static readonly Template<PopupAdvertiseNewShipCanUnlock> View = new(() =>
    {
        var icon = Kit.Picture((Sprite?)null, UiRect.Center(300f, 340f));
        var go = Kit.Button("go to unlock", tone: Tone.Amber, at: UiRect.At(Align.Bottom, 0f, 40f, 420f, 112f), icon: "item/ships", size: 42f);
        var popup = Kit.Popup("new ship", 600f, 680f,
            Kit.Panel("panel_inner", UiRect.Fill(40f, 176f, 40f, 104f), Kit.Picture("fx/rays", UiRect.Center(380f, 380f), Color.Hex("#7ff0ff50")),
                icon.With(new Hover())), go);
        return popup.With(new PopupAdvertiseNewShipCanUnlock
        {
            viewAnim = popup.Need<ViewAnim>(), shipIcon = icon.Need<Image>(),
            buttonGoToUnlock = go.Need<Button>(),
        });
    });
}
