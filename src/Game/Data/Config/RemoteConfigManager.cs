/*
 * Serves typed settings by key: the default declared in code, or the cloud value that replaced it.
 * Defaults must be added first, because they decide which keys can be read and to which type a
 * cloud value is converted. FetchConfig starts a routine that fetches, activates and caches the
 * cloud values, then finishes one shared token that callers can wait on, with or without a
 * timeout. Static dictionaries hold the values, so reading needs no instance, but fetching needs a
 * live one to run the routine.
 */
using System.Collections;
using Nimbrel.FirebaseServices;

namespace Nimbrel.RemoteConfigSystem;

public enum FetchResult { Success, Failed, TimeOut, Fetching }

/// <summary>Settings that can change without a game update. They are fetched at most once per run.</summary>
public sealed class RemoteConfigManager : Singleton<RemoteConfigManager>
{
    /// <summary>
    /// Declares the valid keys; the runtime type of each value is the type that GetValue and
    /// CacheValue require.
    /// </summary>
    private static readonly Dictionary<string, object> defaultConfig = [];
    /// <summary>
    /// Holds only fetched values whose key has a default, already converted to the type of that
    /// default.
    /// </summary>
    private static readonly Dictionary<string, object> remoteConfig = [];
    /// <summary>
    /// Fetched keys, including those without a default, so that a default added after the fetch can
    /// still pick up its cloud value.
    /// </summary>
    private static readonly HashSet<string> listKeyRemoteConfig = [];
    /// <summary>
    /// Shared by all callers. It is created without starting the wait, which lets FetchConfig tell
    /// "not started" from "running".
    /// </summary>
    private static WaitToken<FetchResult> twFetchAsync = new(startWaitNow: false);

    // Cancelled between unit tests, to stop the timeouts of the previous test.
    private static CancellationTokenSource run = new();

    public bool autoFetchConfigOnStart = true;

    /// <summary>Minutes after which fetched settings expire, so that the next run of the game fetches them again.</summary>
    public long expiredMinutes;

    static RemoteConfigManager() => Statics.OnReset(() =>
    {
        defaultConfig.Clear();
        remoteConfig.Clear();
        listKeyRemoteConfig.Clear();
        twFetchAsync = new WaitToken<FetchResult>(startWaitNow: false);
        run.Cancel();
        run = new CancellationTokenSource();
    });

    public static RemoteConfigManager? Instance => InstanceOrNull;

    /// <summary>All keys with a default, in the order in which they were added.</summary>
    public static IEnumerable<string> Keys => defaultConfig.Keys;

    public static void AddDefaultConfig(string key, object? defaultValue)
    {
        if (defaultValue is null)
        {
            Log.Error("Default value cannot null");
            return;
        }
        if (!defaultConfig.TryAdd(key, defaultValue))
        {
            Log.Error("Key already exists: " + key);
            return;
        }
        // Before a successful fetch there is nothing to look up; CacheRemoteConfigFetched will
        // handle this key later. After one, the key has missed that pass and is cached here.
        if (!twFetchAsync.HasResulted || twFetchAsync.Result != FetchResult.Success) return;
        if (listKeyRemoteConfig.Contains(key)) CacheValue(key);
        else Log.Error("This key does not exist in the remote config fetched: " + key);
    }

    public static void AddListDefaultConfig(IEnumerable<KeyValuePair<string, object>> config)
    {
        foreach (var (key, value) in config) AddDefaultConfig(key, value);
    }

    public static void SetListDefaultConfig(IEnumerable<KeyValuePair<string, object>> config)
    {
        // Fetched values go too, since their types followed the old defaults. If a fetch has
        // already succeeded, AddDefaultConfig caches them again for the new keys.
        defaultConfig.Clear();
        remoteConfig.Clear();
        AddListDefaultConfig(config);
    }

    /// <summary>Removes a key, including its default value and its fetched value.</summary>
    public static void RemoteDefaultConfig(string key)
    {
        defaultConfig.Remove(key);
        remoteConfig.Remove(key);
    }

