using System.Diagnostics;
using System.Globalization;
using Vantoria.Gallery;

namespace Vantoria.Pilot;

/// <summary>
/// Somebody who lives in the game: from the very first start, day after day, by tapping what he sees. Each day is a new start of the game on the
/// same data folder. Prints one line a day.
/// </summary>
internal static class Life
{
    private static readonly string[] Columns =
    [
        "day", "level", "stars", "ships", "drones", "coins", "gems", "battles", "wins", "missions claimed", "popups closed between two battles",
        "longest wait for something new (battles)", "taps that led nowhere", "faults",
    ];

    /// <returns>0 when no day had a fault.</returns>
    public static int Live(int days, double minutes, int seed, string? dataFolder, bool tells)
    {
        var folder = dataFolder ?? Directory.CreateTempSubdirectory("vantoria-life-").FullName;
        var faults = 0;
        var wait = new Waiting();
        Console.WriteLine(string.Join('\t', Columns));
        for (var day = 1; day <= days && faults == 0; day++)
        {
            var watch = Stopwatch.StartNew();
            using var host = new Host(seed * 1000 + day, folder) { FramesPerSecond = Autopilot.FramesPerSecond };
            // He plays in the evening.
            host.Calendar.Now = host.Calendar.Now.Date.AddDays(day - 1).AddHours(19);
            var player = new Inhabitant(host, wait, seed * 1000 + day);
            player.PlayDay(minutes);
            object[] line =
            [
                day, CampaignLevelDI.MaxLevelCompleted, CampaignLevelDI.GetTotalStarReached(), ShipDI.GetListShipUnlocked().Count, DroneDI.GetListDroneUnlocked().Count,
                MoneyDI.Coin, MoneyDI.Gem, player.Battles, player.Wins, player.Claims, player.PopupsBetweenBattles, wait.Longest, player.LostTaps,
                player.Faults.Count,
            ];
            Console.WriteLine(string.Join('\t', line.Select(x => string.Format(CultureInfo.InvariantCulture, "{0:0.#}", x))));
            foreach (var fault in player.Faults) Console.Error.WriteLine($"Day {day}: {fault}");
            if (player.Faults.Count > 0 || tells) Console.Error.WriteLine(player.Story);
            faults += player.Faults.Count;
        }
        if (dataFolder is null && faults == 0) Directory.Delete(folder, recursive: true);
        else Console.Error.WriteLine($"His save lies in {folder}.");
        return faults > 0 ? 1 : 0;
    }
}

/// <summary>How many battles in a row brought nothing new to the hangar.</summary>
internal sealed class Waiting
{
    private int battles;

    public int Longest { get; private set; }

    /// <summary>In a row, at the next level.</summary>
    public int Defeats { get; set; }

    public void Fight() => Longest = Math.Max(Longest, ++battles);

    /// <summary>How many things he has got in all.</summary>
    public int News { get; private set; }

    public void GetSomethingNew() => (battles, News) = (0, News + 1);
}
