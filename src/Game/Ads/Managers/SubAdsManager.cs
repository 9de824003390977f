using System.Collections;

namespace Nimbrel.AdsSystem;

/// <summary>Manages one ad format across all networks.</summary>
public abstract class SubAdsManager
{
    /// <summary>The manager that provides the ad networks. Null until their initialisation has started.</summary>
    internal AdsManager? AdsManager { get; set; }

    public abstract void LoadAllPlacementNotReady();
}

/// <summary>Selects and shows ads of one format. Every request gets a result, even if no ad can be shown.</summary>
public abstract class SubAdsManager<TService, TValidate, TShow>(AdsFormat format, Func<AdsService, TService> getFormatService) : SubAdsManager
    where TService : SubAdsService
    where TValidate : struct, Enum
    where TShow : struct, Enum
{
    /// <summary>Seconds after which an ad counts as finished if its network never reports the end.</summary>
    private const float MaxShowSeconds = 130f;

    private readonly HashSet<TService> failedServices = [];

    public AdsSelector? adsSelector { get; init; }

    public List<AdsCondition?> listCondition { get; init; } = [];

    public PhaseEvents<TValidate, TShow> PhaseEvents { get; } = new();

    public AdsCellEvents Events { get; } = AdsCellEvents.Of(format);

    /// <summary>Name of the ad format, as written to the log.</summary>
    protected string FormatName { get; } = format.LogName();

    /// <summary>Reason why no ad can be shown now. Null if one can be shown.</summary>
    protected virtual string? BusyReason => null;

    /// <summary>True to raise OnAfterValidate before the attempt to show the ad, false to raise it afterwards.</summary>
    protected virtual bool ReportsValidBeforeShow => false;

    protected IEnumerable<TService> Services => AdsManager?.listAdsService.OfType<AdsService>().Select(getFormatService) ?? [];

    public bool IsReady(string placementName) => HasAny(service => service.IsReady(placementName));

    public bool IsAnyReady() => HasAny(service => service.IsAnyReady());

    public void Load(string placementName) => CallServices(service =>
    {
        if (!service.IsReady(placementName)) service.Load(placementName);
    });

    public override void LoadAllPlacementNotReady() => CallServices(service => service.LoadAllPlacementNotReady());

    public bool IsEnoughConditionShow()
    {
        foreach (var condition in listCondition)
        {
            if (!condition.IsAlive()) Log.Error($"There is null {FormatName} condition in the list");
            else if (!condition.CanShow()) return false;
        }
        return true;
    }

    /// <summary>Returns the first ready ad. Also starts loading ads of higher priority that are not ready.</summary>
    /// <param name="placementName">Null for any placement.</param>
    public AdsReadyData? SelectAdsReadyOrLoadIfNot(string? placementName)
    {
        var isAny = string.IsNullOrWhiteSpace(placementName);
        if (adsSelector.IsAlive()) return isAny ? adsSelector.SelectAdsReadyOrLoadIfNot() : adsSelector.SelectAdsReadyOrLoadIfNot(placementName!);
        AdsReadyData? ready = null;
        HasAny(service => (ready = FindReadyOrLoad(service, isAny ? null : placementName)) is not null);
        return ready;
    }

    protected bool HasAny(Func<TService, bool> query) => Services.Any(service => CallSafely(service, query));

    protected void CallServices(Action<TService> action)
    {
        foreach (var service in Services)
            CallSafely(service, target =>
            {
                action(target);
                return true;
            });
    }

    protected virtual void OnShowStarted(string placementName) { }

    protected virtual void OnShowEnded(TShow result) { }

    protected WaitToken<TShow> Show(
        string? placementName, Dictionary<object, object>? parameters, Func<TService, string, WaitToken<TShow>> show)
    {
        if (BusyReason is { } reason) return Refuse(reason, AdsResult.Pending, parameters);
        if (!IsEnoughConditionShow()) return Refuse($"Not enough condition to show {FormatName}", AdsResult.NotEnoughCondition, parameters);
        if (SelectAdsReadyOrLoadIfNot(placementName) is not { } ready) return Refuse("No ads ready", AdsResult.NoAdsServiceReady, parameters);

        OnShowStarted(ready.placementName);
        if (ReportsValidBeforeShow) EmitValidated(AdsResult.Success, ready, parameters);
        var service = getFormatService(ready.adsService);
        WaitToken<TShow>? shown = null;
        SafeCall.Run(() => shown = show(service, ready.placementName));
        shown ??= AdsResult.Finished<TShow>(AdsResult.Failed);
        var failedAtOnce = shown.IsFinished && ResultOf(shown).ToString() == AdsResult.Failed;
        if (!ReportsValidBeforeShow) EmitValidated(failedAtOnce ? AdsResult.SuccessButFailedOnShow : AdsResult.Success, ready, parameters);
        var finalToken = new WaitToken<TShow>();
        shown.OnFinish(_ => End());
        if (!finalToken.IsFinished) NimbrelRx.RunRoutine(EndAfterTimeout());
        return finalToken;

        IEnumerator EndAfterTimeout()
        {
            var startTime = Time.UnscaledNow;
            while (!finalToken.IsFinished && Time.UnscaledNow - startTime < MaxShowSeconds) yield return null;
            End();
        }

        void End()
        {
            if (finalToken.IsFinished) return;
            var result = ResultOf(shown);
            OnShowEnded(result);
            SafeCall.Run(() => PhaseEvents.OnAfterShow.Emit(new(result, ready.AdsServiceId, ready.placementName, parameters)));
            finalToken.SetResult(result);
            AdsUtility.CallDelay(AdsConst.delayTimeLoadAfterEndShow, () =>
            {
                if (!service.IsReady(ready.placementName)) service.Load(ready.placementName);
            });
        }
    }

    private static AdsReadyData? FindReadyOrLoad(TService service, string? placementName)
    {
        foreach (var name in service.GetListPlacementName())
        {
            if (placementName is not null && name != placementName) continue;
            if (service.IsReady(name)) return new AdsReadyData(service.AdsService, name);
            service.Load(name);
        }
        return null;
    }

    /// <summary>Returns the result of a call to a network, or false if the call throws.</summary>
    private bool CallSafely(TService service, Func<TService, bool> query)
    {
        try
        {
            return query(service);
        }
        catch (Exception error)
        {
            // Log only the first exception of each network, because networks are polled constantly.
            if (failedServices.Add(service)) Log.Exception(error);
            return false;
        }
    }

    /// <summary>Returns the result of showing an ad, or Failed if the network did not provide a result.</summary>
    private static TShow ResultOf(WaitToken<TShow> token) => token.HasResulted ? token.Result : AdsResult.Of<TShow>(AdsResult.Failed);

    private WaitToken<TShow> Refuse(string message, string result, Dictionary<object, object>? parameters)
    {
        Log.Info(message);
        PhaseEvents.OnAfterValidate.Emit(new(AdsResult.Of<TValidate>(result), "", "", parameters));
        var shown = AdsResult.Finished<TShow>(result);
        PhaseEvents.OnAfterShow.Emit(new(shown.Result, "", "", parameters));
        return shown;
    }

    private void EmitValidated(string result, AdsReadyData ready, Dictionary<object, object>? parameters) =>
        PhaseEvents.OnAfterValidate.Emit(new(AdsResult.Of<TValidate>(result), ready.AdsServiceId, ready.placementName, parameters));
}
