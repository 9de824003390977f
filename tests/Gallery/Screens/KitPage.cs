/*
 * Builds a gallery page that shows the shared controls in sections, several of them with very long
 * texts or very large amounts. The sections share one static purse: Own writes an amount and emits
 * PurseChanged, and Owned lets the controls read amounts and subscribe to that signal. Scene's
 * lambda builds the sections from left to right, so Balances fills the purse before Prices makes
 * its buttons. The click handlers run later and read the purse as it is then.
 */
using System.Collections;
using Nimbrel.GroupButtonSystem;
using Nimbrel.LocalizationSystem;
using Nimbrel.UI;

namespace Vantoria.Gallery;

/// <summary>The parts that screens are made of, with the longest texts and the largest numbers that they must bear.</summary>
public static class KitPage
{
    /// <summary>Coins and gems to play with, and to run out of.</summary>
    private static readonly Dictionary<string, float> Purse = [];

    /// <summary>
    /// Own emits this after it has written, so subscribers read the new amount. A write to Purse
    /// that bypasses Own leaves them with the old one.
    /// </summary>
    private static readonly Subject PurseChanged = new();

    /// <summary>
    /// An id that is missing from Purse reads as 0 here, whereas the click handlers index Purse
    /// directly and throw when the id is missing.
    /// </summary>
    private static readonly Holdings Owned = new(id => Purse.GetValueOrDefault(id), changed => PurseChanged.Subscribe(changed));

    [Scene("Gallery/kit"), Tile("item/shop", GalleryPart.Screens)]
    public static readonly SceneTemplate Scene = new(() =>
    [
        new SceneObject("page")
        {
            new GalleryPage
            {
                About = "Change the language, spend all the gems, and look for a text that leaves its place.",
                Steps =
                [
                    new("buy coins until the gems are gone", BuyAll),
                    new("change the language in an open popup", ChangeLanguage),
                    new("close with the back key", PressBack),
                ],
            },
        },
        Shelf.Of("space_violet", Languages(), Balances(), Buttons(), Prices(), Cells(), Cards(), Rows()),
    ]);

    private static void Own(string id, float amount)
    {
        Purse[id] = amount;
        PurseChanged.Emit();
    }

    private static SceneObject Languages() => Shelf.Section("Language", Shelf.Row(
        Kit.Button($"Tiếng Việt", () => LocalizationManager.SetLanguage("vi"), Tone.Blue, UiRect.Center(280f, 84f), "ui/flag_vi"),
        Kit.Button($"English", () => LocalizationManager.SetLanguage("en"), Tone.Blue, UiRect.Center(280f, 84f), "ui/flag_en")));

    /// <summary>
    /// Sets both amounts anew whenever the scene is built, since the static purse outlives a scene.
    /// A float near 1,284,000,000 moves in steps of 128, so the first press on the coin balance
    /// adds 9,984 rather than 10,000.
    /// </summary>
    private static SceneObject Balances()
    {
        Own("coin", 1_284_000_000f);
        Own("gem", 1250f);
        return Shelf.Section("Balances", Shelf.Row(
            Kit.Balance("coin", Owned, () => Own("coin", Purse["coin"] + 10_000f), UiRect.Center(260f, 48f)),
            Kit.Balance("gem", Owned, () => Own("gem", Purse["gem"] + 500f)),
            Kit.Balance("gem", Owned, at: UiRect.Center(130f, 48f))));
    }

    private static SceneObject Buttons() => Shelf.Section("Buttons",
        Kit.Button("fight", tone: Tone.Amber, at: UiRect.Center(height: 132f), icon: "item/energy", size: 60f),
        Shelf.Row(Kit.Button("vip_remove_wait_time_next_special_mission".ToString(), tone: Tone.Violet, at: UiRect.Center(300f, 92f))
                .Says(new Words("vip_remove_wait_time_next_special_mission", TextGroup.Description)),
            Kit.Button("ad consent", tone: Tone.Grey, at: UiRect.Center(280f, 92f), icon: "icon/info")),
        Shelf.Row(Kit.Button("collect", tone: Tone.Green, at: UiRect.Center(170f, 60f), size: 30f), Kit.Button("watch ad", tone: Tone.Violet, at: UiRect.Center(190f, 60f), icon: "icon/film", size: 30f),
            Kit.Button("collected", tone: Tone.Grey, at: UiRect.Center(170f, 60f), size: 30f)));

