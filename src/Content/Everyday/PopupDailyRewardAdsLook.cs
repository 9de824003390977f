using Nimbrel.LocalizationSystem;
using Nimbrel.UI;

namespace Vantoria.Content.UI;

/// <summary>Builds the popup with daily rewards for watching ads.</summary>
public static class PopupDailyRewardAdsLook
{
    internal static MenuEntry Entry => new("gifts", "item/gift", () => PopupDailyRewardAds.OpenStatic())
    {
        Caption = () => "gifts", With = item => item.With(Kit.Picture("item/ads", UiRect.At(Align.TopRight, 0f, -23f, 42f, 42f)).Named("ads")),
    };

    private static readonly Template<DailyRewardAdsCellUI> Goods = new(() =>
    {
        var icon = Kit.Picture((Sprite?)null, UiRect.At(Align.Top, 0f, -10f, 104f, 104f));
        var amount = Kit.Text("", 40f, UiRect.Along(Align.Bottom, 44f, inset: 4f));
        var left = Kit.Text(new UiText("left today x", 0), 27f, UiRect.Along(Align.Bottom, 34f, inset: 92f, margin: 16f));
        var watch = Kit.AdsButton($" ", at: UiRect.At(Align.Bottom, 0f, 22f, 260f, 68f), size: 36f);
        return Kit.Panel("card_blue", UiRect.Center(308f, 304f),
            Kit.Showcase(UiRect.Along(Align.Top, 158f, inset: 16f, margin: 16f), Color.Hex("#6fb4ff"), icon, amount), left, watch,
            new DailyRewardAdsCellUI
            {
                imageRewardIcon = icon.Require<Image>(),
                textRewardAmount = amount.Label(),
                textPriceAds = watch.Label(),
                textNumberSaleRemaining = left.Require<TextLabelLocalization>(),
                buttonWatchAds = watch.Require<Button>(),
                buttonWatchAdsGreyEffect = watch.Require<GreyEffect>(),
            });
    });

    [Template("View/popup daily reward ads")]
    public static readonly Template<PopupDailyRewardAds> View = new(() =>
    {
        var list = Kit.List(UiRect.Fill(10f, 22f, 10f, 88f),
            new GridLayout { Columns = 2, CellSize = new(308f, 304f), Spacing = new(12f, 10f), Padding = new Padding(12f, 5f), Align = Align.Top });
        var popup = Kit.Popup("daily goods", 672f, 1056f, list);
        return popup.With(new PopupDailyRewardAds
        {
            viewAnim = popup.Require<ViewAnim>(), cellUiContainer = list.Find("content")!, cellUiTemplate = Goods,
        });
    });
}
