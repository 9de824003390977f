using Vantoria.Missions;

namespace Vantoria.Gallery;

/// <summary>State of the simulated player at the end of a day.</summary>
/// <param name="CanBuy">True if the player bought something permanent or could have bought it.</param>
/// <param name="HasNews">True if the player got a new ship, drone or evolution.</param>
/// <param name="IsNewsNear">True if the player got a new ship, drone or evolution, or can afford one within a week.</param>
public sealed record DayEnd(int Day, int Level, double Coins, double Gems, double CoinsEarned, double GemsEarned,
    bool CanBuy, bool HasNews, bool IsNewsNear);

/// <summary>This part simulates the rewards that are earned outside of battles, and the purchases of consumables.</summary>
public sealed partial class TypicalPlayer
{
    /// <summary>The player buys a consumable only if they have at least this many times its price.</summary>
    private const double ComfortFactor = 15;

    private readonly Dictionary<string, double> today = [], ever = [];
    private readonly HashSet<(string Id, int Level)> rewarded = [];
    private readonly Queue<Dictionary<string, double>> week = new();
    private int gainsBefore;

    public List<DayEnd> Days { get; } = [];

    private void Count(string name, double amount = 1)
    {
        today[name] = today.GetValueOrDefault(name) + amount;
        ever[name] = ever.GetValueOrDefault(name) + amount;
    }

    private void CountKills(double kills, DifficultType difficult)
    {
        Count("kill", kills);
        if (difficult != DifficultType.Easy) Count(difficult == DifficultType.Medium ? "kill_medium" : "kill_hard", kills);
    }

    private bool CanEasilyAfford(double price) => items.GetValueOrDefault(GameItemIdCommon.coin) >= price * ComfortFactor;

    private void UseBoosters()
    {
        foreach (var booster in BoosterTable.Rows.Where(row => row.CampaignLevelRequired <= MaxLevel))
        {
            if (items.GetValueOrDefault(booster.Id) >= 1) items[booster.Id]--;
            else if (!CanEasilyAfford(booster.PriceCoin) || !Pay([new(GameItemIdCommon.coin, booster.PriceCoin)])) continue;
            Count("use_booster");
        }
    }

    /// <summary>Fuses stones that fully evolved ships no longer need into stones for other ships.</summary>
    private void Fuse()
    {
        foreach (var fusion in EvolutionStoneFusionTable.Rows)
        {
            var ship = ShipTable.Rows.Find(row => row.EvolutionStoneId == fusion.EvolutionStoneId)!.Id;
            if (!ships.TryGetValue(ship, out var owned) || owned.Evolution < 5) continue;
            List<GameItem> price =
                [new(GameItemIdCommon.coin, fusion.Price), new(fusion.EvolutionStoneId, PopupFusionEvolutionStone.evolutionMaterialRequiredAmount)];
            while (CanEasilyAfford(fusion.Price) && Pay(price))
            {
                Count("fuse");
                foreach (var (stone, chance) in fusion.DictResult.Where(x => x.Key.Length > 0)) Get(stone, chance / 100.0);
            }
        }
    }

    private void Collect()
    {
        Fuse();
        // Missions are picked at random, so give the player the expected value of their rewards. Those about upgrades, bombs, spins and ads are never
        // done, because the simulation does not count these.
        var done = DailyMissionTable.Rows.FindAll(row => today.GetValueOrDefault(row.KeyDescription["daily_".Length..]) >= row.Request);
        var (doneFraction, activeFraction) = (done.Count / (double)DailyMissionTable.Rows.Count,
            DailyMissionDI.totalMissionPerDay / (double)DailyMissionTable.Rows.Count);
        Get(GameItemIdCommon.coin, done.Sum(row => row.RewardCoinAmount) * activeFraction);
        Get(GameItemIdCommon.gem, DailyMissionDI.rewardFinalGemAmount * (Math.Pow(doneFraction, 6)
            + 6 * Math.Pow(doneFraction, 5) * (1 - doneFraction)));

        foreach (var row in AchievementLevelTable.Rows.Where(row => Reached(row.Id["achie_".Length..]) >= row.Request))
            if (rewarded.Add((row.Id, row.Level))) Get(GameItemIdCommon.gem, row.RewardGemAmount);
        foreach (var row in CampaignPassLevelTable.Rows.Where(row => row.Required <= won.Count))
            if (rewarded.Add(("pass", row.Required))) Get(row.NormalReward);
    }

