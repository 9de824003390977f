using Vantoria.Content.Ships;

namespace Vantoria.Content.Shop;

/// <summary>Popups that sell packs of items for real money.</summary>
public static class PopupShopPackIapLook
{
    private const float Height = 1014f;

    private static readonly Template<IconAmountUI> ItemCell = OfferParts.Cell(194f, 150f);

    [Template("ShopPackIAP/popup_starter_pack")]
    public static readonly Template<PopupShopPackIapWithShip> Starter = new(() =>
    {
        PopupShopPackIapWithShip? pack = null;
        var stage = new SceneObject("ship") { UiRect.Center(600f, 560f, y: -39f), new FlyingShip(() => GetShipId(pack!.packId)) };
        stage.Transform.LocalScale = new Vector2(0.63f);
        var shipIcon = new Image { Color = Color.White.WithAlpha(0f), BlocksTouches = false };
        var stars = new ProgressBar();
        var (name, row) = Kit.CraftTitle(stars);
        var (popup, parts) = Window("#7a35ffff", () => pack!.packId,
            new SceneObject("sign") { UiRect.Center(1f, 1f), shipIcon },
            stage,
            Kit.Group("who", UiRect.At(Align.TopLeft, 18f, -70f, 240f, 110f), name, row));
        return popup.With(pack = new(parts) { imageShipIcon = shipIcon, textShipName = name.Localization(), starProgressor = stars });
    });

    [Template("ShopPackIAP/popup_power_pack")]
    public static readonly Template<PopupShopPackIap> Power = Plain("#2a7dffff", "item/pack_power");

    [Template("ShopPackIAP/popup_drone_pack")]
    public static readonly Template<PopupShopPackIap> Drone = Plain("#12b8a8ff", "item/pack_drone");

    [Template("ShopPackIAP/popup_evolution_pack")]
    public static readonly Template<PopupShopPackIap> Evolution = Plain("#2fa84aff", "item/pack_evolution");

    [Template("ShopPackIAP/popup_hot_sale")]
    public static readonly Template<PopupShopPackIap> HotSale = Plain("#ff3a7aff", "item/pack_hero");

    [Template("ShopPackIAP/popup_gem_pack")]
    public static readonly Template<PopupShopPackIapWithMainItem> Gems = new(() =>
    {
        PopupShopPackIapWithMainItem? pack = null;
        var amount = Kit.Text("", 92f, UiRect.At(Align.Bottom, 0f, 22f, 420f, 110f));
        var (popup, parts) = Window("#2a8cffff", () => pack!.packId, Hero("item/pack_gems", 26f), amount);
        return popup.With(pack = new(parts) { mainItemId = GameItemIdCommon.gem, textMainItemAmount = amount.Label() });
    });

    private static Template<PopupShopPackIap> Plain(string light, string hero) => new(() =>
    {
        PopupShopPackIap? pack = null;
        var (popup, parts) = Window(light, () => pack!.packId, Hero(hero, 0f));
        return popup.With(pack = new(parts));
    });

    private static SceneObject Hero(string picture, float y) =>
        Kit.Group("hero", UiRect.Center(470f, 412f, y: y - 16f), Kit.Picture(picture, UiRect.Fill()), new Hover());

    internal static string GetShipId(string packId) => PackPicture.FindShipId(packId) ?? ShipDI.shipIdToFly;

    /// <summary>Builds the window that all pack popups share. Also returns the elements to which the popups' components refer.</summary>
    private static (SceneObject Popup, PackPopupParts Parts) Window(string light, Func<string> packId, params ReadOnlySpan<EngineObject?> onStage)
    {
        var title = OfferParts.Title();
        var (time, clock) = Kit.TimeLeft(UiRect.Fill(12f, 4f, 0f, 4f), 33f, Align.Center);
        var (old, buy) = OfferParts.Price(34f);
        var items = Kit.Group("items", UiRect.Along(Align.Bottom, 150f, inset: 254f, margin: 20f),
            new HorizontalLayout { Spacing = 12f, Align = Align.Center, ChildWidth = ChildSize.Expand });
        var stage = OfferParts.Stage(UiRect.Along(Align.Top, 536f, inset: 62f, margin: 20f), light, onStage).With(
            Kit.Panel("pill", UiRect.At(Align.Top, 0f, -16f, 232f, 54f), clock),
            OfferParts.Discount(packId, UiRect.At(Align.TopRight, -2f, -62f, 142f, 142f), 40f));
        var popup = OfferParts.Popup(Height, title, stage, items, old, buy);
        return (popup, new()
        {
            viewAnim = popup.Require<ViewAnim>(), textTitle = title.Localization(), expirationTimeDisplayer = time,
            buttonBuy = buy.Require<Button>(), textPrice = old.Label(), textPriceSale = buy.Label(),
            listItemUiContainer = items, itemUiTemplate = ItemCell,
        });
    }
}
