using System.Collections;

namespace Nimbrel.AdsSystem;

/// <summary>What an ad earned.</summary>
public sealed class OnAdsPaidData
{
    public string adsServiceId = "";
    public string adsServiceName = "";
    public string adsNetworkName = "";

    /// <summary>The network's key of the placement.</summary>
    public string adsUnit = "";

    public string adsFormat = "";
    public double revenue;
    public string currency = "";
}

public sealed class AdsManagerEvents
{
    public readonly Subject<OnAdsPaidData> OnAdsPaid = new();
}

/// <summary>
/// All that the game knows of ads: the networks in the order in which they are asked, and a manager for each format. It lives as long as the
/// game.
/// </summary>
public sealed class AdsManager : Singleton<AdsManager>
{
    private const int FramesBeforeInit = 5;
    private const int FramesAfterFullScreenAds = 30;
    private const float FirstLoadDelay = 1f;
    private const float MinIntervalSeconds = 1f;

    /// <summary>A network that is not ready by then is left out.</summary>
    private const float InitSeconds = 5f;

    private static WaitToken? wtWaitHasInstance;
    private static WaitToken? wtWaitInitialized;

    private List<SubAdsManager>? listSubAdsManager;
    private Routine? initialization;
    private bool isInitialized;

    static AdsManager() => Statics.OnReset(() => wtWaitHasInstance = wtWaitInitialized = null);

    public List<AdsService?> listAdsService = [];

    /// <summary>Seconds from one look for missing ads to the next.</summary>
    public float adsCheckingInterval = 10f;

    public bool autoInitializeOnStart = true;

    public BannerAdsManager banner = new();
    public InterstitialAdsManager interstitial = new();
    public RewardedAdsManager rewarded = new();
    public AppOpenAdsManager appOpen = new();
    public NativeAdsManager native = new();
    public MRecAdsManager mRec = new();

    public static AdsManager? Instance => InstanceOrNull;
    public static bool IsInitialized => InstanceOrNull is { isInitialized: true };
    public static AdsManagerEvents Events { get; } = new();

    // These need a living manager.
    public static List<AdsService?> ListAdsService => InstanceOrNull!.listAdsService;
    public static BannerAdsManager Banner => InstanceOrNull!.banner;
    public static InterstitialAdsManager Interstitial => InstanceOrNull!.interstitial;
    public static RewardedAdsManager Rewarded => InstanceOrNull!.rewarded;
    public static AppOpenAdsManager AppOpen => InstanceOrNull!.appOpen;
    public static NativeAdsManager Native => InstanceOrNull!.native;
    public static MRecAdsManager MRec => InstanceOrNull!.mRec;

    public static bool IsShowingAnyFullScreenAds => FullScreenManagers.Any(manager => manager.IsShowing);

    /// <summary>The game comes back from an ad, not from elsewhere.</summary>
    public static bool IsApplicationResumeFromFullScreenAds =>
        FullScreenManagers.Any(manager => manager.IsShowing || Time.FrameCount - manager.LastEndShowSuccess.Frame < FramesAfterFullScreenAds);

    private static IEnumerable<IFullScreenAdsManager> FullScreenManagers => GetAllSubAdsManager().OfType<IFullScreenAdsManager>();

    public static AdsService? GetAdsService(string serviceId) => ListAdsService.Find(service => service?.ServiceId == serviceId);

    public static T? GetAdsService<T>(string serviceId) where T : AdsService => (T?)GetAdsService(serviceId);

    public static T? GetAdsService<T>() where T : AdsService => ListAdsService.OfType<T>().FirstOrDefault();

    /// <summary>Always the same ones, in a fixed order.</summary>
    public static List<SubAdsManager> GetAllSubAdsManager() =>
        InstanceOrNull!.listSubAdsManager ??= [Banner, Interstitial, Rewarded, AppOpen, Native, MRec];

    public static void LoadAllAdsNotReady()
    {
        foreach (var manager in GetAllSubAdsManager()) manager.LoadAllPlacementNotReady();
    }

    public static WaitToken WaitHasInstance() => Current(ref wtWaitHasInstance, InstanceOrNull is not null);

