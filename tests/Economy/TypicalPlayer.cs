namespace Vantoria.Economy;

/// <summary>
/// A player who plays half an hour a day, never pays real money and watches no ad. Chance gives him exactly its average, so that every
/// run is the same. Daily missions, achievements and gifts come on top of what he earns here.
/// </summary>
public sealed class TypicalPlayer
{
    private const double MinutesPerDay = 30;
    private const double MinutesBetweenBattles = 1.2;
    private const int Levels = 120;

    private static readonly DifficultType[] Difficulties = [DifficultType.Easy, DifficultType.Medium, DifficultType.Hard];
    private static TypicalPlayer? played;

    private readonly Dictionary<string, double> items = [];
    private readonly Dictionary<string, OwnedShip> ships = [];
    private readonly Dictionary<string, OwnedDrone> drones = [];
    private readonly HashSet<(int Level, DifficultType Difficult)> won = [];
    private readonly HashSet<(int Level, DifficultType Difficult)> wonBosses = [];
    private readonly Dictionary<(int Level, DifficultType Difficult), Owned> met = [];
    private readonly Dictionary<(int Level, DifficultType Difficult), Owned> metBosses = [];
    private readonly Dictionary<string, int> nextChestDay = [];
    private double luck = 0.5;
    private int missionLevel = 1;
    private double missionProgress;
    private int missionDay;
    private int turn;
    private int battlesSinceGain;

    static TypicalPlayer() => Statics.OnReset(() => played = null);

    public TypicalPlayer()
    {
        foreach (var row in ShipTable.Rows.Take(3)) ships[row.Id] = new OwnedShip(row.Id);
    }

    public int Day { get; private set; }
    public int Battles { get; private set; }
    public int MaxLevel { get; private set; }
    public double CoinsEarned { get; private set; }

    /// <summary>Each thing bought and each mission done, with the battle after which it was.</summary>
    public List<(int Battle, int Day, int Level, string Name)> Gains { get; } = [];

    /// <summary>For each battle how many in a row had brought nothing new, itself included.</summary>
    public List<(int Level, int Battles)> Waits { get; } = [];

    public Owned Now => new(Math.Max(1, Day), won.Count, Flown, [.. ships.Values], [.. drones.Values], new Dictionary<string, double>(items));

    /// <summary>The one with the highest number in the hangar.</summary>
    private OwnedShip Flown => ships.Values.MaxBy(ship => Firepower.OfShip(ship.Id, ship.BulletLevel, ship.Power))!;

    /// <summary>For battles that he has won before: the one that needs the fewest stones to evolve, since the ship that flies gets stones.</summary>
    private OwnedShip Farming => ships.Values.Where(ship => ship is { IsComplete: true, Evolution: < 5 }).MinBy(MissingStones) ?? Flown;

    private static string First => ShipTable.Rows[0].Id;

    /// <summary>What he owns when he first tries the level; for one that he does not try within ninety days, what he owns then.</summary>
    public static Owned At(int level, DifficultType difficult = DifficultType.Easy)
    {
        played ??= Play(days: 90);
        return played.met.GetValueOrDefault((level, difficult)) ?? played.Now;
    }

    /// <summary>What he owns when he first hunts that boss.</summary>
    public static Owned AtBoss(int level, DifficultType difficult)
    {
        played ??= Play(days: 90);
        return played.metBosses.GetValueOrDefault((level, difficult)) ?? played.Now;
    }

    /// <summary>What he owns at the end of that day.</summary>
    public static Owned OnDay(int day) => Play(day).Now;

    public static TypicalPlayer Play(int days)
    {
        var player = new TypicalPlayer();
        while (player.Day < days) player.PlayDay();
        return player;
    }

    public void PlayDay()
    {
        Day++;
        Get(DailyRewardTable.Rows[(Day - 1) % DailyRewardTable.Rows.Count].Item);
        Spin();
        var energy = 100 + MinutesPerDay;
        for (var minutes = 0.0; minutes < MinutesPerDay;)
        {
            var cost = CampaignLevelDI.GetEnergyOfLevel(MaxLevel + 1);
            if (energy < cost) break;
            energy -= cost;
            minutes += MinutesBetweenBattles + Battle();
            Buy();
        }
    }

    /// <summary>Answers how many minutes the battle took. Two of three battles are for the next level, the others for stars and bosses.</summary>
    private double Battle()
    {
        Battles++;
        turn++;
        if (turn % 10 == 9 && NextBoss() is { } boss) return FightBoss(boss.Level, boss.Difficult);
        if (MaxLevel < Levels && (turn % 3 != 0 || NextStar() is null)) return Fight(MaxLevel + 1, DifficultType.Easy);
        return NextStar() is { } star ? Fight(star.Level, star.Difficult) : Fight(MaxLevel, DifficultType.Easy);
    }

