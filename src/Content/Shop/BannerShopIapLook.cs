using Nimbrel.LocalizationSystem;

namespace Vantoria.Content.Shop;

/// <summary>Banners of the packs in the shop.</summary>
public static class BannerShopIapLook
{
    private const float Width = 672f;

    [Template("ShopPackIAP/banner_starter_pack")]
    public static readonly Template<BannerShopIap> Starter = new(() =>
    {
        BannerShopIap? banner = null;
        var title = Kit.Text(PlaceholderTitle, 38f, UiRect.At(Align.TopLeft, 356f, -24f, 222f, 48f), align: Align.Left);
        var (time, clock) = Kit.TimeLeft(UiRect.At(Align.TopLeft, 356f, -70f, 220f, 40f), 31f);
        var old = Kit.CrossedOut("", UiRect.At(Align.BottomLeft, 346f, 40f, 106f, 48f), 32f);
        var price = Price(UiRect.At(Align.BottomRight, -20f, 20f, 196f, 84f), 46f);
        // The ship is taller than the frame, so that it stands out.
        var ship = Kit.Picture((Sprite?)null, UiRect.At(Align.BottomLeft, 74f, 16f, 178f, 212f));
        var icon = ship.Require<Image>();
        return Frame(212f, "#ffb730c0", 162f, Kit.Picture("item/gem_4", UiRect.At(Align.BottomLeft, 4f, 24f, 112f, 112f)),
            Kit.Picture("item/coin_4", UiRect.At(Align.BottomLeft, 212f, 24f, 112f, 112f)), ship, title, clock, old, price,
            OfferParts.Discount(() => banner!.packId, UiRect.At(Align.TopRight, 6f, 18f, 96f, 96f), 28f)).With(
            new AutoRefresh(() => icon.Sprite = GameItemTable.GetIcon(PopupShopPackIapLook.GetShipId(banner!.packId))))
            .With(banner = Banner(title, time, old, price));
    });

    [Template("ShopPackIAP/banner_power_pack")]
    public static readonly Template<BannerShopIap> Power = Plain("item/pack_power", "#4a8bfaff");

    [Template("ShopPackIAP/banner_drone_pack")]
    public static readonly Template<BannerShopIap> Drone = Plain("item/pack_drone", "#22d0c0ff");

    [Template("ShopPackIAP/banner_evolution_pack")]
    public static readonly Template<BannerShopIap> Evolution = Plain("item/pack_evolution", "#3fc46aff");

    [Template("ShopPackIAP/banner_gem_pack")]
    public static readonly Template<BannerShopIap> Gems = Plain("item/pack_gems", "#3aa8ffff");

    [Template("ShopPackIAP/banner_hot_sale")]
    public static readonly Template<BannerShopIap> HotSale = Plain("item/pack_hero", "#ff5a8aff");

    /// <summary>Placeholder until the banner sets the title.</summary>
    private static UiText PlaceholderTitle => new("starter_pack_1", TextGroup.Name);

    private static Template<BannerShopIap> Plain(string picture, string light) => new(() =>
    {
        BannerShopIap? banner = null;
        var title = Kit.Text(PlaceholderTitle, 38f, UiRect.At(Align.TopLeft, 198f, -26f, 254f, 48f), align: Align.Left);
        var (time, clock) = Kit.TimeLeft(UiRect.At(Align.TopLeft, 198f, -80f, 180f, 38f), 29f);
        var old = Kit.CrossedOut("", UiRect.At(Align.TopRight, -92f, -14f, 116f, 40f), 30f);
        var price = Price(UiRect.At(Align.BottomRight, -22f, 18f, 190f, 70f), 40f);
        return Frame(150f, light, 104f, Kit.Picture(picture, UiRect.At(Align.Left, 22f, 4f, 164f, 140f)), title, clock, old, price,
            OfferParts.Discount(() => banner!.packId, UiRect.At(Align.TopRight, 8f, 20f, 84f, 84f), 27f))
            .With(banner = Banner(title, time, old, price));
    });

    private static BannerShopIap Banner(SceneObject title, ExpirationTimeDisplayer time, SceneObject old, SceneObject price) =>
        new(new() { textTitle = title.Localization(), expirationTimeDisplayer = time, textPrice = old.Label(), textPriceSale = price.Label() })
        {
            buttonOpen = price.Require<Button>(),
        };

    /// <summary>Returns the frame of a banner. A click anywhere on the frame presses the price button.</summary>
    private static SceneObject Frame(float height, string light, float center, params ReadOnlySpan<EngineObject?> parts)
    {
        var price = parts.ToArray().OfType<SceneObject>().First(x => x.Name == "price").Require<Button>();
        return Kit.Panel("card_violet", UiRect.Center(Width, height), new Button { Clicked = { price.Click }, PressedScale = 1f, Colors = null },
            OfferParts.CardLight(center, Kit.Picture("fx/glow", UiRect.At(Align.Left, center - 330f, 0f, 640f, 440f), Color.Hex(light))))
            .With(parts);
    }

    private static SceneObject Price(UiRect at, float size) => Kit.Button("", tone: Tone.Green, at: at, size: size).Named("price");
}
