using Vantoria.Gallery;

namespace Vantoria.Economy;

/// <summary>What the offers for real money are worth to the players who see them.</summary>
public static class PackWorth
{
    /// <summary>What the typical player flies who has won so many levels.</summary>
    public static OwnedShip BuyersShip(int levelsWon) => TypicalPlayer.At(levelsWon + 1).Ship;

    /// <summary>The ship in a pack, with the pack's coins and fragments spent on it as far as the player's level allows.</summary>
    public static OwnedShip PacksShip(ShopPackIapRow pack, int levelsWon)
    {
        var ship = new OwnedShip(pack.ListItem.Find(item => GameItemTable.GetType(item.id) == GameItemType.Ship)?.id
            ?? throw new InvalidDataException($"{pack.PackId} holds no ship."));
        var purse = pack.ListItem.ToDictionary(item => item.id, item => item.amount);
        while (ShipUpgradePowerTable.GetRowById(ship.Id, ship.Power + 1) is { PriceDataGameItem: { } price } next
            && next.RequiredCampaignLevel <= levelsWon && purse.GetValueOrDefault(price.gameItemId) >= price.amount)
        {
            purse[price.gameItemId] -= price.amount;
            ship = ship with { Power = next.PowerLevel };
        }
        return ship;
    }

    /// <summary>The gems for which the game sells the same goods. What it does not sell for gems is a gift.</summary>
    public static double InGems(IEnumerable<GameItem> goods) => goods.Sum(item => item.amount * InGems(item.id));

    /// <summary>The most gems that this money buys in the shop; none for less than the smallest pile costs.</summary>
    public static double GemsFor(float price) => (
        from row in ShopCurrencyTable.GetListRowByCategory(GameItemIdCommon.gem)
        where row.Price is PriceData_IAP
        let cost = ProductTable.GetPriceByProductId(((PriceData_IAP)row.Price!).productId)
        where cost <= price
        select row.Item.amount / cost * price).DefaultIfEmpty().Max();

    private static double InGems(string itemId) => itemId switch
    {
        GameItemIdCommon.gem => 1,
        GameItemIdCommon.coin => ShopCurrencyTable.GetListRowByCategory(GameItemIdCommon.coin).Min(row => ((PriceData_GameItem)row.Price!).amount / row.Item.amount),
        // Some ships are sold for either.
        GameItemIdCommon.fragment => ShipTable.Rows.Where(row => PriceIn(row, GameItemIdCommon.fragment) > 0).Min(row => InGems(row.Id) / PriceIn(row, GameItemIdCommon.fragment)),
        _ when ShipTable.GetRowById(itemId) is { } ship => PriceIn(ship, GameItemIdCommon.gem),
        _ when GachaTable.GetRowById(itemId) is { } chest => chest.PriceGem,
        _ when BoosterTable.GetRowById(itemId) is { } booster => booster.PriceCoin * InGems(GameItemIdCommon.coin),
        _ => 0,
    };

    private static double PriceIn(ShipRow ship, string itemId) =>
        ship.ListPriceData.Select(x => x.priceData).OfType<PriceData_GameItem>().FirstOrDefault(price => price.gameItemId == itemId)?.amount ?? 0;
}
