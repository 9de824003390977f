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
}