    /// <summary>
    /// From the starting amounts, 87 gems can be paid 14 times with 32 left over, 2,000 gems exceed
    /// the 1,250 owned, and one payment of 1,250,000,000 coins leaves 34,000,000.
    /// </summary>
    private static SceneObject Prices() => Shelf.Section("Prices",
        Shelf.Row(Kit.PriceButton("coin", 16_000f, Owned, () => Own("coin", Purse["coin"] - 16_000f), UiRect.Center(280f, 92f), 44f),
            Kit.PriceButton("gem", 87f, Owned, () => Own("gem", Purse["gem"] - 87f), UiRect.Center(280f, 92f), 44f)),
        Shelf.Row(Kit.PriceButton("gem", 2000f, Owned, () => Own("gem", Purse["gem"] - 2000f), UiRect.Center(180f, 60f)),
            Kit.PriceButton("coin", 1_250_000_000f, Owned, () => Own("coin", Purse["coin"] - 1_250_000_000f), UiRect.Center(180f, 60f)),
            Kit.Button($"$49.99", tone: Tone.Green, at: UiRect.Center(180f, 60f), size: 32f)));

    private static SceneObject Cells()
    {
        SceneObject Cell(string id, float amount, Tone tone = Tone.Blue) => Kit.ItemCell(tone, GameItemTable.GetIcon(id), amount);
        // The grey cell, with an amount of 0, is left out of the choosing. The GroupButton added
        // to this row below lets several of the others be on at once, and a second click turns one
        // off.
        var boosters = Shelf.Row(Cell("bullet_level_up", 3f).ThatCanBeChosen(), Cell("boom", 5f).ThatCanBeChosen(), Cell("shield_hp", 12f).ThatCanBeChosen(), Cell("slow_time", 999f).ThatCanBeChosen(), Cell("life", 0f, Tone.Grey));
        return Shelf.Section("Items",
            boosters.With(new GroupButton { m_selectMode = SelectMode.Multiple, m_clickAgainToUnSelect = true }),
            Shelf.Row(Cell("gem", 20f, Tone.Violet), Cell("fragment", 6f, Tone.Violet), Cell("coin", 1_250_000f, Tone.Amber), Cell("evolution_stone_5", 1f, Tone.Green)));
    }

    /// <summary>
    /// The ids must exist in ShopCurrencyTable: the ! only quiets the compiler, and Card reads the
    /// row at once. With three columns, Shelf.Grid makes each card (616 - 2 * 12) / 3, about 197
    /// units wide.
    /// </summary>
    private static SceneObject Cards() => Shelf.Section("Cards", Kit.Button("shop", () => ViewResources.Instance.OpenViewForce("gallery shop"), at: UiRect.Center(400f, 100f), icon: "item/shop"),
        Shelf.Grid(3, 200f, [.. new[] { "gem_1", "gem_5", "coin_6" }.Select(id => ShopCurrencyTable.GetRowById(id)!).Select(TrialShop.Card)]));

    private static SceneObject Rows() => Shelf.Section("Rows", Kit.Cells(UiRect.Center(height: 300f), () => VipBenefitLibraryRows, row =>
        Kit.Panel("panel_inner", UiRect.Center(height: 84f), Kit.Text(new Words(row, TextGroup.Description, 10), 28f, UiRect.Fill(20f, 6f, 20f, 6f), align: Align.Left))));

    /// <summary>
    /// Static fields are initialised in textual order, so this is still null while Scene is being
    /// set. Rows may use it because it is read inside a lambda.
    /// </summary>
    private static readonly string[] VipBenefitLibraryRows = ["vip_increase_max_energy", "vip_increase_gem_achievement_reward", "vip_multi_coin_when_defeat_boss_first", "vip_increase_revive"];

    private static IEnumerator BuyAll() { yield break; }
    private static IEnumerator ChangeLanguage() { yield break; }
    private static IEnumerator PressBack() { yield break; }

    /// <summary>
    /// The type of the price picks the button: a price in game items gets a PriceButton, and
    /// anything else, null included, gets the plain $0.99 button.
    /// </summary>
    public static class TrialShop { public static SceneObject Card(ShopCurrencyRow row) => Kit.Card(row.Category == "gem" ? Tone.Blue : Tone.Amber, row.Icon, row.Item.amount,
        row.Price is PriceData_GameItem price ? Kit.PriceButton(price.gameItemId, price.amount, Owned, () => Own("coin", Purse["coin"] + row.Item.amount)) : Kit.Button($"$0.99", tone: Tone.Green, size: 32f)); }
}
