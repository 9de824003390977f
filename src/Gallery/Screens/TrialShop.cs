using Nimbrel.ToastSystem;

namespace Vantoria.Gallery;

/// <summary>A shop popup that takes play money, as a short example of the UI kit.</summary>
internal static class TrialShop
{
    private static readonly Dictionary<string, float> Purse = [];
    private static readonly Subject PurseChanged = new();

    public static readonly Holdings Owned = new(id => Purse.GetValueOrDefault(id), changed => PurseChanged.Subscribe(changed));

    [Template("View/gallery shop")]
    public static readonly Template<ViewAnim> Popup = new(() => Kit.Popup("shop", 680f, 1020f,
        Kit.Balance("coin", Owned, at: UiRect.At(Align.Top, -150f, -108f, 270f, 48f)),
        Kit.Balance("gem", Owned, () => Add("gem", 500f), UiRect.At(Align.Top, 160f, -108f, 270f, 48f)),
        Kit.Tabs("shop", UiRect.Fill(18f, 30f, 18f, 172f), "gem",
            new TabPage("gem", "gems", () => Goods("gem", Tone.Blue), "item/gem"),
            new TabPage("coin", "coins", () => Goods("coin", Tone.Amber), "item/coin"))));

    /// <summary>Adds play money, or removes it if the amount is negative.</summary>
    public static void Add(string id, float amount)
    {
        Purse[id] = Purse.GetValueOrDefault(id) + amount;
        PurseChanged.Emit();
    }

    private static SceneObject Goods(string category, Tone tone) => Kit.Cells(UiRect.Fill(),
        () => ShopCurrencyTable.GetListRowByCategory(category), row => Kit.Card(tone, row.Icon, row.Item.amount, PayButton(row)), columns: 3);

    private static SceneObject PayButton(ShopCurrencyRow row) => row.Price switch
    {
        PriceData_GameItem price => Kit.PriceButton(price.gameItemId, price.amount, Owned, () => Buy(row, price)),
        PriceData_Ads => Kit.Button("free", () => Give(row), Tone.Green, UiRect.Center(180f, 60f), "icon/film", 32f),
        _ => Kit.Button($"$0.99", () => Give(row), Tone.Green, UiRect.Center(180f, 60f), size: 32f),
    };

    private static void Buy(ShopCurrencyRow row, PriceData_GameItem price)
    {
        Add(price.gameItemId, -price.amount);
        Give(row);
    }

    private static void Give(ShopCurrencyRow row)
    {
        Add(row.Item.id, row.Item.amount);
        ToastMultiple.Show($"<sprite=item/{row.Item.id}> +{row.Item.amount:#,##0}");
        Sounds.Play("UI", "Purchase");
    }
}
