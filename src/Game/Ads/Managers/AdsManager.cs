using System.Collections;

namespace Nimbrel.AdsSystem;

/// <summary>Event data for an ad that has earned revenue.</summary>
public sealed class OnAdsPaidData
{
    public string adsServiceId = "";
    public string adsServiceName = "";
    public string adsNetworkName = "";

    /// <summary>Id of the ad unit in the ad network.</summary>
    public string adsUnit = "";

    public string adsFormat = "";
    public double revenue;
    public string currency = "";
}

public sealed class AdsManagerEvents
{
    public readonly Subject<OnAdsPaidData> OnAdsPaid = new();
}

/// <summary>Manages the ad networks and ad formats. Exists as long as the game runs.</summary>
public sealed class AdsManager : Singleton<AdsManager>
{
    private const int FramesBeforeInit = 5;
    private const int FramesAfterFullScreenAds = 30;
    private const float FirstLoadDelay = 1f;
    private const float MinIntervalSeconds = 1f;

    /// <summary>Seconds to wait for the ad networks. Slower networks are added later.</summary>
    private const float InitTimeoutSeconds = 5f;

    private static WaitToken? wtWaitHasInstance;
    private static WaitToken? wtWaitInitialized;

    private List<SubAdsManager>? listSubAdsManager;
    private Routine? initialization;
    private bool isInitialized;

    static AdsManager() => Statics.OnReset(() => wtWaitHasInstance = wtWaitInitialized = null);

    /// <summary>The ad networks, in order of priority.</summary>
    public List<AdsService?> listAdsService = [];

    /// <summary>Seconds between two attempts to load missing ads.</summary>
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

    // These properties throw if no AdsManager exists.
    public static List<AdsService?> ListAdsService => InstanceOrNull!.listAdsService;
    public static BannerAdsManager Banner => InstanceOrNull!.banner;
    public static InterstitialAdsManager Interstitial => InstanceOrNull!.interstitial;
    public static RewardedAdsManager Rewarded => InstanceOrNull!.rewarded;
    public static AppOpenAdsManager AppOpen => InstanceOrNull!.appOpen;
    public static NativeAdsManager Native => InstanceOrNull!.native;
    public static MRecAdsManager MRec => InstanceOrNull!.mRec;

    public static bool IsShowingAnyFullScreenAds => FullScreenManagers.Any(manager => manager.IsShowing);

    /// <summary>True while a full-screen ad is showing, and for a few frames afterwards.</summary>
    public static bool IsApplicationResumeFromFullScreenAds =>
        FullScreenManagers.Any(manager => manager.IsShowing || Time.FrameCount - manager.LastEndShowSuccess.Frame < FramesAfterFullScreenAds);

    private static IEnumerable<IFullScreenAdsManager> FullScreenManagers => GetAllSubAdsManager().OfType<IFullScreenAdsManager>();

    public static AdsService? GetAdsService(string serviceId) => ListAdsService.Find(service => service?.ServiceId == serviceId);

    public static T? GetAdsService<T>(string serviceId) where T : AdsService => (T?)GetAdsService(serviceId);

    public static T? GetAdsService<T>() where T : AdsService => ListAdsService.OfType<T>().FirstOrDefault();

    /// <summary>Returns the managers of all formats, always the same instances in the same order.</summary>
    public static List<SubAdsManager> GetAllSubAdsManager() =>
        InstanceOrNull!.listSubAdsManager ??= [Banner, Interstitial, Rewarded, AppOpen, Native, MRec];

    public static void LoadAllAdsNotReady()
    {
        foreach (var manager in GetAllSubAdsManager()) manager.LoadAllPlacementNotReady();
    }

    public static WaitToken WaitHasInstance() => UpdateToken(ref wtWaitHasInstance, InstanceOrNull is not null);

    public static WaitToken WaitInitialized() => UpdateToken(ref wtWaitInitialized, IsInitialized);

    public static void OnHasInstance(Action callBack) => WaitHasInstance().OnFinish(_ => callBack());

    /// <summary>Calls the callback once the networks are initialised, or immediately if they already are. Returns the callback.</summary>
    public static Action OnInitialized(Action callBack)
    {
        WaitInitialized().OnFinish(_ => callBack());
        return callBack;
    }

    /// <summary>Initialises the networks, then keeps ads loaded. Later calls do nothing, unless the initialisation was interrupted.</summary>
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

    /// <summary>Sets the token's state. A finished token is replaced, because it cannot be reset.</summary>
    private static WaitToken UpdateToken(ref WaitToken? token, bool shouldBeFinished)
    {
        if (token is null || (token.IsFinished && !shouldBeFinished)) token = new WaitToken();
        if (shouldBeFinished && !token.IsFinished) token.SetResult();
        return token;
    }

    private IEnumerator InitTimeline()
    {
        for (var i = 0; i < FramesBeforeInit; i++) yield return WaitEndOfFrame.Instance;
        var startedServices = StartServices();
        foreach (var manager in GetAllSubAdsManager()) manager.AdsManager = this;
        foreach (var (service, ready) in startedServices) ready.OnFinish(_ => LoadFirstAds(service, ready));
        var startTime = Time.UnscaledNow;
        foreach (var (service, ready) in startedServices)
        {
            while (!ready.IsFinished && Time.UnscaledNow - startTime < InitTimeoutSeconds) yield return null;
            if (ready.HasResulted && ready.Result) continue;
            var index = listAdsService.IndexOf(service);
            listAdsService.Remove(service);
            Log.Error($"AdsService {service.ServiceId} init failed -> remove");
            ready.OnFinish(_ => RestoreService(service, ready, index));
        }
        isInitialized = true;
        WaitInitialized();
        yield return new WaitRealSeconds(FirstLoadDelay);
        LoadAllAdsNotReady();
        StartRoutine(CheckAndLoadAllAdsNotReadyLoop());
    }

    /// <summary>Loads a network's first ads. Called when the network has finished initialising, without waiting for slower networks.</summary>
    private void LoadFirstAds(AdsService service, WaitToken<bool> ready)
    {
        if (!ready.HasResulted || !ready.Result || !listAdsService.Contains(service)) return;
        foreach (var format in service.GetAllSubAdsService()) SafeCall.Run(format.LoadAllPlacementNotReady);
    }

    /// <summary>Puts a network back into the list if it becomes ready only after <see cref="InitTimeoutSeconds"/>.</summary>
    private void RestoreService(AdsService service, WaitToken<bool> ready, int index)
    {
        if (!ready.HasResulted || !ready.Result || !this.IsAlive()) return;
        listAdsService.Insert(Math.Min(index, listAdsService.Count), service);
        LoadFirstAds(service, ready);
    }

    private List<(AdsService Service, WaitToken<bool> Ready)> StartServices()
    {
        var startedServices = new List<(AdsService, WaitToken<bool>)>();
        foreach (var service in listAdsService)
        {
            if (!service.IsAlive())
            {
                Log.Error("There is null ads service in the list");
                continue;
            }
            WaitToken<bool>? ready = null;
            SafeCall.Run(() => ready = service.Initialize());
            startedServices.Add((service, ready ?? WaitToken<bool>.CreateHasResulted(false)));
        }
        return startedServices;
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
