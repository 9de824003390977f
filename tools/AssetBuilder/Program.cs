using Vantoria.AssetBuilder;
using Vantoria.AssetBuilder.Sound;

// Usage: AssetBuilder ASSETS-FOLDER OUTPUT-FOLDER
// Turns what designers edit into what the game loads. A step runs only when its files or the builder changed.
var source = Path.GetFullPath(args[0]);
var output = Path.GetFullPath(args[1]);

Step[] steps =
[
    new CopyStep("Database"),
    new CopyStep("BattleData"),
    new CopyStep("Shaders"),
    new SoundStep(),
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
        // The form that the build shows as an error with its place.
        Console.Error.WriteLine($"{(error as AssetException)?.File ?? step.Name}: error ASSET: {error.Message}");
    }
});
return failed ? 1 : 0;
