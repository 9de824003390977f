using Nimbrel.RemoteConfigSystem;

namespace Vantoria.Data;

/// <summary>Game-wide settings. The remote configuration can change most of them.</summary>
public static class GameConfigLibrary
{
    /// <summary>Multiplier for the money amounts in the tables, which contain twice the intended prices and rewards.</summary>
    public const float gameDataModifier = 0.5f;

    /// <summary>True to show the developer tools.</summary>
    public static bool enableCheat;

    private static readonly KeyValuePair<string, object>[] defaultConfigForRemoteConfig =
    [
        new("config_type", "local"),
        new("enable_popup_rate", 0),
        new("default_setting_bloom", 1),
        new("camp_level_enable_inter", 4),
        new("camp_level_enable_inter_when_lose", 11),
        new("inter_every_x_camp", 2),
        new("inter_every_x_endless", 1),
        new("inter_every_x_boss", 1),
    ];

    static GameConfigLibrary() => Statics.OnReset(() => enableCheat = false);

    /// <summary>Name of the active remote configuration, for analytics. "local" if the defaults are used.</summary>
    public static string configType => RemoteConfigManager.GetValue<string>("config_type");

    public static bool enablePopupRate => IsEnabled("enable_popup_rate");

    /// <summary>Whether bloom is enabled for players who have not changed the setting.</summary>
    public static bool defaultSettingBloom => IsEnabled("default_setting_bloom");

    /// <summary>Campaign level whose completion enables ads after campaign battles.</summary>
    public static int campLevelEnableInter => RemoteConfigManager.GetValue<int>("camp_level_enable_inter");

    /// <summary>Campaign level whose completion enables ads even after lost battles.</summary>
    public static int campLevelEnableInterWhenLose => RemoteConfigManager.GetValue<int>("camp_level_enable_inter_when_lose");

    /// <summary>Number of campaign battles from one ad to the next. int.MaxValue for no ads.</summary>
    public static int interEveryXCamp => GetInterval("inter_every_x_camp");

    public static int interEveryXEndless => GetInterval("inter_every_x_endless");

    public static int interEveryXBoss => GetInterval("inter_every_x_boss");

    public static float CeilGameDataModifier(float value) => MathF.Ceiling(gameDataModifier * value);

    public static int CeilGameDataModifier(int value) => (int)MathF.Ceiling(gameDataModifier * value);

    /// <summary>Registers the default values, and logs whether fetched values replace them. Called once when the game starts.</summary>
    public static void AutoInitGameConfigLibrary()
    {
        Log.Info("GameConfigLibrary.AutoInit - Add default config to remote config");
        RemoteConfigManager.AddListDefaultConfig(defaultConfigForRemoteConfig);
        Log.Info("GameConfigLibrary.AutoInit - Wait RemoteConfigFetch to import");
        AsyncRoutine.Start(async () =>
        {
            var fetch = await RemoteConfigManager.WaitFetchConfigFinished(startTimeOut: 60f, fetchTimeOut: 5f);
            if (fetch.Result == FetchResult.Success)
                Log.Info($"GameConfigLibrary.AutoInit - RemoteConfig fetch {fetch.Result} -> import from remote config");
            else Log.Error($"GameConfigLibrary.AutoInit - RemoteConfig fetch {fetch.Result} -> will use default :(((");
        });
    }

    private static bool IsEnabled(string key) => RemoteConfigManager.GetValue<int>(key) == 1;

    /// <summary>Returns the number of battles from one ad to the next. int.MaxValue for no ads.</summary>
    private static int GetInterval(string key) => RemoteConfigManager.GetValue<int>(key) is var x and > 0 ? x : int.MaxValue;
}
