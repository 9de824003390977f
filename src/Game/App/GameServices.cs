namespace Vantoria.Services;

/// <summary>What listens to the game and speaks to the world around it, from the first scene to the end.</summary>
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
