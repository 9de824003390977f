using Nimbrel.LocalizationSystem;
using Nimbrel.SaveGameSystem;
using Nimbrel.UserEventHistorySystem;

namespace Game.Tests.Shop;

/// <summary>Tests that a paid purchase grants its items exactly once, and that an unpaid one grants nothing.</summary>
public sealed class StoreTests : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("vantoria-store-").FullName;
    private readonly List<string> events = [];
    private Host host;

    public StoreTests() => host = Start();

    public void Dispose()
    {
        host.Dispose();
        Directory.Delete(folder, recursive: true);
    }

    private static PopupTestStore Dialog => ViewResources.Instance.Require<PopupTestStore>(PopupTestStore.ViewName);

    private static int Purchases => UEHistory.GetTotalAmountInt(UEHLibrary.muaIAP);

    private Host Start()
    {
        host = new Host(dataFolder: folder).StartGame();
        LocalizationManager.SetLanguage("en");
        host.Listen(GlobalStream.Store.onPurchase, info => events.Add($"{info.productId} {info.success}"));
        return host;
    }

    [Theory]
    [InlineData("en")]
    [InlineData("vi")]
    public void Prices_are_written_with_the_currency_at_the_end_in_every_language(string language)
    {
        LocalizationManager.SetLanguage(language);
        Assert.Equal("1,234.5$", ProductTable.GetPriceText(1234.5f));
    }

    [Fact]
    public void Repeated_taps_buy_a_product_only_once()
    {
        var (first, second) = (Store.BuyAndShow("GEM_2"), Store.BuyAndShow("gem_2"));
        host.Run(0.5);
        Assert.Equal(("1.99$", "210 Gems", false), (Dialog.textPrice.Text, Dialog.textName.Text, Dialog.buttonFail.Object.Active));
        Dialog.buttonBuy.Click();
        Dialog.buttonBuy.Click();
        host.Run(0.5);
        Assert.Equal((PurchaseStatus.Bought, PurchaseStatus.Cancelled), (first.Result.status, second.Result.status));
        Assert.Equal((210f, 1, "gem_2 True"), (MoneyDI.Gem, Purchases, events.TakeAll()));
        Assert.Equal([210f], PopupRewardsReceivedManager.Instance.Object.GetAllInChildren<RewardItemUI>().Select(cell => cell.amount));
        Assert.Empty(host.Errors);
    }

    [Fact]
    public void The_test_store_ignores_clicks_on_buy_until_the_player_pauses()
    {
        var purchase = Store.Buy("gem_1");
        for (var click = 0; click < 8; click++)
        {
            host.Run(0.3);
            host.Tap(Dialog.buttonBuy.Object.Rect!.ScreenPosition);
        }
        Assert.False(purchase.IsFinished);
        host.Run(0.6);
        host.Tap(Dialog.buttonBuy.Object.Rect!.ScreenPosition);
        Assert.Equal(PurchaseStatus.Bought, purchase.Result.status);
    }

    [Fact]
    public void The_test_store_shows_the_duration_of_a_subscription()
    {
        Store.Buy("subscription_gem_30");
        host.Run(0.5);
        Assert.Equal("Daily gems, 30 days", Dialog.textName.Text);
    }

    [Theory]
    [InlineData("cancel")]
    [InlineData("escape")]
    [InlineData("another scene")]
    public void A_cancelled_purchase_grants_nothing_and_can_be_retried(string way)
    {
        var purchase = Store.Buy("gem_1");
        host.Run(0.5);
        switch (way)
        {
            case "cancel": Dialog.buttonCancel.Click(); break;
            case "escape": Input.FeedKey(Input.BackKey, down: true); break;
            default: Scenes.Load("elsewhere", new SceneTemplate(() => [])); break;
        }
        host.Run(0.5);
        Assert.Equal((PurchaseStatus.Cancelled, 0f, 0), (purchase.Result.status, MoneyDI.Gem, Purchases));
        purchase = Store.Buy("gem_1");
        host.Run(0.5);
        Dialog.buttonBuy.Click();
        Assert.Equal((PurchaseStatus.Bought, 100f), (purchase.Result.status, MoneyDI.Gem));
    }

    [Fact]
    public void Products_that_cannot_be_granted_are_rejected_before_the_payment()
    {
        ShipDI.UnlockShip("ship_7");
        AdsDI.SetRemovedAdsForeverStatus(true);
        ProcessPurchase.RegisterProduct("gem_3", _ => new([new("no such item", 1f)], "test", "test"), overridesCategory: true);
        Assert.All(["ship_7", "remove_ads_forever", "no such product", "gem_3"], product =>
            Assert.Equal(PurchaseStatus.Failed, Store.Buy(product).Result.status));
        Assert.False(Dialog.viewAnim.IsOpen);

        // A folder with the name of a file prevents writing it, as a full disk would. Here, nothing has been saved since the disk became full.
        var reserved = Directory.CreateDirectory(Path.Combine(folder, "payment"));
        Assert.Equal(PurchaseStatus.Failed, Store.Buy("gem_1").Result.status);
        reserved.Delete();

        // A folder with the name of the temporary file makes every write fail.
        var obstacle = Directory.CreateDirectory(Path.Combine(folder, "SaveGame", "FileSplit", "db.0", "db.dat.new"));
        SaveGame.Default["new"]["value"].IntValue = 1;
        SaveGame.Default.SaveAllChangesImmediately();
        Assert.Equal(PurchaseStatus.Failed, Store.Buy("gem_1").Result.status);
        obstacle.Delete();
        Assert.Equal((0, ""), (Purchases, events.TakeAll()));
    }

    [Fact]
    public void A_game_that_ends_during_a_payment_leaves_no_reserved_disk_space()
    {
        // Windows deletes the file when the process ends.
        if (OperatingSystem.IsWindows()) return;
        var purchase = Store.Buy("gem_1");
        Assert.Equal((false, false), (purchase.IsFinished, File.Exists(Path.Combine(folder, "payment"))));
    }

    [Theory]
    [InlineData("en")]
    [InlineData("vi")]
    public void Every_store_product_has_a_name_and_grants_something(string language)
    {
        LocalizationManager.SetLanguage(language);
        foreach (var product in ProductTable.Rows)
        {
            var goods = ProcessPurchase.GoodsOf(product.ProductId)!;
            if (goods.name is { } name) Assert.NotNull(LocalizationManager.GetText(name, TextGroup.Name));
            Assert.True(goods.items.Count > 0 || goods.mark is not null, product.ProductId);
            var isForGood = product.ProductType == ProductType.NonConsumable;
            Assert.NotNull(PaidPurchases.GrantNew(product.ProductId));
            // Permanent products must count as owned after their purchase.
            Assert.True(!isForGood || ProcessPurchase.GoodsOf(product.ProductId)!.isOwned, product.ProductId);
        }
        Assert.Equal(ProductTable.Rows.Count, Purchases);
        Assert.Empty(host.Errors);
    }

    [Theory]
    [InlineData("gem")]
    [InlineData("no such item")]
    public void Granting_a_paid_purchase_is_retried_at_the_next_launch_if_it_fails(string second)
    {
        var isBroken = true;
        Store.Buy("gem_1");
        host.Run(0.5);
        ProcessPurchase.RegisterProduct("gem_1", _ => new([new("gem", 100f), new(isBroken ? second : "gem", 1f)], "test", "test")
        {
            mark = () => Assert.False(isBroken),
        }, overridesCategory: true);
        Dialog.buttonBuy.Click();
        PaidPurchases.GrantPending();
        Assert.Equal((0f, 0, ""), (MoneyDI.Gem, Purchases, events.TakeAll()));
        // A product cannot be bought again until the goods of its last purchase have been granted.
        Assert.Equal(PurchaseStatus.Failed, Store.Buy("gem_1").Result.status);

        isBroken = false;
        Assert.Equal(PurchaseStatus.Failed, Store.Buy("gem_1").Result.status);
        for (var start = 0; start < 2; start++) PaidPurchases.GrantPending();
        Assert.Equal((101f, 1, "gem_1 True"), (MoneyDI.Gem, Purchases, events.TakeAll()));
    }

    [Fact]
    public void A_purchase_interrupted_by_a_crash_is_granted_at_the_next_launch()
    {
        var killed = Directory.CreateTempSubdirectory("vantoria-killed-").FullName;
        Store.Buy("gem_1");
        host.Run(0.5);
        ProcessPurchase.RegisterProduct("gem_1", _ => new([], "test", "test") { mark = CopySaveFiles }, overridesCategory: true);
        Dialog.buttonBuy.Click();
        host.Dispose();
        Directory.Delete(folder, recursive: true);
        Directory.Move(killed, folder);
        Start();
        PaidPurchases.GrantPending();
        Assert.Equal((100f, 1), (MoneyDI.Gem, Purchases));

        void CopySaveFiles()
        {
            foreach (var file in Directory.GetFiles(folder, "*.dat", SearchOption.AllDirectories))
            {
                var copy = Path.Combine(killed, Path.GetRelativePath(folder, file));
                Directory.CreateDirectory(Path.GetDirectoryName(copy)!);
                File.Copy(file, copy);
            }
        }
    }

    [Fact]
    public void Pending_purchases_are_granted_and_shown_at_the_next_launch()
    {
        SaveGame.Default["purchase"]["paid"].AddChildValueRange(["gem_1", "ship_8", "gem_1", "gone from the catalogue"]);
        host.Dispose();
        Start();
        for (var start = 0; start < 2; start++) PaidPurchases.GrantPending();
        Assert.Equal((200f, true, 3), (MoneyDI.Gem, ShipDI.IsShipUnlocked("ship_8"), Purchases));
        Assert.Equal("gem_1 True, ship_8 True, gem_1 True", events.TakeAll(", "));

        var told = LatePurchaseShower.CheckAndShow();
        host.Run(0.5);
        Assert.Equal("Your purchase is here!", PopupRewardsReceivedManager.Instance.textTitle.Text);
        PopupRewardsReceivedManager.Instance.viewAnim.Close();
        host.Run(0.5);
        Assert.True(told.Result);
        var again = LatePurchaseShower.CheckAndShow();
        host.Frame();
        Assert.False(again.Result);
    }
}
