using Vantoria.AssetBuilder;
using Vantoria.AssetBuilder.Levels;
using Vantoria.AssetBuilder.Sound;

// Usage: AssetBuilder ASSETS-FOLDER OUTPUT-FOLDER
// Turns what designers edit into what the game loads. A step runs only when its files or the builder changed.
var source = Path.GetFullPath(args[0]);
var output = Path.GetFullPath(args[1]);

Step[] steps =
[
    new DatabaseStep(),
    new BattleDataStep(),
    new CopyStep("Settings"),
    new CopyStep("Shaders"),
    new SoundStep(),
    new ArtStep(),
    new IconStep(),
    new FontStep(),
    new TextStep(),
    new OlderStoreStep(),
    new GameDataStep(),
];

var failed = false;
Parallel.ForEach(steps, step =>
{
    try
    {
        step.RunIfChanged(source, output);
    }
    catch (Exception error)
    {
        failed = true;
        foreach (var one in (error as AggregateException)?.InnerExceptions ?? [error])
            Console.Error.WriteLine((one as AssetException ?? new AssetException(step.Name, one.Message)).Line);
    }
});
return failed ? 1 : 0;
