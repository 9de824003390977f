using Nimbrel.UI;

namespace Vantoria.Content.UI;

/// <summary>The small purchases on the way to a battle.</summary>
public static class PopupBuyEnergyLook
{
    [Template("View/popup buy booster")]
    public static readonly Template<PopupBuyBoosterManager> Booster = new(() =>
    {
        var (icon, buy) = (Kit.Picture((Sprite?)null, UiRect.Center(150f, 150f)), Price(GameItemIdCommon.coin));
        var popup = Kit.Popup("", 520f, 440f, Shown(icon), buy);
        return popup.With(new PopupBuyBoosterManager
        {
            viewAnim = popup.Need<ViewAnim>(), buttonBuyWithCoin = buy.Need<Button>(), textPriceCoin = buy.Label(),
            imageBoosterIcon = icon.Need<Image>(), textName = popup.Find("content/title")!.Need<Label>(),
        });
    });

    [Template("View/popup buy ticket use ship")]
    public static readonly Template<PopupBuyTicketUseShipManager> Ticket = new(() =>
    {
        var (icon, buy) = (Kit.Picture((Sprite?)null, UiRect.Center(150f, 176f, x: -70f)), Price(GameItemIdCommon.coin));
        var amount = Kit.Text("", 46f, UiRect.Center(100f, 56f, x: 80f, y: -52f));
        var (damage, number) = HangarParts.Damage(UiRect.Along(Align.Top, 44f, inset: 300f, margin: 40f));
        var popup = Kit.Popup("buy ticket", 520f, 492f, Shown(icon, Kit.Picture("item/ticket", UiRect.Center(120f, 120f, x: 80f, y: 16f)), amount),
            damage, buy);
        return popup.With(new PopupBuyTicketUseShipManager
        {
            viewAnim = popup.Need<ViewAnim>(), imageIcon = icon.Need<Image>(), textAmount = amount.Need<Label>(), textDamage = number, buttonBuy = buy.Need<Button>(),
            textPrice = buy.Label(),
        });
    });

    [Template("View/popup buy energy")]
    public static readonly Template<PopupBuyEnergyManager> Energy = new(() =>
    {
        var gems = Kit.PriceButton(GameItemIdCommon.gem, at: UiRect.At(Align.Bottom, 0f, 62f, 240f, 92f), size: 38f);
        var ads = Kit.Button("watch ad", tone: Tone.Green, at: UiRect.At(Align.Bottom, 0f, 62f, 240f, 92f), icon: "item/ads",
            size: 24f).ThatCanBeGrey();
        var (forGems, leftForGems, gemOffer) = Offer(Align.Left, gems);
        var (forAds, leftForAds, adsOffer) = Offer(Align.Right, ads);
        var popup = Kit.Popup("buy energy", 600f, 520f, gemOffer, adsOffer);
        return popup.With(new PopupBuyEnergyManager
        {
            viewAnim = popup.Need<ViewAnim>(),
            buttonBuyWithGem = gems.Need<Button>(),
            buttonBuyWithAds = ads.Need<Button>(),
            buttonBuyWithGemGreyEffect = gems.Need<GreyEffect>(),
            buttonBuyWithAdsGreyEffect = ads.Need<GreyEffect>(),
            textPriceGem = gems.Label(),
            textEnergyReceiveWithGem = forGems.Need<Label>(),
            textEnergyReceiveWithAds = forAds.Need<Label>(),
            textRemainingTodayBuyWithGem = PopupPreBattleLook.Named(leftForGems, "x left today"),
            textRemainingTodayBuyWithAds = PopupPreBattleLook.Named(leftForAds, "x left today"),
        });
    });

    [Template("View/popup advertise new ship can unlock")]
    public static readonly Template<PopupAdvertiseNewShipCanUnlock> NewShip = new(() =>
    {
        var icon = Kit.Picture((Sprite?)null, UiRect.Center(300f, 340f));
        var go = Kit.Button("go to unlock", tone: Tone.Amber, at: UiRect.At(Align.Bottom, 0f, 40f, 420f, 112f), icon: "item/ships", size: 42f);
        var popup = Kit.Popup("new ship", 600f, 680f,
            Kit.Panel("panel_inner", UiRect.Fill(40f, 176f, 40f, 104f), Kit.Picture("fx/rays", UiRect.Center(380f, 380f), Color.Hex("#7ff0ff50")),
                icon.With(new Hover())), go);
        return popup.With(new PopupAdvertiseNewShipCanUnlock { viewAnim = popup.Need<ViewAnim>(), shipIcon = icon.Need<Image>(),
            buttonGoToUnlock = go.Need<Button>() });
    });

    private static SceneObject Price(string item) => Kit.PriceButton(item, at: UiRect.At(Align.Bottom, 0f, 38f, 280f, 100f), size: 42f);

    private static SceneObject Shown(params ReadOnlySpan<EngineObject?> parts) =>
        Kit.Panel("panel_inner", UiRect.Along(Align.Top, 190f, inset: 102f, margin: 40f), parts);

    private static (SceneObject Amount, SceneObject Left, SceneObject Offer) Offer(Align side, SceneObject button)
    {
        var amount = Kit.Text("", 54f, UiRect.At(Align.Top, 0f, -158f, 200f, 60f));
        var left = Kit.Text($" ", 24f, UiRect.At(Align.Bottom, 0f, 22f, 220f, 34f), Kit.Soft);
        return (amount, left, Kit.Panel("panel_inner", UiRect.At(side, side == Align.Left ? 30f : -30f, -38f, 262f, 380f),
            Kit.Picture("item/energy", UiRect.At(Align.Top, 0f, -18f, 136f, 136f)), amount, button, left));
    }
}
