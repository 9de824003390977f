using System.Text;
using Nimbrel.LocalizationSystem;
using Nimbrel.SaveGameSystem;
using Nimbrel.SaveGameSystem.Security;
using Nimbrel.UserEventHistorySystem;

namespace Game.Tests.Save;

/// <summary>The tree on disk, over restarts, damage and a disk that refuses.</summary>
public sealed class DiskTests : IDisposable
{
    /// <summary>Whoever opens it is refused, even root.</summary>
    internal const string ForbiddenToRead = "/proc/sys/vm/compact_memory";

    private readonly string folder = Directory.CreateTempSubdirectory("vantoria-save-").FullName;

    private string SaveFolder => Path.Combine(folder, "SaveGame", "FileSplit", "db.0");

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Fact]
    public void A_restart_finds_everything_and_the_files_tell_nothing()
    {
        Live(_ =>
        {
            SaveGame.Default["money"]["gold"].IntValue = 1234;
            SaveGame.Default["ship"]["owned"].AddChildValueRange(["ship_1", "ship_2"]);
            SaveGame.Shared["mobile_notification"]["next"].StringValue = "soon";
        });
        Assert.Equal(["db.dat", "db.dat.copy", "dbp.dat", "dbp.dat.copy", "n.101.dat", "n.102.dat", "n.103.dat"], Files());
        Assert.DoesNotContain("ship_", Encoding.Latin1.GetString(File.ReadAllBytes(FileOf("n.103.dat"))));
        Live(host =>
        {
            Assert.Equal(1234, SaveGame.Default["money"]["gold"].IntValue);
            Assert.True(SaveGame.Default["ship"]["owned"].HasChildValue("ship_2"));
            Assert.Equal("soon", SaveGame.Shared["mobile_notification"]["next"].StringValue);
            var owned = SaveGame.Default["ship"]["owned"];
            SaveGame.Default.DeleteChild("ship");
            // Whoever still holds the deleted branch may go on filling it.
            owned["late"]["value"].IntValue = 1;
            Assert.Empty(host.Errors);
        });
        Assert.Equal(["db.dat", "db.dat.copy", "dbp.dat", "dbp.dat.copy", "n.101.dat"], Files());
    }

    [Fact]
    public void Changes_reach_the_disk_by_themselves_also_when_they_never_pause()
    {
        Live(host =>
        {
            var gold = SaveGame.Default["money"]["gold"];
            var written = new HashSet<DateTime>();
            Assert.True(host.RunUntilDone(() =>
            {
                gold.IntValue++;
                if (File.Exists(FileOf("n.101.dat"))) written.Add(File.GetLastWriteTimeUtc(FileOf("n.101.dat")));
                return written.Count == 3;
            }));
            Assert.True(host.RunUntilDone(() => !SaveGame.Default.HasChangesNeedWriteToStorage() && !SaveGame.Default.IsStorageServiceHasRunningProcess()));
            Assert.Equal(gold.IntValue, ReadElsewhere("money", "gold"));
        });
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Pause_and_quit_return_when_all_is_saved(bool isPause)
    {
        Live(host =>
        {
            host.StartGame();
            for (var i = 0; i < 200; i++) SaveGame.Default["level"][i]["stars"].IntValue = i;
            if (isPause)
            {
                App.SetPaused(true);
                App.DeliverEvents();
            }
            else App.SendQuit();
            Assert.Equal(199, ReadElsewhere("level", 199, "stars"));
        });
    }

    [Fact]
    public void Nothing_is_written_after_the_logout()
    {
        Live(host =>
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
    [InlineData("another record")]
    [InlineData("a folder")]
    [InlineData("unreadable")]
    public void A_damaged_record_costs_only_itself(string damage)
    {
        Fill();
        Damage(FileOf("n.101.dat"), damage);
        Live(host =>
        {
            Assert.Equal(0, SaveGame.Default["money"]["gold"].IntValue);
            Assert.Equal(3, SaveGame.Default["ship"]["level"].IntValue);
            Assert.Contains("n.101.dat is damaged", Assert.Single(host.Errors));
            SaveGame.Default["money"]["gold"].IntValue = 5;
        });
        Assert.Contains("n.101.dat.damaged", Files());
        Live(host =>
        {
            Assert.Equal(5, SaveGame.Default["money"]["gold"].IntValue);
            Assert.Empty(host.Errors);
        });
    }

    [Fact]
    public void A_record_that_the_player_may_not_read_stops_the_game_and_stays()
    {
        Fill();
        Forbid("n.101.dat", () => Live(_ => Assert.Contains("n.101.dat", Assert.Throws<UnreadableFileException>(SaveGame.Login).Message)));
        Live(_ => Assert.Equal(70, SaveGame.Default["money"]["gold"].IntValue));
    }

    [Fact]
    public void A_record_that_another_program_looks_at_is_not_damaged()
    {
        Fill();
        var scanner = new FileStream(FileOf("n.101.dat"), FileMode.Open, FileAccess.Read, FileShare.None);
        using var end = new Timer(_ => scanner.Dispose(), null, 200, Timeout.Infinite);
        Live(host =>
        {
            Assert.Equal(70, SaveGame.Default["money"]["gold"].IntValue);
            Assert.Empty(host.Errors);
        });
    }

    /// <summary>There are more of them every day, and the start must not take longer for it.</summary>
    [Fact]
    public void A_past_day_is_read_when_somebody_asks_for_it()
    {
        var (record, other) = ("", "");
        Live(host =>
        {
            var today = host.Calendar.Now;
            foreach (var days in (int[])[-2, -1, 0]) UEHistory.PlusAmountOfDate(today.AddDays(days), "win", 5f);
            var date = SaveGame.Default["user_event_history"]["date"];
            (record, other) = ($"n.{date.GetChildAt(0)["win"].NodeId}.dat", $"n.{date.GetChildAt(2)["win"].NodeId}.dat");
        });
        Forbid(other, () => Live(_ => Assert.Throws<UnreadableFileException>(SaveGame.Login)));
        Forbid(record, () => Live(host =>
        {
            Assert.Equal(15f, UEHistory.GetTotalAmount("win"));
            Assert.Throws<UnreadableFileException>(() => UEHistory.GetAmountOfDate(host.Calendar.Now.AddDays(-2), "win"));
        }));
        Live(host =>
        {
            UEHistory.SetAmountOfDate(host.Calendar.Now.AddDays(-2), "win", 7f);
            SaveGame.Default["user_event_history"]["date"].DeleteChildAt(1);
        });
        Live(host =>
        {
            Assert.Equal([7f, 0f, 5f], new[] { -2, -1, 0 }.Select(days => UEHistory.GetAmountOfDate(host.Calendar.Now.AddDays(days), "win")));
            Assert.Empty(host.Errors);
        });
        // Of the deleted day no file is left: two days, their events, the total with its own, and the two nodes above.
        Assert.Equal(8, Files().Count(name => name!.StartsWith("n.")));
    }

    [Theory]
    [InlineData("missing")]
    [InlineData("cut")]
    public void The_player_is_told_once_of_what_was_lost(string damage)
    {
        Fill();
        Damage(FileOf("n.101.dat"), damage);
        foreach (var isTold in (bool[])[true, false])
            Live(host =>
            {
                host.StartGame();
                SaveGame.Login();
                LocalizationManager.SetLanguage("en");
                var notice = host.Add(SaveNotice.Build()).Children[0];
                host.Frame();
                Assert.Equal(isTold, notice.Active);
                if (isTold) Assert.Contains("damaged", notice.GetInChildren<Label>()!.Text);
                host.Run(20);
                Assert.False(notice.Active);
            });
    }

    public static TheoryData<string, string> VitalDamages => new(
        from file in new[] { "db.dat", "dbp.dat" }
        from damage in new[] { "missing", "cut", "empty", "one bit", "no JSON", "another database's", "another record", "another game's", "a folder", "unreadable" }
        select (file, damage));

    [Theory]
    [MemberData(nameof(VitalDamages))]
    public void The_two_files_that_all_others_need_come_back_from_their_copies(string file, string damage)
    {
        Fill();
        Damage(FileOf(file), damage);
        for (var life = 0; life < 2; life++)
        {
            Live(host =>
            {
                Assert.Equal((70, 3), (SaveGame.Default["money"]["gold"].IntValue, SaveGame.Default["ship"]["level"].IntValue));
                Assert.DoesNotContain(host.Errors, error => error.Contains("defaults"));
            });
            // The first life has mended it, so now the copy may go.
            File.Delete(FileOf(file + ".copy"));
        }
    }

    [Fact]
    public void Without_the_database_record_no_id_comes_twice()
    {
        Fill();
        File.Delete(FileOf("db.dat"));
        File.Delete(FileOf("db.dat.copy"));
        Live(host =>
        {
            SaveGame.Default["new"]["value"].IntValue = 1;
            Assert.Contains("starts from its defaults", Assert.Single(host.Errors));
            Assert.Equal(103, SaveGame.Default["new"].NodeId);
        });
    }

    [Fact]
    public void An_empty_password_starts_afresh_and_keeps_the_old_folder()
    {
        Fill();
        File.WriteAllText(FileOf("dbp.dat"), "");
        File.WriteAllText(FileOf("dbp.dat.copy"), "");
        Live(host =>
        {
            Assert.Equal(0, SaveGame.Default["money"]["gold"].IntValue);
            Assert.Equal(2, host.Errors.Count());
            Assert.Equal("Get DB Pass Error -> Delete database and re-create", host.Errors.Last());
        });
        Assert.True(File.Exists(Path.Combine(SaveFolder + ".damaged", "n.101.dat")));
    }

    [Fact]
    public void Passwords_outlive_a_change_of_their_wrapping()
    {
        Live(host =>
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
    public void While_no_record_tells_which_of_two_passwords_is_right_both_stay()
    {
        Live(_ =>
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
    public void What_a_cleaner_takes_from_a_running_game_comes_back(string files)
    {
        Fill();
        Live(host =>
        {
            var tree = SaveGame.Default;
            if (files == "*") TakeSaveFolder();
            else foreach (var file in Directory.GetFiles(SaveFolder, files)) File.Delete(file);
            tree["ship"]["level"].IntValue = 4;
            Assert.True(host.RunUntilDone(() => !tree.HasChangesNeedWriteToStorage()));
            Assert.Equal((70, 4), (ReadElsewhere("money", "gold"), ReadElsewhere("ship", "level")));
        });
        Live(host =>
        {
            Assert.Equal((70, 4), (SaveGame.Default["money"]["gold"].IntValue, SaveGame.Default["ship"]["level"].IntValue));
            Assert.Empty(host.Errors);
        });
    }

    [Fact]
    public void What_a_cleaner_takes_while_nobody_plays_comes_back_by_itself()
    {
        Fill();
        Live(host =>
        {
            UEHistory.PlusAmountOfDate(Clock.Today.AddDays(-1), "win", 1f);
            Assert.Equal(70, SaveGame.Default["money"]["gold"].IntValue);
            Assert.True(host.RunUntilDone(() => !SaveGame.Default.HasChangesNeedWriteToStorage()));
            var files = Files().ToList();
            TakeSaveFolder();
            Assert.True(host.RunUntilDone(() => Directory.Exists(SaveFolder) && files.SequenceEqual(Files())));
            Assert.Equal(70, ReadElsewhere("money", "gold"));
        });
    }

    /// <summary>In one step: file by file, the game would write some anew meanwhile.</summary>
    private void TakeSaveFolder() => Directory.Move(SaveFolder, Path.Combine(folder, "taken"));

    [Theory]
    [InlineData("n.101.dat")]
    [InlineData("db.dat")]
    public void What_the_disk_refuses_is_written_when_it_takes_it_again(string file)
    {
        Fill();
        Live(host =>
        {
            host.StartGame();
            var tree = SaveGame.Default;
            var told = new List<bool>();
            SaveGame.onWritingFailingChanged.Subscribe(told.Add);
            LocalizationManager.SetLanguage("en");
            var notice = host.Add(SaveNotice.Build()).Children[0];
            Assert.False(notice.Active);
            // A folder where the new file should grow stops every write, even for root.
            var obstacle = Directory.CreateDirectory(FileOf(file + ".new"));
            tree["money"]["gold"].IntValue = 71;
            tree["new"]["value"].IntValue = 1;
            tree.DeleteChild("ship");
            tree.SaveAllChangesImmediately();
            tree.SaveAllChangesImmediately();
            Assert.Contains("trying again", Assert.Single(host.Errors));
            Assert.True(tree.HasChangesNeedWriteToStorage() && SaveGame.IsWritingFailing);
            Assert.Equal(file != "db.dat", File.Exists(FileOf("n.103.dat")));
            Assert.True(File.Exists(FileOf("n.102.dat")));

            host.Frame();
            Assert.True(notice.Active);
            obstacle.Delete();
            Assert.True(host.RunUntilDone(() => !tree.HasChangesNeedWriteToStorage() && told.Count == 2));
            Assert.Equal([true, false], told);
            host.Frame();
            Assert.False(notice.Active);
            Assert.Equal((71, 1), (ReadElsewhere("money", "gold"), ReadElsewhere("new", "value")));
            Assert.False(File.Exists(FileOf("n.102.dat")));
        });
    }

    [Fact]
    public void The_registry_knows_who_is_logged_in()
    {
        Live(host =>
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

    /// <summary>One run of the game on this folder.</summary>
    private void Live(Action<Host> life)
    {
        using var host = new Host(dataFolder: folder);
        life(host);
    }

    private void Fill() => Live(_ =>
    {
        SaveGame.Default["money"]["gold"].IntValue = 70;
        SaveGame.Default["ship"]["level"].IntValue = 3;
    });

    private void Forbid(string name, Action act)
    {
        File.Move(FileOf(name), FileOf(name) + ".right");
        File.CreateSymbolicLink(FileOf(name), ForbiddenToRead);
        act();
        Assert.Equal(ForbiddenToRead, File.ResolveLinkTarget(FileOf(name), returnFinalTarget: false)?.FullName);
        File.Move(FileOf(name) + ".right", FileOf(name), overwrite: true);
    }

    /// <summary>What a machine that lost power at this moment would find.</summary>
    private int ReadElsewhere(params object[] keys)
    {
        var copy = SaveFolder[..^1] + "copy";
        if (Directory.Exists(copy)) Directory.Delete(copy, recursive: true);
        Directory.CreateDirectory(copy);
        foreach (var file in Directory.GetFiles(SaveFolder)) File.Copy(file, Path.Combine(copy, Path.GetFileName(file)));
        // Wrapped for another id, the password opens the copy too.
        var password = SgPassManager.GetOrCreateDbPassInFile(FileOf("dbp.dat"), "0");
        foreach (var name in new[] { "dbp.dat", "dbp.dat.copy" })
            File.WriteAllText(Path.Combine(copy, name), SGAesEncrypt.EncryptString(password, SgPassManager.GetP("copy")));
        try
        {
            NodeHolder at = SaveGame.Login("copy");
            foreach (var key in keys) at = at[key];
            return ((SGNode)at).IntValue;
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
            case "one bit":
                content[3] ^= 1;
                File.WriteAllBytes(path, content);
                break;
            case "no JSON":
                // Rightly encrypted, so that only a look inside shows it.
                Live(_ =>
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
                // Reading what stands behind this link fails as on a broken disk, even for root.
                File.Delete(path);
                File.CreateSymbolicLink(path, "/proc/self/mem");
                break;
            case "another database's":
                Live(_ => SaveGame.Shared["top"]["value"].IntValue = 1);
                File.Copy(path.Replace("db.0", "db.shared"), path, overwrite: true);
                break;
        }
    }
}
