using Nimbrel.SaveGameObsSystem;
using Nimbrel.SaveGameSystem.PassHolder;

namespace Game.Tests.OldSaves.Store;

/// <summary>Tests the passwords, preferences and encrypted files of the legacy save.</summary>
public sealed class CryptTests : OlderStore
{
    private static string PreferencesFile => Path.Combine(App.DataFolder, "preferences.json");
    private static string Root => Path.Combine(App.DataFolder, "UserData");

    [Fact]
    public void GetPassword_returns_the_same_password_for_a_name_after_a_restart()
    {
        var password = SaveGameObs.PassHolder.GetPassword(" Save Ultra ");
        Assert.InRange(password.Length, 16, 32);
        Assert.True(password.All(x => x is >= '!' and <= '~'));
        Assert.NotEqual(password, SaveGameObs.PassHolder.GetPassword("other"));
        // The deleted password file must be restored from its backup.
        File.Delete(PreferencesFile);
        Restart();
        Assert.Equal(password, SaveGameObs.PassHolder.GetPassword("save ultra"));
        Assert.DoesNotContain(password, Preferences.Get("nimbrel.passwordholder"));

        SaveGameObs.PassHolder.DeletePassword("SAVE ULTRA");
        Assert.NotEqual(password, SaveGameObs.PassHolder.GetPassword("save ultra"));
        SaveGameObs.PassHolder.DeleteAllPassword();
        Assert.Equal("{\"listPass\":[]}", Preferences.Get("nimbrel.passwordholder"));
    }

    [Fact]
    public void A_new_password_that_cannot_be_saved_is_not_used()
    {
        // A folder with the name of the temporary file keeps the preferences from being written, even by root.
        var obstacle = Directory.CreateDirectory(PreferencesFile + ".new");
        Assert.Throws<IOException>(() => SaveGameObs.PassHolder.GetPassword("x"));
        Assert.False(SaveGameObs.LoginWithAutoPassword("guest", force: true));
        obstacle.Delete();
        var password = SaveGameObs.PassHolder.GetPassword("x");
        Restart();
        Assert.Equal(password, SaveGameObs.PassHolder.GetPassword("x"));
    }

    [Fact]
    public void Legacy_preferences_are_encrypted_as_in_older_versions_of_the_game()
    {
        var prefs = SaveGameObs.PlayerPrefs;
        Assert.Null(prefs.LoadObject<PasswordData>("Mobile Notification"));
        Assert.Equal("k", prefs.LoadObject("Mobile Notification", () => new PasswordData { key = "k" })!.key);
        // Players' saves contain this JSON, so neither its format nor the password may change.
        Assert.Equal(AESEncrypt.EncryptText("{\"key\":\"k\",\"pass\":\"\"}", "4_2!M@b#k$q%W^8_3"), Preferences.Get("mobile notification"));
        prefs.SaveString("Text", "");
        Assert.Equal(("", null), (prefs.LoadString("TEXT"), prefs.LoadString("none")));
        Assert.True(prefs.Delete("TEXT"));
        Assert.False(prefs.Delete("TEXT"));
        Assert.Empty(Host.Errors);
    }

    [Fact]
    public void An_unreadable_preference_is_kept_under_another_key()
    {
        Preferences.Set("a", "damaged");
        Assert.Equal("new", SaveGameObs.PlayerPrefs.LoadObject("A", () => new PasswordData { key = "new" })!.key);
        Preferences.Set("nimbrel.passwordholder", "{");
        SaveGameObs.PassHolder.GetPassword("x");
        Assert.Equal(2, Host.Errors.Count());
        Restart();
        Assert.Equal(("damaged", "{"), (Preferences.Get("a.damaged"), Preferences.Get("nimbrel.passwordholder.damaged")));
    }

    [Fact]
    public void Names_of_encrypted_files_are_case_insensitive()
    {
        var files = SaveGameObs.FileCrypt;
        files.Save("Folder/Sub/Name", new PasswordData { key = "one" });
        Assert.Equal("one", files.Load<PasswordData>("folder\\sub\\name")!.key);
        Restart();
        Assert.DoesNotContain("one", File.ReadAllText(Path.Combine(Root, "Folder", "Sub", "Name.fc")));
        SaveGameObs.FileCrypt.Save("FOLDER/sub/other", "\"text\"");
        SaveGameObs.FileCrypt.Save("folder/sub/name", new PasswordData { key = "two" });
        SaveGameObs.FolderPath = "Elsewhere";
        Assert.Null(SaveGameObs.FileCrypt.Load<PasswordData>("folder/sub/name"));
        Restart();
        Assert.Equal("two", SaveGameObs.FileCrypt.Load<PasswordData>("Folder/Sub/NAME")!.key);
        Assert.Equal(["Name.fc", "other.fc"], Directory.GetFiles(Root, "*", SearchOption.AllDirectories).Select(Path.GetFileName).Order());
        Assert.Empty(Host.Errors);
    }

    [Theory]
    [InlineData("../outside")]
    [InlineData("a/../../outside")]
    [InlineData("..\\outside")]
    [InlineData("/tmp/outside")]
    [InlineData("c:outside")]
    [InlineData("")]
    public void Paths_outside_the_save_folder_are_rejected(string path)
    {
        Assert.Throws<ArgumentException>(() => SaveGameObs.FileCrypt.Save(path, "1"));
        Assert.Throws<ArgumentException>(() => SaveGameObs.FileCrypt.Load<PasswordData>(path));
    }

    [Fact]
    public void Corrupt_encrypted_files_are_renamed_and_kept()
    {
        Directory.CreateDirectory(Root);
        File.WriteAllText(Path.Combine(Root, "plain.fc"), "{\"key\":\"by hand\"}");
        File.WriteAllText(Path.Combine(Root, "damaged.fc"), "neither");
        Assert.Equal("by hand", SaveGameObs.FileCrypt.Load<PasswordData>("plain")!.key);
        Assert.Equal("new", SaveGameObs.FileCrypt.Load("damaged", () => new PasswordData { key = "new" })!.key);
        Assert.StartsWith("FileCrypt.Load error with path -> replace with default data: damaged", Host.Errors.Last());
        Restart();
        Assert.Equal("neither", File.ReadAllText(Path.Combine(Root, "damaged.fc.damaged")));
        Assert.Equal("new", SaveGameObs.FileCrypt.Load<PasswordData>("damaged")!.key);
    }

    [Fact]
    public void Failed_writes_of_encrypted_files_are_retried_later()
    {
        var files = SaveGameObs.FileCrypt;
        // A folder in place of the temporary file makes a write fail, even for root.
        var obstacle = Directory.CreateDirectory(Path.Combine(Root, "a.fc.new"));
        Directory.CreateDirectory(Path.Combine(Root, "never.fc.new"));
        files.Save("never", "1");
        files.Save("a", "1");
        files.Save("a", "\"2\"");
        files.Save("b", "3");
        Assert.True(Host.RunUntilDone(() => Host.Errors.Any() && File.Exists(Path.Combine(Root, "b.fc"))));
        obstacle.Delete();
        files.WriteAllChangedToDisk();
        Assert.StartsWith("FileCrypt: never is lost", Host.Errors.Last());
        Restart();
        Assert.Equal("2", SaveGameObs.FileCrypt.Load<string>("a"));
    }
}
