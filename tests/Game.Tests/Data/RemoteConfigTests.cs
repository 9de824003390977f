using Nimbrel.FirebaseServices;
using Nimbrel.RemoteConfigSystem;

namespace Game.Tests.Data;

public class RemoteConfigTests
{
    [Fact]
    public void Remote_config_uses_its_defaults_if_there_is_no_file()
    {
        using var host = Start(config: null);
        Assert.Equal(FetchResult.Success, WaitForFetch(host));
        Assert.Equal(("local", false, true, 4, 11, 2, 1, 1), (
            GameConfigLibrary.configType, GameConfigLibrary.enablePopupRate, GameConfigLibrary.defaultSettingBloom,
            GameConfigLibrary.campLevelEnableInter, GameConfigLibrary.campLevelEnableInterWhenLose,
            GameConfigLibrary.interEveryXCamp, GameConfigLibrary.interEveryXEndless, GameConfigLibrary.interEveryXBoss));
        Assert.Empty(host.Errors);
    }

    [Fact]
    public void Remote_config_values_are_converted_to_the_types_of_their_defaults()
    {
        using var host = Start("""
            {"config_type": "test", "enable_popup_rate": 2, "camp_level_enable_inter": "7", "inter_every_x_boss": 0, "inter_every_x_camp": "many",
            "late": 0.25, "unknown": 1}
            """);
        WaitForFetch(host);
        Assert.Equal(("test", 7, false), (GameConfigLibrary.configType, GameConfigLibrary.campLevelEnableInter, GameConfigLibrary.enablePopupRate));
        // 0 means no ads. It is replaced by a huge interval, because the number of battles is divided by the interval.
        Assert.NotEqual(0, 12 % GameConfigLibrary.interEveryXBoss);
        Assert.Equal(2, GameConfigLibrary.interEveryXCamp);
        Assert.StartsWith("Cannot cast remote config value to type: Int32", Assert.Single(host.Errors));
        host.ClearLogs();

        RemoteConfigManager.AddDefaultConfig("late", 1d);
        RemoteConfigManager.AddDefaultConfig("late", 2d);
        RemoteConfigManager.AddDefaultConfig("later", 3L);
        Assert.Equal((0.25, 3L), (RemoteConfigManager.GetValue<double>("late"), RemoteConfigManager.GetValue<long>("later")));
        Assert.Equal(["Key already exists: late", "This key does not exist in the remote config fetched: later"], host.Errors);
        Assert.Contains("Int32", Assert.Throws<InvalidCastException>(() => RemoteConfigManager.GetValue<long>("camp_level_enable_inter")).Message);
        Assert.Throws<KeyNotFoundException>(() => RemoteConfigManager.GetValue<int>("unknown"));
    }

    [Fact]
    public void Remote_config_uses_its_defaults_if_the_file_is_invalid_or_the_cloud_is_unavailable()
    {
        using (var host = Start("{"))
        {
            Assert.Equal(FetchResult.Failed, WaitForFetch(host));
            Assert.Contains(host.Errors, text => text.Contains("remote-config.json"));
            Assert.Equal("local", GameConfigLibrary.configType);
        }
        using (var host = Start(null, new Cloud { Status = DependencyStatus.Unavailable }))
        {
            Assert.Equal(InitStatus.InitFailed, FirebaseManager.Instance.waitTokenInit.Result);
            Assert.Equal((false, 4), (RemoteConfigManager.IsFetchStarted(), GameConfigLibrary.campLevelEnableInter));
        }
        using (var host = Start(null, new Cloud { Error = new IOException("no line") }))
        {
            host.Frame();
            Assert.Equal(InitStatus.InitFailed, FirebaseManager.Instance.waitTokenInit.Result);
        }
    }

    [Fact]
    public void A_remote_config_fetch_times_out_even_if_no_frames_run()
    {
        using var host = new Host();
        NimbrelRx.AutoInitialize();
        var neverStarted = RemoteConfigManager.WaitFetchConfigFinished(startTimeOut: 0.05f, fetchTimeOut: 500f);
        var late = RemoteConfigManager.WaitFetchConfigFinished(0.05f);
        Assert.True(SpinWait.SpinUntil(() => neverStarted.IsFinished && late.IsFinished, 60_000));
        Assert.Equal((FetchResult.TimeOut, FetchResult.TimeOut), (neverStarted.Result, late.Result));
    }

    private static Host Start(string? config, ICloudService? cloud = null)
    {
        var host = new Host();
        if (config is not null) File.WriteAllText(Path.Combine(App.DataFolder, "remote-config.json"), config);
        if (cloud is not null) FirebaseManager.Cloud = cloud;
        NimbrelRx.AutoInitialize();
        GameConfigLibrary.AutoInitGameConfigLibrary();
        host.Add(new SceneObject("configuration") { new RemoteConfigManager() });
        host.Frame();
        return host;
    }

    private static FetchResult WaitForFetch(Host host)
    {
        var fetch = RemoteConfigManager.WaitFetchConfigFinished();
        Assert.True(host.RunUntilDone(() => fetch.IsFinished));
        return fetch.Result;
    }

    private sealed class Cloud : ICloudService
    {
        public DependencyStatus Status { get; init; }
        public Exception? Error { get; init; }
        public LastFetchStatus LastFetchStatus => LastFetchStatus.Success;
        public string LastFetchFailureReason => "";
        public IReadOnlyDictionary<string, ConfigValue> ActiveConfig { get; } = new Dictionary<string, ConfigValue>();
        public Task<DependencyStatus> CheckAndFixDependenciesAsync() =>
            Error is null ? Task.FromResult(Status) : Task.FromException<DependencyStatus>(Error);
        public Task FetchAsync(TimeSpan cacheExpiration) => Task.CompletedTask;
        public Task ActivateAsync() => Task.CompletedTask;
    }
}
