using Vantoria.Gallery;

namespace Vantoria.Economy;

/// <summary>Calculates the worth of real-money offers to the players who see them.</summary>
public static class PackWorth
{
    /// <summary>Returns the ship that a typical player flies after winning the given number of levels.</summary>
    public static OwnedShip GetBuyerShip(int levelsWon) => TypicalPlayer.At(levelsWon + 1).Ship;

    /// <summary>Returns the ship in a pack after upgrading it with the pack's coins and fragments.</summary>
    /// <param name="levelsWon">Number of levels that the player has won, which limits the available upgrades.</param>
    public static OwnedShip GetPackShip(ShopPackIapRow pack, int levelsWon)
    {
        var ship = new OwnedShip(pack.ListItem.Find(item => GameItemTable.GetType(item.id) == GameItemType.Ship)?.id
            ?? throw new InvalidDataException($"The pack {pack.PackId} contains no ship."));
        var purse = pack.ListItem.ToDictionary(item => item.id, item => item.amount);
        while (ShipUpgradePowerTable.GetRowById(ship.Id, ship.Power + 1) is { PriceDataGameItem: { } price } next
            && next.RequiredCampaignLevel <= levelsWon && purse.GetValueOrDefault(price.gameItemId) >= price.amount)
        {
            purse[price.gameItemId] -= price.amount;
            ship = ship with { Power = next.PowerLevel };
        }
        return ship;
    }

    /// <summary>Returns the value of the items in gems. Items without a price are worth 0.</summary>
    public static double InGems(IEnumerable<GameItem> items) => items.Sum(item => item.amount * InGems(item.id));

    /// <summary>Returns how many gems the given real-money price buys at the shop's best rate.</summary>
    public static double GemsFor(float price) => (
        from row in ShopCurrencyTable.GetListRowByCategory(GameItemIdCommon.gem)
        where row.Price is PriceData_IAP
        let cost = ProductTable.GetPriceByProductId(((PriceData_IAP)row.Price!).productId)
        where cost <= price
        select row.Item.amount / cost * price).DefaultIfEmpty().Max();

    private static double InGems(string itemId) => itemId switch
    {
        GameItemIdCommon.gem => 1,
        GameItemIdCommon.coin => ShopCurrencyTable.GetListRowByCategory(GameItemIdCommon.coin)
            .Min(row => ((PriceData_GameItem)row.Price!).amount / row.Item.amount),
        // Some ships can be bought with either gems or fragments. Their two prices give the exchange rate.
        GameItemIdCommon.fragment => ShipTable.Rows.Where(row => PriceIn(row, GameItemIdCommon.fragment) > 0)
            .Min(row => InGems(row.Id) / PriceIn(row, GameItemIdCommon.fragment)),
        _ when ShipTable.GetRowById(itemId) is { } ship => PriceIn(ship, GameItemIdCommon.gem),
        _ when GachaTable.GetRowById(itemId) is { } chest => chest.PriceGem,
        _ when BoosterTable.GetRowById(itemId) is { } booster => booster.PriceCoin * InGems(GameItemIdCommon.coin),
        _ => 0,
    };

    private static double PriceIn(ShipRow ship, string itemId) =>
        ship.ListPriceData.Select(x => x.priceData).OfType<PriceData_GameItem>().FirstOrDefault(price => price.gameItemId == itemId)?.amount ?? 0;
}
