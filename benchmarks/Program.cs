using Vantoria.Benchmarks;

// One line a figure: name, our value, the peer's or the limit's, and how many times better ours is.
//   --quick       all figures within a minute
//   --only WORD   only the figures whose class name contains the word
IBenchmark[] all =
[
    new TableLoading(),
    new BattleLoading(),
    new ContactsAgainstPeer(),
    new BulletFrame(),
    new SpritesAgainstBare(),
    new SaveTree(),
    new BulletKindsFrame(),
    new TabChange(),
    new ShootingRangeFrame(),
    new ArsenalFrame(),
    new StartTime(),
];

var only = Array.IndexOf(args, "--only") is >= 0 and var at && at + 1 < args.Length ? args[at + 1] : "";
var effort = args.Contains("--quick") ? 1 : 8;
var result = 0;
foreach (var benchmark in all)
{
    if (!benchmark.GetType().Name.Contains(only, StringComparison.OrdinalIgnoreCase)) continue;
    try
    {
        foreach (var figure in benchmark.Measure(effort)) Console.WriteLine(figure.ToString());
    }
    catch (InvalidOperationException error)
    {
        // Two of them need a display, and the others do not.
        Console.Error.WriteLine($"{benchmark.GetType().Name}: {error.Message}");
        result = 1;
    }
}
return result;
