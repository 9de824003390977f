using DataSystem.Language;
using Nimbrel.Globalization;
using Nimbrel.LocalizationSystem;

namespace Game.Tests.Data;

public class LocalizationTests
{
    private const string Setting = """
        {
          "listTextGroup": [{"id": 0, "name": " UI "}, {"id": 7, "name": "In  GamePlay"}],
          "listLanguage": [{"id": "vi", "name": "Việt Nam"}, {"id": "en", "name": "English"}],
          "localizationTextProvider": {"$type": "texts", "listGroup": [{"groupId": 0, "listRow": [
            {"key": "hello", "listColumn": [{"languageId": "vi", "text": "Xin chào"}, {"languageId": "en", "text": "Hello"}]},
            {"key": "half", "listColumn": [{"languageId": "vi", "text": "Nửa"}]}]}]}
        }
        """;

    [Fact]
    public void The_game_reads_its_texts_from_the_encrypted_database()
    {
        using var host = new Host();
        LocalizationManager.SetLanguage("vi");
        Assert.Equal("Khó", LocalizationManager.GetText("kho"));
        LocalizationManager.SetLanguage(" EN ");
        Assert.Equal(("en", "Hard"), (LocalizationManager.CurrentLanguageId, LocalizationManager.GetText("kho")));
        Assert.Equal("Tiếng Việt", LocalizationManager.GetText("vi", TextGroup.Language));
        Assert.Empty(host.Errors);

        var file = File.ReadAllBytes(Path.Combine(App.DataFolder, LocalizationProviderSqliteDB.fileDbPath));
        Assert.False(file.AsSpan().StartsWith("SQLite"u8));
        Assert.DoesNotContain(host.Logs, entry => entry.Text.Contains(LocalizationSetting.Instance!.passwordAfterSetup));
    }

