using System.Collections;
using Nimbrel.GroupButtonSystem;
using Nimbrel.LocalizationSystem;

namespace Vantoria.Gallery;

/// <summary>Gallery page with the elements of the UI kit, filled with their longest texts and largest numbers.</summary>
public static class KitPage
{
    private static readonly UiText LongWords = new("vip_remove_wait_time_next_special_mission", TextGroup.Description);

    private static readonly string[] Benefits =
    [
        "vip_increase_max_energy", "vip_increase_gem_achievement_reward", "vip_multi_coin_when_defeat_boss_first", "vip_increase_revive",
        "vip_free_use_more_first_x_ship",
    ];

    [Scene("Gallery/kit"), Tile("item/shop", GalleryPart.Screens)]
    public static readonly SceneTemplate Scene = new(() =>
    [
        new SceneObject("page")
        {
            new GalleryPage
            {
                About = "Change the language, spend all the gems, and look for text that leaves its frame.",
                Steps =
                [
                    new("spend the gems in the shop", SpendGems),
                    new("change the language in an open popup", ChangeLanguage),
                    new("close the shop with the back key", PressBack),
                ],
            },
        },
        Shelf.Of("space_violet", Titles(), Language(), Balances(), Shop(), Buttons(), Prices(), Items(), Rewards(), Rows()),
    ]);

    private static SceneObject Titles() => Shelf.Section("Titles",
        Kit.Title("win", 92f, UiRect.Center(600f, 120f), arch: 0.1f),
        Kit.Title(new UiText("boss_11", TextGroup.Name), 50f, UiRect.Center(600f, 70f)));

    private static SceneObject Language() => Shelf.Section("Language", Shelf.Row(
        Kit.Button($"Tiếng Việt", () => LocalizationManager.SetLanguage("vi"), Tone.Blue, UiRect.Center(280f, 84f), "ui/flag_vi"),
        Kit.Button($"English", () => LocalizationManager.SetLanguage("en"), Tone.Blue, UiRect.Center(280f, 84f), "ui/flag_en")));

    private static SceneObject Balances()
    {
        TrialShop.Add("coin", 1_284_000_000f);
        TrialShop.Add("gem", 1250f);
        return Shelf.Section("Balances", Shelf.Row(
            Kit.Balance("coin", TrialShop.Owned, () => TrialShop.Add("coin", 10_000f), UiRect.Center(240f, 48f)),
            Kit.Balance("gem", TrialShop.Owned, () => TrialShop.Add("gem", 500f), UiRect.Center(190f, 48f)),
            Kit.Balance("gem", TrialShop.Owned, at: UiRect.Center(120f, 48f))));
    }

    private static SceneObject Shop() => Shelf.Section("A whole shop",
        Kit.Button("shop", () => ViewResources.Instance.OpenViewForce("gallery shop"), at: UiRect.Center(400f, 100f), icon: "item/shop"));

    private static SceneObject Buttons() => Shelf.Section("Buttons",
        Kit.Button(new UiText("fight x energy", 5), at: UiRect.Center(height: 132f), size: 60f),
        Shelf.Row(
            Kit.Button(LongWords, tone: Tone.Violet, at: UiRect.Center(300f, 92f)),
            Kit.Button("terms of service", tone: Tone.Blue, at: UiRect.Center(280f, 92f), icon: "icon/info")),
        Shelf.Row(
            Kit.Button("collect", tone: Tone.Green, at: UiRect.Center(170f, 60f), size: 30f),
            Kit.Button("watch ad", tone: Tone.Violet, at: UiRect.Center(190f, 60f), icon: "icon/film", size: 30f),
            Kit.Button("collected", tone: Tone.Grey, at: UiRect.Center(170f, 60f), size: 30f)));

    private static SceneObject Prices()
    {
        SceneObject Price(string id, float price, float width, float height, float size) =>
            Kit.PriceButton(id, price, TrialShop.Owned, () => TrialShop.Add(id, -price), UiRect.Center(width, height), size);
        return Shelf.Section("Prices",
            Shelf.Row(Price("coin", 16_000f, 280f, 92f, 44f), Price("gem", 87f, 280f, 92f, 44f)),
            Shelf.Row(
                Price("gem", 2000f, 180f, 60f, 32f), Price("coin", 1_250_000_000f, 180f, 60f, 32f),
                Kit.Button($"$49.99", tone: Tone.Green, at: UiRect.Center(180f, 60f), size: 32f)));
    }

    private static SceneObject Items()
    {
        SceneObject Cell(string id, float amount, Tone tone = Tone.Blue) => Kit.ItemCell(tone, GameItemTable.GetIcon(id), amount);
        return Shelf.Section("Items",
            Shelf.Row(
                    Cell("bullet_level_up", 3f).AsSelectable(), Cell("boom", 5f).AsSelectable(), Cell("shield_hp", 12f).AsSelectable(),
                    Cell("slow_time", 999f).AsSelectable(), Cell("life", 0f, Tone.Grey))
                .With(new GroupButton { m_selectMode = SelectMode.Multiple, m_clickAgainToUnSelect = true }),
            Shelf.Row(
                Cell("gem", 20f, Tone.Violet), Cell("fragment", 6f, Tone.Violet), Cell("coin", 1_250_000f, Tone.Amber),
                Cell("evolution_stone_5", 1f, Tone.Green), Cell("ship_10", 1f, Tone.Red)));
    }

