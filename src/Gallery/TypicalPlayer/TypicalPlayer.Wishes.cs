namespace Vantoria.Gallery;

// This file decides which ships, drones, upgrades and chests the player buys, and what they save for.
public sealed partial class TypicalPlayer
{
    private bool CanPay(List<GameItem> price) => price.TrueForAll(x => items.GetValueOrDefault(x.id) >= x.amount);

    private bool Pay(List<GameItem> price)
    {
        if (!CanPay(price)) return false;
        foreach (var item in price)
        {
            items[item.id] -= item.amount;
            Count("spend_" + item.id, item.amount);
        }
        return true;
    }

    /// <summary>Buys everything that is affordable, most important first, unless the money is being saved for something better.</summary>
    private void Buy()
    {
        while (true)
        {
            var wishes = Wishes().OrderBy(wish => wish.Rank).ToList();
            var next = wishes
                .Select(wish => (wish, price: wish.Prices.FirstOrDefault(price => CanPay(price) && !IsSavedFor(price[0], wish, wishes))))
                .FirstOrDefault(x => x.price is not null);
            if (next.price is null) break;
            Pay(next.price);
            next.wish.Take();
            Gain(next.wish.Name);
        }
    }

    private void RecordWait()
    {
        battlesSinceGain = Gains.Count > 0 && Gains[^1].Battle == Battles ? 0 : battlesSinceGain + 1;
        Waits.Add((MaxLevel, battlesSinceGain));
    }

    /// <summary>True if a purchase must wait, because the player is saving this currency for a new ship or the main ship's upgrades.</summary>
    private bool IsSavedFor(GameItem price, Wish wish, List<Wish> wishes) =>
        // New drones are bought at once, and only coins and gems are saved up.
        price.id is GameItemIdCommon.coin or GameItemIdCommon.gem && wish.Rank != Rank.NewDrone
        && wishes.Exists(other => other.Rank < wish.Rank && other.Rank <= Rank.MainShip
            // Upgrades of ships other than the main ship always wait for a more important wish.
            // Any other wish waits only if this currency is all that the player lacks for the more important one.
            && (wish.Rank == Rank.OtherShips || Array.Exists(other.Prices, x => x[0].id == price.id && CanPay(x[1..]))));

    /// <summary>Returns everything that the player could buy, whether or not they can afford it.</summary>
    private IEnumerable<Wish> Wishes() => [.. ShipWishes(), .. DroneWishes(), .. ChestWishes()];

    private IEnumerable<Wish> ShipWishes()
    {
        if (ShipTable.Rows.Find(row => !ships.ContainsKey(row.Id)) is { } next)
        {
            var prices = next.ListPriceData.Where(x => x.requiredLevel <= MaxLevel).Select(x => x.priceData)
                .OfType<PriceData_GameItem>().Where(x => x.gameItemId == GameItemIdCommon.coin).Select(Price).ToArray();
            if (prices.Length > 0) yield return new(next.Id, Rank.NewShip, () => ships[next.Id] = new OwnedShip(next.Id), prices);
        }
        // Players concentrate on their first ship until it evolves, then on their newest ship.
        var main = ships[First].Evolution == 1 ? First : ships.Values.Last().Id;
        foreach (var ship in ships.Values.Reverse())
        {
            var rank = ship.Id == main ? Rank.MainShip : Rank.OtherShips;
            if (ship is { IsComplete: true, Evolution: < 5 })
            {
                var evolved = ship with { Evolution = ship.Evolution + 1 };
                yield return new($"{ship.Id} evolves to {evolved.Evolution}", rank, () => ships[ship.Id] = evolved,
                    [[new(ShipTable.GetEvolutionStoneId(ship.Id)!, ShipEvolutionLevelTable.GetEvolutionStoneRequired(ship.Id, ship.Evolution))]]);
            }
            if (ShipUpgradePowerTable.GetRowById(ship.Id, ship.Power + 1) is { } power && power.RequiredCampaignLevel <= MaxLevel)
            {
                yield return new($"{ship.Id} power {power.PowerLevel}", rank, () => ships[ship.Id] = ship with { Power = power.PowerLevel },
                    [Price(power.PriceDataGameItem!)]);
            }
            if (ShipUpgradeBulletTable.GetRowById(ship.Id, ship.BulletLevel + 1) is { } bullet && bullet.RequiredCampaignLevel <= MaxLevel)
            {
                var better = ship with { BulletLevel = bullet.BulletLevel };
                yield return new($"{ship.Id} bullets {bullet.BulletLevel}", rank, () => ships[ship.Id] = better,
                    [[.. Price(bullet.PriceDataGameItem!), new(ShipTable.GetEvolutionStoneId(ship.Id)!, bullet.EvolutionStone)]]);
            }
        }
    }

    private IEnumerable<Wish> DroneWishes()
    {
        if (DroneTable.Rows.Find(row => !drones.ContainsKey(row.Id)) is { } next)
        {
            yield return new(next.Id, Rank.NewDrone, () => drones[next.Id] = new OwnedDrone(next.Id),
                [Fragments(next.Fragment), CoinAndTicket(next.Coin, next.DroneTicket)]);
        }
        foreach (var drone in drones.Values.Where(drone => drone.Power < 10))
        {
            var price = DroneUpgradeTable.GetRowById(drone.Id)!;
            yield return new($"{drone.Id} power {drone.Power + 1}", Rank.Drones, () => drones[drone.Id] = drone with { Power = drone.Power + 1 },
                [Fragments(price.Fragment), CoinAndTicket(price.Coin, price.DroneTicket)]);
        }
    }

    /// <summary>Returns a wish for each chest that can be bought today. These wishes have the lowest priority.</summary>
    private IEnumerable<Wish> ChestWishes() => GachaTable.Rows
        .Where(chest => Day >= nextChestDay.GetValueOrDefault(chest.Id))
        .Select(chest => new Wish(chest.Id, Rank.Chests, () => Open(chest), [[new(GameItemIdCommon.gem, chest.PriceGem)]]));

    private void Open(GachaRow chest)
    {
        nextChestDay[chest.Id] = Day + Math.Max(1, chest.LimitBuyInHours / 24);
        Count("open_chest");
        Get(chest.Id, 1);
    }

    private static List<GameItem> Price(PriceData_GameItem price) => [new(price.gameItemId, price.amount)];

    private static List<GameItem> CoinAndTicket(int coin, int ticket) =>
        [new(GameItemIdCommon.coin, coin), new(GameItemIdCommon.droneTicket, ticket)];

    private static List<GameItem> Fragments(int amount) => [new(GameItemIdCommon.fragment, amount)];
}
