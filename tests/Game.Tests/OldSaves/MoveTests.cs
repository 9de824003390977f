using Game.Tests.Save;
using Nimbrel.DBManagerSystem;
using Nimbrel.SaveGameObsSystem;
using Nimbrel.SaveGameSystem;
using Nimbrel.UserEventHistorySystem;
using UI.ConvertSaveGame;
using Vantoria.Gallery;
using Vantoria.Missions;
using Vantoria.OldSaves;

namespace Game.Tests.OldSaves;

/// <summary>Tests the migration of the legacy save, which must preserve everything that the player owns.</summary>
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

    /// <summary>Runs the migration, clicks the buttons of its popup and returns the popup's message.</summary>
    /// <param name="opened">Called once, when the player sees the popup.</param>
    private string Migrate(Action? opened = null)
    {
        var message = "";
        var migration = PopupConvertSaveGame.StartConvert();
        var popup = Scenes.Find<PopupConvertSaveGame>(includeInactive: true)!;
        Assert.True(host.RunUntilDone(() =>
        {
            if (!popup.viewAnim.IsOpened) return migration.IsFinished;
            EngineActionExtension.TakeAndClear(ref opened)?.Invoke();
            if (popup.buttonStartConvert.Object.Active) popup.ButtonStartConvert_OnClick();
            if (!popup.buttonContinue.Object.Active) return migration.IsFinished;
            message = popup.textDescription.textComponent.Text;
            popup.buttonContinue.Clicked.Invoke();
            return migration.IsFinished;
        }), "The migration does not finish.\n" + string.Join("\n", host.Errors));
        return message;
    }

    /// <summary>Starts the migration and ends the game in the middle of it.</summary>
    private void InterruptMigration()
    {
        PopupConvertSaveGame.StartConvert();
        var popup = Scenes.Find<PopupConvertSaveGame>(includeInactive: true)!;
        Assert.True(host.RunUntilDone(() => popup.viewAnim.IsOpened));
        popup.ButtonStartConvert_OnClick();
        Assert.True(host.RunUntilDone(() => popup.currentProgress > 30f));
        popup.Object.Destroy();
        Restart();
    }

    private static List<string> GetMissingValues() =>
        [.. OldPlayer.Values.Where(value => !Equals(value.Old, value.Now())).Select(value => $"{value.Group}: {value.What}")];

    [Fact]
    public void All_data_of_the_legacy_save_is_migrated()
    {
        OldPlayer.Write();
        Restart();
        Assert.True(PopupConvertSaveGame.IsNeedConvert());
        Assert.Equal("", Migrate());
        Assert.Empty(host.Errors);
        Restart();
        Assert.All(OldPlayer.Values, value => Assert.Equal(value.Old, value.Now()));
        Assert.False(PopupConvertSaveGame.IsNeedConvert());
        Assert.True(File.Exists(OldFile + ".bak"));
        Assert.Empty(host.Errors);
    }

    [Fact]
    public void A_save_migration_killed_halfway_restarts_and_loses_nothing()
    {
        OldPlayer.Write();
        host.Dispose();
        var old = File.ReadAllBytes(OldFile);
        var moments = new Random(3);
        var migrated = 0;
        for (var kill = 0; kill < KillTests.Kills; kill++)
        {
            var output = KillTests.WriteAndKill(isEarly: kill % 6 == 0, moments.Next(1500), folder, Resources.Root, "move");
            using var next = new Host(dataFolder: folder).StartGame();
            SaveGame.Login();
            Assert.Empty(next.Errors);
            if (PopupConvertSaveGame.IsNeedConvert())
            {
                Assert.DoesNotContain("moved", output);
                Assert.Equal(old, File.ReadAllBytes(OldFile));
                continue;
            }
            migrated++;
            Assert.Empty(GetMissingValues());
            Assert.Equal(old, File.ReadAllBytes(OldFile + ".bak"));
            // Restore the legacy save for the next migration.
            File.Move(OldFile + ".bak", OldFile);
        }
        Restart();
        if (PopupConvertSaveGame.IsNeedConvert()) Migrate();
        Assert.Empty(GetMissingValues());
        Assert.True(migrated < KillTests.Kills, "No game was killed during its migration.");
    }

    [Fact]
    public void A_corrupt_page_of_the_legacy_save_affects_only_its_own_rows()
    {
        const int Rows = 400;
        ChangeLegacySave(() =>
        {
            for (var i = 1; i <= Rows; i++) AddItem("game_item/normal", "thing_" + i, 1f, $$"""{"about":"{{new string('x', 90)}}"}""");
        });
        host.Dispose();
        var file = File.ReadAllBytes(OldFile);
        // Corrupt a byte in the middle of the file, where the rows added above are stored.
        file[file.Length / 2] ^= 1;
        File.WriteAllBytes(OldFile, file);
        Restart();
        Assert.Contains("damaged", Migrate());
        Assert.InRange(Enumerable.Range(1, Rows).Count(i => SaveGame.Default["game_item"]["normal"].HasChild("thing_" + i)), Rows * 3 / 4, Rows - 1);
        Assert.True(SaveGame.Default["game_item"]["normal"].HasChild("thing_1") && SaveGame.Default["game_item"]["normal"].HasChild("thing_" + Rows));
        Assert.Equal(file, File.ReadAllBytes(OldFile + ".bak"));
    }

    /// <summary>Simulates a game that was killed during a transaction that set most amounts to 0. The migration must restore them.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Migrating_a_legacy_save_rolls_back_its_unfinished_transaction(bool isDamaged)
    {
        host.Dispose();
        Directory.CreateDirectory(Path.GetDirectoryName(OldFile)!);
        File.Copy(Path.Combine(SqlCipherFiles, "preferences.json"), Path.Combine(folder, "preferences.json"), overwrite: true);
        foreach (var end in (string[])["", "-journal"]) File.Copy(Path.Combine(SqlCipherFiles, "guest.db" + end), OldFile + end);
        if (isDamaged)
        {
            using var file = File.Open(OldFile, FileMode.Open);
            // Corrupt a page that the transaction has not changed.
            file.Position = 9 * 4096 + 2000;
            file.WriteByte(0);
        }
        Restart();
        var message = Migrate();
        var items = Enumerable.Range(1, 40).Where(i => SaveGame.Default["game_item"]["normal"]["thing_" + i].FloatValue == i).ToList();
        Assert.Equal((isDamaged, 123f, 320), (message.Contains("damaged"), MoneyDI.Coin, VipDI.GetCurrentPoint()));
        Assert.InRange(items.Count, isDamaged ? 20 : 40, isDamaged ? 39 : 40);
    }

    [Fact]
    public void A_database_written_by_SQLCipher_opens_with_its_key()
    {
        var file = Path.Combine(folder, "key.db");
        File.Copy(Path.Combine(SqlCipherFiles, "key.db"), file);
        using var database = new SqliteConnection(file, SqliteConnection.CreateRawKey("key"));
        using var row = database.Prepare("SELECT s FROM t");
        Assert.True(row.Next());
        Assert.Equal("it is \"é\"", row[0]);
    }

    [Theory]
    [InlineData("damaged")]
    [InlineData("without its password")]
    [InlineData("held by another program")]
    public void The_game_can_be_played_even_if_the_legacy_save_is_unreadable(string how)
    {
        ChangeLegacySave(() => AddItem("money", "coin", 77f));
        var password = SaveGameObs.FindAutoPasswords("guest")[0];
        var file = File.ReadAllBytes(OldFile);
        file[100] ^= 1;
        if (how == "damaged") File.WriteAllBytes(OldFile, file);
        if (how == "without its password") SaveGameObs.PassHolder.DeleteAllPassword();
        var isHeld = how == "held by another program";
        using (var other = isHeld ? new SqliteConnection(OldFile, password) : null)
        {
            other?.Run("BEGIN EXCLUSIVE");
            Assert.Contains(isHeld ? "next start" : "from scratch", Migrate());
            other?.Run("COMMIT");
        }
        Assert.Equal(isHeld, PopupConvertSaveGame.IsNeedConvert());
        Assert.Equal(isHeld, !File.Exists(OldFile + ".bak"));
        if (!isHeld) return;
        Restart();
        Assert.Equal("", Migrate());
        Assert.Equal(77f, MoneyDI.Coin);
    }

    [Theory]
    [InlineData("pass\\u0022:\\u0022", 0)]
    [InlineData("pass\\u0022:\\u0022", 30)]
    [InlineData("save ultra user: gues", 0)]
    [InlineData("{\u0022nimbrel.passwordholde", 0)]
    public void A_corrupt_password_file_does_not_prevent_the_migration_of_the_legacy_save(string before, int distance)
    {
        ChangeLegacySave(() => AddItem("money", "coin", 77f));
        var preferences = Path.Combine(folder, "preferences.json");
        var text = File.ReadAllText(preferences).ToCharArray();
        var index = new string(text).IndexOf(before, StringComparison.Ordinal) + before.Length + distance;
        Assert.True(index > before.Length + distance - 1);
        text[index] = text[index] == 'x' ? 'y' : 'x';
        File.WriteAllText(preferences, new string(text));
        Restart();
        // The password is now intact only in "preferences.json.copy". Saving another preference must not overwrite that file.
        Preferences.Set("consent", "none");
        Preferences.Flush();
        Restart();
        Assert.Equal("", Migrate());
        Assert.Equal(77f, MoneyDI.Coin);
    }

    [Fact]
    public void The_intact_part_of_a_truncated_legacy_save_is_migrated()
    {
        OldPlayer.Write();
        host.Dispose();
        using (var file = File.OpenWrite(OldFile)) file.SetLength(file.Length / 2);
        Restart();
        // The message is in the player's language, which is Vietnamese.
        Assert.Contains("bị hỏng", Migrate());
        // The file lost its second half, where only event counters are stored.
        Assert.All(GetMissingValues(), what => Assert.StartsWith("events", what));
    }

    [Fact]
    public void If_the_legacy_save_lacks_a_column_all_other_data_is_still_migrated()
    {
        ChangeLegacySave(() =>
        {
            AddItem("money", "coin", -5f);
            AddItem("game_item/normal", "boom", 4f);
            SaveGameObs.UD!.Save("vip", """{"point":320}""");
        });
        using (var file = new SqliteConnection(OldFile, SaveGameObs.FindAutoPasswords("guest")[0]))
        {
            foreach (var table in (string[])["UserResource", "UserData"]) file.Run($"ALTER TABLE {table} DROP COLUMN wait_delete");
            file.Run("ALTER TABLE UserResource RENAME COLUMN category TO kind");
        }
        Restart();
        Assert.Contains("Ships", Migrate());
        Assert.Equal((0f, 0f, 320), (MoneyDI.Coin, GameItemDI.GetAmount("boom"), VipDI.GetCurrentPoint()));
    }

    [Theory]
    [InlineData("held by another program")]
    [InlineData("its password cannot be read")]
    [InlineData("something else went wrong")]
    public void Retrying_a_failed_save_migration_backs_up_the_progress_made_in_the_meantime(string why)
    {
        ChangeLegacySave(() => AddItem("money", "coin", 123f));
        Restart();
        InterruptMigration();
        var preferences = Path.Combine(folder, "preferences.json");
        if (why == "something else went wrong")
        {
            SaveGame.Default["old_save"].IntValue = 1;
            Assert.Contains("next start", Migrate());
        }
        else if (why == "held by another program")
        {
            using var other = new SqliteConnection(OldFile, SaveGameObs.FindAutoPasswords("guest")[0]);
            other.Run("BEGIN EXCLUSIVE");
            Assert.Contains("next start", Migrate());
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
            Assert.Contains("next start", Migrate(opened: () =>
            {
                // Restore the original files, as if the player had followed the error message and fixed the access rights.
                foreach (var file in (string[])[preferences, preferences + ".copy"]) File.Move(file + ".right", file, overwrite: true);
            }));
        }
        MoneyDI.Coin = 777f;
        CampaignLevelDI.SetLevelCompleted(1, DifficultType.Easy);
        Restart();
        Assert.Equal("", Migrate());
        Assert.Equal(123f, MoneyDI.Coin);
        Assert.Single(Directory.GetDirectories(Path.GetDirectoryName(SaveFolder)!, "db.0.kept*"));
    }

    [Fact]
    public void The_migration_waits_for_the_start_button_even_after_an_error_message()
    {
        ChangeLegacySave(() => AddItem("money", "coin", 77f));
        MoneyDI.Coin = 5f;
        host.Dispose();
        var record = Path.Combine(SaveFolder, "n.101.dat");
        File.Delete(record + ".copy");
        File.Move(record, record + ".right");
        File.CreateSymbolicLink(record, DiskTests.ForbiddenToRead);
        Restart();
        PopupConvertSaveGame.StartConvert();
        var popup = Scenes.Find<PopupConvertSaveGame>(includeInactive: true)!;
        Assert.True(host.RunUntilDone(() => popup.buttonContinue.Object.ActiveInHierarchy));
        File.Move(record + ".right", record, overwrite: true);
        popup.buttonContinue.Clicked.Invoke();
        Assert.True(host.RunUntilDone(() => popup.buttonStartConvert.Object.ActiveInHierarchy));
        host.Run(seconds: 1);
        Assert.Equal((5f, false, false), (MoneyDI.Coin, popup.progressContainer.Active, popup.buttonContinue.Object.Active));
        popup.ButtonStartConvert_OnClick();
        Assert.True(host.RunUntilDone(() => !PopupConvertSaveGame.IsNeedConvert()));
        Assert.Equal((77f, true), (MoneyDI.Coin, popup.progressContainer.Active));
    }

    [Fact]
    public void The_legacy_save_is_migrated_only_once_even_if_it_cannot_be_renamed_afterwards()
    {
        ChangeLegacySave(() => AddItem("money", "coin", 123f));
        Restart();
        var file = new FileInfo(OldFile);
        SaveGame.Default["old_save"].StringValue = FormattableString.Invariant($"{file.Length} {file.LastWriteTimeUtc.Ticks}");
        MoneyDI.Coin = 777f;
        using (var other = new SqliteConnection(OldFile, SaveGameObs.FindAutoPasswords("guest")[0]))
        {
            other.Run("BEGIN EXCLUSIVE");
            Assert.Contains("next start", Migrate());
            other.Run("COMMIT");
        }
        Restart();
        Assert.Equal("", Migrate());
        Assert.Equal((777f, false), (MoneyDI.Coin, PopupConvertSaveGame.IsNeedConvert()));
    }

    [Fact]
    public void A_migrated_legacy_save_is_renamed_only_after_the_new_save_has_been_written()
    {
        OldPlayer.Write();
        Restart();
        DirectoryInfo? obstacle = null;
        // A folder in place of the temporary file makes the write fail, even for root.
        Assert.NotEqual("", Migrate(() =>
        {
            // Pending writes could still use db.dat.copy.new, so finish them first.
            SaveGame.Default.SaveAllChangesImmediately();
            obstacle = Directory.CreateDirectory(Path.Combine(SaveFolder, "db.dat.copy.new"));
        }));
        Assert.Empty(GetMissingValues());
        Assert.True(PopupConvertSaveGame.IsNeedConvert());
        obstacle!.Delete();
        Assert.True(host.RunUntilDone(() => !PopupConvertSaveGame.IsNeedConvert()));
        Restart();
        Assert.Empty(GetMissingValues());
    }

    [Fact]
    public void Resuming_an_interrupted_migration_does_not_back_up_the_save_again()
    {
        ChangeLegacySave(() => AddItem("game_item/ship", "ship_4", 1f));
        CampaignLevelDI.SetLevelCompleted(5, DifficultType.Easy);
        MoneyDI.Coin = 31f;
        Restart();
        InterruptMigration();
        Migrate();
        Assert.Equal((true, 5, 31f), (ShipDI.IsShipUnlocked("ship_4"), CampaignLevelDI.MaxLevelCompleted, MoneyDI.Coin));
        var backup = Assert.Single(Directory.GetDirectories(Path.GetDirectoryName(SaveFolder)!, "db.0.kept*"));
        Restart();
        host.Dispose();
        Directory.Delete(SaveFolder, recursive: true);
        Directory.Move(backup, SaveFolder);
        Restart();
        Assert.Equal((false, 5, 31f), (ShipDI.IsShipUnlocked("ship_4"), CampaignLevelDI.MaxLevelCompleted, MoneyDI.Coin));
    }

    [Fact]
    public void Invalid_values_in_the_legacy_save_are_skipped()
    {
        ChangeLegacySave(() =>
        {
            AddItem("GAME_ITEM/ship", "Ship_1", 1f, "no JSON");
            AddItem("game_item/ship", "ship_2", 1f, """{"powerLevel":0,"maxBulletLevel":0}""");
            AddItem("game_item/ship", "ship_3", 1f, """{"powerLevel":"5","maxBulletLevel":12.0}""");
            AddItem("game_item/ship", "ship_from_another_game", 1f);
            SaveGameObs.UR!.Delete(AddItem("game_item/ship", "ship_4", 1f));
            AddItem("drone", "drone_1", 1f, "{}");
            AddItem("game_item/normal", "boom", 4f);
            AddItem("game_item/normal", "boom", 9f);
            AddItem("campaign_level", "3", 1f, """{"easyCompleted":1}""");
            AddItem("campaign_level", "9999", 3f, """{"easyCompleted":true}""");
            AddItem("campaign_level", "three", 3f, """{"easyCompleted":true}""");
            AddItem("shop_pack_iap", "starter_pack_1", 1f, new PackUrDM());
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
        var message = Migrate();
        Assert.Contains("Ships", message);
        Assert.Contains("Shop", message);

        Assert.Equal(["ship_1", "ship_2", "ship_3"], ShipDI.GetListShipUnlocked());
        Assert.Equal(
            [new("ship_1", 1, 10, 1), new("ship_2", 1, 10, 1), new("ship_3", 5, 12, 1)],
            ShipDI.GetListShipUnlocked().Select(ShipDI.GetShipDataUnlocked));
        Assert.Equal(1, DroneDI.GetDroneDataUnlocked("drone_1")?.powerLevel);
        Assert.Equal(4f, GameItemDI.GetAmount("boom"));
        Assert.Equal((3, 1), (CampaignLevelDI.MaxLevelCompleted, CampaignLevelDI.GetTotalStarReached()));
        // This pack was never offered, so it can still be offered.
        Assert.Null(ShopPackIapDI.GetPackSgData("starter_pack_1")?.StopTime);
        Assert.Equal((100, default, new DateTime(2026, 5, 25)), (EnergyDI.Amount, EnergyDI.LastTimeRecovery, EnergyDI.TimeOfRecord));
        Assert.Equal((EndlessStageTable.Rows.Count + 1, 0), (EndlessModeDI.CurrentStage, EndlessModeDI.CompletedToWave));
        // None of the legacy missions exists any more, so the game picks new ones, even on the same day.
        Assert.False(DayChange.RunIfNewDay());
        DailyMissionDI.StartDailyMissionMotorToday();
        Assert.NotEmpty(DailyMissionDI.GetListMissionToday());
        Assert.Equal(5f, UEHistory.GetTotalAmount("win"));
        Assert.Equal(1f, UEHistory.GetAmountInDateRange(default, DateTime.MaxValue, "win"));
        // The legacy save has no entry for coins, so the balance still gets its default.
        MoneyDI.SetDefaultCoin(50f);
        Assert.Equal(50f, MoneyDI.Coin);
    }

    private static void ChangeLegacySave(Action play)
    {
        Assert.True(SaveGameObs.LoginWithAutoPassword("guest", force: false));
        play();
        SaveGameObs.Logout();
    }

    private static RowUR AddItem(string category, string id, float amount, object? record = null)
    {
        var row = new RowUR(category, id, amount, record, SyncStatus.NotSync);
        SaveGameObs.UR!.Insert(row);
        return row;
    }
}
