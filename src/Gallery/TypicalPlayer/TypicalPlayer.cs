namespace Vantoria.Gallery;

/// <summary>Simulates a player who never spends real money, watches ads or spins the wheel. Every run is the same.</summary>
/// <remarks>The command "life" of tests/Pilot plays by the same rules. If you change one, change the other and compare their results.</remarks>
/// <param name="minutesPerDay">Playing time per day in minutes.</param>
public sealed partial class TypicalPlayer(double minutesPerDay = TypicalPlayer.UsualMinutes)
{
    public const double UsualMinutes = 20;

    private const double MinutesBetweenBattles = 0.8;
    private const double BossMinutes = 0.85, BossChance = 0.78;
    private const double EndlessMinutes = 3.2, EndlessChance = 0.82;

    /// <summary>Number of battles between two visits to the hangar.</summary>
    private const int BattlesBetweenVisits = 2;

    /// <summary>Duration of a lost battle, as a fraction of a won battle's.</summary>
    private const double LostBattleFraction = 0.6;

    /// <summary>Average number of mission items that a boss drops during the fight and on its death.</summary>
    private const double MissionItemsOfBoss = 1.5 + SpecialMissionDropper.AmountOfDeadBoss;

    private static readonly DifficultType[] Difficulties = [DifficultType.Easy, DifficultType.Medium, DifficultType.Hard];
    private static readonly double EnergyPerMinute = new EnergyManager().RecoveryPerMinute;
    private static TypicalPlayer? simulated;

    private readonly Dictionary<string, double> items = new() { [GameItemIdCommon.coin] = BootGame.CoinsOfNewPlayer };
    private readonly Dictionary<string, OwnedShip> ships = ShipTable.Rows.Take(3).ToDictionary(row => row.Id, row => new OwnedShip(row.Id));
    private readonly Dictionary<string, OwnedDrone> drones = [];
    private readonly HashSet<(int Level, DifficultType Difficult)> won = [];
    private readonly HashSet<(int Level, DifficultType Difficult)> wonBosses = [];
    private readonly Dictionary<int, Owned> stateAtLevel = [];
    private readonly Dictionary<(int Level, DifficultType Difficult), Owned> stateAtStar = [];
    private readonly Dictionary<(int Level, DifficultType Difficult), Owned> stateAtBoss = [];
    private readonly Dictionary<int, Owned> stateAtStage = [];
    private readonly Dictionary<string, int> nextChestDay = [];
    private double winCredit = 0.5;
    private int missionLevel = 1;
    private double missionProgress;
    private int missionDay;
    private int battlesSinceGain;
    private int endlessStage = 1;

    public int Day { get; private set; }
    public int Battles { get; private set; }
    public int MaxLevel { get; private set; }
    public double CoinsEarned { get; private set; }

    /// <summary>Every purchase and completed mission, with the number of battles fought by then.</summary>
    public List<(int Battle, int Day, int Level, string Name)> Gains { get; } = [];

    /// <summary>For each battle: the player's level, and the number of battles since the last entry in <see cref="Gains"/>.</summary>
    public List<(int Level, int Battles)> Waits { get; } = [];

    public Owned Now =>
        new(Math.Max(1, Day), MaxLevel, won.Count, CurrentShip, [.. ships.Values], [.. drones.Values], new Dictionary<string, double>(items));

    /// <summary>The ship in use, which is the one with the highest damage.</summary>
    private OwnedShip CurrentShip => ships.Values.MaxBy(ship => ship.Damage)!;

    /// <summary>The ship flown to collect evolution stones: the one that lacks the fewest for its next evolution.</summary>
    private OwnedShip StoneShip => ships.Values.Where(ship => ship is { IsComplete: true, Evolution: < 5 }).MinBy(MissingStones) ?? CurrentShip;

    private static string First => ShipTable.Rows[0].Id;

    private static TypicalPlayer Simulated => simulated ??= Play(days: 90);

    /// <summary>Returns what a typical player owns when they first try the level.</summary>
    public static Owned At(int level, DifficultType difficult = DifficultType.Easy) => Simulated.WhenMeeting(level, difficult);

    /// <summary>Returns what the player owns when they first fight this boss in boss mode.</summary>
    public static Owned AtBoss(int level, DifficultType difficult) =>
        // If the simulation ended before this fight, use the player's final state.
        Simulated.stateAtBoss.GetValueOrDefault((level, difficult)) ?? Simulated.Now;

    /// <summary>Returns what the player owns when they first try this endless stage.</summary>
    public static Owned AtStage(int stage) =>
        // If the simulation ended before this stage, use the player's final state.
        Simulated.stateAtStage.GetValueOrDefault(stage) ?? Simulated.Now;

    /// <summary>Returns what the player owns at the end of the given day.</summary>
    public static Owned OnDay(int day) => Play(day).Now;

