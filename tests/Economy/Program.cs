using System.Globalization;
using Vantoria.Economy;

// What the tables in assets/Database mean for a player: what he owns after days and at levels, and how long he waits for something new.
// Usage: Economy [ASSETS-FOLDER] [gains]; without a folder, the built assets. "gains" lists everything that he gets.
if (args.FirstOrDefault(Directory.Exists) is { } assets) Resources.Root = Path.GetFullPath(assets);
CultureInfo.CurrentCulture = CultureInfo.InvariantCulture;

var player = new TypicalPlayer();
Console.WriteLine("day\tbattles\tlevel\tstars\tbought\tcoins earned\tship\tships\tdrones\tcoin\tgem\tfragment\tdrone_ticket");
foreach (var day in new[] { 1, 2, 3, 5, 7, 10, 14, 21, 30, 45, 60, 90 })
{
    while (player.Day < day) player.PlayDay();
    var now = player.Now;
    Console.WriteLine($"{day}\t{player.Battles}\t{player.MaxLevel}\t{now.Stars}\t{player.Gains.Count}\t{player.CoinsEarned:N0}\t{Words.Of(now.Ship)}\t{now.Ships.Count}\t{Words.Of(now.Drones)}\t{Words.Stock(now)}");
}

Console.WriteLine();
Console.WriteLine("level\tday\tfirst win\treplay\tnext power\tship\tdrones\tcoin\tgem\tfragment\tdrone_ticket\tbattles\tbought\tlongest wait");
foreach (var level in Enumerable.Range(1, 120).Where(x => x <= 20 || x % 4 == 0))
{
    var (owned, pay) = (TypicalPlayer.At(level), new LevelPay(level));
    var here = player.Waits.Where(x => x.Level >= level - 4 && x.Level < level).ToList();
    Console.WriteLine($"{level}\t{owned.Day}\t{pay.FirstWin(DifficultType.Easy):N0}\t{pay.Replay(DifficultType.Easy):N0}\t{Words.NextPower(owned.Ship)}\t{Words.Of(owned.Ship)}\t{Words.Of(owned.Drones)}\t{Words.Stock(owned)}"
        + $"\t{here.Count}\t{player.Gains.Count(x => x.Level >= level - 4 && x.Level < level)}\t{here.Select(x => x.Battles).DefaultIfEmpty().Max()}");
}

Console.WriteLine();
foreach (var kind in player.Gains.Where(x => !x.Name.StartsWith("chest") && !x.Name.StartsWith("special")).GroupBy(x => x.Name.Split('_')[0] + (x.Name.Contains("evolves") ? " evolution" : " upgrades")))
    Console.WriteLine($"{kind.Key}: {kind.Count()}, the last one on day {kind.Max(x => x.Day)}");
Console.WriteLine("battles in a row without anything new, and how often until the last level and after it");
foreach (var group in player.Waits.GroupBy(x => x.Battles).OrderBy(x => x.Key)) Console.WriteLine($"{group.Key}\t{group.Count(x => x.Level < 120)}\t{group.Count(x => x.Level == 120)}");
if (args.Contains("gains"))
    foreach (var gain in player.Gains) Console.WriteLine($"{gain.Day}\t{gain.Battle}\t{gain.Level}\t{gain.Name}");

internal static class Words
{
    public static string Of(OwnedShip ship) => $"{ship.Id} p{ship.Power} b{ship.BulletLevel} e{ship.Evolution}";

    /// <summary>What the ship's next power level costs.</summary>
    public static string NextPower(OwnedShip ship) =>
        ShipUpgradePowerTable.GetRowById(ship.Id, ship.Power + 1)?.PriceDataGameItem is { } price ? $"{price.amount:N0} {price.gameItemId}" : "-";

    public static string Of(IReadOnlyList<OwnedDrone> drones) => drones.Count == 0 ? "-" : $"{drones.Count} ({string.Join(" ", drones.Select(x => x.Power))})";

    public static string Stock(Owned owned) => string.Join("\t", new[] { "coin", "gem", "fragment", "drone_ticket" }.Select(id => $"{owned.Amount(id):N0}"));
}
