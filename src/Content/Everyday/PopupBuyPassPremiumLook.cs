namespace Vantoria.Content.UI;

/// <summary>Builds the popup that sells the premium rewards of the campaign pass.</summary>
public static class PopupBuyPassPremiumLook
{
    [Template("View/popup buy pass premium")]
    public static readonly Template<PopupBuyPassPremium> View = new(() =>
    {
        var total = Kit.Text("", 76f, UiRect.Along(Align.Bottom, 88f, inset: 14f));
        var buy = Kit.Button($" ", at: UiRect.At(Align.Bottom, 0f, 44f, 440f, 124f), size: 58f);
        var popup = Kit.Popup("campaign pass", 600f, 760f,
            Kit.Showcase(UiRect.Fill(36f, 270f, 36f, 102f), Color.Hex("#a86bff"),
                Kit.Picture("item/gem_5", UiRect.Center(260f, 260f, y: 36f)).With(new Hover()),
                Kit.Picture("item/crown", UiRect.At(Align.Top, 0f, -8f, 96f, 96f)), total),
            Kit.Text("premium pass offer", 31f, UiRect.Along(Align.Bottom, 84f, inset: 180f, margin: 44f), Kit.Soft),
            buy);
        return popup.With(new PopupBuyPassPremium
        {
            viewAnim = popup.Require<ViewAnim>(),
            buttonBuy = buy.Require<Button>(),
            textButtonBuy = buy.Label(),
            textTotalPremiumRewardAmount = total.Label(),
        });
    });
}
