using Nimbrel.LocalizationSystem;

namespace Game.Tests.Everyday;

public sealed class ChestTests : IDisposable
{
    private const string StoneBag = "chest_evolution_stone_4_6";

    private readonly Host host = new Host().StartGame();

    public ChestTests()
    {
        LocalizationManager.SetLanguage("en");
        GachaTable.InitTable([new() { Id = "chest_1", KeyName = "chest_1", PriceGem = 80, LimitBuyInHours = 48 }]);
        GachaSlotTable.InitTable(
        [
            Slot(1, 100, """[{"id": "coin", "amount": 2000, "probability": 1}]"""),
            Slot(2, 0, """[{"id": "boom", "amount": 1, "probability": 100}]"""),
            Slot(3, 100, "[]"),
            Slot(4, 100, $$"""[{"id": "{{StoneBag}}", "amount": 5, "probability": 100}]"""),
        ]);
    }

    public void Dispose() => host.Dispose();

    private static GachaSlotRow Slot(int slot, float probability, string items) =>
        new() { Id = "chest_1", Slot = slot, Probability = probability, ListItemDataJson = items };

    private GachaChestItemUI OpenScreen()
    {
        var view = ViewResources.Instance.GetViewForce(GachaViewManager.ViewName)!;
        Scenes.Persistent.Add(new SceneObject("screen") { new Canvas(), view.Object });
        view.Open();
        host.Run(0.5);
        return Assert.Single(view.Object.Require<GachaViewManager>().listChestItemUI);
    }

    [Fact]
    public void Chest_slots_with_0_percent_never_give_an_item_and_those_with_100_percent_always_do()
    {
        for (var i = 0; i < 1000; i++) Assert.Equal(["coin", StoneBag], GachaDI.RandomListItem("chest_1").Select(item => item.id));
    }

    [Fact]
    public void Chest_items_are_granted_before_the_opening_animation()
    {
        GameItemDI.PlusItem("chest_1", 2f);
        var chest = OpenScreen();
        Assert.Equal("Open (2/1)", chest.buttons.textOpen.textComponent.Text);
        chest.ButtonOpen.Click();
        Assert.Equal((1f, 1000f), (GameItemDI.GetAmount("chest_1"), MoneyDI.Coin));
        host.Run(0.2);
        var popup = Scenes.Find<PopupOpenGachaChestManager>()!;
        Assert.False(popup.buttonBack.Object.Active);
        // Count the coins as one item. The chest's bag of stones is opened as well, so the popup must not list the bag itself.
        Assert.Equal(6f, popup.listItemData.Sum(item => item.id == "coin" ? 1f : item.amount));
        Assert.DoesNotContain(popup.listItemData, item => item.id == StoneBag);
        host.Run(4);
        Assert.True(popup.buttonBack.Object.Active);
        popup.buttons.buttonOpen.Click();
        Assert.Equal((0f, 2000f), (GameItemDI.GetAmount("chest_1"), MoneyDI.Coin));
        host.Run(4);
        popup.buttonBack.Click();
        host.Run(0.5);
        Assert.False(popup.viewAnim.IsOpen);
        Assert.Empty(host.Errors);
    }

    [Fact]
    public void A_chest_can_be_bought_only_once_every_48_hours()
    {
        MoneyDI.PlusGem(100);
        // A purchase counts towards the limit even if the clock was a year ahead.
        host.Calendar.Advance(TimeSpan.FromDays(365));
        Assert.NotNull(ChestOpening.Buy("chest_1"));
        host.Calendar.Advance(TimeSpan.FromDays(-365));
        var chest = OpenScreen();
        Assert.Equal((false, true), (chest.buttons.buttonsPanel.Active, chest.buttons.limitBuyInfoPanel.Active));
        Assert.Equal("48:00:00", chest.buttons.limitBuyInfoPanel.GetInChildren<ExpirationTimeDisplayer>()!.textTime.Text);
        Assert.Null(ChestOpening.Buy("chest_1"));
        Assert.Equal(60f, MoneyDI.Gem);
        host.Calendar.Advance(TimeSpan.FromHours(48));
        host.Run(2);
        Assert.Equal((true, "40"), (chest.buttons.buttonBuy.Object.ActiveInHierarchy, chest.buttons.textPrice.Text));
        chest.ButtonBuy.Click();
        Assert.Equal(20f, MoneyDI.Gem);
    }

    [Fact]
    public void The_chest_info_popup_lists_only_slots_that_always_contain_a_reward()
    {
        PopupGachaChestInfoManager.ShowChestInfo("chest_1");
        host.Run(0.5);
        var popup = Scenes.Find<PopupGachaChestInfoManager>()!;
        Assert.Equal([1, 3, 4], popup.listSlotInfoUI.Select(slot => slot.chestSlot));
        Assert.Equal(["01.00%", "100.00%"], popup.Object.GetAllInChildren<ChestSlotItemUI>().Select(item => item.textProbability.Text));
    }
}
