namespace Vantoria.Services;

/// <summary>The question of some phones whether ads may follow the player from game to game.</summary>
public interface ITrackingQuestion
{
    WaitToken<AppTrackingTransparencyManager.Status> Ask();
}

/// <summary>Asks it once where it has to be asked.</summary>
public static class AppTrackingTransparencyManager
{
    public enum Status { NotDetermined = 0, Restricted = 1, Denied = 2, Authorized = 3 }

    static AppTrackingTransparencyManager() => Statics.OnReset(() => Question = new LocalTrackingQuestion());

    public static ITrackingQuestion Question { get; set; } = new LocalTrackingQuestion();

    /// <summary>Answers at once where there is nothing to ask.</summary>
    public static WaitToken<Status> CheckAndAsk() => Question.Ask();
}

/// <summary>Desktops do not ask. When the settings want it, the game asks in their place, and remembers the answer.</summary>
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
        if (Enum.TryParse<AppTrackingTransparencyManager.Status>(Preferences.Get(Key), out var known))
            return WaitToken<AppTrackingTransparencyManager.Status>.CreateHasResulted(known);
        var token = new WaitToken<AppTrackingTransparencyManager.Status>();
        Services.Question.Ask("may ads follow you", agrees =>
        {
            var answer = agrees ? AppTrackingTransparencyManager.Status.Authorized : AppTrackingTransparencyManager.Status.Denied;
            Preferences.Set(Key, answer.ToString());
            Preferences.Flush();
            token.SetResult(answer);
        });
        return token;
    }
}
