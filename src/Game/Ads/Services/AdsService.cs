namespace Nimbrel.AdsSystem;

/// <summary>One ad network. It answers a service of its own for each format that it has; the others serve nothing.</summary>
public abstract class AdsService : Component
{
    private List<SubAdsService>? all;

    /// <summary>The game and the log know the network by it.</summary>
    public required string serviceId;

    public string ServiceId => serviceId;

    public virtual InterstitialAdsService Interstitial { get; } = new();
    public virtual RewardedAdsService Rewarded { get; } = new();
    public virtual BannerAdsService Banner { get; } = new();
    public virtual AppOpenAdsService AppOpen { get; } = new();
    public virtual NativeAdsService Native { get; } = new();
    public virtual MRecAdsService MRec { get; } = new();

    /// <summary>Must come before any ad is asked for. A second call answers as the first did.</summary>
    public WaitToken<bool> Initialize()
    {
        foreach (var service in GetAllSubAdsService()) service.AdsService = this;
        return ExecuteInitialize();
    }

    /// <summary>Always the same ones, in a fixed order.</summary>
    public List<SubAdsService> GetAllSubAdsService() => all ??= [Banner, Interstitial, Rewarded, AppOpen, Native, MRec];

    /// <summary>True when the network can be asked for ads.</summary>
    protected abstract WaitToken<bool> ExecuteInitialize();
}

/// <summary>One format of a network: its placements and what can be seen of them. Without a list it serves nothing.</summary>
public abstract class SubAdsService(AdsFormat format)
{
    public AdsFormat Format => format;

    /// <summary>Known once the network is initialised.</summary>
    public AdsService AdsService { get; internal set; } = null!;

    public List<AdsPlacement>? listPlacement { get; set; }

    /// <summary>What the log says before the name of a placement that is added a second time.</summary>
    public string AlreadyThere { get; set; } = $"Cannot add {format.Word()} placement because exist: ";

    public abstract bool IsReady(string placementName);

    /// <summary>How far the placement's ad is; none when there is no ad.</summary>
    public abstract AdsCellStatus? StatusOf(string placementName);

    /// <summary>Nothing for a format that loads when it is shown.</summary>
    public virtual void Load(string placementName) { }

    /// <summary>A copy.</summary>
    public List<AdsPlacement> GetListPlacement() => [.. listPlacement ?? []];

    public List<string> GetListPlacementName() => GetListPlacement().ConvertAll(placement => placement.name);

    public bool IsAnyReady() => GetListPlacementName().Exists(IsReady);

    public bool AddPlacement(string placementName, string placementKey)
    {
        if (listPlacement is null) return false;
        if (listPlacement.Exists(placement => placement.name == placementName))
        {
            Log.Error(AlreadyThere + placementName);
            return false;
        }
        listPlacement.Add(new(placementName, placementKey));
        return true;
    }

    /// <summary>An ad that is loaded already stays.</summary>
    public bool RemovePlacement(string placementName) => listPlacement?.RemoveAll(placement => placement.name == placementName) > 0;

    /// <inheritdoc cref="RemovePlacement"/>
    public void ClearListPlacement() => listPlacement?.Clear();

    public void LoadAllPlacementNotReady()
    {
        foreach (var name in GetListPlacementName())
            if (!IsReady(name)) Load(name);
    }

    /// <summary>None for one that the network cannot be asked for.</summary>
    protected AdsPlacement? FindWithKey(string placementName) =>
        listPlacement?.Find(placement => placement.name == placementName) is { } found && !string.IsNullOrWhiteSpace(found.key) ? found : null;
}

/// <summary>A format with at most one ad for each placement.</summary>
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
