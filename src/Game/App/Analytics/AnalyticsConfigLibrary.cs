using Nimbrel.RemoteConfigSystem;

namespace Vantoria.Services;

/// <summary>What the remote configuration says about the statistics.</summary>
public static class AnalyticsConfigLibrary
{
    private const string TestSegmentKey = "test_segment";

    public static readonly Dictionary<string, object> defaultConfig = new() { [TestSegmentKey] = "local" };

    /// <summary>The group of players in a trial to which this one belongs.</summary>
    public static string testSegment => GetValue<string>(TestSegmentKey);

    public static T GetValue<T>(string key) => RemoteConfigManager.GetValue<T>(key);

    /// <summary>A load hook.</summary>
    public static void AutoInitAnalyticsConfigLibrary()
    {
        Log.Info("AnalyticsConfigLibrary.AutoInit - Add default config to remote config");
        RemoteConfigManager.AddListDefaultConfig(defaultConfig);
    }
}
