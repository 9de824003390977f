using Game.Tests.Save;
using Nimbrel.DBManagerSystem;
using Nimbrel.SaveGameObsSystem;
using Nimbrel.SaveGameSystem;
using Nimbrel.TutorialSystem;
using Nimbrel.UserEventHistorySystem;
using UI.ConvertSaveGame;
using Vantoria.Gallery;
using Vantoria.OldSaves;

namespace Game.Tests.OldSaves;

/// <summary>Whoever played the earlier version keeps everything.</summary>
public sealed class MoveTests : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("vantoria-move-").FullName;
    private static readonly string SqlCipherFiles = Path.Combine(AppContext.BaseDirectory, "OldSaves", "SQLCipher");
    private Host host = null!;

    public MoveTests() => Restart();

    private string OldFile => Path.Combine(folder, "UserData", "guest.db");
    private string SaveFolder => Path.Combine(folder, "SaveGame", "FileSplit", "db.0");

    public void Dispose()
    {
        host.Dispose();
        Directory.Delete(folder, recursive: true);
    }

    private void Restart()
    {
        host?.Dispose();
        host = new Host(dataFolder: folder).StartGame();
    }

    /// <summary>Starts the move, taps its button, and answers what it had to tell.</summary>
    /// <param name="opened">Done once, when the player sees the popup.</param>
    private string Move(Action? opened = null)
    {
        var told = "";
        var move = PopupConvertSaveGame.StartConvert();
        var popup = Scenes.Find<PopupConvertSaveGame>(includeInactive: true)!;
        Assert.True(host.RunUntilDone(() =>
        {
            if (!popup.viewAnim.IsOpened) return move.IsFinished;
            EngineActionExtension.TakeAndClear(ref opened)?.Invoke();
            if (popup.buttonStartConvert.Object.Active) popup.ButtonStartConvert_OnClick();
            if (!popup.buttonContinue.Object.Active) return move.IsFinished;
            told = popup.textDescription.textComponent.Text;
            popup.buttonContinue.Clicked.Invoke();
            return move.IsFinished;
        }), "The move does not end.\n" + string.Join("\n", host.Errors));
        return told;
    }

    /// <summary>Begins the move and ends the game in the middle of it.</summary>
    private void CutOff()
    {
        PopupConvertSaveGame.StartConvert();
        var popup = Scenes.Find<PopupConvertSaveGame>(includeInactive: true)!;
        Assert.True(host.RunUntilDone(() => popup.viewAnim.IsOpened));
        popup.ButtonStartConvert_OnClick();
        Assert.True(host.RunUntilDone(() => popup.currentProgress > 30f));
        popup.Object.Destroy();
        Restart();
    }

    private static List<string> Missing() => [.. OldPlayer.Values.Where(value => !Equals(value.Old, value.Now())).Select(value => $"{value.Group}: {value.What}")];

    [Fact]
    public void Everything_that_the_earlier_version_kept_is_there_today()
    {
        OldPlayer.Write();
        Restart();
        Assert.True(PopupConvertSaveGame.IsNeedConvert());
        Assert.Equal("", Move());
        Assert.Empty(host.Errors);
        Restart();
        Assert.All(OldPlayer.Values, value => Assert.Equal(value.Old, value.Now()));
        Assert.False(PopupConvertSaveGame.IsNeedConvert());
        Assert.True(File.Exists(OldFile + ".bak"));
        Assert.Empty(host.Errors);
    }

    [Fact]
    public void Whoever_is_killed_while_he_moves_in_begins_again_and_loses_nothing()
    {
        OldPlayer.Write();
        host.Dispose();
        var old = File.ReadAllBytes(OldFile);
        var moments = new Random(3);
        var moved = 0;
        for (var kill = 0; kill < KillTests.Kills; kill++)
        {
            var said = KillTests.WriteAndKill(isEarly: kill % 6 == 0, moments.Next(1500), folder, Resources.Root, "move");
            using var next = new Host(dataFolder: folder).StartGame();
            SaveGame.Login();
            Assert.Empty(next.Errors);
            if (PopupConvertSaveGame.IsNeedConvert())
            {
                Assert.DoesNotContain("moved", said);
                Assert.Equal(old, File.ReadAllBytes(OldFile));
                continue;
            }
            moved++;
            Assert.Empty(Missing());
            Assert.Equal(old, File.ReadAllBytes(OldFile + ".bak"));
            // The next one has the save of the one before him.
            File.Move(OldFile + ".bak", OldFile);
        }
        Restart();
        if (PopupConvertSaveGame.IsNeedConvert()) Move();
        Assert.Empty(Missing());
        Assert.True(moved < KillTests.Kills, "Nobody was killed on his way.");
    }

    [Fact]
    public void A_damaged_page_costs_only_the_rows_in_it()
    {
        const int Rows = 400;
        InOldStore(() =>
        {
            for (var i = 1; i <= Rows; i++) Own("game_item/normal", "thing_" + i, 1f, $$"""{"about":"{{new string('x', 90)}}"}""");
        });
        host.Dispose();
        var file = File.ReadAllBytes(OldFile);
        // In the middle of the rows, which are most of the file.
        file[file.Length / 2] ^= 1;
        File.WriteAllBytes(OldFile, file);
        Restart();
        Assert.Contains("damaged", Move());
        Assert.InRange(Enumerable.Range(1, Rows).Count(i => SaveGame.Default["game_item"]["normal"].HasChild("thing_" + i)), Rows * 3 / 4, Rows - 1);
        Assert.True(SaveGame.Default["game_item"]["normal"].HasChild("thing_1") && SaveGame.Default["game_item"]["normal"].HasChild("thing_" + Rows));
        Assert.Equal(file, File.ReadAllBytes(OldFile + ".bak"));
    }

    /// <summary>The earlier game was killed while it set most amounts to 0.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_save_that_SQLCipher_wrote_is_migrated_without_its_unfinished_transaction(bool isDamaged)
    {
        host.Dispose();
        Directory.CreateDirectory(Path.GetDirectoryName(OldFile)!);
        File.Copy(Path.Combine(SqlCipherFiles, "preferences.json"), Path.Combine(folder, "preferences.json"), overwrite: true);
        foreach (var end in (string[])["", "-journal"]) File.Copy(Path.Combine(SqlCipherFiles, "guest.db" + end), OldFile + end);
        if (isDamaged)
        {
            using var file = File.Open(OldFile, FileMode.Open);
            // In a page of rows that the transaction did not reach.
            file.Position = 9 * 4096 + 2000;
            file.WriteByte(0);
        }
        Restart();
        var told = Move();
        var things = Enumerable.Range(1, 40).Where(i => SaveGame.Default["game_item"]["normal"]["thing_" + i].FloatValue == i).ToList();
        Assert.Equal((isDamaged, 123f, 320), (told.Contains("damaged"), MoneyDI.Coin, VipDI.GetCurrentPoint()));
        Assert.InRange(things.Count, isDamaged ? 20 : 40, isDamaged ? 39 : 40);
    }

    [Fact]
    public void A_database_that_SQLCipher_wrote_opens_with_its_key()
    {
        var file = Path.Combine(folder, "key.db");
        File.Copy(Path.Combine(SqlCipherFiles, "key.db"), file);
        using var database = new SqliteConnection(file, SqliteConnection.KeyOf("key"));
        using var row = database.Prepare("SELECT s FROM t");
        Assert.True(row.Next());
        Assert.Equal("it is \"é\"", row[0]);
    }

    [Theory]
    [InlineData("damaged")]
    [InlineData("without its password")]
    [InlineData("held by another program")]
    public void A_file_that_cannot_be_read_keeps_nobody_from_playing(string how)
    {
        InOldStore(() => Own("money", "coin", 77f));
        var password = SaveGameObs.FindAutoPasswords("guest")[0];
        var file = File.ReadAllBytes(OldFile);
        file[100] ^= 1;
        if (how == "damaged") File.WriteAllBytes(OldFile, file);
        if (how == "without its password") SaveGameObs.PassHolder.DeleteAllPassword();
        var isHeld = how == "held by another program";
        using (var other = isHeld ? new SqliteConnection(OldFile, password) : null)
        {
            other?.Run("BEGIN EXCLUSIVE");
            Assert.Contains(isHeld ? "next start" : "begin anew", Move());
            other?.Run("COMMIT");
        }
        Assert.Equal(isHeld, PopupConvertSaveGame.IsNeedConvert());
        Assert.Equal(isHeld, !File.Exists(OldFile + ".bak"));
        if (!isHeld) return;
        Restart();
        Assert.Equal("", Move());
        Assert.Equal(77f, MoneyDI.Coin);
    }

    [Theory]
    [InlineData("pass\\u0022:\\u0022", 0)]
    [InlineData("pass\\u0022:\\u0022", 30)]
    [InlineData("save ultra user: gues", 0)]
    [InlineData("{\u0022nimbrel.passwordholde", 0)]
    public void One_damaged_letter_in_the_password_costs_nothing(string before, int distance)
    {
        InOldStore(() => Own("money", "coin", 77f));
        var preferences = Path.Combine(folder, "preferences.json");
        var text = File.ReadAllText(preferences).ToCharArray();
        var at = new string(text).IndexOf(before, StringComparison.Ordinal) + before.Length + distance;
        Assert.True(at > before.Length + distance - 1);
        text[at] = text[at] == 'x' ? 'y' : 'x';
        File.WriteAllText(preferences, new string(text));
        Restart();
        // Whatever else is noted there must leave the copy's password alone.
        Preferences.Set("consent", "none");
        Preferences.Flush();
        Restart();
        Assert.Equal("", Move());
        Assert.Equal(77f, MoneyDI.Coin);
    }

    [Fact]
    public void Of_a_file_without_its_end_comes_what_is_left()
    {
        OldPlayer.Write();
        host.Dispose();
        using (var file = File.OpenWrite(OldFile)) file.SetLength(file.Length / 2);
        Restart();
        // In the language of that player.
        Assert.Contains("bị hỏng", Move());
        // What was counted lies last.
        Assert.All(Missing(), what => Assert.StartsWith("events", what));
    }

    [Fact]
    public void A_table_of_another_version_costs_only_what_it_lacks()
    {
        InOldStore(() =>
        {
            Own("money", "coin", -5f);
            Own("game_item/normal", "boom", 4f);
            SaveGameObs.UD!.Save("vip", """{"point":320}""");
        });
        using (var file = new SqliteConnection(OldFile, SaveGameObs.FindAutoPasswords("guest")[0]))
        {
            foreach (var table in (string[])["UserResource", "UserData"]) file.Run($"ALTER TABLE {table} DROP COLUMN wait_delete");
            file.Run("ALTER TABLE UserResource RENAME COLUMN category TO kind");
        }
        Restart();
        Assert.Contains("Ships", Move());
        Assert.Equal((0f, 0f, 320), (MoneyDI.Coin, GameItemDI.GetAmount("boom"), VipDI.GetCurrentPoint()));
    }

    [Theory]
    [InlineData("held by another program")]
    [InlineData("its password cannot be read")]
    [InlineData("something else went wrong")]
    public void What_is_played_while_the_old_save_has_to_wait_is_kept(string why)
    {
        InOldStore(() => Own("money", "coin", 123f));
        Restart();
        CutOff();
        var preferences = Path.Combine(folder, "preferences.json");
        if (why == "something else went wrong")
        {
            SaveGame.Default["old_save"].IntValue = 1;
            Assert.Contains("next start", Move());
        }
        else if (why == "held by another program")
        {
            using var other = new SqliteConnection(OldFile, SaveGameObs.FindAutoPasswords("guest")[0]);
            other.Run("BEGIN EXCLUSIVE");
            Assert.Contains("next start", Move());
            other.Run("COMMIT");
        }
        else
        {
            host.Dispose();
            foreach (var file in (string[])[preferences, preferences + ".copy"])
            {
                File.Move(file, file + ".right");
                File.CreateSymbolicLink(file, DiskTests.ForbiddenToRead);
            }
            Restart();
            Assert.Contains("next start", Move(opened: () =>
            {
                // He reads that the game may not read them, and sees to it.
                foreach (var file in (string[])[preferences, preferences + ".copy"]) File.Move(file + ".right", file, overwrite: true);
            }));
        }
        MoneyDI.Coin = 777f;
        CampaignLevelDI.SetLevelCompleted(1, DifficultType.Easy);
        Restart();
        Assert.Equal("", Move());
        Assert.Equal(123f, MoneyDI.Coin);
        Assert.Single(Directory.GetDirectories(Path.GetDirectoryName(SaveFolder)!, "db.0.kept*"));
    }

    [Fact]
    public void A_file_that_has_moved_but_kept_its_name_moves_no_second_time()
    {
        InOldStore(() => Own("money", "coin", 123f));
        Restart();
        var file = new FileInfo(OldFile);
        SaveGame.Default["old_save"].StringValue = FormattableString.Invariant($"{file.Length} {file.LastWriteTimeUtc.Ticks}");
        MoneyDI.Coin = 777f;
        using (var other = new SqliteConnection(OldFile, SaveGameObs.FindAutoPasswords("guest")[0]))
        {
            other.Run("BEGIN EXCLUSIVE");
            Assert.Contains("next start", Move());
            other.Run("COMMIT");
        }
        Restart();
        Assert.Equal("", Move());
        Assert.Equal((777f, false), (MoneyDI.Coin, PopupConvertSaveGame.IsNeedConvert()));
    }

    [Fact]
    public void On_a_full_disk_he_plays_on_and_the_old_save_goes_when_there_is_room()
    {
        OldPlayer.Write();
        Restart();
        DirectoryInfo? obstacle = null;
        // A folder where a new file should grow stops every write, even for root.
        Assert.NotEqual("", Move(() =>
        {
            // No writer may be at it just now.
            SaveGame.Default.SaveAllChangesImmediately();
            obstacle = Directory.CreateDirectory(Path.Combine(SaveFolder, "db.dat.copy.new"));
        }));
        Assert.Empty(Missing());
        Assert.True(PopupConvertSaveGame.IsNeedConvert());
        obstacle!.Delete();
        Assert.True(host.RunUntilDone(() => !PopupConvertSaveGame.IsNeedConvert()));
        Restart();
        Assert.Empty(Missing());
    }

    [Fact]
    public void What_was_played_before_the_old_save_came_is_kept_once()
    {
        InOldStore(() => Own("game_item/ship", "ship_4", 1f));
        CampaignLevelDI.SetLevelCompleted(5, DifficultType.Easy);
        MoneyDI.Coin = 31f;
        Restart();
        CutOff();
        Move();
        Assert.Equal((true, 5, 31f), (ShipDI.IsShipUnlocked("ship_4"), CampaignLevelDI.MaxLevelCompleted, MoneyDI.Coin));
        var kept = Assert.Single(Directory.GetDirectories(Path.GetDirectoryName(SaveFolder)!, "db.0.kept*"));
        Restart();
        host.Dispose();
        Directory.Delete(SaveFolder, recursive: true);
        Directory.Move(kept, SaveFolder);
        Restart();
        Assert.Equal((false, 5, 31f), (ShipDI.IsShipUnlocked("ship_4"), CampaignLevelDI.MaxLevelCompleted, MoneyDI.Coin));
    }

    [Fact]
    public void Old_records_are_read_as_far_as_they_make_sense()
    {
        InOldStore(() =>
        {
            Own("GAME_ITEM/ship", "Ship_1", 1f, "no JSON");
            Own("game_item/ship", "ship_2", 1f, """{"powerLevel":0,"maxBulletLevel":0}""");
            Own("game_item/ship", "ship_3", 1f, """{"powerLevel":"5","maxBulletLevel":12.0}""");
            Own("game_item/ship", "ship_from_another_game", 1f);
            SaveGameObs.UR!.Delete(Own("game_item/ship", "ship_4", 1f));
            Own("drone", "drone_1", 1f, "{}");
            Own("game_item/normal", "boom", 4f);
            Own("game_item/normal", "boom", 9f);
            Own("campaign_level", "3", 1f, """{"easyCompleted":1}""");
            Own("campaign_level", "9999", 3f, """{"easyCompleted":true}""");
            Own("campaign_level", "three", 3f, """{"easyCompleted":true}""");
            Own("shop_pack_iap", "starter_pack_1", 1f, new PackUrDM());
            SaveGameObs.UD!.Save("energy", """{"lastTimeRecovery":"yesterday","timeOfRecord":"25-05-2026"}""");
            SaveGameObs.UD.Save("endless_mode", """{"currentStage":500,"completedToWave":8}""");
            SaveGameObs.UD.Save("daily_mission", """{"listMission":["a mission of long ago"]}""");
            SaveGameObs.UD.Save("time_online", """{"dayOfRecord":"01-06-2026","timeOnlineInDay":5}""");
            SaveGameObs.UD.Save("vip", "[]");
        });
        using (var file = new SqliteConnection(OldFile, SaveGameObs.FindAutoPasswords("guest")[0]))
        {
            file.Run("INSERT INTO UserEventTotal VALUES ('Win ', NULL, 2, 0), ('win', '', 3, 0), ('', '', 3, 0)");
            file.Run("INSERT INTO UserEventDate VALUES ('31-05-2026', 'win', '', 1, 0), ('last sunday', 'win', '', 9, 0)");
        }
        Restart();
        var told = Move();
        Assert.Contains("Ships", told);
        Assert.Contains("Shop", told);

        Assert.Equal(["ship_1", "ship_2", "ship_3"], ShipDI.GetListShipUnlocked());
        Assert.Equal([new("ship_1", 1, 10, 1), new("ship_2", 1, 10, 1), new("ship_3", 5, 12, 1)], ShipDI.GetListShipUnlocked().Select(ShipDI.GetShipDataUnlocked));
        Assert.Equal(1, DroneDI.GetDroneDataUnlocked("drone_1")?.powerLevel);
        Assert.Equal(4f, GameItemDI.GetAmount("boom"));
        Assert.Equal((3, 1), (CampaignLevelDI.MaxLevelCompleted, CampaignLevelDI.GetTotalStarReached()));
        Assert.True(TutorialDI.HasAnyTutorialCompleted("default"));
        // An offer that never began is still to come.
        Assert.Null(ShopPackIapDI.GetPackSgData("starter_pack_1")?.StopTime);
        Assert.Equal((100, default, new DateTime(2026, 5, 25)), (EnergyDI.Amount, EnergyDI.LastTimeRecovery, EnergyDI.TimeOfRecord));
        Assert.Equal((EndlessStageTable.Rows.Count + 1, 0), (EndlessModeDI.CurrentStage, EndlessModeDI.CompletedToWave));
        Assert.True(DayChange.RunIfNewDay());
        Assert.Equal(5f, UEHistory.GetTotalAmount("win"));
        Assert.Equal(1f, UEHistory.GetAmountInDateRange(default, DateTime.MaxValue, "win"));
        // No row of coins is no balance of 0.
        MoneyDI.SetDefaultCoin(50f);
        Assert.Equal(50f, MoneyDI.Coin);
    }

    private static void InOldStore(Action play)
    {
        Assert.True(SaveGameObs.LoginWithAutoPassword("guest", force: false));
        play();
        SaveGameObs.Logout();
    }

    private static RowUR Own(string category, string id, float amount, object? record = null)
    {
        var row = new RowUR(category, id, amount, record, SyncStatus.NotSync);
        SaveGameObs.UR!.Insert(row);
        return row;
    }
}