    /// <summary>Returns the fetched value, or else the default. T must be exactly the type of the default.</summary>
    public static T GetValue<T>(string key)
    {
        if (!defaultConfig.TryGetValue(key, out var defaultValue))
            throw new KeyNotFoundException("The default value has not been declared for this key: " + key);
        // The default is a boxed value, so a default of 1 is an int and GetValue<long> throws
        // instead of widening it.
        if (defaultValue is not T)
            throw new InvalidCastException($"Incorrect value type of key: {key}  -  The type declared in default is: {defaultValue.GetType().Name}");
        return (T)remoteConfig.GetValueOrDefault(key, defaultValue);
    }

    /// <summary>
    /// False also for a key that was fetched but has no default or could not be converted.
    /// </summary>
    public static bool IsFetched(string key) => remoteConfig.ContainsKey(key);

    public static bool IsFetchStarted() => Instance.IsAlive() && twFetchAsync.IsStartedWait;

    public static WaitToken<FetchResult> FetchConfig()
    {
        // A failed fetch counts as finished too, so calling again returns the old result and does
        // not retry.
        if (twFetchAsync.IsFinished) Log.Info("Fetched remote config before, the result is: " + twFetchAsync.Result);
        else if (twFetchAsync.IsWaiting) Log.Info("RemoteConfig fetching, not need call again...");
        else if (!Instance.IsAlive())
            throw new InvalidOperationException("Cannot fetch the remote configuration: the scene has no RemoteConfigManager.");
        else
        {
            Log.Info("Start fetch RemoteConfig...");
            // Start the token before the routine, so that Fetch sets its result on a started token
            // and further calls don't begin a second fetch.
            twFetchAsync.StartWait();
            Instance.StartRoutine(Instance.Fetch());
        }
        return twFetchAsync;
    }

    /// <summary>
    /// Only hands out the shared token and starts nothing: it stays unfinished until FetchConfig
    /// has been called and has ended.
    /// </summary>
    public static WaitToken<FetchResult> WaitFetchConfigFinished() => twFetchAsync;

    /// <summary>Returns a token that finishes when the fetch does, or after a timeout in real seconds.</summary>
    public static WaitToken<FetchResult> WaitFetchConfigFinished(float timeOut)
    {
        // A separate token keeps a timeout local to this caller. The fetch goes on, and its values
        // are still cached if they arrive later.
        var token = new WaitToken<FetchResult>();
        twFetchAsync.OnFinish(fetch =>
        {
            if (token.IsUnfinished) token.SetResult(fetch.Result);
        });
        // A negative, infinite or NaN timeout means waiting for the fetch without a limit.
        if (token.IsFinished || timeOut < 0f || !float.IsFinite(timeOut)) return token;
        // Read the token here and not inside the task, which might run only after a reset has
        // replaced the source.
        var cancellation = run.Token;
        Task.Run(async () =>
        {
            await Task.Delay((int)(timeOut * 1000f), cancellation);
            if (token.IsUnfinished) token.SetResult(FetchResult.TimeOut);
        });
        return token;
    }

    /// <summary>Waits for the fetch to start, then for its end. Each timeout is in real seconds.</summary>
    public static WaitToken<FetchResult> WaitFetchConfigFinished(float startTimeOut, float fetchTimeOut)
    {
        if (IsFetchStarted()) return WaitFetchConfigFinished(fetchTimeOut);
        var token = new WaitToken<FetchResult>();
        var cancellation = run.Token;
        Task.Run(async () =>
        {
            const int StepMilliseconds = 16;
            // Counts 16 ms per pass instead of measuring time, so 60 seconds allow 3750 passes,
            // and slow delays lengthen the wait. Zero or less gives TimeOut at the first check
            // unless the fetch has started.
            for (var remainingMilliseconds = startTimeOut * 1000f; !IsFetchStarted(); remainingMilliseconds -= StepMilliseconds)
            {
                if (remainingMilliseconds <= 0f)
                {
                    token.SetResult(FetchResult.TimeOut);
                    return;
                }
                await Task.Delay(StepMilliseconds, cancellation);
            }
            // fetchTimeOut begins to count only now, so timeouts of 60 and 5 seconds can add up to
            // about 65.
            NimbrelRx.RunAction(() => WaitFetchConfigFinished(fetchTimeOut).AddChild(token));
        });
        return token;
    }

