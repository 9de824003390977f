namespace Nimbrel.AdsSystem;

/// <summary>Base class of ad events, with the parameters of the request to show the ad.</summary>
public abstract class AdsEventDataBase(Dictionary<object, object>? parameters)
{
    private const string WhereKey = "where", ReasonKey = "reason";

    public Dictionary<object, object>? parameters { get; private set; } = parameters;

    /// <summary>Screen or mode that requested the ad.</summary>
    public string? Where { get => TextOf(WhereKey); set => Set(WhereKey, value); }

    /// <summary>Reason for requesting the ad, for example to double a reward.</summary>
    public string? Reason { get => TextOf(ReasonKey); set => Set(ReasonKey, value); }

    /// <summary>Creates the parameters of a request to show an ad. Returns null if both arguments are empty.</summary>
    public static Dictionary<object, object>? Parameters(string? where, string? reason)
    {
        var parameters = new Dictionary<object, object>();
        if (!string.IsNullOrEmpty(where)) parameters[WhereKey] = where;
        if (!string.IsNullOrEmpty(reason)) parameters[ReasonKey] = reason;
        return parameters.Count > 0 ? parameters : null;
    }

    private string? TextOf(string key) => parameters?.GetValueOrDefault(key) as string;

    private void Set(string key, string? value) => (parameters ??= [])[key] = value ?? "";
}

/// <summary>An event of a single ad, reported by its network.</summary>
public class AdsCellEventData(AdsCell cell) : AdsEventDataBase(cell.Parameters)
{
    public AdsService adsService { get; } = cell.AdsService;
    public AdsPlacement adsPlacement { get; } = cell.AdsPlacement;
}

/// <param name="errorCode">Error code of the network. Null if it provides none.</param>
public sealed class AdsCellEventErrorData(AdsCell cell, int? errorCode, string? errorMessage) : AdsCellEventData(cell)
{
    public int? errorCode { get; } = errorCode;
    public string? errorMessage { get; } = errorMessage;
}

/// <summary>Events of one ad format, across all networks. Subscribers are called on the main thread.</summary>
public sealed class AdsCellEvents
{
    private static readonly AdsCellEvents[] eventsByFormat = [.. Enum.GetValues<AdsFormat>().Select(_ => new AdsCellEvents())];

    public readonly Subject<AdsCellEventData> OnLoaded = new();
    public readonly Subject<AdsCellEventErrorData> OnLoadFailed = new();
    public readonly Subject<AdsCellEventData> OnDisplayed = new();
    public readonly Subject<AdsCellEventErrorData> OnDisplayFailed = new();
    public readonly Subject<AdsCellEventData> OnClosed = new();

    /// <summary>Emits when the player has earned the reward of a rewarded ad.</summary>
    public readonly Subject<AdsCellEventData> OnEarnedReward = new();

    public static AdsCellEvents Of(AdsFormat format) => eventsByFormat[(int)format];
}
