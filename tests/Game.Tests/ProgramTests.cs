using System.Diagnostics;
using System.Text.RegularExpressions;

namespace Game.Tests;

/// <summary>What the program says about itself.</summary>
public sealed partial class ProgramTests
{
    private static readonly string Game =
        Path.Combine(AppContext.BaseDirectory.Replace(Path.Combine("tests", "Game.Tests"), Path.Combine("src", "Vantoria")), "vantoria.dll");

    [GeneratedRegex("^  .*?(--[a-z]+)", RegexOptions.Multiline)]
    private static partial Regex OptionInHelp { get; }

    private static string Ask(params string[] arguments)
    {
        using var program = Programs.Start(Game, arguments);
        return program.StandardOutput.ReadToEnd();
    }

    [Fact]
    public void The_help_names_every_option()
    {
        // Asked as a shell does that completes a line.
        var known = Ask("[suggest:2]", "--").Split('\n', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries);
        Assert.Contains("--gallery", known);
        Assert.Equal(known.Order(), OptionInHelp.Matches(Ask("--help")).Select(option => option.Groups[1].Value).Order());
    }

    /// <summary>What lies beside the player's saves after each start. None of them finds a window, which comes later than the first save.</summary>
    [Theory]
    [InlineData("vantoria")]
    [InlineData("vantoria-gallery", "--gallery")]
    [InlineData("vantoria-gallery", "--gallery", "reports")]
    [InlineData("", "--gallery", "reports", "--shot", "x.png")]
    [InlineData("", "--gallery", "level 1", "--film", "x")]
    [InlineData("", "--pictures", "x")]
    [InlineData("", "--gallery", "--data", "x")]
    public void Only_the_game_itself_saves_in_the_players_folder(string expected, params string[] arguments)
    {
        var home = Directory.CreateTempSubdirectory("vantoria-test-");
        try
        {
            var (saves, passing) = (home.CreateSubdirectory("saves"), home.CreateSubdirectory("passing"));
            var start = Programs.Command(Game, arguments);
            start.WorkingDirectory = home.FullName;
            start.RedirectStandardError = true;
            foreach (var (name, value) in new[] { ("DISPLAY", ""), ("XDG_DATA_HOME", saves.FullName), ("TMPDIR", passing.FullName) })
                start.Environment[name] = value;
            using var program = Process.Start(start)!;
            var said = program.StandardError.ReadToEnd();
            program.WaitForExit();
            Assert.Contains("No window can be opened", said);
            Assert.Equal(expected, string.Join(" ", saves.EnumerateDirectories().Select(folder => folder.Name)));
            Assert.Empty(passing.EnumerateDirectories("vantoria*"));
        }
        finally
        {
            home.Delete(recursive: true);
        }
    }
}