    public static TypicalPlayer Play(int days, double minutesPerDay = UsualMinutes)
    {
        var player = new TypicalPlayer(minutesPerDay);
        while (player.Day < days) player.PlayDay();
        return player;
    }

    /// <summary>Returns what the player owned on reaching the level, or owns now if they have not reached it.</summary>
    public Owned WhenMeeting(int level, DifficultType difficult = DifficultType.Easy) =>
        (difficult == DifficultType.Easy ? stateAtLevel.GetValueOrDefault(level) : stateAtStar.GetValueOrDefault((level, difficult))) ?? Now;

    public void PlayDay()
    {
        Day++;
        Get(DailyRewardTable.Rows[(Day - 1) % DailyRewardTable.Rows.Count].Item);
        today.Clear();
        var energy = EnergyDI.BaseMaxAmount + minutesPerDay * EnergyPerMinute;
        for (var minutes = 0.0; minutes < minutesPerDay;)
        {
            var cost = CampaignLevelDI.GetEnergyOfLevel(MaxLevel + 1);
            if (energy < cost) break;
            energy -= cost;
            minutes += MinutesBetweenBattles + Battle();
            if (Battles % BattlesBetweenVisits == 0) Buy();
            RecordWait();
        }
        Count("play", minutesPerDay);
        Collect();
        RecordGains();
    }

    /// <summary>Fights the next battle and returns its length in minutes.</summary>
    private double Battle()
    {
        var turn = Battles++ % 10;
        if (turn == 9 && NextBoss() is { } boss) return FightBoss(boss.Level, boss.Difficult);
        if (turn == 4 && NextStage() is { } stage) return FlyEndless(stage);
        if (MaxLevel < CampaignLevelTable.Rows.Count && (turn % 3 != 2 || NextStar() is null)) return Fight(MaxLevel + 1, DifficultType.Easy);
        return NextStar() is { } star ? Fight(star.Level, star.Difficult) : Fight(MaxLevel, DifficultType.Easy);
    }

    private double Fight(int level, DifficultType difficult)
    {
        var pay = new LevelPay(level);
        if (difficult == DifficultType.Easy && !stateAtLevel.ContainsKey(level)) stateAtLevel[level] = Now;
        var ship = (won.Contains((level, difficult)) || CurrentShip.Evolution == 5 ? StoneShip : CurrentShip).Id;
        PayTicket(ship);
        Count("enter_campaign");
        if (ship != First) Count("enter_other_ship");
        UseBoosters();
        var minutes = 1.3 + MaxLevel / 300.0;
        if (!Wins(WinChance(pay, difficult)))
        {
            CountKills(pay.Kills / 2, difficult);
            Count("wave", pay.Waves / 2);
            CollectMissionItems(MissionItemsOf(SpecialMissionDropCampaignModeTable.GetRowByCampaignLevel(level)!) / 2);
            return minutes * LostBattleFraction;
        }

        CountKills(pay.Kills, difficult);
        Count("wave", pay.Waves);
        Count("win");
        if (pay.HasBoss) Count("kill_boss");
        DropStones(pay, ship);
        CollectMissionItems(MissionItemsOf(SpecialMissionDropCampaignModeTable.GetRowByCampaignLevel(level)!)
            + (pay.HasBoss ? MissionItemsOfBoss : 0));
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
        RecordOpenedStars();
        return minutes;
    }

    private void RecordOpenedStars()
    {
        Owned? now = null;
        foreach (var star in OpenStars())
            if (!stateAtStar.ContainsKey((star.Level, star.Difficult))) stateAtStar[(star.Level, star.Difficult)] = now ??= Now;
    }

    private double FightBoss(int level, DifficultType difficult)
    {
        stateAtBoss.TryAdd((level, difficult), Now);
        Count("enter_boss");
        UseBoosters();
        if (!Wins(BossChance)) return BossMinutes * LostBattleFraction;
        Count("kill_boss");
        wonBosses.Add((level, difficult));
        CollectMissionItems(MissionItemsOfBoss);
        Get(GameItemIdCommon.coin, BossModeManager.CalculateCoinReward(level, difficult, isFirstWin: true));
        Get(BossModeTable.GetReward(level, difficult)!);
        var row = BossModeTable.GetRowById(level)!;
        Get(GameItemIdCommon.gem, row.GemPerDrop * row.GetDropRate(difficult) / 100.0);
        return BossMinutes;
    }

    private EndlessStageRow? NextStage() =>
        MaxLevel >= GameModeSelectorManager.campaignLevelToUnlockEndlessMode ? EndlessStageTable.Rows.Find(row => row.Stage == endlessStage) : null;

