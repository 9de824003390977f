using Nimbrel.TutorialSystem;
using Vantoria.Missions;

namespace Game.Tests.Services;

public sealed class NotificationTests : IDisposable
{
    private readonly Host host = new Host().StartGame();
    private readonly RecordingDesktop desktop = new();

    public NotificationTests() => Desktop.Current = desktop;

    public void Dispose() => host.Dispose();

    [Fact]
    public void Notifications_for_absent_players_are_cancelled_if_the_game_is_still_running_when_they_are_almost_due()
    {
        var phone = new Phone();
        MobileNotificationCenter.Service = phone;
        var center = MobileNotificationCenter.Instance;
        center.SendNotification(new() { id = "full energy", fireTime = Clock.Now.AddMinutes(9) });
        center.SendNotification(new() { id = "full energy", fireTime = Clock.Now.AddSeconds(10) });
        center.SendNotification(new() { id = "always", fireTime = Clock.Now.AddSeconds(5), showWhenGameRunning = true });
        center.SendNotification(new() { id = "at once", fireTime = Clock.Now.AddSeconds(0.5) });
        Assert.Equal(3, phone.Scheduled.Count);
        host.Run(0.1);
        Assert.Equal(["full energy", "always"], MobileNotificationDI.GetListInfoAndroidNotificationScheduled().Select(x => x.id));
        host.Run(8.7);
        Assert.Equal(2, phone.Scheduled.Count);
        host.Run(0.5);
        Assert.Equal([MobileNotificationCenter.GetAndroidID("always")], phone.Scheduled);
        Assert.Throws<ArgumentException>(() => center.SendNotification(new()));
        // This notification becomes due while the game is in the background, and is removed when the game resumes.
        center.SendNotification(new() { id = "full energy", fireTime = Clock.Now.AddHours(1) });
        host.Calendar.Advance(TimeSpan.FromHours(2));
        host.Frame();
        Assert.Single(phone.Scheduled);

        // A day later, all notifications have expired except this one, which repeats.
        center.SendNotification(new() { id = "daily", fireTime = Clock.Now, repeats = true });
        center.Object.DestroyNow();
        host.Calendar.Advance(TimeSpan.FromDays(1));
        MobileNotificationCenter.Instance.InitIfNot();
        Assert.Equal("daily", Assert.Single(MobileNotificationDI.GetListInfoAndroidNotificationScheduled()).id);
        Assert.Equal(unchecked((int)0xE40C292C), MobileNotificationCenter.GetAndroidID("a"));
    }

    [Fact]
    public void Desktop_notifications_appear_only_while_the_game_is_in_the_background()
    {
        using (var notifications = new DesktopNotifications())
        {
            notifications.Send("", 1, new() { title = "Energy", body = "is full", fireTime = Clock.Now.AddMinutes(1) });
            notifications.Send("", 2, new() { title = "Play", body = "again", fireTime = Clock.Now.AddMinutes(1), repeats = true });
            notifications.Send("", 3, new() { title = "Never", body = "", fireTime = Clock.Now.AddMinutes(1) });
            notifications.CancelDisplayed(3);
            notifications.CancelScheduled(3);
            host.Calendar.Advance(TimeSpan.FromMinutes(2));
            notifications.ShowDueInBackground();
            Assert.Empty(desktop.Calls);
            App.SetFocus(false);
            host.Frame();
            notifications.ShowDueInBackground();
            notifications.ShowDueInBackground();
            Assert.Equal(["Energy: is full", "Play: again"], desktop.Calls);
        }
        host.Calendar.Advance(TimeSpan.FromDays(3));
        using (var notifications = new DesktopNotifications())
        {
            notifications.ShowDueInBackground();
            Assert.Equal(2, desktop.Calls.Count);
            host.Calendar.Advance(TimeSpan.FromDays(1));
            notifications.ShowDueInBackground();
            Assert.Equal("Play: again", Assert.Single(desktop.Calls.Skip(2)));
        }

        File.WriteAllText(Path.Combine(App.DataFolder, "notifications.json"), "[{");
        new DesktopNotifications().Dispose();
        Assert.Single(host.Errors);
        File.WriteAllText(Path.Combine(App.DataFolder, "notifications.json"), """[null, {"Id": 1, "FireTime": "2026-01-01T00:00:00"}]""");
        new DesktopNotifications().Dispose();
    }

    [Fact]
    public void A_game_left_in_the_background_sends_no_reminder_to_a_player_who_returns_each_day_and_has_claimed_everything()
    {
        TutorialDI.SetAllCompleted();
        for (var level = 1; level <= 10; level++) CampaignLevelDI.SetLevelCompleted(level, DifficultType.Easy);
        PersistentObjects.Install();
        Scenes.Load(Boot.SceneName);
        Assert.True(host.RunUntilDone(() => GameStart.HasReachedScene(MainMenuManager.SceneName)), "The menu never came.");
        Assert.True(AchievementDI.HasAnyRewardCanReceive());
        for (var day = 0; day < 5; day++)
        {
            foreach (var row in AchievementTable.Rows)
                while (AchievementDI.ClaimReward(row.Id) > 0) { }
            host.Run(2);
            LeaveInBackground(days: 1);
            App.SetFocus(true);
            host.Run(2);
        }
        Assert.Empty(desktop.Calls);
        LeaveInBackground(days: 5);
        Assert.Equal(["The galaxy needs you!", "Long time no see, pilot!"], desktop.Calls.Select(call => call.Split(':')[0]).Distinct());

        void LeaveInBackground(int days)
        {
            App.SetFocus(false);
            App.DeliverEvents();
            for (var hour = 0; hour < days * 24; hour++)
            {
                host.Calendar.Advance(TimeSpan.FromHours(1));
                ((DesktopNotifications)MobileNotificationCenter.Service).ShowDueInBackground();
            }
        }
    }

    [Fact]
    public void No_notification_is_shown_or_saved_after_Dispose()
    {
        var notifications = new DesktopNotifications();
        notifications.Send("", 1, new() { title = "Energy", body = "is full", fireTime = Clock.Now.AddMinutes(1) });
        notifications.Dispose();
        File.Delete(Path.Combine(App.DataFolder, "notifications.json"));
        host.Calendar.Advance(TimeSpan.FromMinutes(2));
        App.SetFocus(false);
        host.Frame();
        notifications.ShowDueInBackground();
        Assert.Empty(desktop.Calls);
        Assert.False(File.Exists(Path.Combine(App.DataFolder, "notifications.json")));
    }

    [Fact]
    public void Links_are_escaped_before_they_are_opened()
    {
        OpenAppCrossPlatform.OpenAppMarket(AppInfo.Identifier);
        OpenAppCrossPlatform.OpenSMS("123", "a b&c");
        Assert.Equal(["market://details?id=" + AppInfo.Identifier, "sms:123?body=a%20b%26c"], desktop.Calls);
    }

    private sealed class RecordingDesktop : IDesktop
    {
        public readonly List<string> Calls = [];

        public void OpenLink(string link) => Calls.Add(link);

        public void Notify(string title, string text) => Calls.Add($"{title}: {text}");
    }

    private sealed class Phone : INotificationService
    {
        public readonly List<int> Scheduled = [];
        public void RegisterChannel(string id, string name, string description, int importance) { }
        public void Send(string channelId, int id, MobileNotification notification) => Scheduled.Add(id);
        public void CancelScheduled(int id) => Scheduled.Remove(id);
        public void CancelDisplayed(int id) { }
        public void CancelAllScheduled() => Scheduled.Clear();
        public void CancelAllDisplayed() { }
    }
}
