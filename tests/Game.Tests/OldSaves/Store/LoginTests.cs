using System.Text;
using Nimbrel.SaveGameObsSystem;

namespace Game.Tests.OldSaves.Store;

public sealed class LoginTests : OlderStore
{
    [Fact]
    public void Only_one_player_can_be_logged_in_at_a_time()
    {
        Assert.True(SaveGameObs.IsLoggedIn("anybody"));
        Assert.Null(SaveGameObs.UR);
        Assert.Contains(Host.Logs, x => x.Text == "Không thể truy cập UR khi chưa login");

        // The password contains every character that could end an SQL string or statement.
        Assert.True(SaveGameObs.Login(" Guest ", "  it's \"a;b\" ", force: false));
        Assert.True(File.Exists(FileOf("guest")));
        Assert.Equal("guest", SaveGameObs.GetCurrentUserID());
        Assert.True(SaveGameObs.Login("GUEST", "another", force: false));
        Assert.True(SaveGameObs.IsLoggedIn("guest") && !SaveGameObs.IsLoggedIn("Guest"));
        Assert.False(SaveGameObs.Login("other", "x", force: true));
        Assert.Contains(Host.Logs, x => x.Text == "<color=red>Đang login vào user khác: guest</color>");

        UD.Save("secret", "\"in the clear\"");
        SaveGameObs.Logout();
        SaveGameObs.Logout();
        Assert.Equal("<color=green>Đã logout rồi!</color>", Host.Logs[^1].Text);
        Assert.DoesNotContain("in the clear", Encoding.Latin1.GetString(File.ReadAllBytes(FileOf("guest"))));
        Assert.Empty(Host.Errors);

        Assert.False(SaveGameObs.Login("guest", "it's \"a;c\"", force: false));
        Assert.True(SaveGameObs.Login("guest", "it's \"a;b\"", force: false));
        Assert.Equal("in the clear", UD.Load<string>("secret"));
    }

    [Theory]
    [InlineData("", "x", "UserID cannot empty!")]
    [InlineData("  ", "x", "UserID cannot empty!")]
    [InlineData("guest", " ", "Password cannot empty!")]
    [InlineData("../guest", "x", "\"../guest\" is not a valid user id.")]
    [InlineData("..", "x", "\"..\" is not a valid user id.")]
    [InlineData("c:\\guest", "x", "\"c:\\guest\" is not a valid user id.")]
    public void Logins_with_an_invalid_user_id_or_password_are_rejected(string userId, string password, string error)
    {
        Assert.False(SaveGameObs.Login(userId, password, force: true));
        Assert.False(SaveGameObs.LoginAsync(userId, password, force: true).Result);
        Assert.Equal([error, error], Host.Errors);
        Assert.False(Directory.Exists(Path.Combine(App.DataFolder, "UserData")));
    }

    [Fact]
    public void LoginAsync_does_not_block_the_game()
    {
        var login = SaveGameObs.LoginAsyncWithAutoPassword("Guest", force: false);
        Assert.False(SaveGameObs.IsLoggedIn());
        Assert.False(SaveGameObs.Login("guest", "x", force: true));
        Assert.False(SaveGameObs.LoginAsync("guest", "x", force: true).Result);
        Assert.Throws<InvalidOperationException>(() => SaveGameObs.DeleteUserData("guest"));
        Assert.Equal(2, Host.Errors.Count(x => x == "Đang login async, phải đợi task này hoàn thành đã!"));
        Assert.True(Host.RunUntilDone(() => login.IsFinished));
        Assert.True(login.Result);
        UD.Save("a", "1");

        Restart();
        Assert.True(SaveGameObs.LoginWithAutoPassword(" GUEST", force: false));
        Assert.Equal(["1"], UD.Load<List<string>>("b", () => ["1"]));
        SaveGameObs.DeleteUserData(" guest");
        Assert.True(SaveGameObs.IsLoggedIn());
        SaveGameObs.DeleteUserData("GUEST");
        Assert.False(SaveGameObs.IsLoggedIn() || File.Exists(FileOf("guest")));
    }

    [Fact]
    public void A_login_fails_if_a_table_is_unreadable()
    {
        Login();
        UD.Save("a", "1");
        SaveGameObs.Logout();
        Run("INSERT INTO UserEventTotal VALUES ('E', '', 1, 0), ('e', '', 1, 0)");
        Assert.False(SaveGameObs.Login("guest", Password, force: true));
        Assert.False(SaveGameObs.IsLoggedIn());
        Run("DELETE FROM UserEventTotal");
        Login();
        Assert.Equal(["UserData.OnApplicationPause", "UserResource.OnApplicationPause", "UserEvent.OnApplicationPause"], Pause());

        IEnumerable<string> Pause()
        {
            Host.ClearLogs();
            App.SetPaused(true);
            App.DeliverEvents();
            return Host.Logs.Select(x => x.Text.Split(':')[0]);
        }
    }

    [Fact]
    public void Only_a_forced_login_renames_a_corrupt_legacy_save_and_creates_a_new_one()
    {
        Login();
        for (var i = 0; i < 300; i++) UD.Save($"d{i}", new string('x', 100));
        SaveGameObs.Logout();
        var content = File.ReadAllBytes(FileOf("guest"));
        // Corrupt all pages except the first. Opening the file reads only the first page.
        content.AsSpan(4096).Clear();
        File.WriteAllBytes(FileOf("guest"), content);

        Assert.False(SaveGameObs.Login("guest", Password, force: false));
        Assert.Equal(content, File.ReadAllBytes(FileOf("guest")));
        Assert.True(SaveGameObs.Login("guest", Password, force: true));
        Assert.Null(UD.Load<string>("d1"));
        Assert.Equal(content, File.ReadAllBytes(Assert.Single(Directory.GetFiles(Path.GetDirectoryName(FileOf("guest"))!, "guest.db.2*"))));
    }

    [Fact]
    public void SaveGameService_calls_a_listener_once_even_if_it_was_registered_twice()
    {
        var calls = new List<string>();
        var service = SaveGameService.Instance;
        service.RegisterOnAppPause(() => throw new InvalidOperationException("Provoked"));
        var onPause = service.RegisterOnAppPause(() => calls.Add("pause"));
        Assert.Same(onPause, service.RegisterOnAppPause(onPause));
        Assert.Equal("Đã register action này rồi!", Host.Logs[^1].Text);
        service.RegisterOnAppQuit(() => calls.Add("quit"));
        App.SetPaused(true);
        App.SetPaused(false);
        Host.Frame();
        Assert.Equal("pause", calls.TakeAll());
        service.UnregisterOnAppPause(onPause);
        App.SendQuit();
        Assert.Equal("quit", calls.TakeAll());

        Host.Add(new SceneObject("by hand") { new SaveGameService() });
        Host.Frame();
        Assert.Same(service, SaveGameService.Instance);
    }
}
