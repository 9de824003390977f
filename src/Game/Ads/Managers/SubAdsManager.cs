using System.Collections;

namespace Nimbrel.AdsSystem;

/// <summary>One format over all networks.</summary>
public abstract class SubAdsManager
{
    /// <summary>Set when the networks are about to be initialised; before that, there are no ads.</summary>
    internal AdsManager? AdsManager { get; set; }

    public abstract void LoadAllPlacementNotReady();
}

/// <summary>
/// The way of every request: may it be shown, which network has an ad, and how did it end. Whoever asks gets an answer in every case, and both
/// moments are told to all who listen.
/// </summary>
public abstract class SubAdsManager<TService, TValidate, TShow>(AdsFormat format, Func<AdsService, TService> of) : SubAdsManager
    where TService : SubAdsService
    where TValidate : struct, Enum
    where TShow : struct, Enum
{
    /// <summary>Longer than any ad that ends by itself: whoever waits for a network that never answers goes on then.</summary>
    private const float MaxShowSeconds = 130f;

    private readonly HashSet<TService> broken = [];

    public AdsSelector? adsSelector { get; init; }

    public List<AdsCondition?> listCondition { get; init; } = [];

    public PhaseEvents<TValidate, TShow> PhaseEvents { get; } = new();

    public AdsCellEvents Events { get; } = AdsCellEvents.Of(format);

    /// <summary>The format, as the log calls it.</summary>
    protected string Word { get; } = format.Word();

    /// <summary>Why no request can be taken now; none when one can.</summary>
    protected virtual string? Busy => null;

    /// <summary>The request is told as valid before the network is asked, and so even when that fails at once.</summary>
    protected virtual bool ValidatesBeforeShow => false;

    protected IEnumerable<TService> Services => AdsManager?.listAdsService.OfType<AdsService>().Select(of) ?? [];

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
            if (!condition.IsAlive()) Log.Error($"There is null {Word} condition in the list");
            else if (!condition.CanShow()) return false;
        }
        return true;
    }

    /// <summary>The first ad that is ready; those before it are told to load.</summary>
    /// <param name="placementName">None for any.</param>
    public AdsReadyData? SelectAdsReadyOrLoadIfNot(string? placementName)
    {
        var isAny = string.IsNullOrWhiteSpace(placementName);
        if (adsSelector.IsAlive()) return isAny ? adsSelector.SelectAdsReadyOrLoadIfNot() : adsSelector.SelectAdsReadyOrLoadIfNot(placementName!);
        AdsReadyData? ready = null;
        HasAny(service => (ready = FindReadyOrLoad(service, isAny ? null : placementName)) is not null);
        return ready;
    }

    protected bool HasAny(Func<TService, bool> question) => Services.Any(service => Ask(service, question));

    protected void CallServices(Action<TService> order)
    {
        foreach (var service in Services)
            Ask(service, told =>
            {
                order(told);
                return true;
            });
    }

    protected virtual void OnShowStarted(string placementName) { }

    protected virtual void OnShowEnded(TShow result) { }

    protected WaitToken<TShow> Show(
        string? placementName, Dictionary<object, object>? parameters, Func<TService, string, WaitToken<TShow>> show)
    {
        if (Busy is { } reason) return Refuse(reason, AdsResult.Pending, parameters);
        if (!IsEnoughConditionShow()) return Refuse($"Not enough condition to show {Word}", AdsResult.NotEnoughCondition, parameters);
        if (SelectAdsReadyOrLoadIfNot(placementName) is not { } ready) return Refuse("No ads ready", AdsResult.NoAdsServiceReady, parameters);

        OnShowStarted(ready.placementName);
        if (ValidatesBeforeShow) EmitValidated(AdsResult.Success, ready, parameters);
        var service = of(ready.adsService);
        WaitToken<TShow>? shown = null;
        SafeCall.Run(() => shown = show(service, ready.placementName));
        shown ??= AdsResult.Finished<TShow>(AdsResult.Failed);
        var failedAtOnce = shown.IsFinished && ResultOf(shown).ToString() == AdsResult.Failed;
        if (!ValidatesBeforeShow) EmitValidated(failedAtOnce ? AdsResult.SuccessButFailedOnShow : AdsResult.Success, ready, parameters);
        var answer = new WaitToken<TShow>();
        shown.OnFinish(_ => End());
        if (!answer.IsFinished) NimbrelRx.RunRoutine(EndInTime());
        return answer;

        IEnumerator EndInTime()
        {
            var begin = Time.UnscaledNow;
            while (!answer.IsFinished && Time.UnscaledNow - begin < MaxShowSeconds) yield return null;
            End();
        }

        void End()
        {
            if (answer.IsFinished) return;
            var result = ResultOf(shown);
            OnShowEnded(result);
            SafeCall.Run(() => PhaseEvents.OnAfterShow.Emit(new(result, ready.AdsServiceId, ready.placementName, parameters)));
            answer.SetResult(result);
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

    /// <summary>A network that throws has nothing, and takes no other with it. It is asked all the time, so the log hears of it once.</summary>
    private bool Ask(TService service, Func<TService, bool> question)
    {
        try
        {
            return question(service);
        }
        catch (Exception error)
        {
            if (broken.Add(service)) Log.Exception(error);
            return false;
        }
    }

    /// <summary>A network that breaks its word has failed.</summary>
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