    public static WaitToken WaitInitialized() => Current(ref wtWaitInitialized, IsInitialized);

    public static void OnHasInstance(Action callBack) => WaitHasInstance().OnFinish(_ => callBack());

    /// <summary>Answers what it was given.</summary>
    public static Action OnInitialized(Action callBack)
    {
        WaitInitialized().OnFinish(_ => callBack());
        return callBack;
    }

    /// <summary>
    /// Gets the networks ready, and ads from them from then on. Once is enough; a further call changes nothing, unless the first one was
    /// refused or cut short, as while the manager is switched off.
    /// </summary>
    public void Initialize()
    {
        if (!isInitialized && initialization is not { IsDone: false }) initialization = StartRoutine(InitTimeline());
    }

    protected override void OnSingletonWake() => WaitHasInstance();

    protected override void OnStart()
    {
        if (autoInitializeOnStart) Initialize();
    }

    protected override void OnDestroyed()
    {
        if (InstanceOrNull is null || InstanceOrNull == this) wtWaitHasInstance = wtWaitInitialized = null;
        base.OnDestroyed();
    }

    /// <summary>A token that is finished exactly when it is so.</summary>
    private static WaitToken Current(ref WaitToken? token, bool isSo)
    {
        if (token is null || (token.IsFinished && !isSo)) token = new WaitToken();
        if (isSo && !token.IsFinished) token.SetResult();
        return token;
    }

    private IEnumerator InitTimeline()
    {
        for (var i = 0; i < FramesBeforeInit; i++) yield return WaitEndOfFrame.Instance;
        var starting = StartServices();
        foreach (var manager in GetAllSubAdsManager()) manager.AdsManager = this;
        foreach (var (service, ready) in starting) ready.OnFinish(_ => LoadFirstAds(service, ready));
        var begin = Time.UnscaledNow;
        foreach (var (service, ready) in starting)
        {
            while (!ready.IsFinished && Time.UnscaledNow - begin < InitSeconds) yield return null;
            if (ready.HasResulted && ready.Result) continue;
            var place = listAdsService.IndexOf(service);
            listAdsService.Remove(service);
            Log.Error($"AdsService {service.ServiceId} init failed -> remove");
            ready.OnFinish(_ => TakeBack(service, ready, place));
        }
        isInitialized = true;
        WaitInitialized();
        yield return new WaitRealSeconds(FirstLoadDelay);
        LoadAllAdsNotReady();
        StartRoutine(CheckAndLoadAllAdsNotReadyLoop());
    }

    /// <summary>A network that is ready does not wait for the slower ones.</summary>
    private void LoadFirstAds(AdsService service, WaitToken<bool> ready)
    {
        if (!ready.HasResulted || !ready.Result || !listAdsService.Contains(service)) return;
        foreach (var format in service.GetAllSubAdsService()) SafeCall.Run(format.LoadAllPlacementNotReady);
    }

    /// <summary>A slow machine has its ads late, which is better than none until the next start.</summary>
    private void TakeBack(AdsService service, WaitToken<bool> ready, int place)
    {
        if (!ready.HasResulted || !ready.Result || !this.IsAlive()) return;
        listAdsService.Insert(Math.Min(place, listAdsService.Count), service);
        LoadFirstAds(service, ready);
    }

    /// <summary>All at once, so that none waits for another.</summary>
    private List<(AdsService Service, WaitToken<bool> Ready)> StartServices()
    {
        var starting = new List<(AdsService, WaitToken<bool>)>();
        foreach (var service in listAdsService)
        {
            if (!service.IsAlive())
            {
                Log.Error("There is null ads service in the list");
                continue;
            }
            WaitToken<bool>? ready = null;
            SafeCall.Run(() => ready = service.Initialize());
            starting.Add((service, ready ?? WaitToken<bool>.CreateHasResulted(false)));
        }
        return starting;
    }

    private IEnumerator CheckAndLoadAllAdsNotReadyLoop()
    {
        while (true)
        {
            yield return new WaitRealSeconds(MathF.Max(MinIntervalSeconds, adsCheckingInterval));
            LoadAllAdsNotReady();
        }
    }
}
