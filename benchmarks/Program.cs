using Vantoria.Benchmarks;

// Prints each result, its baseline (another library's result or our own limit), and how many times better our result is.
//   --quick       run all benchmarks within a minute
//   --only WORD   run only the benchmarks whose class name contains the word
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

var only = Array.IndexOf(args, "--only") is >= 0 and var index && index + 1 < args.Length ? args[index + 1] : "";
var effort = args.Contains("--quick") ? 1 : 8;
var exitCode = 0;
foreach (var benchmark in all)
{
    if (!benchmark.GetType().Name.Contains(only, StringComparison.OrdinalIgnoreCase)) continue;
    try
    {
        foreach (var figure in benchmark.Measure(effort)) Console.WriteLine(figure.ToString());
    }
    catch (InvalidOperationException error)
    {
        // Continue with the other benchmarks. This one may have failed only because it needs a display.
        Console.Error.WriteLine($"{benchmark.GetType().Name}: {error.Message}");
        exitCode = 1;
    }
}
return exitCode;
