namespace Nimbrel.AdsSystem;

public enum AdsCellStatus
{
    Failed = -1,
    WaitToLoad,
    Loading,
    WaitToShow,
    Showing,

    /// <summary>The ad was shown and closed. Used for formats without a reward.</summary>
    ShowSuccess,

    /// <summary>The ad was closed before the reward was earned.</summary>
    Skipped,

    /// <summary>The ad was closed after the reward was earned.</summary>
    Finished,

    /// <summary>The ad is loaded but hidden, and can be shown again.</summary>
    Hiding,
}

/// <summary>One ad of a placement. Network callbacks may come on any thread, late, twice or never.</summary>
public abstract class AdsCell(AdsFormat format, AdsService adsService, AdsPlacement adsPlacement)
{
    /// <summary>Seconds after which a network that has not responded counts as having no ad.</summary>
    private const float LoadTimeoutSeconds = 30f;

    private volatile AdsCellStatus status;
    private float timeStartLoad;

    public AdsService AdsService => adsService;
    public AdsPlacement AdsPlacement => adsPlacement;

    /// <summary>Parameters of the request that shows the ad. Null before the ad is shown.</summary>
    public Dictionary<object, object>? Parameters { get; set; }

    public AdsCellStatus AdsStatus => status;

    protected AdsCellEvents Events { get; } = AdsCellEvents.Of(format);

    protected abstract void ExecuteLoad();

    protected abstract void ExecuteDestroy();

    public virtual void Load()
    {
        timeStartLoad = Time.UnscaledNow;
        if (TryChangeStatus(AdsCellStatus.WaitToLoad, AdsCellStatus.Loading)) Execute(ExecuteLoad, AdsCellStatus.Loading);
    }

    public void Destroy() => SafeCall.Run(ExecuteDestroy);

    /// <summary>Marks the ad as failed if its network takes too long to load it.</summary>
    public void CheckLoadTime()
    {
        if (AdsStatus == AdsCellStatus.Loading && Time.UnscaledNow - timeStartLoad > LoadTimeoutSeconds)
            SetAdsLoadFailed(null, $"no answer within {LoadTimeoutSeconds} s");
    }

    /// <summary>Called when the network has loaded the ad.</summary>
    public virtual void SetAdsLoaded()
    {
        if (TryChangeStatus(AdsCellStatus.Loading, AdsCellStatus.WaitToShow)) Events.OnLoaded.Emit(new(this));
        else LogWrongStatus(nameof(SetAdsLoaded), AdsCellStatus.Loading);
    }

    /// <summary>Called when the network could not load an ad.</summary>
    public void SetAdsLoadFailed(int? errorCode, string? errorMessage)
    {
        if (!TryChangeStatus(AdsCellStatus.Loading, AdsCellStatus.Failed))
        {
            LogWrongStatus(nameof(SetAdsLoadFailed), AdsCellStatus.Loading);
            return;
        }
        LogError($"load failed: {errorMessage}");
        Events.OnLoadFailed.Emit(new(this, errorCode, errorMessage));
    }

    /// <summary>
    /// Changes the status from <paramref name="from"/> to <paramref name="to"/>. Returns false if the current status is a different one.
    /// </summary>
    protected bool TryChangeStatus(AdsCellStatus from, AdsCellStatus to) => Interlocked.CompareExchange(ref status, to, from) == from;

    /// <summary>Runs the action. If it throws, changes the status from <paramref name="step"/> to Failed.</summary>
    protected void Execute(Action action, AdsCellStatus step)
    {
        if (!SafeCall.Run(action)) TryChangeStatus(step, AdsCellStatus.Failed);
    }

    protected void LogWrongStatus(string call, AdsCellStatus needed) => LogError($"cannot {call} because AdsStatus is not {needed}");

    protected void LogError(string what) =>
        NimbrelRx.RunAction(() => Log.Error($"{adsService.ServiceId} {format.LogName()} ads {what}. Ads Placement: {adsPlacement.name}"));
}

public static class AdsFormatExtension
{
    /// <summary>Returns the format's name for the log, such as "appOpen" or "mRec".</summary>
    public static string LogName(this AdsFormat format) => format.ToString() is var name ? char.ToLowerInvariant(name[0]) + name[1..] : "";
}
