using System.Globalization;
using Vantoria.Pilot;

// An autopilot fights bosses, many times faster than a player, and prints a line each.
// Usage: Pilot arena 1-30 [--difficulty easy] [--tries 20] [--skill 0.5] [--seed 1]
const int LevelsPerBoss = 4;
CultureInfo.CurrentCulture = CultureInfo.InvariantCulture;
if (args is not ["arena", var range, .. var options])
{
    Console.Error.WriteLine("Usage: Pilot arena 1-30 [--difficulty easy] [--tries 20] [--skill 0.5] [--seed 1]");
    return 1;
}

string Option(string name, string usual) =>
    Array.IndexOf(options, $"--{name}") is var at and >= 0 && at + 1 < options.Length ? options[at + 1] : usual;
var difficult = Enum.Parse<DifficultType>(Option("difficulty", "easy"), ignoreCase: true);
var (tries, seed, skill) = (int.Parse(Option("tries", "20")), int.Parse(Option("seed", "1")), float.Parse(Option("skill", "0.5")));
var ends = range.Split('-').Select(int.Parse).ToArray();

Console.WriteLine("boss\tunhurt %\thits\tseconds\tmost shots\thits by attack");
for (var boss = ends[0]; boss <= ends[^1]; boss++)
{
    var fights = Enumerable.Range(seed, tries).Select(x => ArenaFight.Run($"boss_{boss}", boss * LevelsPerBoss, difficult, skill, x)).ToList();
    if (fights.Find(x => !x.Won) is { } endless) Console.Error.WriteLine($"boss_{boss} still stands after {endless.Seconds:0} s.");
    var unhurt = 100f * fights.Count(x => x.Hits.Count == 0) / tries;
    var seconds = fights.Select(x => x.Seconds).Order().ElementAt(tries / 2);
    var byAttack = fights.SelectMany(x => x.Hits).CountBy(x => x).OrderBy(x => x.Key).Select(x => $"{x.Key}:{x.Value}");
    var (hits, shots) = (fights.Average(x => x.Hits.Count), fights.Max(x => x.MostShots));
    Console.WriteLine($"{boss}\t{unhurt:0}\t{hits:0.0}\t{seconds:0}\t{shots}\t{string.Join(" ", byAttack)}");
}
return 0;