    /// <summary>Plays an endless stage and returns its duration in minutes.</summary>
    private double FlyEndless(EndlessStageRow stage)
    {
        stateAtStage.TryAdd(stage.Stage, Now);
        Count("enter_endless");
        UseBoosters();
        var bosses = EndlessWaveBossTable.GetListRowById(stage.Stage).Count(row => EnemyTable.GetEnemyType(row.BossId) == EnemyType.Boss);
        var isWon = Wins(EndlessChance);
        var levels = Enumerable.Range(stage.MinCampaignLevel, stage.MaxCampaignLevel - stage.MinCampaignLevel + 1)
            .Select(level => new LevelPay(level)).ToList();
        var kills = (stage.TotalWave - bosses) * levels.Sum(x => x.Kills) / levels.Sum(x => x.Waves);
        var completedFraction = isWon ? 1.0 : 0.5;
        CountKills(kills * completedFraction, DifficultType.Easy);
        Count("kill_endless", kills * completedFraction);
        Count("kill_boss", (int)(bosses * completedFraction));
        Count("wave", stage.TotalWave * completedFraction);
        // The player keeps these coins even after a defeat.
        Get(GameItemIdCommon.coin, EndlessModeManager.CalculateCoinReward((int)(kills * completedFraction), (int)(bosses * completedFraction),
            isWon ? stage.TotalWave : 0));
        CollectMissionItems(completedFraction * (MissionItemsOf(SpecialMissionDropEndlessModeTable.GetRowByEndlessStage(stage.Stage)!)
            + bosses * MissionItemsOfBoss));
        if (!isWon) return EndlessMinutes * LostBattleFraction;
        Get(stage.Reward);
        endlessStage++;
        return EndlessMinutes;
    }

    /// <summary>Returns the probability of winning a level, as measured with tests/Pilot. Measure again after tuning levels.</summary>
    private static double WinChance(LevelPay pay, DifficultType difficult)
    {
        if (pay.Level <= 3) return difficult == DifficultType.Easy ? 0.95 : 0.8;
        return pay.HasBoss ? 0.72 : 0.78;
    }

    /// <summary>Returns whether the next battle is won. At 75%, exactly three battles in four are won.</summary>
    private bool Wins(double chance)
    {
        winCredit += chance;
        if (winCredit < 1) return false;
        winCredit--;
        return true;
    }

    private (int Level, DifficultType Difficult)? NextBoss() => BossModeTable.Rows
        .Where(row => row.CampaignLevelRequire <= MaxLevel)
        .SelectMany(row => Difficulties.Select(difficult => (row.Level, difficult)))
        .OrderBy(x => x.difficult)
        .Where(x => !wonBosses.Contains(x))
        .Select(x => ((int, DifficultType)?)x)
        .FirstOrDefault();

    /// <summary>Returns the Medium or Hard level to play next: the one that requires the most stars, because it pays best.</summary>
    private (int Level, DifficultType Difficult)? NextStar() => OpenStars()
        .OrderByDescending(x => x.Required)
        .Select(x => ((int, DifficultType)?)(x.Level, x.Difficult))
        .FirstOrDefault();

    /// <summary>Returns the stars on Medium and Hard that the player can win now.</summary>
    private IEnumerable<(int Level, DifficultType Difficult, int Required)> OpenStars() => CampaignLevelTable.Rows
        .TakeWhile(row => row.Level <= MaxLevel)
        .SelectMany(row => new[]
        {
            (row.Level, Difficult: DifficultType.Medium, Required: row.MediumRequiredStar),
            (row.Level, Difficult: DifficultType.Hard, Required: row.HardRequiredStar),
        })
        .Where(x => x.Required <= won.Count && !won.Contains((x.Level, x.Difficult)));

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

    private static double MissionItemsOf(SpecialMissionDropWavesRow drops) => (drops.NormalMinAmount + drops.NormalMaxAmount) / 2.0;

    private void CollectMissionItems(double amount)
    {
        if (MaxLevel < SpecialMissionDI.campaignLevelRequired) return;
        if (Day - missionDay > SpecialMissionDI.missionDuration) (missionLevel, missionProgress, missionDay) = (1, 0, Day);
        if (SpecialMissionTable.GetRowById(missionLevel) is not { } mission) return;
        missionProgress += amount;
        Count("mission_item", amount);
        if (missionProgress < mission.Required) return;
        mission.ListReward.ForEach(Get);
        Gain($"special mission {missionLevel}");
        (missionLevel, missionProgress) = (missionLevel + 1, 0);
    }

    private void Get(GameItem item) => Get(item.id, item.amount);

    private void Get(string id, double amount)
    {
        if (id == GameItemIdCommon.coin) CoinsEarned += amount;
        Count("earn_" + id, amount);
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

    private void Gain(string name) => Gains.Add((Battles, Day, MaxLevel, name));
}
