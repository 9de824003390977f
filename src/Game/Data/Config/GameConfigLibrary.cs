using Nimbrel.RemoteConfigSystem;

namespace Vantoria.Data;

/// <summary>The game's own settings: how amounts in the tables are scaled, and what the remote configuration may change.</summary>
public static class GameConfigLibrary
{
    /// <summary>Amounts of money in the tables are written for a game that pays and costs twice as much.</summary>
    public const float gameDataModifier = 0.5f;

    /// <summary>The developers' tools show themselves.</summary>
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

    /// <summary>A label for the configuration in effect.</summary>
    public static string configType => RemoteConfigManager.GetValue<string>("config_type");

    public static bool enablePopupRate => IsOn("enable_popup_rate");

    /// <summary>The glow of players who have not chosen.</summary>
    public static bool defaultSettingBloom => IsOn("default_setting_bloom");

    /// <summary>The highest completed campaign level from which ads may follow a campaign battle…</summary>
    public static int campLevelEnableInter => RemoteConfigManager.GetValue<int>("camp_level_enable_inter");

    /// <summary>…and from which they may follow a lost one.</summary>
    public static int campLevelEnableInterWhenLose => RemoteConfigManager.GetValue<int>("camp_level_enable_inter_when_lose");

    /// <summary>An ad may follow every so many battles of the mode.</summary>
    public static int interEveryXCamp => Every("inter_every_x_camp");

    public static int interEveryXEndless => Every("inter_every_x_endless");

    public static int interEveryXBoss => Every("inter_every_x_boss");

    public static float CeilGameDataModifier(float value) => MathF.Ceiling(gameDataModifier * value);

    public static int CeilGameDataModifier(int value) => (int)MathF.Ceiling(gameDataModifier * value);

    /// <summary>A load hook: makes the defaults known and says in the log whether fetched values took their place.</summary>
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

    private static bool IsOn(string key) => RemoteConfigManager.GetValue<int>(key) == 1;

    /// <summary>0 or less means never, and no count is a multiple of this.</summary>
    private static int Every(string key) => RemoteConfigManager.GetValue<int>(key) is var x and > 0 ? x : int.MaxValue;
}
