using System.CommandLine;
using Vantoria.Gallery;
using Vantoria.Pilot;

// Plays battles without a window, with a typical player's equipment, and prints one line per level.
if (args is [PilotProcesses.WorkerArgument])
{
    PilotProcesses.Serve();
    return 0;
}

var mode = new Argument<Mode>("mode") { Description = "campaign, boss, endless, or arena (a single boss against the player's best ship)." };
var levels = new Argument<string>("levels") { Description = "Such as 1-120, 7, or 4,8,12." };
var owned = new Option<string>("--owned")
{
    Description = "Equipment of the pilot; only \"typical\" is available.", DefaultValueFactory = _ => "typical",
};
owned.AcceptOnlyFromAmong("typical");
var day = new Option<int>("--day") { Description = "Use the typical player's equipment on this day, instead of when they first reach the battle." };
var ship = new Option<OwnedShip?>("--ship")
{
    Description = "Ship to fly instead of the typical player's, as Economy prints it: \"ship_7 p18 b15 e3\".",
    CustomParser = result =>
    {
        var asked = OwnedShip.Parse(result.Tokens[0].Value);
        if (asked is null)
            result.AddError(
                $"Invalid --ship \"{result.Tokens[0].Value}\". Give its id, power, gun level and evolution, as in \"ship_7 p18 b15 e3\".");
        return asked;
    },
};
var difficulty = new Option<DifficultType>("--difficulty") { DefaultValueFactory = _ => DifficultType.Easy };
var tries = new Option<int>("--tries") { Description = "Battles per level.", DefaultValueFactory = _ => 5 };
var seed = new Option<int>("--seed") { Description = "Random seed of the first try.", DefaultValueFactory = _ => 1 };
var skill = new Option<float>("--skill")
{
    Description = "Skill of the pilot: 0 is clumsy, 0.5 average, 1 very good.", DefaultValueFactory = _ => 0.5f,
};
var pilots = new Option<int>("--pilots")
{
    Description = "Number of parallel processes.", DefaultValueFactory = _ => Math.Max(1, Environment.ProcessorCount / 2),
};

var command = new RootCommand("An autopilot that plays battles.") { mode, levels, owned, day, ship, difficulty, tries, seed, skill, pilots };
command.SetAction(parsed =>
{
    var last = Flight.Count(parsed.GetValue(mode));
    if (LevelsIn(parsed.GetValue(levels)!, last) is not { } asked)
    {
        Console.Error.WriteLine($"Invalid levels \"{parsed.GetValue(levels)}\". Use numbers from 1 to {last}, as in 1-12, 7 or 4,8,12.");
        return 2;
    }
    var count = parsed.GetValue(tries);
    var orders =
        from level in asked
        from turn in Enumerable.Range(0, count)
        select new Order(
            parsed.GetValue(mode), level, parsed.GetValue(difficulty), parsed.GetValue(seed) + turn, parsed.GetValue(skill), parsed.GetValue(day),
            parsed.GetValue(ship));
    var flown = new Dictionary<int, List<Outcome>>();
    var faults = 0;
    var next = 0;
    var reports = new List<LevelReport>();
    Console.WriteLine(LevelReport.Head);
    PilotProcesses.Fly(orders, parsed.GetValue(pilots), (order, outcome) =>
    {
        if (!flown.TryGetValue(order.Level, out var known)) flown[order.Level] = known = [];
        known.Add(outcome);
        if (outcome.Fault is { } fault)
        {
            faults++;
            Console.Error.WriteLine($"{order.Mode} {order.Level}, seed {order.Seed}: {fault}");
        }
        // The battles end in any order, but the reports are printed in the order of the levels.
        for (; next < asked.Count && flown.TryGetValue(asked[next], out var done) && done.Count == count; next++)
        {
            if (done.FindAll(x => x.Deaths.Length > 0) is not { Count: > 0 } ended) continue;
            reports.Add(new LevelReport(asked[next], ended));
            Console.WriteLine(reports[^1]);
        }
    });
    if (reports.Count > 0) Console.WriteLine(LevelSummary.Of(reports));
    return faults > 0 ? 1 : 0;
});

var days = new Argument<int>("days");
var minutes = new Option<double>("--minutes") { Description = "Minutes of play per day.", DefaultValueFactory = _ => 20.0 };
var folder = new Option<DirectoryInfo?>("--data") { Description = "Continue with the save in this folder, and keep it.", HelpName = "DIR" };
var from = new Option<int>("--from") { Description = "Number of the first day, when continuing a save.", DefaultValueFactory = _ => 1 };
var marks = new Option<bool>("--marks") { Description = "Print a line after each change of the save.", Hidden = true };
var story = new Option<bool>("--story") { Description = "Print each day's diary, too." };
var life = new Command("life", "Simulate a player for a number of days, who taps what is visible. Prints one line per day.")
{
    days, minutes, seed, folder, from, story, marks,
};
life.SetAction(parsed => Life.Live(
    parsed.GetValue(days), parsed.GetValue(minutes), parsed.GetValue(seed), parsed.GetValue(folder)?.FullName, parsed.GetValue(from),
    parsed.GetValue(story), parsed.GetValue(marks)));
command.Add(life);
return command.Parse(args).Invoke();

// Parses a list of levels, such as "3,5-8". Returns null if it is invalid.
static List<int>? LevelsIn(string text, int last)
{
    var levels = new List<int>();
    foreach (var part in text.Split(','))
    {
        var ends = part.Split('-');
        if (ends.Length > 2 || !int.TryParse(ends[0], out var from) || !int.TryParse(ends[^1], out var to)) return null;
        if (from < 1 || to < from || to > last) return null;
        levels.AddRange(Enumerable.Range(from, to - from + 1));
    }
    return levels;
}
