using Vantoria.AssetBuilder;
using Vantoria.AssetBuilder.Levels;
using Vantoria.AssetBuilder.Sound;

// Usage: AssetBuilder ASSETS-FOLDER OUTPUT-FOLDER
// Converts the designers' files into those that the game loads.
var source = Path.GetFullPath(args[0]);
var output = Path.TrimEndingDirectorySeparator(Path.GetFullPath(args[1]));
Directory.CreateDirectory(output);
using var buildLock = WaitForOtherBuilds(output + ".lock");
DeleteScratch();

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
DeleteScratch();
return failed ? 1 : 0;

void DeleteScratch()
{
    // Delete files that this build has replaced, or that a killed build has left behind.
    if (Directory.Exists(Step.ScratchOf(output))) Directory.Delete(Step.ScratchOf(output), recursive: true);
}

// Two simultaneous builds would delete each other's files.
static FileStream WaitForOtherBuilds(string lockFile)
{
    while (true)
    {
        try
        {
            // The lock ends with this process, even if it is killed.
            return new FileStream(lockFile, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
        }
        catch (IOException) when (File.Exists(lockFile))
        {
            Thread.Sleep(100);
        }
    }
}
