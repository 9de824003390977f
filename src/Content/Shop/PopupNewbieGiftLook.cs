namespace Vantoria.Content.Shop;

/// <summary>Builds the popup of the newbie gift: rewards for seven days, with the largest on the last day.</summary>
public static class PopupNewbieGiftLook
{
    private const int Days = 7, DaysPerRow = 3;
    private const float Left = 17f, Top = 262f, DayWidth = 196f, DayHeight = 176f, Gap = 12f;

    private static readonly Template<IconAmountUI> SmallItem = Item(84f, 118f, 30f), LargeItem = Item(160f, 156f, 42f);

    [Template("View/popup newbie gift")]
    public static readonly Template<PopupNewbieGift> View = new(() =>
    {
        var days = Enumerable.Range(1, Days).Select(day => day < Days ? SmallDay(day - 1) : LastDay()).ToList();
        var (countdown, timePanel) = Kit.TimeLeft(UiRect.At(Align.TopLeft, 192f, -78f, 300f, 44f), 31f);
        var buy = Kit.Button("", tone: Tone.Amber, at: UiRect.At(Align.Bottom, 0f, 50f, 456f, 138f), size: 72f);
        var claim = Kit.Button("collect", tone: Tone.Green, at: UiRect.At(Align.Bottom, 0f, 50f, 456f, 138f), icon: "item/newbie_gift", size: 58f);
        var tomorrow = Kit.Text("come back tomorrow", 36f, UiRect.Along(Align.Bottom, 70f, inset: 84f, margin: 40f), Kit.Gold);
        var popup = Kit.Popup("newbie gift", 648f, 1036f,
            Kit.Panel("card_violet", UiRect.Along(Align.Top, 142f, inset: 96f, margin: 17f),
                OfferParts.CardLight(84f),
                Kit.Picture("item/newbie_gift", UiRect.At(Align.Left, 24f, 8f, 136f, 136f)).With(new Hover()),
                Kit.Text(new UiText("x days of gifts", Days), 44f, UiRect.At(Align.TopLeft, 192f, -18f, 396f, 58f), align: Align.Left), timePanel),
            buy, claim, tomorrow, Kit.Group("days", UiRect.Fill()).With([.. days]));
        return popup.With(new PopupNewbieGift
        {
            viewAnim = popup.Require<ViewAnim>(), listDayUI = [.. days.Select(day => day.Require<NewbieDayUI>())],
            expirationTimePanel = timePanel, expirationTimeDisplayer = countdown,
            buttonBuy = buy.Require<Button>(), textPrice = buy.Label(), buttonClaimReward = claim.Require<Button>(),
            notifyComeBackNextDay = tomorrow,
        });
    });

    private static SceneObject SmallDay(int index)
    {
        var name = Kit.Text(new UiText("day x", index + 1), 27f, UiRect.Along(Align.Top, 36f, inset: 9f, margin: 10f));
        var at = UiRect.At(
            Align.TopLeft, Left + index % DaysPerRow * (DayWidth + Gap), -Top - index / DaysPerRow * (DayHeight + Gap), DayWidth, DayHeight);
        return Day(Tone.Blue, at, name, UiRect.Along(Align.Bottom, 118f, inset: 8f, margin: 8f), 4f, SmallItem);
    }

    private static SceneObject LastDay()
    {
        var name = Kit.Text(new UiText("day x", Days), 40f, UiRect.At(Align.Left, 22f, 0f, 140f, 60f));
        var at = UiRect.Along(Align.Top, 178f, inset: Top + 2f * (DayHeight + Gap), margin: Left);
        return Day(Tone.Violet, at, name, UiRect.Fill(160f, 8f, 20f, 8f), 40f, LargeItem);
    }

    private static SceneObject Day(Tone tone, UiRect at, SceneObject name, UiRect itemsAt, float spacing, Template<IconAmountUI> item)
    {
        var items = Kit.Group("items", itemsAt, new HorizontalLayout { Align = Align.Center, Spacing = spacing });
        var day = Kit.RewardFrame(tone, at, name, items);
        return day.With(new NewbieDayUI
        {
            textDay = name.Localization(), rewardUiContainer = items, rewardUiTemplate = item, showStatus = status => day.Show(status),
        });
    }

    private static Template<IconAmountUI> Item(float width, float height, float size) => new(() =>
    {
        var icon = Kit.Picture((Sprite?)null, UiRect.Fill(2f, size * 1.05f, 2f, 0f));
        var amount = Kit.Text("", size, UiRect.Along(Align.Bottom, size * 1.3f));
        return Kit.Group("item", UiRect.Center(width, height), icon, amount,
            new IconAmountUI { imageIcon = icon.Require<Image>(), textAmount = amount.Label() });
    });
}
