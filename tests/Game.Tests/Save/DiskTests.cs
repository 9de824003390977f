using System.Text;
using System.Text.Json;
using Nimbrel.LocalizationSystem;
using Nimbrel.SaveGameSystem;
using Nimbrel.SaveGameSystem.Security;
using Nimbrel.SaveGameSystem.StorageServices;
using Nimbrel.UserEventHistorySystem;

namespace Game.Tests.Save;

/// <summary>Tests the save files after restarts, corruption and failed writes.</summary>
public sealed class DiskTests : IDisposable
{
    /// <summary>A file that cannot be opened for reading, even by root.</summary>
    internal const string ForbiddenToRead = "/proc/sys/vm/compact_memory";

    private readonly string folder = Directory.CreateTempSubdirectory("vantoria-save-").FullName;

    private string SaveFolder => Path.Combine(folder, "SaveGame", "FileSplit", "db.0");

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Fact]
    public void The_encrypted_save_can_be_read_after_a_restart()
    {
        RunGame(_ =>
        {
            SaveGame.Default["money"]["gold"].IntValue = 1234;
            SaveGame.Default["ship"]["owned"].AddChildValueRange(["ship_1", "ship_2"]);
            SaveGame.Shared["mobile_notification"]["next"].StringValue = "soon";
        });
        string[] files = ["db.dat", "dbp.dat", "n.101.dat", "n.102.dat", "n.103.dat"];
        Assert.Equal(files.SelectMany(file => new[] { file, file + ".copy" }), Files());
        Assert.DoesNotContain("ship_", Encoding.Latin1.GetString(File.ReadAllBytes(FileOf("n.103.dat"))));
        RunGame(host =>
        {
            Assert.Equal(1234, SaveGame.Default["money"]["gold"].IntValue);
            Assert.True(SaveGame.Default["ship"]["owned"].HasChildValue("ship_2"));
            Assert.Equal("soon", SaveGame.Shared["mobile_notification"]["next"].StringValue);
            var owned = SaveGame.Default["ship"]["owned"];
            SaveGame.Default.DeleteChild("ship");
            // Other code may still write to a deleted node, which must not cause an error.
            owned["late"]["value"].IntValue = 1;
            Assert.Empty(host.Errors);
        });
        Assert.Equal(files[..3].SelectMany(file => new[] { file, file + ".copy" }), Files());
    }

    [Fact]
    public void Values_that_change_every_frame_are_still_saved_automatically()
    {
        RunGame(host =>
        {
            var gold = SaveGame.Default["money"]["gold"];
            var written = new HashSet<DateTime>();
            Assert.True(host.RunUntilDone(() =>
            {
                gold.IntValue++;
                if (File.Exists(FileOf("n.101.dat"))) written.Add(File.GetLastWriteTimeUtc(FileOf("n.101.dat")));
                return written.Count == 3;
            }));
            Assert.True(
                host.RunUntilDone(() => !SaveGame.Default.HasChangesNeedWriteToStorage() && !SaveGame.Default.IsStorageServiceHasRunningProcess()));
            Assert.Equal(gold.IntValue, ReadFromDisk("money", "gold"));
        });
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Pausing_or_quitting_the_game_saves_all_changes(bool isPause)
    {
        RunGame(host =>
        {
            host.StartGame();
            for (var i = 0; i < 200; i++) SaveGame.Default["level"][i]["stars"].IntValue = i;
            if (isPause)
            {
                App.SetPaused(true);
                App.DeliverEvents();
            }
            else App.SendQuit();
            Assert.Equal(199, ReadFromDisk("level", 199, "stars"));
        });
    }

    [Fact]
    public void Changes_made_after_a_logout_are_not_saved()
    {
        RunGame(host =>
        {
            var old = SaveGame.Login();
            old["money"]["gold"].IntValue = 1;
            SaveGame.Logout();
            old["money"]["gold"].IntValue = 2;
            Thread.Sleep(100);
            Assert.NotSame(old, SaveGame.Default);
            Assert.Equal(1, SaveGame.Default["money"]["gold"].IntValue);
            old.SaveAllChangesImmediately();
            Assert.Equal(["Cannot save because database closed"], host.Errors);
        });
    }

    [Theory]
    [InlineData("cut")]
    [InlineData("empty")]
    [InlineData("one bit")]
    [InlineData("no JSON")]
    [InlineData("another database's")]
    [InlineData("a folder")]
    [InlineData("unreadable")]
    public void A_corrupt_save_file_does_not_affect_other_save_files(string damage)
    {
        CreateSave();
        File.Delete(FileOf("n.101.dat.copy"));
        Damage(FileOf("n.101.dat"), damage);
        RunGame(host =>
        {
            Assert.Equal(0, SaveGame.Default["money"]["gold"].IntValue);
            Assert.Equal(3, SaveGame.Default["ship"]["level"].IntValue);
            Assert.Contains("n.101.dat is damaged", Assert.Single(host.Errors));
            SaveGame.Default["money"]["gold"].IntValue = 5;
        });
        Assert.Contains("n.101.dat.damaged", Files());
        RunGame(host =>
        {
            Assert.Equal(5, SaveGame.Default["money"]["gold"].IntValue);
            Assert.Empty(host.Errors);
        });
    }

    [Fact]
    public void A_save_file_without_read_permission_makes_the_login_fail()
    {
        CreateSave();
        DenyReading("n.101.dat", () => RunGame(_ => Assert.Contains("n.101.dat", Assert.Throws<UnreadableFileException>(SaveGame.Login).Message)));
        RunGame(_ => Assert.Equal(70, SaveGame.Default["money"]["gold"].IntValue));
    }

    [Fact]
    public void A_save_file_locked_by_another_program_is_not_treated_as_corrupt()
    {
        CreateSave();
        var scanner = new FileStream(FileOf("n.101.dat"), FileMode.Open, FileAccess.Read, FileShare.None);
        using var end = new Timer(_ => scanner.Dispose(), null, 200, Timeout.Infinite);
        RunGame(host =>
        {
            Assert.Equal(70, SaveGame.Default["money"]["gold"].IntValue);
            Assert.Empty(host.Errors);
        });
    }

    // Loading the counters of all past days would slow down every launch.
    [Fact]
    public void Event_counters_of_past_days_are_loaded_only_when_needed()
    {
        var (record, other) = ("", "");
        RunGame(host =>
        {
            var today = host.Calendar.Now;
            foreach (var days in (int[])[-2, -1, 0]) UEHistory.PlusAmountOfDate(today.AddDays(days), "win", 5f);
            var date = SaveGame.Default["user_event_history"]["date"];
            (record, other) = ($"n.{date.GetChildAt(0)["win"].NodeId}.dat", $"n.{date.GetChildAt(2)["win"].NodeId}.dat");
        });
        DenyReading(other, () => RunGame(_ => Assert.Throws<UnreadableFileException>(SaveGame.Login)));
        DenyReading(record, () => RunGame(host =>
        {
            Assert.Equal(15f, UEHistory.GetTotalAmount("win"));
            Assert.Throws<UnreadableFileException>(() => UEHistory.GetAmountOfDate(host.Calendar.Now.AddDays(-2), "win"));
        }));
        RunGame(host =>
        {
            UEHistory.SetAmountOfDate(host.Calendar.Now.AddDays(-2), "win", 7f);
            SaveGame.Default["user_event_history"]["date"].DeleteChildAt(1);
        });
        RunGame(host =>
        {
            Assert.Equal([7f, 0f, 5f], new[] { -2, -1, 0 }.Select(days => UEHistory.GetAmountOfDate(host.Calendar.Now.AddDays(days), "win")));
            Assert.Empty(host.Errors);
        });
        // 8 nodes: "user_event_history", "date" and "total", 2 days, and 3 counters (in the total and in each day).
        Assert.Equal(8, Directory.GetFiles(SaveFolder, "n.*.dat").Length);
    }

    [Theory]
    [InlineData("missing", "n.101.dat*", "The rest is safe")]
    [InlineData("cut", "n.101.dat*", "The rest is safe")]
    [InlineData("empty", "n.*", "start again")]
    [InlineData("random bytes", "*", "start again")]
    [InlineData("empty", "*", "start again")]
    public void The_player_is_notified_only_once_about_lost_save_data(string damage, string files, string expected)
    {
        CreateSave();
        foreach (var file in Directory.GetFiles(SaveFolder, files)) Damage(file, damage);
        foreach (var isNotified in (bool[])[true, false])
            RunGame(host =>
            {
                host.StartGame();
                SaveGame.Login();
                LocalizationManager.SetLanguage("en");
                var notice = host.Add(SaveNotice.Build()).Children[0];
                host.Frame();
                Assert.Equal(isNotified, notice.Active);
                if (isNotified) Assert.Contains(expected, notice.GetInChildren<Label>()!.Text);
                host.Run(20);
                Assert.False(notice.Active);
            });
    }

    public static TheoryData<string, string> Damages => new(
        from file in new[] { "db.dat", "dbp.dat" }
        from damage in new[]
        {
            "missing", "cut", "empty", "one bit", "no JSON", "another database's", "another record", "another game's", "a folder", "unreadable",
        }
        select (file, damage)) { { "n.101.dat", "missing" }, { "n.101.dat", "cut" } };

    [Theory]
    [MemberData(nameof(Damages))]
    public void Corrupt_save_files_are_restored_from_their_copies(string file, string damage)
    {
        CreateSave();
        Damage(FileOf(file), damage);
        for (var play = 0; play < 2; play++)
        {
            RunGame(host =>
            {
                Assert.Equal((70, 3), (SaveGame.Default["money"]["gold"].IntValue, SaveGame.Default["ship"]["level"].IntValue));
                Assert.DoesNotContain(host.Errors, error => error.Contains("defaults"));
            });
            // The first run has restored the file, so its copy can be deleted now.
            File.Delete(FileOf(file + ".copy"));
        }
    }

    [Fact]
    public void New_nodes_never_reuse_ids_even_if_the_database_file_is_lost()
    {
        CreateSave();
        // Of the first record, only the copy is left.
        foreach (var file in new[] { "db.dat", "db.dat.copy", "n.101.dat" }) File.Delete(FileOf(file));
        RunGame(host =>
        {
            SaveGame.Default["new"]["value"].IntValue = 1;
            Assert.Contains("starts from its defaults", Assert.Single(host.Errors));
            Assert.Equal(103, SaveGame.Default["new"].NodeId);
        });
    }

    [Fact]
    public void If_the_password_file_is_empty_a_new_save_is_started_and_the_old_one_is_kept()
    {
        CreateSave();
        File.WriteAllText(FileOf("dbp.dat"), "");
        File.WriteAllText(FileOf("dbp.dat.copy"), "");
        RunGame(host =>
        {
            Assert.Equal(0, SaveGame.Default["money"]["gold"].IntValue);
            Assert.Equal(2, host.Errors.Count());
            Assert.Equal("Get DB Pass Error -> Delete database and re-create", host.Errors.Last());
        });
        Assert.True(File.Exists(Path.Combine(SaveFolder + ".damaged", "n.101.dat")));
    }

    [Fact]
    public void A_database_password_stored_with_the_old_encryption_can_still_be_read()
    {
        RunGame(host =>
        {
            var path = FileOf("dbp.dat");
            var password = SgPassManager.GetOrCreateDbPassInFile(path, "0");
            Assert.Equal((32, 64), (password.Length, File.ReadAllText(path).Length));

            var older = SGAesEncrypt.EncryptString(password, SgPassManager.GetP_Old("0"));
            File.WriteAllText(path, older);
            File.Delete(path + ".copy");
            Assert.Equal(password, SgPassManager.GetOrCreateDbPassInFile(path, "0"));
            Assert.NotEqual(older, File.ReadAllText(path));
            Assert.Contains(host.Logs, e => e.Text == "Mã hóa DbPass với P mới");

            File.WriteAllText(path, "lost");
            File.Delete(path + ".copy");
            var fallback = SgPassManager.GetOrCreateDbPassInFile(path, "0");
            Assert.Equal(21, fallback.Length);
            Assert.Equal(("lost", fallback), (File.ReadAllText(path), SgPassManager.GetOrCreateDbPassInFile(path, "0")));
            Assert.NotEqual(SgPassManager.GetP("0")[..32], SgPassManager.GetP("shared")[..32]);
        });
    }

    [Fact]
    public void Two_different_password_files_are_both_kept_if_neither_can_be_verified()
    {
        RunGame(_ =>
        {
            string[] files = [FileOf("dbp.dat"), FileOf("dbp.dat.copy")];
            Directory.CreateDirectory(SaveFolder);
            foreach (var file in files) File.WriteAllText(file, SGAesEncrypt.EncryptString(SgPassManager.RandomDbPass(), SgPassManager.GetP("0")));
            var before = files.Select(File.ReadAllText).ToList();
            SgPassManager.GetOrCreateDbPassInFile(files[0], "0", FileOf("db.dat"));
            Assert.Equal(before, files.Select(File.ReadAllText));
        });
    }

    [Theory]
    [InlineData("*")]
    [InlineData("dbp.dat*")]
    [InlineData("db.dat*")]
    [InlineData("n.101.dat")]
    [InlineData("*.copy")]
    public void Save_files_are_written_again_if_they_are_deleted_during_the_game(string files)
    {
        CreateSave();
        var all = Files().ToList();
        RunGame(host =>
        {
            var tree = SaveGame.Default;
            if (files == "*") RemoveSaveFolder();
            else foreach (var file in Directory.GetFiles(SaveFolder, files)) File.Delete(file);
            tree["ship"]["level"].IntValue = 4;
            Assert.True(host.RunUntilDone(() => !tree.HasChangesNeedWriteToStorage()));
            Assert.Equal((70, 4), (ReadFromDisk("money", "gold"), ReadFromDisk("ship", "level")));
        });
        RunGame(host =>
        {
            Assert.Equal((70, 4), (SaveGame.Default["money"]["gold"].IntValue, SaveGame.Default["ship"]["level"].IntValue));
            Assert.Empty(host.Errors);
        });
        Assert.Equal(all, Files());
    }

    [Fact]
    public void A_deleted_save_folder_is_recreated_even_if_no_value_changes()
    {
        CreateSave();
        RunGame(host =>
        {
            UEHistory.PlusAmountOfDate(Clock.Today.AddDays(-1), "win", 1f);
            Assert.Equal(70, SaveGame.Default["money"]["gold"].IntValue);
            Assert.True(host.RunUntilDone(() => !SaveGame.Default.HasChangesNeedWriteToStorage()));
            var files = Files().ToList();
            RemoveSaveFolder();
            Assert.True(host.RunUntilDone(() => Directory.Exists(SaveFolder) && files.SequenceEqual(Files())));
            Assert.Equal(70, ReadFromDisk("money", "gold"));
        });
    }

    /// <summary>Moves the folder in one step, so that the game cannot restore files meanwhile.</summary>
    private void RemoveSaveFolder() => Directory.Move(SaveFolder, Path.Combine(folder, "taken"));

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_game_can_write_or_close_the_save_while_its_files_are_checked(bool isClosing)
    {
        RunGame(host =>
        {
            var disk = new CheckedDisk();
            var save = new Database("checked", disk);
            save.OpenDatabase();
            bool? isDone = null;
            disk.onCheck = () =>
            {
                disk.onCheck = null;
                isDone = Task.Run(() =>
                {
                    if (!isClosing)
                    {
                        save.SaveAllChangesImmediately();
                        return;
                    }
                    save.CloseDatabase();
                    // This change must not reach the disk, because the save may be open again.
                    save["ship"]["level"].IntValue = 2;
                }).Wait(5000);
            };
            save.Change(() => save["ship"]["level"].IntValue = 1);
            Assert.True(host.RunUntilDone(() => isDone is not null && !disk.HasRunningProcess()));
            Assert.True(isDone);
            Assert.Equal([0, save["ship"].NodeId], disk.written.Order());
            save.CloseDatabase();
        });
    }

    [Theory]
    [InlineData("n.101.dat")]
    [InlineData("db.dat")]
    public void Failed_writes_of_the_save_are_retried_until_they_succeed(string file)
    {
        CreateSave();
        RunGame(host =>
        {
            host.StartGame();
            var tree = SaveGame.Default;
            var emitted = new List<bool>();
            SaveGame.onWritingFailingChanged.Subscribe(emitted.Add);
            LocalizationManager.SetLanguage("en");
            var notice = host.Add(SaveNotice.Build()).Children[0];
            Assert.False(notice.Active);
            // A folder with the name of the temporary file prevents all writes, even for root.
            var obstacle = Directory.CreateDirectory(FileOf(file + ".new"));
            tree["money"]["gold"].IntValue = 71;
            tree["new"]["value"].IntValue = 1;
            tree.DeleteChild("ship");
            tree.SaveAllChangesImmediately();
            tree.SaveAllChangesImmediately();
            Assert.Contains("retrying", Assert.Single(host.Errors));
            Assert.True(tree.HasChangesNeedWriteToStorage() && SaveGame.IsWritingFailing);
            Assert.Equal(file != "db.dat", File.Exists(FileOf("n.103.dat")));
            Assert.True(File.Exists(FileOf("n.102.dat")));

            host.Frame();
            Assert.True(notice.Active);
            obstacle.Delete();
            Assert.True(host.RunUntilDone(() => !tree.HasChangesNeedWriteToStorage() && emitted.Count == 2));
            Assert.Equal([true, false], emitted);
            host.Frame();
            Assert.False(notice.Active);
            Assert.Equal((71, 1), (ReadFromDisk("money", "gold"), ReadFromDisk("new", "value")));
            Assert.False(File.Exists(FileOf("n.102.dat")));
        });
    }

    [Fact]
    public void Changes_recovered_from_an_interrupted_write_never_overwrite_later_ones()
    {
        var journal = "";
        RunGame(_ =>
        {
            var ship = SaveGame.Default["ship"];
            ship["level"].IntValue = 1;
            journal = $"{{\"{ship.NodeId}\":{ship.ToJson()}}}";
        });
        var password = SgPassManager.GetOrCreateDbPassInFile(FileOf("dbp.dat"), "0", FileOf("db.dat"));
        File.WriteAllBytes(FileOf("changes.dat"), SGAesEncrypt.EncryptStringToBytes(journal, password));
        RunGame(_ =>
        {
            // The first write also finishes the interrupted one. The second must not write the old values again.
            foreach (var key in new[] { "ship", "money" })
            {
                SaveGame.Default[key]["level"].IntValue = 2;
                SaveGame.Default.SaveAllChangesImmediately();
            }
        });
        RunGame(_ => Assert.Equal(2, SaveGame.Default["ship"]["level"].IntValue));
    }

    [Fact]
    public void Saves_of_earlier_versions_load_although_their_records_contain_an_id()
    {
        CreateSave();
        var password = SgPassManager.GetOrCreateDbPassInFile(FileOf("dbp.dat"), "0", FileOf("db.dat"));
        foreach (var id in new[] { 101, 102 })
        {
            var record = SGAesEncrypt.DecryptBytesToString(File.ReadAllBytes(FileOf($"n.{id}.dat")), password);
            Assert.StartsWith("{\"cSeq\":", record);
            File.WriteAllBytes(FileOf($"n.{id}.dat"), SGAesEncrypt.EncryptStringToBytes($"{{\"nId\":{id},{record[1..]}", password));
        }
        RunGame(host =>
        {
            Assert.Equal((70, 3), (SaveGame.Default["money"]["gold"].IntValue, SaveGame.Default["ship"]["level"].IntValue));
            Assert.Empty(host.Errors);
        });
    }

    [Fact]
    public void Logging_in_twice_returns_the_same_open_save()
    {
        RunGame(host =>
        {
            var own = SaveGame.Login();
            Assert.Same(own, SaveGame.Login("0"));
            Assert.Contains(host.Logs, e => e.Text == "<color=green>Đã login trước đó rồi</color>");

            var guest = SaveGame.Login("ABC");
            Assert.True(SaveGame.IsLoggedIn("abc") && !SaveGame.IsLoggedIn("ABC"));
            SaveGame.SetDefaultDatabase("abc");
            Assert.Same(guest, SaveGame.Default);
            SaveGame.SetDefaultDatabase("nobody");
            Assert.Same(guest, SaveGame.Default);
            Assert.EndsWith("nobody", Assert.Single(host.Errors));

            Assert.Same(SaveGame.Shared, SaveGame.Shared);
            Assert.False(SaveGame.IsLoggedIn("shared"));
            Assert.Throws<ArgumentException>(() => SaveGame.Login("Shared"));

            guest.CloseDatabase();
            Assert.NotSame(guest, SaveGame.Login("abc"));
            Assert.Same(own, SaveGame.Default);
        });
    }

    private string FileOf(string name) => Path.Combine(SaveFolder, name);

    private IEnumerable<string?> Files() => Directory.GetFileSystemEntries(SaveFolder).Select(Path.GetFileName).Order(StringComparer.Ordinal);

    /// <summary>Runs the game once with the test's data folder.</summary>
    private void RunGame(Action<Host> play)
    {
        using var host = new Host(dataFolder: folder);
        play(host);
    }

    private void CreateSave() => RunGame(_ =>
    {
        SaveGame.Default["money"]["gold"].IntValue = 70;
        SaveGame.Default["ship"]["level"].IntValue = 3;
    });

    private void DenyReading(string name, Action action)
    {
        File.Delete(FileOf(name) + ".copy");
        File.Move(FileOf(name), FileOf(name) + ".right");
        File.CreateSymbolicLink(FileOf(name), ForbiddenToRead);
        action();
        Assert.Equal(ForbiddenToRead, File.ResolveLinkTarget(FileOf(name), returnFinalTarget: false)?.FullName);
        File.Move(FileOf(name) + ".right", FileOf(name), overwrite: true);
    }

    /// <summary>Reads a value from a copy of the files, to simulate a restart after a power failure.</summary>
    private int ReadFromDisk(params object[] keys)
    {
        var copy = SaveFolder[..^1] + "copy";
        if (Directory.Exists(copy)) Directory.Delete(copy, recursive: true);
        Directory.CreateDirectory(copy);
        foreach (var file in Directory.GetFiles(SaveFolder)) File.Copy(file, Path.Combine(copy, Path.GetFileName(file)));
        // The key of a password file is made from the database's id. The id changes to "copy", so encrypt the files again.
        var password = SgPassManager.GetOrCreateDbPassInFile(FileOf("dbp.dat"), "0");
        foreach (var name in new[] { "dbp.dat", "dbp.dat.copy" })
            File.WriteAllText(Path.Combine(copy, name), SGAesEncrypt.EncryptString(password, SgPassManager.GetP("copy")));
        try
        {
            NodeHolder node = SaveGame.Login("copy");
            foreach (var key in keys) node = node[key];
            return ((SGNode)node).IntValue;
        }
        finally
        {
            SaveGame.Logout("copy");
        }
    }

    private void Damage(string path, string how)
    {
        var content = File.ReadAllBytes(path);
        switch (how)
        {
            case "missing":
                File.Delete(path);
                break;
            case "cut":
                File.WriteAllBytes(path, content[..^7]);
                break;
            case "empty":
                File.WriteAllBytes(path, []);
                break;
            case "random bytes":
                new Random(1).NextBytes(content);
                File.WriteAllBytes(path, content);
                break;
            case "one bit":
                content[3] ^= 1;
                File.WriteAllBytes(path, content);
                break;
            case "no JSON":
                // The encryption is valid, so the game detects the corruption only when it parses the content.
                RunGame(_ =>
                {
                    var password = SgPassManager.GetOrCreateDbPassInFile(FileOf("dbp.dat"), "0");
                    File.WriteAllBytes(path, SGAesEncrypt.EncryptStringToBytes("{\"cSeq\":1,", password));
                });
                break;
            case "another record":
                File.Copy(FileOf("n.102.dat"), path, overwrite: true);
                break;
            case "another game's":
                using (var other = new Host())
                {
                    SaveGame.Default["money"]["gold"].IntValue = 1;
                    SaveGame.Logout();
                    File.Copy(path.Replace(folder, App.DataFolder), path, overwrite: true);
                }
                break;
            case "a folder":
                File.Delete(path);
                Directory.CreateDirectory(path);
                break;
            case "unreadable":
                // Reading this link fails as on a broken disk, even for root.
                File.Delete(path);
                File.CreateSymbolicLink(path, "/proc/self/mem");
                break;
            case "another database's":
                RunGame(_ => SaveGame.Shared["top"]["value"].IntValue = 1);
                File.Copy(path.Replace("db.0", "db.shared"), path, overwrite: true);
                break;
        }
    }

    /// <summary>Lists the written records instead of storing them.</summary>
    private sealed class CheckedDisk() : StorageService_Files("SaveGame/Checked/db.{0}", 5, 5, 20)
    {
        public readonly List<long> written = [];

        /// <summary>Runs while the background thread looks for missing files.</summary>
        public Action? onCheck;

        public override JsonElement? LoadDatabaseDataJson(Database database) => null;
        protected override bool Open() => false;

        protected override bool HasNodeRecordAndCopy(long nodeId)
        {
            var isWritten = written.Contains(nodeId);
            onCheck?.Invoke();
            return isWritten;
        }

        protected override Exception? Write(List<Change> changes, List<Change> failed)
        {
            written.AddRange(changes.Select(change => change.Id));
            TwinFile.Write(FilePath_Database, []);
            return null;
        }
    }
}
