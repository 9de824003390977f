using System.Diagnostics;
using System.Text.RegularExpressions;

namespace Game.Tests;

/// <summary>Checks the program's help text, and that its tools do not touch the player's save.</summary>
public sealed partial class ProgramTests
{
    private static readonly string Game =
        Path.Combine(AppContext.BaseDirectory.Replace(Path.Combine("tests", "Game.Tests"), Path.Combine("src", "Vantoria")), "vantoria.dll");

    [GeneratedRegex("^  .*?(--[a-z]+)", RegexOptions.Multiline)]
    private static partial Regex OptionInHelp { get; }

    private static string Run(params string[] arguments)
    {
        using var program = Programs.Start(Game, arguments);
        return program.StandardOutput.ReadToEnd();
    }

    [Fact]
    public void The_help_text_lists_every_option()
    {
        // The program suggests all options for shell completion.
        var options = Run("[suggest:2]", "--").Split('\n', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries);
        Assert.Contains("--gallery", options);
        Assert.Equal(options.Order(), OptionInHelp.Matches(Run("--help")).Select(option => option.Groups[1].Value).Order());
    }

    /// <summary>Without a display, the program fails, but only after it has opened the save.</summary>
    [Theory]
    [InlineData("vantoria")]
    [InlineData("vantoria-gallery", "--gallery")]
    [InlineData("vantoria-gallery", "--gallery", "reports")]
    [InlineData("", "--gallery", "reports", "--shot", "x.png")]
    [InlineData("", "--gallery", "level 1", "--film", "x")]
    [InlineData("", "--pictures", "x")]
    [InlineData("", "--gallery", "--data", "x")]
    public void Gallery_and_screenshot_runs_do_not_touch_the_players_save(string expected, params string[] arguments)
    {
        var home = Directory.CreateTempSubdirectory("vantoria-test-");
        try
        {
            var (saves, temporary) = (home.CreateSubdirectory("saves"), home.CreateSubdirectory("passing"));
            var start = Programs.Command(Game, arguments);
            start.WorkingDirectory = home.FullName;
            start.RedirectStandardError = true;
            foreach (var (name, value) in new[] { ("DISPLAY", ""), ("XDG_DATA_HOME", saves.FullName), ("TMPDIR", temporary.FullName) })
                start.Environment[name] = value;
            using var program = Process.Start(start)!;
            var errorOutput = program.StandardError.ReadToEnd();
            program.WaitForExit();
            Assert.Contains("No window can be opened", errorOutput);
            Assert.Equal(expected, string.Join(" ", saves.EnumerateDirectories().Select(folder => folder.Name)));
            Assert.Empty(temporary.EnumerateDirectories("vantoria*"));
        }
        finally
        {
            home.Delete(recursive: true);
        }
    }
}
