using System.CommandLine;
using Vantoria.Gallery;
using Vantoria.Pilot;

// Plays battles without a window, with what a typical player owns by then, and prints one line a level, and one with the sums.
if (args is [Crew.Duty])
{
    Crew.Serve();
    return 0;
}

var mode = new Argument<Mode>("mode") { Description = "campaign, boss, endless, or arena: a boss alone against the player's best ship." };
var levels = new Argument<string>("levels") { Description = "Such as 1-120, 7, or 4,8,12." };
var owned = new Option<string>("--owned") { Description = "What the pilot has; there is only \"typical\".", DefaultValueFactory = _ => "typical" };
owned.AcceptOnlyFromAmong("typical");
var day = new Option<int>("--day") { Description = "With what he owns on that day, instead of when he first comes to the battle." };
var ship = new Option<OwnedShip?>("--ship")
{
    Description = "Flown instead of his own, written as Economy prints it: \"ship_7 p18 b15 e3\".",
    CustomParser = result =>
    {
        var asked = OwnedShip.Parse(result.Tokens[0].Value);
        if (asked is null) result.AddError($"--ship \"{result.Tokens[0].Value}\": ask for power, gun level and evolution as in \"ship_7 p18 b15 e3\".");
        return asked;
    },
};
var difficulty = new Option<DifficultType>("--difficulty") { DefaultValueFactory = _ => DifficultType.Easy };
var tries = new Option<int>("--tries") { Description = "Battles a level.", DefaultValueFactory = _ => 5 };
var seed = new Option<int>("--seed") { Description = "Of the first try.", DefaultValueFactory = _ => 1 };
var skill = new Option<float>("--skill") { Description = "0 is clumsy, 0.5 average, 1 very good.", DefaultValueFactory = _ => 0.5f };
var pilots = new Option<int>("--pilots")
{
    Description = "Processes at once.", DefaultValueFactory = _ => Math.Max(1, Environment.ProcessorCount / 2),
};

var command = new RootCommand("An autopilot that plays battles.") { mode, levels, owned, day, ship, difficulty, tries, seed, skill, pilots };
command.SetAction(parsed =>
{
    var last = Flight.Count(parsed.GetValue(mode));
    if (LevelsIn(parsed.GetValue(levels)!, last) is not { } asked)
    {
        Console.Error.WriteLine($"\"{parsed.GetValue(levels)}\": ask for 1 to {last}, as in 1-12, 7 or 4,8,12.");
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
    Crew.Fly(orders, parsed.GetValue(pilots), (order, outcome) =>
    {
        if (!flown.TryGetValue(order.Level, out var known)) flown[order.Level] = known = [];
        known.Add(outcome);
        if (outcome.Fault is { } fault)
        {
            faults++;
            Console.Error.WriteLine($"{order.Mode} {order.Level}, seed {order.Seed}: {fault}");
        }
        // In order, whoever is ready first.
        for (; next < asked.Count && flown.TryGetValue(asked[next], out var done) && done.Count == count; next++)
        {
            if (done.FindAll(x => x.Deaths.Length > 0) is not { Count: > 0 } ended) continue;
            reports.Add(new LevelReport(asked[next], ended));
            Console.WriteLine(reports[^1]);
        }
    });
    if (reports.Count > 0) Console.WriteLine(LevelSums.Of(reports));
    return faults > 0 ? 1 : 0;
});

var days = new Argument<int>("days");
var minutes = new Option<double>("--minutes") { Description = "That he plays each day.", DefaultValueFactory = _ => 20.0 };
var folder = new Option<DirectoryInfo?>("--data") { Description = "Goes on with the save in this folder, and keeps it.", HelpName = "DIR" };
var from = new Option<int>("--from") { Description = "The first day, for who goes on with a save.", DefaultValueFactory = _ => 1 };
var marks = new Option<bool>("--marks") { Description = "Prints a line after each change of the save.", Hidden = true };
var story = new Option<bool>("--story") { Description = "Prints each day's diary, too." };
var life = new Command("life", "Somebody lives in the game for so many days, by tapping what he sees. One line a day.")
{
    days, minutes, seed, folder, from, story, marks,
};
life.SetAction(parsed => Life.Live(
    parsed.GetValue(days), parsed.GetValue(minutes), parsed.GetValue(seed), parsed.GetValue(folder)?.FullName, parsed.GetValue(from),
    parsed.GetValue(story), parsed.GetValue(marks)));
command.Add(life);
return command.Parse(args).Invoke();

// None when there is anything else in the text, or a level that does not exist.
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
