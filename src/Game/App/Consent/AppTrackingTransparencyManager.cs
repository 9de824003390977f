namespace Vantoria.Services;

/// <summary>Asks the player whether ads may track them across apps, as some mobile platforms require.</summary>
public interface ITrackingQuestion
{
    WaitToken<AppTrackingTransparencyManager.Status> Ask();
}

/// <summary>Asks for permission to track the player, on platforms that require it.</summary>
public static class AppTrackingTransparencyManager
{
    public enum Status { NotDetermined = 0, Restricted = 1, Denied = 2, Authorized = 3 }

    static AppTrackingTransparencyManager() => Statics.OnReset(() => Question = new LocalTrackingQuestion());

    public static ITrackingQuestion Question { get; set; } = new LocalTrackingQuestion();

    /// <summary>Asks for permission if necessary. Otherwise, the returned token is already finished.</summary>
    public static WaitToken<Status> CheckAndAsk() => Question.Ask();
}

/// <summary>Asks for tracking permission in the game's own popup, but only once.</summary>
internal sealed class LocalTrackingQuestion : ITrackingQuestion
{
    private const string Key = "tracking";

    public WaitToken<AppTrackingTransparencyManager.Status> Ask()
    {
        if (!PrivacySetting.Current.asksForTracking)
        {
            Log.Info("Không ask AppTrackingTransparency vì ko phải Ios");
            return WaitToken<AppTrackingTransparencyManager.Status>.CreateHasResulted(AppTrackingTransparencyManager.Status.NotDetermined);
        }
        if (Enum.TryParse<AppTrackingTransparencyManager.Status>(Preferences.Get(Key), out var savedStatus))
            return WaitToken<AppTrackingTransparencyManager.Status>.CreateHasResulted(savedStatus);
        var token = new WaitToken<AppTrackingTransparencyManager.Status>();
        Services.Question.Ask("may ads follow you", isAllowed =>
        {
            var status = isAllowed ? AppTrackingTransparencyManager.Status.Authorized : AppTrackingTransparencyManager.Status.Denied;
            Preferences.Set(Key, status.ToString());
            Preferences.Flush();
            token.SetResult(status);
        });
        return token;
    }
}
