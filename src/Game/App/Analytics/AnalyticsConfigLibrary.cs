using Nimbrel.RemoteConfigSystem;

namespace Vantoria.Services;

/// <summary>Analytics settings from the remote configuration, such as the player's test group.</summary>
public static class AnalyticsConfigLibrary
{
    private const string TestSegmentKey = "test_segment";

    public static readonly Dictionary<string, object> defaultConfig = new() { [TestSegmentKey] = "local" };

    /// <summary>The player's group in an A/B test.</summary>
    public static string testSegment => GetValue<string>(TestSegmentKey);

    public static T GetValue<T>(string key) => RemoteConfigManager.GetValue<T>(key);

    /// <summary>Registers the default values of the analytics settings. Called before the first scene is loaded.</summary>
    public static void AutoInitAnalyticsConfigLibrary()
    {
        Log.Info("AnalyticsConfigLibrary.AutoInit - Add default config to remote config");
        RemoteConfigManager.AddListDefaultConfig(defaultConfig);
    }
}
