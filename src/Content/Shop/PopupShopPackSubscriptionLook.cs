namespace Vantoria.Content.Shop;

/// <summary>Popups of the subscriptions, with the daily rewards and the prices for 7, 30 and 90 days.</summary>
public static class PopupShopPackSubscriptionLook
{
    private static readonly Template<IconAmountUI> ItemCell = OfferParts.Cell(142f, 150f);

    [Template("ShopPackSubscription/popup_subscription_gem")]
    public static readonly Template<PopupShopPackSubscription> Gems = Popup("#2a8cffff", "gem", "item/gem_4", "item/gem_1", "item/gem_2");

    [Template("ShopPackSubscription/popup_subscription_supply")]
    public static readonly Template<PopupShopPackSubscription> Supplies = Popup("#ff9a2ee6", "coin", "item/coin_4", "item/boom", "item/shield_hp");

    [Template("ShopPackSubscription/popup_subscription_evolution")]
    public static readonly Template<PopupShopPackSubscription> Stones =
        Popup("#12b88aff", "stones", "item/stones_5", "item/chest_evolution_stone_10", "item/fragment");

    /// <param name="goods">Name of the pictures, such as "gem" for "item/gem_2". The number depends on the subscription's duration.</param>
    private static Template<PopupShopPackSubscription> Popup(string light, string goods, string hero, string left, string right) => new(() =>
    {
        var title = OfferParts.Title();
        var items = Kit.Group("items", UiRect.Along(Align.Top, 150f, inset: 452f, margin: 20f),
            new HorizontalLayout { Spacing = 12f, Align = Align.Center });
        var (week, buyWeek) = DurationCard(7, $"item/{goods}_2", Tone.Green, 0f);
        var (month, buyMonth) = DurationCard(30, $"item/{goods}_3", Tone.Amber, 14f);
        var (quarter, buyQuarter) = DurationCard(90, $"item/{goods}_5", Tone.Green, 0f);
        var durations = Kit.Group("lengths", UiRect.Along(Align.Bottom, 360f, inset: 34f, margin: 20f),
            new HorizontalLayout { Spacing = 10f, Align = Align.Center }, week, month, quarter);
        var remainingDays = Kit.Text(new UiText("x days remaining", 0), 54f, UiRect.Fill(30f, 20f, 30f, 190f), Kit.Gold);
        var running = Kit.Panel("panel_inner", UiRect.Along(Align.Bottom, 330f, inset: 44f, margin: 24f),
            Kit.Picture("item/calendar", UiRect.Center(150f, 150f, y: 50f)), remainingDays.Named("left"));
        remainingDays.Rect!.Pivot = new Vector2(0.5f);
        var popup = OfferParts.Popup(1014f, title,
            OfferParts.Stage(UiRect.Along(Align.Top, 332f, inset: 62f, margin: 20f), light,
                Kit.Picture(left, UiRect.Center(150f, 150f, x: -160f, y: -50f)), Kit.Picture(right, UiRect.Center(150f, 150f, x: 160f, y: -50f)),
                Kit.Picture(hero, UiRect.Center(270f, 270f, y: 2f)).With(new Hover())),
            Kit.Text("you get this every day", 35f, UiRect.Along(Align.Top, 48f, inset: 400f, margin: 30f), Kit.Gold),
            items, durations, running);
        return popup.With(new PopupShopPackSubscription
        {
            viewAnim = popup.Require<ViewAnim>(), textTitle = title.Localization(), buttonBuyContainer = durations, purchasedInfoContainer = running,
            buttonBuy7Day = buyWeek.Require<Button>(), textPrice7Day = buyWeek.Label(),
            buttonBuy30Day = buyMonth.Require<Button>(), textPrice30Day = buyMonth.Label(),
            buttonBuy90Day = buyQuarter.Require<Button>(), textPrice90Day = buyQuarter.Label(),
            textRemainingDay = remainingDays.Localization(), listItemUiContainer = items, itemUiTemplate = ItemCell,
        });
    });

    private static (SceneObject Card, SceneObject Buy) DurationCard(int days, string art, Tone tone, float extraHeight)
    {
        var buy = Kit.Button(
            "", tone: tone, at: UiRect.Along(Align.Bottom, 76f + extraHeight, inset: 34f, margin: 12f), size: 38f + extraHeight * 0.3f);
        return (Kit.Panel("card_blue", UiRect.Center(194f + extraHeight * 0.2f, 342f + extraHeight),
            Kit.Panel("panel_inner", UiRect.Fill(14f, 128f + extraHeight, 14f, 16f), Kit.Picture(art, UiRect.At(Align.Top, 0f, -8f, 88f, 88f)),
                Kit.Text($"{days}", 64f, UiRect.At(Align.Top, 0f, -88f, 140f, 70f)),
                Kit.Text("days", 30f, UiRect.At(Align.Top, 0f, -150f, 140f, 38f), Kit.Soft)),
            buy), buy);
    }
}
