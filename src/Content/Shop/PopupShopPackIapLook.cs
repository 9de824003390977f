using Nimbrel.LocalizationSystem;
using Vantoria.Content.UI;

namespace Vantoria.Content.Shop;

/// <summary>The popups of the packs. What is best in a pack stands on a stage of its own.</summary>
public static class PopupShopPackIapLook
{
    private const float Height = 1014f;

    private static readonly Template<IconAmountUI> Third = OfferParts.Cell(194f, 150f);

    [Template("ShopPackIAP/popup_starter_pack")]
    public static readonly Template<PopupShopPackIapWithShip> Starter = new(() =>
    {
        PopupShopPackIapWithShip? pack = null;
        var ship = new FlyingShip(() => Ship(pack!.packId));
        var stage = new SceneObject("ship") { UiRect.Center(600f, 560f, y: -22f), ship, new UpToDate(ship.Show) };
        stage.Transform.LocalScale = new Vector2(0.9f);
        var sign = new Image { Color = Color.White.WithAlpha(0f), TakesTouches = false };
        var stars = new ProgressBar();
        var (name, row) = HangarParts.Title(stars);
        var parts = new Parts("#7a35ffff", () => pack!.packId,
            new SceneObject("sign") { UiRect.Center(1f, 1f), sign },
            stage,
            Kit.Group("who", UiRect.At(Align.TopLeft, 18f, -70f, 240f, 110f), name, row));
        return parts.Popup.With(pack = new PopupShopPackIapWithShip
        {
            viewAnim = parts.Popup.Need<ViewAnim>(), textTitle = parts.Title.Speech(), expirationTimeDisplayer = parts.Time,
            buttonBuy = parts.Buy.Need<Button>(), textPrice = parts.Old.Label(), textPriceSale = parts.Buy.Label(),
            listItemUiContainer = parts.Items, itemUiTemplate = Third,
            imageShipIcon = sign, textShipName = name.Speech(), starProgressor = stars,
        });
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
        var parts = new Parts("#2a8cffff", () => pack!.packId, Hero("item/pack_gems", 26f), amount);
        return parts.Popup.With(pack = new PopupShopPackIapWithMainItem
        {
            viewAnim = parts.Popup.Need<ViewAnim>(), textTitle = parts.Title.Speech(), expirationTimeDisplayer = parts.Time,
            buttonBuy = parts.Buy.Need<Button>(), textPrice = parts.Old.Label(), textPriceSale = parts.Buy.Label(),
            listItemUiContainer = parts.Items, itemUiTemplate = Third,
            mainItemId = GameItemIdCommon.gem, textMainItemAmount = amount.Label(),
        });
    });

    private static Template<PopupShopPackIap> Plain(string light, string hero) => new(() =>
    {
        PopupShopPackIap? pack = null;
        var parts = new Parts(light, () => pack!.packId, Hero(hero, 0f));
        return parts.Popup.With(pack = new PopupShopPackIap
        {
            viewAnim = parts.Popup.Need<ViewAnim>(), textTitle = parts.Title.Speech(), expirationTimeDisplayer = parts.Time,
            buttonBuy = parts.Buy.Need<Button>(), textPrice = parts.Old.Label(), textPriceSale = parts.Buy.Label(),
            listItemUiContainer = parts.Items, itemUiTemplate = Third,
        });
    });

    private static SceneObject Hero(string picture, float y) =>
        Kit.Group("hero", UiRect.Center(470f, 412f, y: y - 16f), Kit.Picture(picture, UiRect.Fill()), new Hover());

    internal static string Ship(string packId) =>
        ShopPackIapTable.GetRowById(packId)?.ListItem.Find(item => GameItemTable.GetType(item.id) == GameItemType.Ship)?.id ?? ShipDI.shipIdSelected;

    /// <summary>What every pack shows.</summary>
    private sealed class Parts
    {
        public SceneObject Title { get; } = OfferParts.Title();
        public SceneObject Items { get; } = Kit.Group("items", UiRect.Along(Align.Bottom, 150f, inset: 254f, margin: 20f),
            new HorizontalLayout { Spacing = 12f, Align = Align.Center, ChildWidth = ChildSize.Expand });
        public ExpirationTimeDisplayer Time { get; }
        public SceneObject Old { get; }
        public SceneObject Buy { get; }
        public SceneObject Popup { get; }

        public Parts(string light, Func<string> packId, params ReadOnlySpan<EngineObject?> onStage)
        {
            (Time, var time) = OfferParts.TimeLeft(UiRect.Fill(12f, 4f, 0f, 4f), 33f, Align.Center);
            (Old, Buy) = OfferParts.Price(34f);
            var stage = OfferParts.Stage(UiRect.Along(Align.Top, 536f, inset: 62f, margin: 20f), light, onStage).With(
                Kit.Panel("pill", UiRect.At(Align.Top, 0f, -16f, 232f, 54f), time),
                OfferParts.Discount(packId, UiRect.At(Align.TopRight, -2f, -62f, 142f, 142f), 40f));
            Popup = OfferParts.Popup(Height, Title, stage, Items, Old, Buy);
        }
    }
}
