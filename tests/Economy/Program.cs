using System.Globalization;
using Vantoria.Gallery;

// Prints what a player owns after some days and at each level, according to the tables in assets/Database.
// Usage: Economy [ASSETS-FOLDER] [--minutes MINUTES] [gains]
//   ASSETS-FOLDER       read these assets instead of the built ones
//   --minutes MINUTES   playing time per day, 20 by default
//   gains               list everything that the player gets
if (args.FirstOrDefault(Directory.Exists) is { } assets) Resources.Root = Path.GetFullPath(assets);
CultureInfo.CurrentCulture = CultureInfo.InvariantCulture;
string[] stock = ["coin", "gem", "fragment", "drone_ticket"];

double? minutesPerDay = null;
if (Array.IndexOf(args, "--minutes") is >= 0 and var option)
{
    if (!double.TryParse(args.ElementAtOrDefault(option + 1), out var minutes) || minutes is not (> 0 and <= 24 * 60))
    {
        Console.Error.WriteLine("--minutes needs the minutes of play per day, up to 1440, such as --minutes 20.");
        return 1;
    }
    minutesPerDay = minutes;
}

var player = new TypicalPlayer(minutesPerDay ?? TypicalPlayer.UsualMinutes);
Write(["day", "battles", "coins earned", "stars", "level", "firepower", "gains", "ship", "ships", "drones", .. stock]);
foreach (var day in new[] { 1, 2, 3, 5, 7, 10, 14, 21, 30, 45, 60, 90 })
{
    while (player.Day < day) player.PlayDay();
    var now = player.Now;
    Write([
        day, player.Battles, player.CoinsEarned, now.Stars, player.MaxLevel, now.Ships.Max(ship => ship.Damage), player.Gains.Count, now.Ship,
        now.Ships.Count, Drones(now), .. Stock(now),
    ]);
}

Console.WriteLine();
Write(["level", "day", "first win", "replay", "next power", "ship", "drones", .. stock, "battles", "gains", "longest wait"]);
var lastLevel = CampaignLevelTable.Rows.Count;
foreach (var level in Enumerable.Range(1, lastLevel).Where(x => x <= 20 || BossLevels.HasBoss(x)))
{
    var (owned, pay) = (player.WhenMeeting(level), new LevelPay(level));
    // The last three columns cover the battles on the four previous levels.
    var waits = player.Waits.Where(x => x.Level >= level - 4 && x.Level < level).Select(x => x.Battles).ToList();
    var gains = player.Gains.Count(x => x.Level >= level - 4 && x.Level < level);
    Write([
        level, owned.Day, pay.FirstWin(DifficultType.Easy), pay.Replay(DifficultType.Easy), NextPower(owned.Ship), owned.Ship, Drones(owned),
        .. Stock(owned), waits.Count, gains, waits.DefaultIfEmpty().Max(),
    ]);
}

Console.WriteLine();
foreach (var kind in player.Gains.GroupBy(KindOf)) Write(kind.Key, kind.Count(), $"last on day {kind.Max(x => x.Day)}");

Console.WriteLine();
Write("battles in a row without anything new", "times before the last level", "times on the last level");
foreach (var wait in player.Waits.GroupBy(x => x.Battles).OrderBy(x => x.Key))
    Write(wait.Key, wait.Count(x => x.Level < lastLevel), wait.Count(x => x.Level == lastLevel));

Console.WriteLine();
Write("minutes a day", "day", "level", "coins", "gems", "coins a day", "gems a day",
    "longest wait for a ship, drone or evolution", "days with none in reach", "days with nothing permanent to buy");
foreach (var minutes in minutesPerDay is { } one ? [one] : new double[] { 5, 15, 40 })
{
    var days = TypicalPlayer.Play(days: 90, minutes).Days;
    foreach (var period in days.Chunk(10))
    {
        var (end, wait) = (period[^1], period.Max(x => x.Day - days.FindLast(y => y.Day <= x.Day && y.HasNews)?.Day ?? x.Day));
        Write(minutes, end.Day, end.Level, end.Coins, end.Gems, period.Average(x => x.CoinsEarned), period.Average(x => x.GemsEarned), wait,
            period.Count(x => !x.IsNewsNear), period.Count(x => !x.CanBuy));
    }
}

if (args.Contains("gains"))
    foreach (var gain in player.Gains) Write(gain.Day, gain.Battle, gain.Level, gain.Name);
return 0;

static void Write(params IEnumerable<object> cells) => Console.WriteLine(string.Join('\t', cells.Select(x => x is string ? x : $"{x:#,##0}")));

static string Drones(Owned owned) => $"{owned.Drones.Count} ({string.Join(' ', owned.Drones.Select(x => x.Power))})";

static string NextPower(OwnedShip ship) =>
    ShipUpgradePowerTable.GetRowById(ship.Id, ship.Power + 1)?.PriceDataGameItem is { } price ? $"{price.amount:#,##0} {price.gameItemId}" : "-";

static string KindOf((int Battle, int Day, int Level, string Name) gain) =>
    gain.Name.Contains("evolves") ? "evolutions" : gain.Name.Split('_', ' ')[0] + "s";

IEnumerable<object> Stock(Owned owned) => stock.Select(id => (object)owned.Amount(id));