    private double Fight(int level, DifficultType difficult)
    {
        var pay = new LevelPay(level);
        met.TryAdd((level, difficult), Now);
        var ship = (won.Contains((level, difficult)) ? Farming : Flown).Id;
        PayTicket(ship);
        var minutes = 1.5 + level / 120.0;
        if (!Wins(Chance(pay, difficult))) return minutes * 0.6;

        DropStones(pay, ship);
        if (level >= 10) CollectMissionItems(level);
        if (won.Add((level, difficult)))
        {
            Get(GameItemIdCommon.coin, pay.FirstWin(difficult));
            foreach (var item in CampaignLevelTable.GetListFirstWinReward(level)!) Get(item);
            var row = CampaignLevelTable.GetRowByIdLog(level)!;
            if (pay.HasBoss) Get(row.BossReward, row.BossRewardAmount);
        }
        else
        {
            Get(GameItemIdCommon.coin, pay.Replay(difficult));
        }
        MaxLevel = Math.Max(MaxLevel, level);
        return minutes;
    }

    private double FightBoss(int level, DifficultType difficult)
    {
        const double minutes = 1.3;
        metBosses.TryAdd((level, difficult), Now);
        if (!Wins(0.6)) return minutes * 0.6;
        wonBosses.Add((level, difficult));
        Get(GameItemIdCommon.coin, level * ((int)difficult + 1) * 1000);
        Get(BossModeTable.GetReward(level, difficult)!);
        var row = BossModeTable.GetRowById(level)!;
        Get(GameItemIdCommon.gem, row.GemPerDrop * row.GetDropRate(difficult) / 100.0);
        return minutes;
    }

    private static double Chance(LevelPay pay, DifficultType difficult) => difficult switch
    {
        DifficultType.Easy when pay.Level <= 3 => 0.95,
        DifficultType.Easy => pay.HasBoss ? 0.6 : 0.75,
        DifficultType.Medium => 0.65,
        _ => 0.55,
    };

    /// <summary>Three wins in four at a chance of 75 %, evenly spread.</summary>
    private bool Wins(double chance)
    {
        luck += chance;
        if (luck < 1) return false;
        luck--;
        return true;
    }

    private (int Level, DifficultType Difficult)? NextBoss() => BossModeTable.Rows
        .Where(row => row.CampaignLevelRequire <= MaxLevel)
        .SelectMany(row => Difficulties.Select(difficult => (row.Level, difficult)))
        .OrderBy(x => x.difficult)
        .Where(x => !wonBosses.Contains(x))
        .Select(x => ((int, DifficultType)?)x)
        .FirstOrDefault();

    /// <summary>The star that opened last: it pays best.</summary>
    private (int Level, DifficultType Difficult)? NextStar() => CampaignLevelTable.Rows
        .TakeWhile(row => row.Level <= MaxLevel)
        .SelectMany(row => new[]
        {
            (row.Level, Difficult: DifficultType.Medium, Required: row.MediumRequiredStar),
            (row.Level, Difficult: DifficultType.Hard, Required: row.HardRequiredStar),
        })
        .Where(x => x.Required <= won.Count && !won.Contains((x.Level, x.Difficult)))
        .OrderByDescending(x => x.Required)
        .Select(x => ((int, DifficultType)?)(x.Level, x.Difficult))
        .FirstOrDefault();

    private double MissingStones(OwnedShip ship) =>
        ShipEvolutionLevelTable.GetEvolutionStoneRequired(ship.Id, ship.Evolution) - items.GetValueOrDefault(ShipTable.GetEvolutionStoneId(ship.Id)!);

    private void PayTicket(string ship)
    {
        if (ship == First) return;
        if (!Pay([new(ShipTable.GetTicketUseId(ship)!, 1)])) Pay([new(GameItemIdCommon.coin, ShipTable.GetTicketUsePrice(ship))]);
    }

    private void DropStones(LevelPay pay, string ship)
    {
        var rates = CampaignDropRateEvolutionStoneTable.Rows.Find(row => row.FromLevel <= pay.Level && pay.Level <= row.ToLevel)!;
        Get(ShipTable.GetEvolutionStoneId(ship)!, (pay.Kills * rates.Other + (pay.HasBoss ? rates.Boss : 0)) / 100.0 * 0.9);
    }

    private void CollectMissionItems(int level)
    {
        if (Day - missionDay > 7) (missionLevel, missionProgress, missionDay) = (1, 0, Day);
        if (SpecialMissionTable.GetRowById(missionLevel) is not { } mission) return;
        var drops = SpecialMissionDropCampaignModeTable.GetRowByCampaignLevel(level)!;
        missionProgress += (drops.NormalMinAmount + drops.NormalMaxAmount) / 2.0;
        if (missionProgress < mission.Required) return;
        mission.ListReward.ForEach(Get);
        Gain($"special mission {missionLevel}");
        (missionLevel, missionProgress) = (missionLevel + 1, 0);
    }

    private void Spin()
    {
        var slots = LuckyWheelTable.GetListRowByCategory(MaxLevel > 32 ? "vuot qua level 33" : "default");
        var total = slots.Sum(slot => slot.Probability);
        foreach (var slot in slots) Get(slot.Item.id, slot.Item.amount * slot.Probability / total);
    }

    private void Get(GameItem item) => Get(item.id, item.amount);

