using System.Globalization;
using Nimbrel.SaveGameSystem;

namespace Vantoria.Pilot;

/// <summary>
/// Somebody who lives in the game: from the very first start, day after day, by tapping what he sees. Each day is a new start of the game on the
/// same data folder. Prints one line a day.
/// </summary>
public static class Life
{
    private static readonly string[] Columns =
    [
        "day", "battles", "coins earned", "stars", "level", "firepower", "ships", "drones", "coins", "gems", "battles today", "wins", "missions claimed", "popups closed between two battles",
        "longest wait for something new (battles)", "taps that led nowhere", "faults",
    ];

    private static string lastMark = "";

    /// <param name="firstDay">For who goes on with a save.</param>
    /// <param name="tells">Prints each day's diary, too.</param>
    /// <param name="marks">Prints a line after each frame that changed the save, for who ends the program at any moment.</param>
    /// <returns>0 when no day had a fault.</returns>
    public static int Live(int days, double minutes, int seed, string? dataFolder, int firstDay, bool tells, bool marks)
    {
        var folder = dataFolder ?? Directory.CreateTempSubdirectory("vantoria-life-").FullName;
        var memory = new Memory();
        var faults = 0;
        Console.WriteLine(string.Join('\t', Columns));
        for (var day = firstDay; day < firstDay + days && faults == 0; day++)
        {
            var today = LiveOneDay(folder, memory, day, minutes, seed, marks ? PrintMark : null);
            Console.WriteLine(today);
            if (tells) Console.WriteLine(string.Join('\n', today.Events));
            foreach (var fault in today.Faults) Console.Error.WriteLine($"Day {day}: {fault}");
            if (today.Faults.Count > 0) Console.Error.WriteLine($"Before that he\n{string.Join('\n', today.Steps)}");
            faults += today.Faults.Count;
        }
        if (dataFolder is null && faults == 0) Directory.Delete(folder, recursive: true);
        else Console.Error.WriteLine($"His save lies in {folder}.");
        return faults > 0 ? 1 : 0;
    }

    /// <param name="memory">The same one for all his days.</param>
    public static Diary LiveOneDay(string folder, Memory memory, int day, double minutes, int seed, Action? eachFrame = null)
    {
        using var host = new Host(seed * 1000 + day, folder) { FramesPerSecond = Gallery.Autopilot.FramesPerSecond };
        // He plays in the evening.
        host.Calendar.Now = host.Calendar.Now.Date.AddDays(day - 1).AddHours(19);
        using var senses = new Senses(host, memory, eachFrame);
        new Inhabitant(senses, memory, seed * 1000 + day).PlayDay(minutes);
        senses.Diary.Close(day, memory);
        return senses.Diary;
    }

    /// <summary>When it was, in milliseconds, and the state of the save.</summary>
    private static void PrintMark()
    {
        if (!SaveGame.IsDefaultLoggedIn || SaveMarks.Of(SaveGame.Default) is var mark && mark == lastMark) return;
        lastMark = mark;
        Console.WriteLine($"{Environment.TickCount64} {mark}");
    }
}

/// <summary>What he remembers from day to day.</summary>
public sealed class Memory
{
    private readonly HashSet<string> screens = [];

    public int Battles { get; set; }

    public double CoinsEarned { get; set; }

    /// <summary>In a row, at the next level, since he last bought something.</summary>
    public int Defeats { get; set; }

    /// <summary>Battles since he last bought something.</summary>
    public int Wait { get; set; }

    /// <summary>Whether he sees it for the first time in his life.</summary>
    public bool Meets(string screen) => screens.Add(screen);
}

/// <summary>What one day was like.</summary>
public sealed class Diary
{
    private const int StepsKept = 40;

    private readonly Queue<string> steps = new();
    private readonly Dictionary<string, float> payments = [];
    private string line = "";

    public List<string> Events { get; } = [];
    public List<string> Faults { get; } = [];

    /// <summary>The last taps.</summary>
    public IEnumerable<string> Steps => steps;

    public int Battles { get; set; }
    public int Wins { get; set; }

    /// <summary>Of the day and achievements.</summary>
    public int Missions { get; set; }

    /// <summary>Whatever else was to be had for nothing.</summary>
    public int Gifts { get; set; }

    /// <summary>Bought or made better in the hangar.</summary>
    public int News { get; set; }

    /// <summary>That he had not asked for.</summary>
    public int Popups { get; set; }

    public int LostTaps { get; set; }

    /// <summary>Battles in a row without anything new.</summary>
    public int LongestWait { get; set; }

    /// <summary>So far, and presses of the back key.</summary>
    public int Taps { get; private set; }

    public void Did(string step)
    {
        Taps++;
        if (steps.Count == StepsKept) steps.Dequeue();
        steps.Enqueue(step);
    }

    public void Book(MoneyTransactionInfo paid)
    {
        var cause = $"{(paid.transactionType == MoneyTransactionType.Increase ? "gets" : "pays")} {paid.moneyType}, {paid.where}: {paid.reason}";
        payments[cause] = payments.GetValueOrDefault(cause) + paid.amount;
    }

    /// <summary>Notes what he owns, while the game still runs.</summary>
    public void Close(int day, Memory memory)
    {
        Events.AddRange(payments.OrderByDescending(x => x.Value).Select(x => $"{x.Value,8:0} {x.Key}"));
        object[] cells =
        [
            day, memory.Battles, Math.Round(memory.CoinsEarned), CampaignLevelDI.GetTotalStarReached(), CampaignLevelDI.MaxLevelCompleted,
            Math.Round(ShipDI.GetListShipUnlocked().Max(Firepower.OfOwnedShip)), ShipDI.GetListShipUnlocked().Count,
            DroneDI.GetListDroneUnlocked().Count, MoneyDI.Coin, MoneyDI.Gem, Battles, Wins, Missions, (double)Popups / Math.Max(1, Battles),
            LongestWait, LostTaps, Faults.Count,
        ];
        line = string.Join('\t', cells.Select(x => string.Format(CultureInfo.InvariantCulture, "{0:0.#}", x)));
    }

    public override string ToString() => line;
}
