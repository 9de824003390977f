namespace Nimbrel.AdsSystem;

/// <summary>Base class of ad networks. Subclasses override the service property of each ad format that they support.</summary>
public abstract class AdsService : Component
{
    private List<SubAdsService>? allServices;

    /// <summary>Id of the ad network, as used in code and in the log.</summary>
    public required string serviceId;

    public string ServiceId => serviceId;

    public virtual InterstitialAdsService Interstitial { get; } = new();
    public virtual RewardedAdsService Rewarded { get; } = new();
    public virtual BannerAdsService Banner { get; } = new();
    public virtual AppOpenAdsService AppOpen { get; } = new();
    public virtual NativeAdsService Native { get; } = new();
    public virtual MRecAdsService MRec { get; } = new();

    /// <summary>Initialises the ad network. Must be called before ads are requested. Further calls return the same result.</summary>
    public WaitToken<bool> Initialize()
    {
        foreach (var service in GetAllSubAdsService()) service.AdsService = this;
        return ExecuteInitialize();
    }

    /// <summary>Returns the services of all formats, always the same instances in the same order.</summary>
    public List<SubAdsService> GetAllSubAdsService() => allServices ??= [Banner, Interstitial, Rewarded, AppOpen, Native, MRec];

    /// <summary>Initialises the network. The token's result is true if the network can load ads.</summary>
    protected abstract WaitToken<bool> ExecuteInitialize();
}

/// <summary>An ad network's service for one ad format. Has no ads until <see cref="listPlacement"/> is set.</summary>
public abstract class SubAdsService(AdsFormat format)
{
    public AdsFormat Format => format;

    /// <summary>The ad network that provides the ads. Set when the network is initialised.</summary>
    public AdsService AdsService { get; internal set; } = null!;

    public List<AdsPlacement>? listPlacement { get; set; }

    /// <summary>Log message for a placement that is added twice. The placement's name is appended.</summary>
    public string DuplicatePlacementMessage { get; set; } = $"Cannot add {format.LogName()} placement because exist: ";

    public abstract bool IsReady(string placementName);

    /// <summary>Returns the status of the placement's ad. Null if there is no ad.</summary>
    public abstract AdsCellStatus? StatusOf(string placementName);

    /// <summary>Loads the placement's ad. Does nothing for formats that load an ad when it is shown.</summary>
    public virtual void Load(string placementName) { }

    /// <summary>Returns a copy of the list of placements.</summary>
    public List<AdsPlacement> GetListPlacement() => [.. listPlacement ?? []];

    public List<string> GetListPlacementName() => GetListPlacement().ConvertAll(placement => placement.name);

    public bool IsAnyReady() => GetListPlacementName().Exists(IsReady);

    public bool AddPlacement(string placementName, string placementKey)
    {
        if (listPlacement is null) return false;
        if (listPlacement.Exists(placement => placement.name == placementName))
        {
            Log.Error(DuplicatePlacementMessage + placementName);
            return false;
        }
        listPlacement.Add(new(placementName, placementKey));
        return true;
    }

    /// <summary>Removes the placement, but keeps an ad that is already loaded for it. Returns false if there is no such placement.</summary>
    public bool RemovePlacement(string placementName) => listPlacement?.RemoveAll(placement => placement.name == placementName) > 0;

    /// <summary>Removes all placements. Ads that are already loaded are kept.</summary>
    public void ClearListPlacement() => listPlacement?.Clear();

    public void LoadAllPlacementNotReady()
    {
        foreach (var name in GetListPlacementName())
            if (!IsReady(name)) Load(name);
    }

    /// <summary>Returns the placement. Null if it does not exist or has no key.</summary>
    protected AdsPlacement? FindWithKey(string placementName) =>
        listPlacement?.Find(placement => placement.name == placementName) is { } found && !string.IsNullOrWhiteSpace(found.key) ? found : null;
}

/// <summary>Service for an ad format with at most one ad per placement.</summary>
public abstract class SubAdsService<TCell>(AdsFormat format) : SubAdsService(format) where TCell : AdsCell
{
    protected Dictionary<string, TCell> dictAdsCell { get; } = [];

    public override AdsCellStatus? StatusOf(string placementName) => dictAdsCell.GetValueOrDefault(placementName)?.AdsStatus;

    protected void Discard(string placementName, TCell cell)
    {
        dictAdsCell.Remove(placementName);
        cell.Destroy();
    }
}
