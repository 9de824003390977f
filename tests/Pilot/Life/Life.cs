using System.Globalization;
using Nimbrel.SaveGameSystem;
using Vantoria.Gallery;

namespace Vantoria.Pilot;

/// <summary>Simulates a player who only taps what is visible. The game is restarted for each simulated day.</summary>
public static class Life
{
    private static readonly string[] Columns =
    [
        "day", "battles", "coins earned", "stars", "level", "firepower", "ships", "drones", "coins", "gems", "battles today", "wins",
        "missions claimed", "popups closed between two battles",
        "longest wait for something new (battles)", "taps that led nowhere", "faults",
    ];

    private static string lastMark = "";

    /// <param name="firstDay">Number of the first day, for continuing an existing save.</param>
    /// <param name="printsDiary">True to print a diary of each day.</param>
    /// <param name="printsMarks">True to print the time and a hash of the save ("mark") after each frame that changed it.</param>
    /// <returns>Exit code: 0 if no day had a fault, otherwise 1.</returns>
    public static int Live(int days, double minutes, int seed, string? dataFolder, int firstDay, bool printsDiary, bool printsMarks)
    {
        var folder = dataFolder ?? Directory.CreateTempSubdirectory("vantoria-life-").FullName;
        var memory = new Memory();
        var faults = 0;
        Console.WriteLine(string.Join('\t', Columns));
        for (var day = firstDay; day < firstDay + days && faults == 0; day++)
        {
            var today = LiveOneDay(folder, memory, day, minutes, seed, printsMarks ? PrintMark : null);
            Console.WriteLine(today);
            if (printsDiary) Console.WriteLine(string.Join('\n', today.Events));
            foreach (var fault in today.Faults) Console.Error.WriteLine($"Day {day}: {fault}");
            if (today.Faults.Count > 0) Console.Error.WriteLine($"Actions before that:\n{string.Join('\n', today.Steps)}");
            faults += today.Faults.Count;
        }
        if (dataFolder is null && faults == 0) Directory.Delete(folder, recursive: true);
        else Console.Error.WriteLine($"The save is kept in {folder}.");
        return faults > 0 ? 1 : 0;
    }

    /// <param name="memory">What the player knows from earlier days.</param>
    public static Diary LiveOneDay(string folder, Memory memory, int day, double minutes, int seed, Action? eachFrame = null)
    {
        using var host = new Host(seed * 1000 + day, folder) { FramesPerSecond = Gallery.Autopilot.FramesPerSecond };
        // The simulated player starts the game at 7 p.m.
        host.Calendar.Now = host.Calendar.Now.Date.AddDays(day - 1).AddHours(19);
        using var senses = new Senses(host, memory, eachFrame);
        new SimulatedPlayer(senses, memory, seed * 1000 + day).PlayDay(minutes);
        senses.Diary.Close(day, memory);
        return senses.Diary;
    }

    /// <summary>Prints the time in milliseconds and a hash of the save if the save has changed.</summary>
    private static void PrintMark()
    {
        if (!SaveGame.IsDefaultLoggedIn || SaveMarks.Of(SaveGame.Default) is var mark && mark == lastMark) return;
        lastMark = mark;
        Console.WriteLine($"{Environment.TickCount64} {mark}");
    }
}

/// <summary>What a simulated player knows from earlier days.</summary>
public sealed class Memory
{
    private readonly HashSet<string> screens = [];

    public int Battles { get; set; }

    public double CoinsEarned { get; set; }

    /// <summary>Number of consecutive defeats on the player's next campaign level. A purchase resets it.</summary>
    public int Defeats { get; set; }

    public int BattlesSincePurchase { get; set; }

    /// <summary>Returns true if the player sees this screen for the first time, and remembers it.</summary>
    public bool IsFirstTime(string screen) => screens.Add(screen);
}

/// <summary>Record of one simulated day.</summary>
public sealed class Diary
{
    private const int StepsKept = 40;

    private readonly Queue<string> steps = new();
    private readonly Dictionary<string, float> payments = [];
    private string line = "";

    public List<string> Events { get; } = [];
    public List<string> Faults { get; } = [];

    /// <summary>The last taps, included in fault reports.</summary>
    public IEnumerable<string> Steps => steps;

    public int Battles { get; set; }
    public int Wins { get; set; }

    /// <summary>Number of daily missions and achievements claimed.</summary>
    public int Missions { get; set; }

    /// <summary>Number of free rewards claimed, not counting those of missions and achievements.</summary>
    public int Gifts { get; set; }

    /// <summary>Number of purchases and upgrades in the hangar.</summary>
    public int Upgrades { get; set; }

    /// <summary>Number of popups that opened automatically.</summary>
    public int Popups { get; set; }

    public int LostTaps { get; set; }

    /// <summary>Largest number of consecutive battles without a purchase.</summary>
    public int LongestWait { get; set; }

    /// <summary>Number of taps so far, including presses of the back key.</summary>
    public int Taps { get; private set; }

    public void RecordTap(string step)
    {
        Taps++;
        if (steps.Count == StepsKept) steps.Dequeue();
        steps.Enqueue(step);
    }

    public void RecordPayment(MoneyTransactionInfo paid)
    {
        var cause = $"{(paid.transactionType == MoneyTransactionType.Increase ? "gets" : "pays")} {paid.moneyType}, {paid.where}: {paid.reason}";
        payments[cause] = payments.GetValueOrDefault(cause) + paid.amount;
    }

    /// <summary>Summarises the day for <see cref="ToString"/>. The game must still be running, because this reads the save.</summary>
    public void Close(int day, Memory memory)
    {
        Events.AddRange(payments.OrderByDescending(x => x.Value).Select(x => $"{x.Value,8:0} {x.Key}"));
        object[] cells =
        [
            day, memory.Battles, Math.Round(memory.CoinsEarned), CampaignLevelDI.GetTotalStarReached(), CampaignLevelDI.MaxLevelCompleted,
            Math.Round(ShipDI.GetListShipUnlocked().Max(id => OwnedShip.FromSave(id).Damage)), ShipDI.GetListShipUnlocked().Count,
            DroneDI.GetListDroneUnlocked().Count, MoneyDI.Coin, MoneyDI.Gem, Battles, Wins, Missions, (double)Popups / Math.Max(1, Battles),
            LongestWait, LostTaps, Faults.Count,
        ];
        line = string.Join('\t', cells.Select(x => string.Format(CultureInfo.InvariantCulture, "{0:0.#}", x)));
    }

    public override string ToString() => line;
}
