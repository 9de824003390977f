using Nimbrel.SaveGameSystem;
using Nimbrel.UserEventHistorySystem;

namespace Game.Tests.Player;

public sealed class WalletTests : IDisposable
{
    private readonly Host host = new Host().StartGame();
    private readonly List<MoneyTransactionInfo> transactions = [];

    public WalletTests() => host.Listen(MoneyDI.onTransaction, transactions.Add);

    public void Dispose() => host.Dispose();

    [Fact]
    public void Payments_that_fail_or_change_nothing_emit_no_transaction()
    {
        MoneyDI.SetDefaultCoin(10000);
        MoneyDI.MinusCoin(10000, "shop", "");
        MoneyDI.SetDefaultCoin(10000);
        Assert.Equal(0, MoneyDI.Coin);
        Assert.Equal("shop", Assert.Single(Assert.Single(transactions).parameters!).Value);
        transactions.Clear();

        MoneyDI.Gem = 5;
        Assert.Equal(TransactionResult.Success, MoneyDI.MinusGem(0).result);
        Assert.Equal(TransactionResult.Error, MoneyDI.MinusGem(-5).result);
        Assert.Equal(TransactionResult.NotEnough, MoneyDI.MinusGem(6).result);
        Assert.Equal(TransactionResult.NotEnough, MoneyDI.MinusGem(float.NaN).result);
        Assert.Equal(TransactionResult.Success, MoneyDI.PlusGem(0).result);
        Assert.Empty(transactions);
        Assert.Equal((5, 0), (MoneyDI.Gem, UEHistory.GetTotalAmount(UEHLibrary.minus_gem)));

        Assert.Equal(TransactionResult.Success, MoneyDI.PlusMoney(MoneyType.Gem, -2, "", "").result);
        Assert.Equal((3, -2), (MoneyDI.Gem, UEHistory.GetTotalAmount(UEHLibrary.plus_gem)));
        Assert.Null(Assert.Single(transactions).parameters);
        Assert.Throws<ArgumentException>(() => MoneyDI.PlusMoney("Coin", 1));
        Assert.Equal(MoneyType.Coin, MoneyExtension.FromString("Coin"));
        Assert.Equal("1,234.5 1234.5 3<sprite=item/gem>",
            $"{MoneyType.Coin.ToString(1234.5f, true)} {MoneyType.Coin.ToString(1234.5f, false)} {MoneyType.Gem.ToStringWithIcon(3, true)}");
    }

    [Fact]
    public void Adding_or_spending_an_item_notifies_subscribers_of_the_change()
    {
        var changes = new List<GameItemAmountChangedData>();
        host.Listen(GameItemDI.onAmountChanged, changes.Add);
        Assert.Equal("3 boom", Assert.Single(GameItemDI.PlusItem("boom", 3).listPlussed).ToString());
        Assert.True(GameItemDI.MinusItem("boom", 2));
        Assert.False(GameItemDI.MinusItem("boom", 5));
        Assert.False(GameItemDI.MinusItem("boom", -1));
        Assert.True(GameItemDI.MinusItem("nothing known", 0));
        Assert.True(GameItemDI.PlusItem("boom", 0).success);
        Assert.Equal([new("boom", 0, 3), new("boom", 3, 1)], changes);
        Assert.Equal(1, SaveGame.Default["game_item"]["normal"]["boom"].FloatValue);
        Assert.Empty(host.Errors);

        Assert.False(GameItemDI.PlusItem("nothing known", 1).success);
        Assert.False(GameItemDI.MinusItem("nothing known", 1));
        Assert.Equal(0, GameItemDI.GetAmount("nothing known"));
        Assert.Equal(6, host.Errors.Count());
    }

    [Fact]
    public void Every_type_of_item_can_be_granted()
    {
        host.Listen(GameItemDI.onAmountChanged, x => Assert.StartsWith("evolution_stone_", x.id));
        List<GameItem> pack = [new("coin", 7), new("energy", 20), new("ship_4", 1), new("drone_2", 1), new("infinite_energy_2_day", 2),
            new("infinite_energy_forever", 1)];
        GameItemDI.PlusListItem(pack, "shop", "pack");
        Assert.Equal([7, 120, 1, 1], new[] { "coin", "energy", "ship_4", "drone_2" }.Select(GameItemDI.GetAmountInt));
        Assert.Equal(("shop", "pack"), (transactions[0].where, transactions[0].reason));
        Assert.Equal(4, EnergyDI.GetTimeInfiniteEnergyRemaining().TotalDays, 0.001);
        Assert.True(EnergyDI.IsInfiniteEnergyForever);

        var stones = GameItemDI.PlusItem("chest_evolution_stone_1_3", 40).listPlussed;
        Assert.Equal(40, stones.Sum(x => x.amount));
        Assert.Equal(["evolution_stone_1", "evolution_stone_2", "evolution_stone_3"], stones.Select(x => x.id).Order());
        foreach (var stone in stones) Assert.Equal(stone.amount, GameItemDI.GetAmount(stone.id));
    }

    [Fact]
    public void A_purchase_charges_the_full_price_or_nothing()
    {
        List<GameItem> price = [new("gem", 10), new("evolution_stone_2", 3)];
        GameItemDI.PlusItem("gem", 25);
        GameItemDI.PlusItem("evolution_stone_2", 2);
        Assert.False(Buy());
        GameItemDI.PlusItem("evolution_stone_2", 2);
        Assert.True(Buy());
        // Nothing is paid for a ship that is already unlocked.
        GameItemDI.PlusItem("evolution_stone_2", 2);
        Assert.False(Buy());
        Assert.Equal((15, 3), (MoneyDI.Gem, GameItemDI.GetAmount("evolution_stone_2")));
        // If granting the items throws, all changes are undone.
        Assert.Throws<NotSupportedException>(() =>
            Purchase.TryBuy(price, () => GameItemDI.PlusItem("gem", 50).success ? throw new NotSupportedException() : false, "", ""));
        Assert.Equal((15, 3), (MoneyDI.Gem, GameItemDI.GetAmount("evolution_stone_2")));

        bool Buy() => Purchase.TryBuy(price, () => ShipDI.UnlockShip("ship_2"), "hangar", "unlock");
    }
}