    /// <summary>Converts a fetched value to the type of its default.</summary>
    public static object CastConfigValue(Type declared, ConfigValue value)
    {
        try
        {
            if (declared == typeof(string)) return value.StringValue;
            if (declared == typeof(bool)) return value.BooleanValue;
            if (declared == typeof(long)) return value.LongValue;
            // Keeps the low 32 bits instead of throwing: 4294967297 becomes 1.
            if (declared == typeof(int)) return unchecked((int)value.LongValue);
            if (declared == typeof(double)) return value.DoubleValue;
            if (declared == typeof(float)) return (float)value.DoubleValue;
        }
        catch (Exception error) when (error is FormatException or OverflowException)
        {
            // Unreadable values and unsupported types both end as InvalidCastException, the one
            // type that CacheValue catches.
            throw new InvalidCastException("Cannot cast remote config value to type: " + declared.Name, error);
        }
        throw new InvalidCastException("Remote config not support type: " + declared.Name);
    }

    protected override void OnStart()
    {
        if (!autoFetchConfigOnStart) return;
        // Reading Instance creates the FirebaseManager if necessary, which starts its
        // initialisation. If that fails, no fetch starts, and callers waiting with a start timeout
        // get TimeOut.
        FirebaseManager.Instance.waitTokenInit.OnFinish(init =>
        {
            if (init.Result == InitStatus.InitSuccess) FetchConfig();
        });
    }

    private static void CacheRemoteConfigFetched()
    {
        remoteConfig.Clear();
        listKeyRemoteConfig.UnionWith(FirebaseManager.Cloud.ActiveConfig.Keys);
        if (listKeyRemoteConfig.Count == 0) Log.Info("<color=red>FirebaseRemoteConfig list key empty!</color>");
        foreach (var key in listKeyRemoteConfig)
            if (defaultConfig.ContainsKey(key)) CacheValue(key);
    }

    /// <summary>
    /// The key must be in both the defaults and the active configuration. If conversion fails,
    /// nothing is stored and GetValue falls back to the default.
    /// </summary>
    private static void CacheValue(string key)
    {
        try
        {
            remoteConfig[key] = CastConfigValue(defaultConfig[key].GetType(), FirebaseManager.Cloud.ActiveConfig[key]);
        }
        catch (InvalidCastException error)
        {
            Log.Error($"{error.Message} (\"{key}\" keeps its default)");
        }
    }

    private IEnumerator Fetch()
    {
        var cloud = FirebaseManager.Cloud;
        var fetching = cloud.FetchAsync(TimeSpan.FromMinutes(expiredMinutes));
        // If the fetch is already complete, do not wait for a frame: the first frames are long, and callers have short timeouts.
        while (!fetching.IsCompleted) yield return null;
        if (!fetching.IsCompletedSuccessfully)
        {
            Fail("RemoteConfigManager FetchConfig Failed", fetching);
            yield break;
        }
        // The task can complete while the status is still pending, so poll until the status is
        // final before judging it.
        if (cloud.LastFetchStatus == LastFetchStatus.Pending)
        {
            Log.Info("FirebaseRemoteConfig fetch pending by unknow another -> wait end pending");
            while (cloud.LastFetchStatus == LastFetchStatus.Pending) yield return new WaitForSecondsUnscaledTime(0.3f);
            Log.Info("FirebaseRemoteConfig end pending -> check fetch result");
        }
        if (cloud.LastFetchStatus == LastFetchStatus.Failure)
        {
            Fail("FirebaseRemoteConfig fetch failed: " + cloud.LastFetchFailureReason);
            yield break;
        }
        Log.Info("<color=green>FirebaseRemoteConfig fetch success!</color>");
        // The values are read from ActiveConfig, so activation has to succeed before they are
        // cached.
        var activating = cloud.ActivateAsync();
        while (!activating.IsCompleted) yield return null;
        if (!activating.IsCompletedSuccessfully)
        {
            Fail(activating.IsCanceled ? "ActivateTask Canceled" : "RemoteConfigManager ActiveConfig Failed", activating);
            yield break;
        }
        // Cache before setting the result, because callbacks of the token may read settings
        // immediately.
        CacheRemoteConfigFetched();
        twFetchAsync.SetResult(FetchResult.Success);
    }

    private static void Fail(string message, Task? task = null)
    {
        Log.Error(message);
        // A cancelled task has no exception, and a failure reported by status passes no task; only
        // the message is logged then.
        if (task?.Exception is { } error) Log.Exception(error.GetBaseException());
        twFetchAsync.SetResult(FetchResult.Failed);
    }
}