    [Fact]
    public void The_text_database_can_be_prepared_on_another_thread_before_its_first_use()
    {
        using var host = new Host();
        NimbrelRx.AutoInitialize();
        var token = LocalizationProviderSqliteDB.InstallAsync();
        Assert.Same(token, LocalizationProviderSqliteDB.InstallAsync());
        // The database cannot be used until the installation has finished, which may already be the case.
        Assert.True(Record.Exception(() => LocalizationProviderSqliteDB.DBManager) is InvalidOperationException || token.IsFinished);
        // The callback runs on the main thread, some frames after the token has finished.
        var wasCalled = false;
        token.OnFinish(_ => wasCalled = true);
        Assert.True(host.RunUntilDone(() => wasCalled));
        LocalizationManager.SetLanguage("en");
        Assert.Equal("Hard", LocalizationManager.GetText("kho"));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Texts_are_still_available_if_their_database_cannot_be_installed(bool hasLastStart)
    {
        var folder = Directory.CreateTempSubdirectory("vantoria-texts-").FullName;
        var file = Path.Combine(folder, LocalizationProviderSqliteDB.fileDbPath);
        // A folder with the name of the temporary file prevents all writes.
        Directory.CreateDirectory(file + ".install.new");
        using (new Host())
        {
            LocalizationManager.SetLanguage("en");
            if (hasLastStart) File.Copy(Path.Combine(App.DataFolder, LocalizationProviderSqliteDB.fileDbPath), file);
        }
        using (var host = new Host(dataFolder: folder))
        {
            LocalizationManager.SetLanguage("en");
            Assert.Equal("Hard", LocalizationManager.GetText("kho"));
            Assert.Equal(hasLastStart, File.Exists(file));
            Assert.StartsWith("Cannot install the text database, so the last installed one is used: ", Assert.Single(host.Errors));
        }
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public void Setting_an_unknown_language_changes_nothing()
    {
        using var host = new Host();
        using var files = new TestFiles((LocalizationSetting.settingAssetPath, Setting));
        LocalizationManager.SetLanguage("vi");
        var calls = 0;
        LocalizationManager.ListenOnLanguageChangedPersistent(() => calls++);
        LocalizationManager.SetLanguage("fr");
        LocalizationManager.SetLanguage(" ");
        Assert.Equal(["No has this language in setting: fr", "Cannot change language because languageId empty: "], host.Errors);
        Assert.Equal((0, "vi", "Xin chào"), (calls, LocalizationManager.CurrentLanguageId, LocalizationManager.GetText("hello")));

        // Setting the current language again reloads it and notifies the listeners.
        LocalizationManager.SetLanguage("vi");
        Assert.Equal(1, calls);
    }

    [Theory]
    [InlineData(null, "en")]
    [InlineData("vi", "vi")]
    [InlineData("fr", "en")]
    public void The_game_starts_in_the_selected_language_or_the_default_one(string? stored, string applied)
    {
        using var host = new Host();
        if (stored is not null) LanguageDI.SetLanguageIdSelected(stored);
        LanguageDI.ApplyLanguageSelected();
        Assert.Equal((applied, stored ?? "en"), (LocalizationManager.CurrentLanguageId, LanguageDI.GetLanguageIdSelected()));
        Assert.Empty(host.Errors);
    }

    [Fact]
    public void A_missing_text_is_null_and_an_untranslated_one_is_empty()
    {
        using var host = new Host();
        using var files = new TestFiles((LocalizationSetting.settingAssetPath, Setting));
        Assert.Null(LocalizationManager.GetText("hello"));
        LocalizationManager.SetLanguage("en");
        Assert.Equal(("", null), (LocalizationManager.GetText("half"), LocalizationManager.GetText("Hello")));
        Assert.Null(LocalizationManager.GetText("hello", TextGroup.Name));
        Assert.Equal(["Cannot found group with id: 0", "Cannot found group with id: 1"], host.Errors);
        Assert.Equal((7, -1, "In  GamePlay", ""), (
            LocalizationManager.GetGroupTextIdByName("in  gameplay "), LocalizationManager.GetGroupTextIdByName("x"),
            LocalizationManager.GetGroupTextNameById(7), LocalizationManager.GetGroupTextNameById(8)));
    }

    [Fact]
    public void Language_listeners_of_a_scene_are_removed_when_the_scene_ends()
    {
        using var host = new Host();
        using var files = new TestFiles((LocalizationSetting.settingAssetPath, Setting));
        var calls = new List<string>();
        Assert.False(LocalizationManager.UnListenOnLanguageChanged(() => { }));
        LocalizationManager.ListenOnLanguageChanged(id => calls.Add("scene " + id));
        LocalizationManager.ListenOnLanguageChanged(() => calls.Add("scene"));
        LocalizationManager.ListenOnLanguageChangedPersistent(id => calls.Add("stays " + id));
        LocalizationManager.ListenOnLanguageChangedPersistent(() => throw new InvalidOperationException("on purpose"));
        var removed = LocalizationManager.ListenOnLanguageChangedPersistent(() => calls.Add("gone"));
        LocalizationManager.ListenOnLanguageChangedPersistent(() => calls.Add("stays"));
        Assert.True(LocalizationManager.UnListenOnLanguageChangedPersistent(removed));

        LocalizationManager.SetLanguage("en");
        Assert.Equal(["stays", "stays en", "scene", "scene en"], calls);
        Assert.Single(host.Errors);

        calls.Clear();
        LocalizationEventDispatcher.Instance.Object.DestroyNow();
        LocalizationManager.SetLanguage("vi");
        Assert.Equal(["stays", "stays vi"], calls);
    }

    [Fact]
    public void Dates_and_durations_are_written_in_the_requested_format_and_dates_can_be_read_back()
    {
        using var host = new Host();
        var moment = new DateTime(2024, 3, 5, 7, 8, 9);
        Assert.Equal("05-03-2024 07:08:09", StringFormat.DateTimeToString(moment, StringFormat.DateTimeFormat.DateAndTime));
        Assert.Equal(moment, StringFormat.StringToDateTime("05-03-2024 07:08:09", StringFormat.DateTimeFormat.DateAndTime));
        Assert.Equal(host.Calendar.Now.Date.AddHours(7), StringFormat.StringToDateTime("07:00:00", StringFormat.DateTimeFormat.OnlyTime));
        Assert.Throws<FormatException>(() => StringFormat.StringToDateTime("5-03-2024", StringFormat.DateTimeFormat.OnlyDate));
        Assert.Equal(
            ["62:05", "01:02:05", "-01:-05", "100:00:00"],
            [
                StringFormat.FormatTime("mm:ss", 3725),
                StringFormat.FormatTime("hh:mm:ss", 3725),
                StringFormat.FormatTime("mm:ss", -65),
                StringFormat.FormatTime("hh:mm:ss", 360000),
            ]);
        Assert.True(StringFormat.TryStringToFloat("1,5", out var value));
        Assert.Equal(15f, value);
        Assert.False(StringFormat.TryStringToFloat("", out _));
    }
}
