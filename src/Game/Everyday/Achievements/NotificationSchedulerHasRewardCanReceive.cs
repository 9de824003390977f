using System.Globalization;
using Nimbrel.LocalizationSystem;
using Nimbrel.SaveGameSystem;

namespace Vantoria.Missions;

/// <summary>Schedules a notification for noon the next day if a reward can be claimed.</summary>
public sealed class NotificationSchedulerHasRewardCanReceive : Singleton<NotificationSchedulerHasRewardCanReceive>
{
    private const string Id = "has reward can receive";

    // Ignores daily missions, because their rewards expire before the notification appears.
    public static bool HasRewardCanClaim => SpecialMissionDI.CanReceiveReward || AchievementDI.HasAnyRewardCanReceive();

    public static void Schedule()
    {
        // No notification can be scheduled in the first scene, because the player's language is not known yet.
        if (!SaveGame.IsDefaultLoggedIn || LocalizationManager.CurrentLanguageId is null || IReminders.Service is not { } reminders) return;
        if (!HasRewardCanClaim)
        {
            reminders.Delete(Id);
            return;
        }
        var noon = Clock.Today.AddDays(1).AddHours(12);
        reminders.Send(new(Id, noon, Text("n_title "), Text("n_body ")));
        Log.Info("Đặt lịch thông báo có phần thưởng có thể nhận: " + noon.ToString(DateFormats.DateAndTime, CultureInfo.InvariantCulture));
    }

    protected override void OnSingletonWake() => Scenes.Loaded += OnSceneLoaded;

    protected override void OnDestroyed()
    {
        Scenes.Loaded -= OnSceneLoaded;
        base.OnDestroyed();
    }

    protected override void OnApplicationPause(bool paused)
    {
        if (paused) Schedule();
    }

    // On the desktop, notifications also appear while another window has the focus. The game is paused only when it is minimised.
    protected override void OnApplicationFocus(bool focused)
    {
        if (!focused) Schedule();
    }

    protected override void OnApplicationQuit() => Schedule();

    private static void OnSceneLoaded(Scene scene) => Schedule();

    private static string Text(string part) => LocalizationManager.GetText(part + Id, TextGroup.UI) ?? part + Id;
}
