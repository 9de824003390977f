namespace Vantoria.Services;

/// <summary>Creates the objects for analytics and notifications. They exist from the first scene until the game exits.</summary>
public static class GameServices
{
    public static SceneObject Create()
    {
        var analyst = new FirebaseAnalyst();
        return new SceneObject("game services")
        {
            analyst,
            new AnalyticsManager { listAnalyst = [analyst] },
            new AnalyticsLogMoneyOnChanged(),
            new AnalyticsLogProgress(),
            new AutoLogAdsEvent(),
            new MobileNotificationCenter(),
        };
    }
}
