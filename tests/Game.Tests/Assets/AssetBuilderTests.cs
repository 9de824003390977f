using System.Diagnostics;

namespace Game.Tests.Assets;

public sealed class AssetBuilderTests : IDisposable
{
    /// <summary>Path of the asset builder, which is built together with these tests.</summary>
    internal static readonly string Builder = Path.Combine(
        AppContext.BaseDirectory.Replace(Path.Combine("tests", "Game.Tests"), Path.Combine("tools", "AssetBuilder")), "AssetBuilder.dll");

    private readonly string folder = Directory.CreateTempSubdirectory("vantoria-assets").FullName;

    private string Source => Path.Combine(folder, "source");

    public AssetBuilderTests()
    {
        Write(
            "Nimbrel/LocalizationSystem/Localization_Setting.json",
            """{"listLanguage": [{"id": "en"}], "listTextGroup": [{"name": "UI"}], "passwordFileSetup": "x"}""");
        Write("Settings/Save.json", """{"setupPassword": "x"}""");
        Write("Texts/Localization.json", "{}");
    }

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Fact]
    public void A_build_rebuilds_only_changed_or_corrupt_assets()
    {
        Write("Settings/One.json", "[1]");
        Write("Database/Two.json", "[2]");
        Write("Art/ui/dot.svg", """<svg xmlns="http://www.w3.org/2000/svg" width="4" height="4"/>""");
        var built = Path.Combine(folder, "build", "assets");
        HashSet<string> Build() => BuildInto(built);

        Assert.Superset(new HashSet<string> { "Art", "Database", "Fonts", "Nimbrel/LocalizationSystem", "Settings" }, Build());
        Assert.Empty(Build());

        Write("Settings/One.json", "[3]");
        Assert.Equal(["Settings"], Build());
        Assert.Equal("[3]", File.ReadAllText(Path.Combine(built, "Settings/One.json")));

        File.Delete(Path.Combine(Source, "Database/Two.json"));
        File.Delete(Path.Combine(built, "Art/ui-0.qoi"));
        Assert.Equal(["Art/ui-0.qoi"], BuiltFiles.FindDamaged(built));
        Assert.Equal(["Art", "Database"], Build().Order());
        Assert.False(File.Exists(Path.Combine(built, "Database/Two.json")));
        Assert.True(File.Exists(Path.Combine(built, "Art/ui-0.qoi")));

        File.WriteAllText(Path.Combine(built, "Settings/One.json"), "");
        Assert.Equal(["Settings/One.json"], BuiltFiles.FindDamaged(built));
        Assert.Equal(["Settings"], Build());
        Assert.Empty(Build());

        var stamp = BuiltFiles.GetStampPath(built, "Database");
        File.WriteAllText(stamp, File.ReadAllText(stamp) + "\nTw");
        Assert.Equal(["Database/"], BuiltFiles.FindDamaged(built));
        Assert.Equal(["Database"], Build());
    }

    [Fact]
    public async Task Parallel_builds_build_each_asset_only_once()
    {
        var built = Path.Combine(folder, "build", "assets");
        var steps = await Task.WhenAll(Task.Run(() => BuildInto(built)), Task.Run(() => BuildInto(built)));
        Assert.Empty(steps[0].Intersect(steps[1]));
        Assert.Empty(BuiltFiles.FindDamaged(built));
    }

    [Fact]
    public void A_failed_or_killed_build_keeps_the_old_assets()
    {
        var built = Path.Combine(folder, "build", "assets");
        var (table, atlas) = (Path.Combine(built, "Database/Prices.json"), Path.Combine(built, "Art/ui-0.qoi"));
        Write("Art/ui/dot.svg", """<svg xmlns="http://www.w3.org/2000/svg" width="4" height="4"/>""");
        Write("Database/Prices.json", "[]");
        BuildInto(built);

        Write("Database/Prices.json", """
            [
                { "id": "a", "price": 1 },
                { "id": "b", "price": 2 },
                { "id": "c", "prize": 3 },
                { "id": "d", "price": 4 },
                { "id": "e", "price": "5" }
            ]
            """);
        // Every build must report the errors until they are fixed.
        for (var i = 0; i < 2; i++)
            BuildInto(built,
                "Database/Prices.json(4): error ASSET: Unlike most rows, this one has prize (Number), lacks price (Number).",
                "Database/Prices.json(6): error ASSET: Unlike most rows, this one has price (String), lacks price (Number).");
        Assert.Equal("[]", File.ReadAllText(table));

        Write("Database/Prices.json", "[]");
        // The large image gives the test time to kill the builder while it works.
        Write("Art/ui/dot.svg", """<svg xmlns="http://www.w3.org/2000/svg" width="2000" height="2000"/>""");
        using (var builder = Programs.Start(Builder, Source, built))
        {
            while (!Directory.Exists(built + ".new/Art") && !builder.HasExited) Thread.Sleep(1);
            builder.Kill();
            builder.WaitForExit();
        }
        Assert.True(File.Exists(atlas));
        BuildInto(built);
        Assert.Empty(BuiltFiles.FindDamaged(built));
        Assert.False(Directory.Exists(built + ".new"));
    }

    [Fact]
    public void A_build_reports_unknown_enum_values_and_ids_in_tables()
    {
        Write("Database/Items.json", """[{ "id": "gem", "type": "Money" }, { "id": "coin", "type": "Money" }, { "id": "ship_1", "type": "Ship" }]""");
        // Gun ids are unchecked, because no table defines guns here. Text keys are never checked.
        Write("Database/Offers.json", """
            [
                { "level": 1, "gunId": "left", "keyName": "gem", "userTarget": "All", "items": [{ "id": "gem" }, { "id": "coin" }] },
                { "level": 2, "gunId": "right", "keyName": "coin", "userTarget": "Payers", "items": [{ "id": "ship_1" }] },
                { "level": 3, "gunId": "left", "keyName": "welcome", "userTarget": "Payer", "items": [
                    { "id": "gem" },
                    { "id": "cion" }] }
            ]
            """);
        BuildInto(Path.Combine(folder, "assets"),
            "Database/Offers.json(3): error ASSET: userTarget \"Payers\": must be one of All, NonPayer, Payer.",
            "Database/Offers.json(6): error ASSET: items.id \"cion\": no table defines this id; the closest one is \"coin\".");
    }

    [Fact]
    public void The_asset_builder_reports_sprites_for_a_chapter_or_enemy_that_does_not_exist()
    {
        void Draw(string name, int width) =>
            Write($"Art/{name}.svg", $"""<svg xmlns="http://www.w3.org/2000/svg" width="{width}" height="4"/>""");
        Draw("sky/winter", 8);
        Draw("enemy/gnat", 4);
        Draw("enemy_winter/gnat", 4);
        var built = Path.Combine(folder, "build", "assets");
        BuildInto(built);

        Draw("enemy_winter/bat", 4);
        Draw("enemy_winter/gnat", 5);
        Draw("enemy_wintre/gnat", 4);
        BuildInto(built,
            "Art/enemy_winter/bat.svg: error ASSET: is a costume for an enemy that does not exist, enemy/bat.svg",
            "Art/enemy_winter/gnat.svg: error ASSET: must have the same width, height and data-pivot as enemy/gnat.svg",
            "Art/enemy_wintre/gnat.svg: error ASSET: is a costume for a sky that does not exist, sky/wintre.svg");
    }

    [Fact]
    public void The_asset_builder_reports_a_copied_sprite_that_kept_the_names_of_the_original()
    {
        foreach (var name in (string[])["bell", "gong"])
            Write($"Art/ui/{name}.svg", """<svg xmlns="http://www.w3.org/2000/svg" width="4" height="4" data-also="Icon/bell"/>""");
        BuildInto(Path.Combine(folder, "build", "assets"),
            "Art/ui/gong.svg: error ASSET: the name \"Icon/bell\" is already used by ui/bell.svg; check both files' data-also");
    }

    [Fact]
    public void Clean_builds_produce_identical_music()
    {
        var instruments = Enumerable.Range(1, 9).Select(n => $$"""
            "player {{n}}": { "reverb": 0.{{n}}, "layers": [{ "wave": "saw", "voices": {{n}}, "env": [0.01, 0.{{n}}, 0.5, 0.1] }] }
            """);
        var patterns = Enumerable.Range(1, 9).Select(n => $"\"player {n}\": \"{n} . *\"");
        Write("Sound/Music/Tune.json", $$"""
            { "endless": true, "order": "all", "instruments": { {{string.Join(",", instruments)}} },
              "sections": { "all": { "chords": "C Am", "play": { {{string.Join(",", patterns)}} } } } }
            """);
        byte[] Build(string name)
        {
            BuildInto(Path.Combine(folder, name, "assets"));
            return File.ReadAllBytes(Path.Combine(folder, name, "assets/Sound/Music/Tune.tune"));
        }

        var first = Build("first");
        Assert.Contains(first[44..], sample => sample != 0);
        Assert.Equal(first, Build("second"));
    }

    [Fact]
    public void Chords_joined_by_a_hyphen_share_a_bar()
    {
        foreach (var (name, chords, pattern) in new[] { ("Chords", "C-F", "r"), ("Notes", "C", "C4 F4") })
            Write($"Sound/Music/{name}.json", $$"""
                { "endless": true, "order": "all", "instruments": { "bass": { "layers": [{ "wave": "saw" }] } },
                  "sections": { "all": { "chords": "{{chords}}", "play": { "bass": "{{pattern}}" } } } }
                """);
        var built = Path.Combine(folder, "assets");
        BuildInto(built);
        byte[] Tune(string name) => File.ReadAllBytes(Path.Combine(built, $"Sound/Music/{name}.tune"));
        Assert.Equal(Tune("Notes"), Tune("Chords"));
    }

    private void Write(string file, string text)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.Combine(Source, file))!);
        File.WriteAllText(Path.Combine(Source, file), text);
    }

    /// <summary>Runs the builder, checks its errors, and returns the steps that built something.</summary>
    private HashSet<string> BuildInto(string built, params string[] errors)
    {
        var command = Programs.Command(Builder, Source, built);
        command.RedirectStandardError = true;
        using var builder = Process.Start(command)!;
        var output = builder.StandardOutput.ReadToEndAsync();
        var errorOutput = builder.StandardError.ReadToEnd().Replace(Source + Path.DirectorySeparatorChar, "");
        Assert.Equal(errors, errorOutput.Split('\n', StringSplitOptions.RemoveEmptyEntries));
        builder.WaitForExit();
        Assert.Equal(errors.Length > 0 ? 1 : 0, builder.ExitCode);
        // Each line looks like "Assets: Art built in 0.1 s".
        return [.. output.Result.Split('\n', StringSplitOptions.RemoveEmptyEntries).Select(line => line.Split(' ')[1])];
    }
}
