namespace Nimbrel.AdsSystem;

public enum AdsCellStatus
{
    Failed = -1,
    WaitToLoad,
    Loading,
    WaitToShow,
    Showing,

    /// <summary>Watched, for formats without a reward.</summary>
    ShowSuccess,

    /// <summary>Closed before the reward was earned.</summary>
    Skipped,

    /// <summary>The reward is earned.</summary>
    Finished,

    /// <summary>Ready, and out of sight: only ads that stand among the game's own things come back.</summary>
    Hiding,
}

/// <summary>
/// One ad of one placement, from its loading to its end. The game calls it on the main thread; the network answers on any thread, late,
/// twice or never, so every step is taken once and only from the status that allows it.
/// </summary>
public abstract class AdsCell(AdsFormat format, AdsService adsService, AdsPlacement adsPlacement)
{
    /// <summary>A network that has not answered by then counts as one that has no ad.</summary>
    private const float LoadSeconds = 30f;

    private volatile AdsCellStatus status;
    private float timeStartLoad;

    public AdsService AdsService => adsService;
    public AdsPlacement AdsPlacement => adsPlacement;

    /// <summary>Of the request that shows it; none before.</summary>
    public Dictionary<object, object>? Parameters { get; set; }

    public AdsCellStatus AdsStatus => status;

    protected AdsCellEvents Events { get; } = AdsCellEvents.Of(format);

    protected abstract void ExecuteLoad();

    protected abstract void ExecuteDestroy();

    public virtual void Load()
    {
        timeStartLoad = Time.UnscaledNow;
        if (TryMove(AdsCellStatus.WaitToLoad, AdsCellStatus.Loading)) Execute(ExecuteLoad, AdsCellStatus.Loading);
    }

    public void Destroy() => SafeCall.Run(ExecuteDestroy);

    /// <summary>Ends a load that takes too long.</summary>
    public void CheckLoadTime()
    {
        if (AdsStatus == AdsCellStatus.Loading && Time.UnscaledNow - timeStartLoad > LoadSeconds)
            SetAdsLoadFailed(null, $"no answer within {LoadSeconds} s");
    }

    /// <summary>The network has the ad.</summary>
    public virtual void SetAdsLoaded()
    {
        if (TryMove(AdsCellStatus.Loading, AdsCellStatus.WaitToShow)) Events.OnLoaded.Emit(new(this));
        else Refuse(nameof(SetAdsLoaded), AdsCellStatus.Loading);
    }

    /// <summary>The network has no ad.</summary>
    public void SetAdsLoadFailed(int? errorCode, string? errorMessage)
    {
        if (!TryMove(AdsCellStatus.Loading, AdsCellStatus.Failed))
        {
            Refuse(nameof(SetAdsLoadFailed), AdsCellStatus.Loading);
            return;
        }
        Complain($"load failed: {errorMessage}");
        Events.OnLoadFailed.Emit(new(this, errorCode, errorMessage));
    }

    /// <summary>True for the one call that took the step.</summary>
    protected bool TryMove(AdsCellStatus from, AdsCellStatus to) => Interlocked.CompareExchange(ref status, to, from) == from;

    /// <param name="step">What the action is a part of. Where the network has ended that before it threw, its word counts.</param>
    protected void Execute(Action action, AdsCellStatus step)
    {
        if (!SafeCall.Run(action)) TryMove(step, AdsCellStatus.Failed);
    }

    protected void Refuse(string call, AdsCellStatus needed) => Complain($"cannot {call} because AdsStatus is not {needed}");

    protected void Complain(string what) =>
        NimbrelRx.RunAction(() => Log.Error($"{adsService.ServiceId} {format.Word()} ads {what}. Ads Placement: {adsPlacement.name}"));
}

public static class AdsFormatExtension
{
    /// <summary>As the log calls it: "appOpen", "mRec".</summary>
    public static string Word(this AdsFormat format) => format.ToString() is var name ? char.ToLowerInvariant(name[0]) + name[1..] : "";
}
