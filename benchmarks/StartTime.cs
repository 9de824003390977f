using System.Diagnostics;
using System.Text.RegularExpressions;

namespace Vantoria.Benchmarks;

/// <summary>Measures the time from starting the game's process to its first frame.</summary>
public sealed partial class StartTime : IBenchmark
{
    public IEnumerable<Figure> Measure(int effort)
    {
        var folder = Directory.CreateTempSubdirectory("vantoria-start-").FullName;
        var best = double.MaxValue;
        try
        {
            for (var i = 0; i < 3 * effort; i++) best = Math.Min(best, Start(folder));
        }
        finally
        {
            Directory.Delete(folder, recursive: true);
        }
        yield return new Figure("Process start to first frame", best, 1000, "ms");
    }

    private static double Start(string folder)
    {
        string[] arguments =
        [
            Path.Combine(AppContext.BaseDirectory, "vantoria.dll"), "--data", folder, "--shot", Path.Combine(folder, "first.png"), "--after", "0",
        ];
        var start = new ProcessStartInfo("dotnet", arguments)
        {
            RedirectStandardOutput = true,
            RedirectStandardError = true,
        };
        using var game = Process.Start(start)!;
        var errors = game.StandardError.ReadToEndAsync();
        game.StandardOutput.ReadToEnd();
        game.WaitForExit();
        var line = FirstFrameEntry().Match(File.ReadAllText(Path.Combine(folder, "log.txt")));
        if (game.ExitCode != 0 || !line.Success)
            throw new InvalidOperationException($"The game showed no frame (it needs a display): {errors.Result}");
        return double.Parse(line.Groups[1].Value);
    }

    [GeneratedRegex(@"First picture after (\d+) ms")]
    private static partial Regex FirstFrameEntry();
}
