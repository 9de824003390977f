namespace Game.Tests.Assets;

public sealed class AssetBuilderTests
{
    /// <summary>Built together with these tests.</summary>
    private static readonly string Builder = Path.Combine(
        AppContext.BaseDirectory.Replace(Path.Combine("tests", "Game.Tests"), Path.Combine("tools", "AssetBuilder")), "AssetBuilder.dll");

    [Fact]
    public void Only_what_changed_or_was_damaged_is_built_again()
    {
        var folder = Directory.CreateTempSubdirectory("vantoria-assets").FullName;
        var (source, built) = (Path.Combine(folder, "source"), Path.Combine(folder, "build", "assets"));
        foreach (var (file, text) in new Dictionary<string, string>
        {
            ["Settings/One.json"] = "[1]",
            ["Settings/Localization.json"] = """{"listLanguage": [{"id": "en"}], "listTextGroup": [{"name": "UI"}], "passwordFileSetup": "x"}""",
            ["Settings/Save.json"] = """{"setupPassword": "x"}""",
            ["Texts/Localization.json"] = "{}",
            ["Database/Two.json"] = "[2]",
            ["Art/ui/dot.svg"] = """<svg xmlns="http://www.w3.org/2000/svg" width="4" height="4"/>""",
        })
        {
            Directory.CreateDirectory(Path.GetDirectoryName(Path.Combine(source, file))!);
            File.WriteAllText(Path.Combine(source, file), text);
        }

        Assert.Superset(new HashSet<string> { "Art", "Database", "Fonts", "Settings", "Texts" }, Build());
        Assert.Empty(Build());

        File.WriteAllText(Path.Combine(source, "Settings/One.json"), "[3]");
        Assert.Equal(["Settings"], Build());
        Assert.Equal("[3]", File.ReadAllText(Path.Combine(built, "Settings/One.json")));

        File.Delete(Path.Combine(source, "Database/Two.json"));
        File.Delete(Path.Combine(built, "Art/ui-0.qoi"));
        Assert.Equal(["Art", "Database"], Build().Order());
        Assert.False(File.Exists(Path.Combine(built, "Database/Two.json")));
        Assert.True(File.Exists(Path.Combine(built, "Art/ui-0.qoi")));

        File.WriteAllText(Path.Combine(built, "Settings/One.json"), "");
        Assert.Equal(["Settings"], Build());
        Assert.Empty(Build());
        Directory.Delete(folder, recursive: true);

        HashSet<string> Build()
        {
            using var builder = Programs.Start(Builder, source, built);
            var said = builder.StandardOutput.ReadToEnd();
            builder.WaitForExit();
            Assert.Equal(0, builder.ExitCode);
            // "Assets: Art built in 0.1 s"
            return [.. said.Split('\n', StringSplitOptions.RemoveEmptyEntries).Select(line => line.Split(' ')[1])];
        }
    }
}
