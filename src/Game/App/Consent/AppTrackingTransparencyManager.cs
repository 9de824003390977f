namespace Vantoria.Services;

/// <summary>Permission to track the player for ads. Desktops have no such permission, so the player is never asked.</summary>
public static class AppTrackingTransparencyManager
{
    public enum Status { NotDetermined = 0, Restricted = 1, Denied = 2, Authorized = 3 }

    /// <summary>Returns a finished token.</summary>
    public static WaitToken<Status> CheckAndAsk()
    {
        Log.Info("Không ask AppTrackingTransparency vì ko phải Ios");
        return WaitToken<Status>.CreateHasResulted(Status.NotDetermined);
    }
}