    private double Reached(string achievement) => achievement switch
    {
        "level" => MaxLevel,
        "star" => won.Count,
        "three_stars" => won.CountBy(x => x.Level).Count(x => x.Value == Difficulties.Length),
        "hunt_easy" => Hunted(DifficultType.Easy),
        "hunt_medium" => Hunted(DifficultType.Medium),
        "hunt_hard" => Hunted(DifficultType.Hard),
        "drone" => drones.Count,
        "upgrade_ship" => Gains.Count(x => x.Name.Contains(" power ") && x.Name.StartsWith("ship") || x.Name.Contains(" bullets ")),
        "booster" => ever.GetValueOrDefault("use_booster"),
        "other_modes" => ever.GetValueOrDefault("enter_boss") + ever.GetValueOrDefault("enter_endless"),
        "endless" => endlessStage - 1,
        _ => ever.GetValueOrDefault(achievement),
    };

    private int Hunted(DifficultType difficult) => wonBosses.Where(x => x.Difficult == difficult).Select(x => x.Level).DefaultIfEmpty().Max();

    private void RecordGains()
    {
        var gains = Gains[gainsBefore..];
        gainsBefore = Gains.Count;
        week.Enqueue(new(today));
        if (week.Count > 7) week.Dequeue();
        var hasNews = gains.Exists(x => x.Name.Contains("evolves") || ships.ContainsKey(x.Name) || drones.ContainsKey(x.Name));
        Days.Add(new(Day, MaxLevel, items.GetValueOrDefault(GameItemIdCommon.coin), items.GetValueOrDefault(GameItemIdCommon.gem),
            today.GetValueOrDefault("earn_coin"), today.GetValueOrDefault("earn_gem"),
            gains.Exists(x => !x.Name.StartsWith("special")) || today.ContainsKey("fuse") || Wishes().Any(wish => wish.Prices.Any(CanPay)),
            hasNews, hasNews || GoalPrices().Any(IsAffordableSoon)));
    }

    /// <summary>Returns the price of each new ship, drone and evolution available at the player's level, including required upgrades.</summary>
    private IEnumerable<List<GameItem>> GoalPrices()
    {
        foreach (var wish in Wishes().Where(wish => ShipTable.GetRowById(wish.Name) is not null || DroneTable.GetRowById(wish.Name) is not null))
            foreach (var price in wish.Prices) yield return price;
        foreach (var ship in ships.Values.Where(ship => ship.Evolution < 5))
        {
            var powers = ShipUpgradePowerTable.GetListRowById(ship.Id).Where(row => row.PowerLevel > ship.Power).ToList();
            var bullets = ShipUpgradeBulletTable.GetListRowById(ship.Id).Where(row => row.BulletLevel > ship.BulletLevel).ToList();
            if (powers.Exists(row => row.RequiredCampaignLevel > MaxLevel) || bullets.Exists(row => row.RequiredCampaignLevel > MaxLevel)) continue;
            var stones = ShipEvolutionLevelTable.GetEvolutionStoneRequired(ship.Id, ship.Evolution) + bullets.Sum(row => row.EvolutionStone);
            yield return [.. powers.SelectMany(row => Price(row.PriceDataGameItem!)), .. bullets.SelectMany(row => Price(row.PriceDataGameItem!)),
                new(ShipTable.GetEvolutionStoneId(ship.Id)!, stones)];
        }
    }

    private bool IsAffordableSoon(List<GameItem> price) => price.GroupBy(item => item.id).All(needed =>
        needed.Sum(item => item.amount) <= items.GetValueOrDefault(needed.Key)
            + 7 * week.Average(day => day.GetValueOrDefault("earn_" + needed.Key)));
}
