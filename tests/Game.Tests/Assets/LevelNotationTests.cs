using System.Diagnostics;
using System.Text.Json;

namespace Game.Tests.Assets;

/// <summary>Output folder shared by all <see cref="LevelNotationTests"/>, so that the fonts are built only once.</summary>
public sealed class SharedBuild : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("vantoria-built").FullName;

    public string Assets => Path.Combine(folder, "assets");

    public void Dispose() => Directory.Delete(folder, recursive: true);
}

/// <summary>Tests how level files written by designers are converted into battle data.</summary>
public sealed class LevelNotationTests : IClassFixture<SharedBuild>, IDisposable
{
    private const string Formations = """
        # Row
        3 scout! | row -2 2 4 | top 1.6 | 1+0.5 | | 3@3 | level
        @turret -2 4
        """;

    private readonly string folder = Directory.CreateTempSubdirectory("vantoria-levels").FullName;

    private readonly string built;

    public LevelNotationTests(SharedBuild shared)
    {
        built = shared.Assets;
        Write(
            "Nimbrel/LocalizationSystem/Localization_Setting.json",
            """{"listLanguage": [{"id": "en"}], "listTextGroup": [{"name": "UI"}], "passwordFileSetup": "x"}""");
        Write("Settings/Save.json", """{"setupPassword": "x"}""");
        Write("Texts/Localization.json", "{}");
        Write(
            "Levels/Enemies.txt",
            "hit points 1,20 5,28\ngun levels 2 3\nscout 3 flies | 3@3\ngnat 1 flies\nrock 4 falls\nshark 8 chases\nturret 12 stands | 3@4");
        Write("Levels/Formations.txt", Formations);
        string[] enemyIds = ["scout", "gnat", "rock", "shark", "turret", "boss_1", "mini_1", "chief_scout", "chief_gnat"];
        Write("Database/Enemy Table.json", $"[{string.Join(", ", enemyIds.Select(x => $$"""{"enemyId": "{{x}}"}"""))}]");
    }

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Fact]
    public void The_asset_builder_converts_a_level_file_into_the_data_of_its_waves()
    {
        Write("Levels/One.txt", """
            level 1 Before
            # Wave
            use Row
            level 2 Before
            # Wave
            use Row
            level 3 First
            guests gnat
            tough 1 2
            # Start
            2 scout!last | at -1,4 1,3 | left 2 | 0+0.4 | dive 2+0.5 4 | 3@4 | 8%
            1 rock | at 2 | fall 2.5
            2 gnat | at -3,5 3,5 | top 2 | 0 | | | 5%
            sway x 0.6 4
            # A changed row
            use Row | mirror | after 2 | scout=gnat | gift power
            1 gnat | at 0,-1
            @mini_1 0 4
            """);
        Assert.Equal([], Build());

        var moves = Read("BattleData/MoveData/campaign_3_1");
        Assert.Equal(
            """{"moveDataType":0,"delayStart":0.4,"durationMove":2,"totalPaths":[{"x":-4.1,"y":3},{"x":1,"y":3}]"""
            + ""","isMoveAround":true,"isLoopMoveAround":true,"delayStartMoveAround":2.5,"delayNextMoveAround":4}""",
            moves[1].GetRawText());
        Assert.Equal("""{"moveDataType":1,"delayStart":0,"appearPosX":2,"fallSpeed":2.5}""", moves[2].GetRawText());
        Assert.Equal("""{"id":"scout","hp":54,"dropData":{"isDrop":true,"percentDrop":8},"point":1}""",
            Read("BattleData/StatData/campaign_3_1")[1].GetRawText());
        // Without a leader, each enemy of a group may drop a random pickup.
        Assert.All(Read("BattleData/StatData/campaign_3_1").EnumerateArray().Skip(3), x => Assert.Contains("\"percentDrop\":5", x.GetRawText()));
        Assert.Equal("""{"combatDataType":0,"isFire":true,"isLoop":true,"delayStart":3,"speedBullet":4}""",
            Read("BattleData/CombatData/campaign_3_1")[0].GetRawText());

        var template = Read("BattleData/WaveTemplate/campaign_3_1");
        Assert.Equal("""{"axis":"x","reach":0.6,"seconds":4}""", template.GetProperty("sway").GetRawText());
        Assert.Equal(["medium gnat", "hard gnat", "hard gnat"],
            template.GetProperty("placed").EnumerateArray().Select(x => $"{x.GetProperty("difficult")} {x.GetProperty("id")}"));

        var changed = Read("BattleData/MoveData/campaign_3_2")[0];
        Assert.Equal((3f, 2f), (changed.GetProperty("delayStart").GetSingle(), changed.GetProperty("totalPaths")[1].GetProperty("x").GetSingle()));
        Assert.Contains("\"dropBonusEnemy\":2", Read("BattleData/StatData/campaign_3_2")[0].GetRawText());
        Assert.Contains("\"hp\":62", Read("BattleData/StatData/campaign_3_2")[0].GetRawText());
        // A gnat has no gun, so it must not fire even if the formation says so.
        Assert.DoesNotContain("isFire", Read("BattleData/CombatData/campaign_3_2")[0].GetRawText());
        Assert.Equal([1, 1, 1, 2], Read("Database/Campaign Battle Table").EnumerateArray().Select(x => x.GetProperty("wave").GetInt32()));
    }

    [Theory]
    [InlineData("", true)]
    [InlineData("@mini_1 0 4", false)]
    public void The_leader_that_appears_last_in_a_level_gets_its_own_hit_points_and_fires(string miniBoss, bool isLastOpponent)
    {
        File.AppendAllText(Path.Combine(folder, "source/Levels/Enemies.txt"), "\nlast opponent 1,500");
        Write("Levels/One.txt", $"""
            level 1 Any
            # First
            1 gnat | at 0,5
            # Last
            1 gnat! | at 0,5 | top 1 | 4
            1 scout! | at 2,3
            2 gnat | at -1,3 1,3 | top 1 | 6
            {miniBoss}
            """);
        Assert.Equal([], Build());

        var (stats, combat) = (Read("BattleData/StatData/campaign_1_2"), Read("BattleData/CombatData/campaign_1_2"));
        Assert.Equal(isLastOpponent ? "chief_gnat" : "gnat", stats[0].GetProperty("id").GetString());
        Assert.Equal(isLastOpponent ? 500f : 26f, stats[0].GetProperty("hp").GetSingle());
        Assert.Equal(isLastOpponent, combat[0].TryGetProperty("isFire", out _));
        Assert.Equal(45f, stats[1].GetProperty("hp").GetSingle());
    }

    [Fact]
    public void No_random_pickup_changes_the_ship_from_level_25_on()
    {
        Write("Levels/One.txt", string.Concat(Enumerable.Range(1, 25).Select(level =>
            $"level {level} Any\n# Wave\n1 scout! | row -2 2 4 | top 1.6 | 0 | | | 8%\n@turret -2 4 | 3@4 | 20%\n")));
        Assert.Equal([], Build());

        foreach (var level in (int[])[24, 25])
        {
            var flying = Read($"BattleData/StatData/campaign_{level}_1")[0];
            var placed = Read($"BattleData/WaveTemplate/campaign_{level}_1").GetProperty("placed")[0].GetProperty("stat");
            Assert.All([flying, placed], x => Assert.Equal(level > 24, x.GetProperty("dropData").TryGetProperty("dropType", out _)));
        }
    }

    [Fact]
    public void A_leader_without_a_pickup_gets_one_of_the_automatic_gun_levels()
    {
        Write("Levels/One.txt", "level 1\n# First\n1 gnat | at 0,4\n# Second\n5 gnat | row -2 2 4\n1 scout! | at 0,2");
        Assert.Equal([], Build());
        var carriers = Read("BattleData/StatData/campaign_1_2").EnumerateArray().Where(x => x.GetRawText().Contains("\"dropBonusEnemy\":1"));
        Assert.Equal(["gnat", "gnat", "chief_scout"], carriers.Select(x => x.GetProperty("id").GetString()));
    }

    [Fact]
    public void Extra_enemies_on_higher_difficulties_are_placed_at_free_positions()
    {
        Write("Levels/One.txt", "level 1\nguests gnat\n# Full above\n9 scout | row -3.4 3.4 5.2\n@turret 2.7 4.4");
        Assert.Equal([], Build());

        var placed = Read("BattleData/WaveTemplate/campaign_1_1").GetProperty("placed").EnumerateArray().ToList();
        var guests = placed.FindAll(x => x.TryGetProperty("difficult", out _)).ConvertAll(GetPosition);
        Assert.Equal(3, guests.Count);
        Assert.All(guests, guest =>
        {
            Assert.True(guest.Y < 4.4f, $"{guest} is in the row.");
            Assert.True(Vector2.Distance(guest, new Vector2(2.7f, 4.4f)) > 0.8f, $"{guest} is where the turret stands.");
        });
        Assert.NotEqual(guests[1], guests[2]);

        static Vector2 GetPosition(JsonElement one) =>
            new(one.GetProperty("places")[0][0].GetSingle(), one.GetProperty("places")[0][1].GetSingle());
    }

    [Fact]
    public void Later_levels_spawn_enemies_sooner_and_fire_slower_bullets()
    {
        Write(
            "Levels/Enemies.txt",
            "gun levels 0 0\nhurry 1,1 2,2\nshots 1,1 2,0.5\nscout 3 flies | 3@3\ngnat 9 flies\nrock 4 falls");
        Write("Levels/Formations.txt", "");
        const string Wave = "# Wave\n2 scout! | at -2,4 2.8,5.8 | top 1.6 | 4+0.5 | dive 2 4 | 3@6 | 50%\n1 gnat | at 0,3\n1 rock | at 1\n";
        Write("Levels/One.txt", $"level 1\n{Wave}{Wave}{Wave}level 2\n{Wave}{Wave}{Wave}");
        Assert.Equal([], Build());

        var moves = Read("BattleData/MoveData/campaign_2_2").EnumerateArray().ToList();
        Assert.Equal(4, moves.Count);
        // At y = 5.8, the battle UI would cover the second scout, so it stops at 5.
        Assert.Equal((2.5f, 2.8f, 5f), GetDelayAndTarget(moves[1]));
        Assert.Equal(3f, Read("BattleData/CombatData/campaign_2_2")[0].GetProperty("speedBullet").GetSingle());

        static (float, float, float) GetDelayAndTarget(JsonElement move)
        {
            var end = move.GetProperty("totalPaths").EnumerateArray().Last();
            return (move.GetProperty("delayStart").GetSingle(), end.GetProperty("x").GetSingle(), end.GetProperty("y").GetSingle());
        }
    }

    [Fact]
    public void Falling_enemies_fire_in_the_middle_of_the_screen_at_the_latest()
    {
        Write("Levels/Enemies.txt", "gun levels 0 0\nrock 4 falls | 3@3\nscout 3 flies | 3@3");
        Write("Levels/Formations.txt", "");
        Write("Levels/One.txt", "level 1\npauses 3\n# Wave\n1 rock | at 0 | fall 2 | 0 | | 1@3\n1 rock | at 1 | fall 2 | 0 | | 3@3\n"
            + "1 scout | at 0,4 | top 2 | 0 | | 3@3");
        Assert.Equal([], Build());
        Assert.Equal([3f, 4.2f, 9f],
            Read("BattleData/CombatData/campaign_1_1").EnumerateArray().Select(x => x.GetProperty("delayStart").GetSingle()));
    }

    [Fact]
    public void After_the_first_chapter_a_few_enemies_of_each_group_fire_soon_instead_of_all_of_them_late()
    {
        Write("Levels/Enemies.txt", "gun levels 0 0\nscout 3 flies | 3@3\ngnat 9 flies | 3@3");
        Write("Levels/Formations.txt", "");
        const string Wave = """
            # Wave
            4 scout! | row -3 3 4 | top 2 | 0 | | 4.5@3
            1 gnat | at 0,3 | top 2 | 0 | | 4.5@3
            4 scout | | loop eight 7 | 0+1 | | 4@3
            2 scout | row -1 1 5 | pop 1.5 | 9 | | 4.8@3
            @mini_1 0 4

            """;
        Write("Levels/One.txt", string.Concat(Enumerable.Range(1, 13).Select(level => $"level {level}\n{Wave}")));
        Assert.Equal([], Build());
        Assert.Equal("4.5 4.5 4.5 4.5 4.5 4 4 4 4 4.8 4.8", GetSecondsToShot(12));
        // The tough gnat lives long enough. Looping and popping enemies fire later than others, so that they are in sight.
        Assert.Equal("1.5 - - 1.5 4.5 - 2.15 - 2.15 2.4 -", GetSecondsToShot(13));

        string GetSecondsToShot(int level) => string.Join(' ', Read($"BattleData/CombatData/campaign_{level}_1").EnumerateArray()
            .Select(x => x.TryGetProperty("isFire", out _) ? x.GetProperty("delayStart").GetRawText() : "-"));
    }

    [Fact]
    public void After_the_first_chapter_the_leader_of_each_group_or_its_first_enemy_attacks_soon()
    {
        Write("Levels/Enemies.txt", "gun levels 0 0\nscout 3 flies\ngnat 1 flies");
        Write("Levels/Formations.txt", "");
        const string Wave = """
            # Wave
            3 scout!2 | row -3 3 4 | top 2 | 0 | dive 3+1 5
            3 gnat | row -3 3 3 | top 2 | 0 | dart 2+0.5 5
            2 gnat!2 | row -1 1 2 | top 2 | 9 | jump 1+2
            2 scout!2 | row -1 1 5 | top 2 | 9 | jump 4
            2 scout!2 | row -1 1 1 | top 2 | 12
            1 scout | row -1 1 0 | top 2 | 15 | sore
            @mini_1 0 4

            """;
        Write("Levels/One.txt", string.Concat(Enumerable.Range(1, 13).Select(level => $"level {level}\n{Wave}")));
        Assert.Equal([], Build());
        Assert.Equal("3 4 5 2 2.5 3 1 3 4 4 14 14 -", GetSecondsToAttack(12));
        Assert.Equal("3 1.2 5 1.2 2.5 3 1 3 4 1.2 - 1.2 -", GetSecondsToAttack(13));

        string GetSecondsToAttack(int level) => string.Join(' ', Read($"BattleData/MoveData/campaign_{level}_1").EnumerateArray()
            .Select(move => ((string[])["delayStartMoveAround", "timeDelayMoveSquid", "delayJump"])
                .Select(key => move.TryGetProperty(key, out var seconds) ? seconds.GetRawText() : null).FirstOrDefault(x => x is not null) ?? "-"));
    }

    [Fact]
    public void An_enemy_group_that_would_overlap_another_moves_to_the_next_free_row()
    {
        // The third group arrives late enough to reuse the row of the first one.
        Write("Levels/One.txt", "level 1\n# Wave\n5 scout | row -2 2 4 | top 1\n5 gnat | row -2 2 4.2 | top 1 | 1\n5 gnat | row -2 2 4 | top 1 | 9");
        Assert.Equal([], Build());
        var places = Read("BattleData/MoveData/campaign_1_1").EnumerateArray()
            .Select(move => move.GetProperty("totalPaths").EnumerateArray().Last().GetProperty("y").GetSingle()).ToList();
        Assert.Equal([.. Enumerable.Repeat(4f, 5), .. Enumerable.Repeat(5f, 5), .. Enumerable.Repeat(4f, 5)], places);
    }

    [Fact]
    public void An_enemy_that_arrives_soon_after_a_placed_one_does_not_cover_it()
    {
        // The turret is in place after 1.8 seconds, and the scout would arrive 7.2 seconds later.
        Write("Levels/One.txt", "level 1\n# Wave\n@turret 0 4\n1 gnat | at -2,4 | top 1\n1 scout | at 0,4 | top 1 | 8");
        Assert.Equal([], Build());
        var place = Read("BattleData/MoveData/campaign_1_1")[1].GetProperty("totalPaths")[1];
        Assert.NotEqual((0f, 4f), (place.GetProperty("x").GetSingle(), place.GetProperty("y").GetSingle()));
    }

    [Fact]
    public void An_enemy_waits_for_a_free_position_only_if_it_is_free_within_2_seconds()
    {
        // The rows fill the screen for 8.5 seconds.
        var rows = string.Concat(Enumerable.Range(0, 10).Select(i => $"10 scout | row -3 3 {0.5f * i + 0.6f:0.0} | top 1\n"));
        Write("Levels/One.txt", $"level 1\n# Wave\n{rows}1 gnat | at 0,3 | top 1 | 3\n1 gnat | at 0,3 | top 1 | 7");
        Assert.Equal([], Build());
        var delays = Read("BattleData/MoveData/campaign_1_1").EnumerateArray().Select(move => move.GetProperty("delayStart").GetSingle()).ToList();
        Assert.Equal([3f, 9f], delays[^2..]);
    }

    [Fact]
    public void Pauses_and_hurry_also_apply_to_battles_outside_the_campaign()
    {
        Write("Levels/One.txt", "battle Trial\npauses 2\nhurry 2\n# Wave\n1 scout | at 0,4 | top 1 | 4 | | 3@3");
        Assert.Equal([], Build());
        Assert.Equal(2f, Read("BattleData/MoveData/trial_1")[0].GetProperty("delayStart").GetSingle());
        Assert.Equal(6f, Read("BattleData/CombatData/trial_1")[0].GetProperty("delayStart").GetSingle());
    }

    [Fact]
    public void Each_mistake_in_a_level_file_is_reported_with_its_line_number()
    {
        (string Line, string Message)[] mistakes =
        [
            ("3 scuot | row -2 2 4", "There is no enemy \"scuot\" in Levels/Enemies.txt; the closest one is \"scout\""),
            ("3 scout | row -2 2", "lacks its height"),
            ("3 scout | at 1,2 2,3", "has 2 places for 3 enemies"),
            ("3 scout!4 | row -2 2 4", "there are only 3"),
            ("3 scout | row -2 2 4 | tpo 2", "\"tpo\" is not an entry"),
            ("3 scout | row -2 2 4 | top soon", "must be a number, not \"soon\""),
            ("3 scout | row -2 2 NaN", "must be a number, not \"NaN\""),
            ("3 scout | row -2 2 4 | top 2 | 0 + 0.4", "unexpected \"+\""),
            ("3 scout | row -2 2 4 | top 2 | 0 | dive 2 0", "the seconds until the next time must be 1 to 60"),
            ("3 scout | row -2 2 -4", "outside of"),
            ("3 scout | row -2 2 4 | | | | 0.2@3", "more often than once a second"),
            ("3 scout | row -2 2 4 | | | run 1", "1.8 seconds or more"),
            ("3 gnat | row -2 2 4 | | | | 3@3", "\"gnat\" cannot fire"),
            ("3 rock | row -2 2 4 | top 2", "can only fall"),
            ("1 turret | at 0,4", "write \"@turret x y\""),
            ("2 scout | | loop -9,4 -8,4 5", "never in sight"),
            ("use Rwo", "There is no formation \"Rwo\""),
            ("use Row | mirorr", "\"mirorr\" is not a change"),
            ("use Row | gnat=scout", "There is no \"gnat\" in \"Row\", only scout, turret"),
            ("use Row | scout=turret", "cannot fly, so it cannot replace"),
            ("use Row | pace 0", "the pace must be 0.2 to 5"),
            ("hrad: @turret 1 2", "must be easy, medium or hard"),
            ("@turret 1 9", "outside of"),
            ("@boss_99 0 4", "There is no \"boss_99\" in Database/Enemy Table.json"),
            ("@mini_1 0 4 | 3@3", "has its own attacks"),
            ("Tough 2", "\"Tough\" cannot start a line"),
        ];
        Write("Levels/One.txt", "level 1\n# Wave\n" + string.Join("\n", mistakes.Select(x => x.Line)));
        var errors = Build();
        Assert.Equal(mistakes.Length, errors.Count);
        foreach (var (i, (_, message)) in mistakes.Index())
        {
            Assert.Contains($"One.txt({i + 3}): error ASSET: ", errors[i]);
            Assert.Contains(message, errors[i]);
        }
    }

    [Fact]
    public void A_missing_level_an_empty_or_endless_wave_or_a_misplaced_boss_is_reported()
    {
        Write("Levels/One.txt", """
            level 1
            # Too early
            @boss_1 0 4
            level 3
            # Nobody
            hard: @turret 0 4
            # Stranded
            1 scout | at 0,4 | top 2 | 0 | swap 3
            1 gnat | at 1,4 | top 2 | 0 | dart 2 5
            level 4
            # Boss
            @boss_1 0 4
            # Late
            use Row
            level 5
            """);
        string[] expected =
        [
            "One.txt(2): error ASSET: Bosses must be on levels 4", "One.txt(4): error ASSET: There is no level 2",
            "One.txt(5): error ASSET: The wave \"Nobody\" has no enemies",
            "One.txt(7): error ASSET: In the wave \"Stranded\", some enemies swap places",
            "One.txt(11): error ASSET: The boss of level 4", "One.txt(15): error ASSET: Level 5 has no waves",
        ];
        var errors = Build();
        Assert.Equal(expected.Length, errors.Count);
        foreach (var (part, error) in expected.Zip(errors)) Assert.Contains(part, error);
    }

    private JsonElement Read(string path) => JsonElement.Parse(File.ReadAllText(Path.Combine(built, path + ".json")));

    private void Write(string file, string text)
    {
        var path = Path.Combine(folder, "source", file);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllText(path, text);
    }

    private List<string> Build()
    {
        var command = Programs.Command(AssetBuilderTests.Builder, Path.Combine(folder, "source"), built);
        command.RedirectStandardError = true;
        using var builder = Process.Start(command)!;
        builder.OutputDataReceived += (_, _) => { };
        builder.BeginOutputReadLine();
        return [.. builder.StandardError.ReadToEnd().Split('\n', StringSplitOptions.RemoveEmptyEntries)];
    }
}
