namespace Vantoria.Content.UI;

/// <summary>Builds the popup that sells tickets. Some ships need a ticket for each battle.</summary>
public static class PopupBuyTicketUseShipLook
{
    [Template("View/popup buy ticket use ship")]
    public static readonly Template<PopupBuyTicketUseShipManager> View = new(() =>
    {
        var (icon, buy) = (Kit.Picture((Sprite?)null, UiRect.Center(150f, 176f, x: -70f)), PopupBuyBoosterLook.Price(GameItemIdCommon.coin));
        var amount = Kit.Text("", 46f, UiRect.Center(100f, 56f, x: 80f, y: -52f));
        var popup = Kit.Popup("buy ticket", 520f, 440f,
            PopupBuyBoosterLook.Shown(icon, Kit.Picture("item/ticket", UiRect.Center(120f, 120f, x: 80f, y: 16f)), amount), buy);
        return popup.With(new PopupBuyTicketUseShipManager
        {
            viewAnim = popup.Require<ViewAnim>(), imageIcon = icon.Require<Image>(), textAmount = amount.Require<Label>(),
            buttonBuy = buy.Require<Button>(), textPrice = buy.Label(),
        });
    });
}