    private void Get(string id, double amount)
    {
        if (id == GameItemIdCommon.coin) CoinsEarned += amount;
        switch (GameItemTable.GetType(id))
        {
            case GameItemType.Chest:
                foreach (var slot in GachaSlotTable.GetListSlot(id))
                foreach (var item in slot.ListItem)
                    Get(item.id, amount * item.amount * slot.Probability / 100.0 * item.probability / slot.ListItem.Sum(x => x.probability));
                break;
            case GameItemType.ChestEvolutionStone:
                var range = id.Split('_')[^2..].Select(int.Parse).ToArray();
                for (var i = range[0]; i <= range[1]; i++) Get("evolution_stone_" + i, amount / (range[1] - range[0] + 1));
                break;
            default:
                items[id] = items.GetValueOrDefault(id) + amount;
                break;
        }
    }

    private bool CanPay(List<GameItem> price) => price.TrueForAll(x => items.GetValueOrDefault(x.id) >= x.amount);

    private bool Pay(List<GameItem> price)
    {
        if (!CanPay(price)) return false;
        foreach (var item in price) items[item.id] -= item.amount;
        return true;
    }

    /// <summary>Buys what he wants most, as long as there is enough; for a new ship he saves.</summary>
    private void Buy()
    {
        while (true)
        {
            var wishes = Wishes().OrderBy(wish => wish.Rank).ThenBy(wish => wish.Prices[0][0].amount).ToList();
            var next = wishes
                .Select(wish => (wish, price: wish.Prices.FirstOrDefault(price => CanPay(price) && !IsSavedFor(price[0], wish, wishes))))
                .FirstOrDefault(x => x.price is not null);
            if (next.price is null) break;
            Pay(next.price);
            next.wish.Take();
            Gain(next.wish.Name);
        }
        battlesSinceGain = Gains.Count > 0 && Gains[^1].Battle == Battles ? 0 : battlesSinceGain + 1;
        Waits.Add((MaxLevel, battlesSinceGain));
    }

    /// <summary>Nobody spends on a trifle what alone is missing for a new ship or for the one that he is building.</summary>
    private bool IsSavedFor(GameItem price, Wish wish, List<Wish> wishes) =>
        wishes.Exists(other => other.Rank < Math.Min(wish.Rank, 2) && Array.Exists(other.Prices, x => x[0].id == price.id && CanPay(x[1..])));

    /// <summary>Everything that he could buy now if he had the means.</summary>
    private IEnumerable<Wish> Wishes() => [.. ShipWishes(), .. DroneWishes(), .. ChestWishes()];

    private IEnumerable<Wish> ShipWishes()
    {
        if (ShipTable.Rows.Find(row => !ships.ContainsKey(row.Id)) is { } next)
        {
            var prices = next.ListPriceData.Where(x => x.requiredLevel <= MaxLevel).Select(x => x.priceData)
                .OfType<PriceData_GameItem>().Where(x => x.gameItemId == GameItemIdCommon.coin).Select(Price).ToArray();
            if (prices.Length > 0) yield return new($"{next.Id}", 0, () => ships[next.Id] = new OwnedShip(next.Id), prices);
        }
        // The first ship's evolution shows what all are worth; then the newest comes first.
        var main = ships[First].Evolution == 1 ? First : ships.Values.Last().Id;
        foreach (var ship in ships.Values)
        {
            var rank = ship.Id == main ? 1 : 3;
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
            yield return new(next.Id, 1, () => drones[next.Id] = new OwnedDrone(next.Id),
                [CoinAndTicket(next.Coin, next.DroneTicket), Fragments(next.Fragment)]);
        }
        foreach (var drone in drones.Values.Where(drone => drone.Power < 10))
        {
            var price = DroneUpgradeTable.GetRowById(drone.Id)!;
            yield return new($"{drone.Id} power {drone.Power + 1}", 2, () => drones[drone.Id] = drone with { Power = drone.Power + 1 },
                [CoinAndTicket(price.Coin, price.DroneTicket), Fragments(price.Fragment)]);
        }
    }

    /// <summary>What gems are for when nothing better asks for them.</summary>
    private IEnumerable<Wish> ChestWishes() => GachaTable.Rows
        .Where(chest => Day >= nextChestDay.GetValueOrDefault(chest.Id))
        .Select(chest => new Wish(chest.Id, 4, () => Open(chest), [[new(GameItemIdCommon.gem, chest.PriceGem)]]));

    private void Open(GachaRow chest)
    {
        nextChestDay[chest.Id] = Day + Math.Max(1, chest.LimitBuyInHours / 24);
        Get(chest.Id, 1);
    }

    private static List<GameItem> Price(PriceData_GameItem price) => [new(price.gameItemId, price.amount)];

    private static List<GameItem> CoinAndTicket(int coin, int ticket) =>
        [new(GameItemIdCommon.coin, coin), new(GameItemIdCommon.droneTicket, ticket)];

    private static List<GameItem> Fragments(int amount) => [new(GameItemIdCommon.fragment, amount)];

    private void Gain(string name) => Gains.Add((Battles, Day, MaxLevel, name));
}