    private static SceneObject Rewards()
    {
        SceneObject Day(int day, string id, float amount, ReceiveStatus status, Tone tone = Tone.Blue) =>
            Kit.RewardCell(tone, GameItemTable.GetIcon(id), amount, new UiText("day x", day)).Show(status);
        SceneObject Goal(float done, float needed) => Kit.GoalRow(
            Kit.ItemCell(Tone.Amber, GameItemTable.GetIcon("coin"), 3000f),
            new UiText("day x", 1), LongWords, new ProgressBar { Max = needed, Value = done, Format = "{0}/{1}" },
            Kit.Button("collect", tone: Tone.Green, size: 30f).WithGreyEffect());
        return Shelf.Section("Rewards",
            Shelf.Row(
                Day(4, "gem", 20f, ReceiveStatus.Received), Day(5, "coin", 16_000f, ReceiveStatus.CanReceive),
                Day(6, "boom", 2f, ReceiveStatus.CannotReceive), Day(7, "chest_1", 1f, ReceiveStatus.CannotReceive, Tone.Violet)),
            Goal(120f, 200f), Goal(200f, 200f),
            Shelf.Row(
                Kit.Countdown(() => Clock.Now.AddHours(47.99)), Kit.Countdown(() => Clock.Today.AddDays(1)),
                Kit.Countdown(() => Clock.Now.AddSeconds(5), hasClock: false)),
            Shelf.Row(Kit.CrossedOut($"$49.99"), Kit.Button($"$24.99", tone: Tone.Green, at: UiRect.Center(200f, 84f)),
                Kit.AdsButton("watch ad", at: UiRect.Center(280f, 84f)).WithDot(new LiveCondition(() => true))),
            Kit.StarsToTap(5, _ => { }));
    }

    private static SceneObject Rows() => Shelf.Section("Rows", Kit.Cells(UiRect.Center(height: 290f), () => Benefits, benefit =>
        Kit.Panel("panel_inner", UiRect.Center(height: 84f),
            Kit.Text(new UiText(benefit, TextGroup.Description, 10), 28f, UiRect.Fill(20f, 6f, 20f, 6f), align: Align.Left))));

    private static ViewAnim OpenShop(string tab)
    {
        var shop = ViewResources.Instance.GetViewForce("gallery shop")!;
        shop.Open();
        shop.Object.GetInChildren<Nimbrel.ViewTabSystem.ViewTab>()!.Open(tab);
        return shop;
    }

    private static Button FindButton(SceneObject x, string words) =>
        x.GetAllInChildren<Button>().Find(button => button.Object.GetInChildren<Label>()?.Text == words)!;

    private static IEnumerator SpendGems()
    {
        var offers = ShopCurrencyTable.GetListRowByCategory("coin");
        float[] prices = [.. offers.Select(offer => offer.Price).OfType<PriceData_GameItem>().Select(price => price.amount)];
        TrialShop.Add("gem", prices[2] + prices[0] - TrialShop.Owned.AmountOf("gem"));
        var shop = OpenShop("coin");
        yield return new WaitRealSeconds(0.6f);
        var coins = TrialShop.Owned.AmountOf("coin");
        var buy = FindButton(shop.Object, $"{prices[2]:#,##0}");
        for (var taps = 0; taps < 3; taps++) buy.Click();
        Expect.Equal(prices[0], TrialShop.Owned.AmountOf("gem"), "the gems left");
        Expect.That(TrialShop.Owned.AmountOf("coin") > coins && !buy.Interactable, "one purchase, and a grey button after it");
        Expect.That(FindButton(shop.Object, $"{prices[0]:#,##0}").Interactable, "the offer that is still affordable to be enabled");
        yield return new WaitRealSeconds(0.6f);
        shop.Close();
        yield return shop.WaitClosed();
    }

    private static IEnumerator ChangeLanguage()
    {
        var shop = OpenShop("gem");
        yield return new WaitRealSeconds(0.5f);
        LocalizationManager.SetLanguage("vi");
        Expect.That(FindButton(shop.Object, "Miễn phí") is not null, "the free gems in Vietnamese");
        yield return new WaitRealSeconds(0.8f);
        LocalizationManager.SetLanguage("en");
        Expect.That(FindButton(shop.Object, "Free") is not null, "the free gems in English");
        shop.Close();
        yield return shop.WaitClosed();
    }

    private static IEnumerator PressBack()
    {
        var shop = OpenShop("gem");
        yield return new WaitRealSeconds(0.5f);
        Input.FeedKey(Input.BackKey, down: true);
        Input.FeedKey(Input.BackKey, down: false);
        yield return null;
        yield return null;
        Expect.That(shop.IsClosing, "the back key to close the shop");
        yield return shop.WaitClosed();
    }
}
