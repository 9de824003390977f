namespace Nimbrel.AdsSystem;

/// <summary>Something that happened to an ad, with what its request said about itself.</summary>
public abstract class AdsEventDataBase(Dictionary<object, object>? parameters)
{
    private const string WhereKey = "where", ReasonKey = "reason";

    public Dictionary<object, object>? parameters { get; private set; } = parameters;

    /// <summary>The screen or mode that asked.</summary>
    public string? Where { get => TextOf(WhereKey); set => Set(WhereKey, value); }

    /// <summary>What it asked for.</summary>
    public string? Reason { get => TextOf(ReasonKey); set => Set(ReasonKey, value); }

    /// <summary>The parameters of a request; none when there is nothing to say.</summary>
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

/// <summary>Something that a network told about one of its ads.</summary>
public class AdsCellEventData(AdsCell cell) : AdsEventDataBase(cell.Parameters)
{
    public AdsService adsService { get; } = cell.AdsService;
    public AdsPlacement adsPlacement { get; } = cell.AdsPlacement;
}

/// <param name="errorCode">None when the network gives none.</param>
public sealed class AdsCellEventErrorData(AdsCell cell, int? errorCode, string? errorMessage) : AdsCellEventData(cell)
{
    public int? errorCode { get; } = errorCode;
    public string? errorMessage { get; } = errorMessage;
}

/// <summary>What the networks tell about all ads of one format. It may be emitted on any thread, and is heard on the main one.</summary>
public sealed class AdsCellEvents
{
    private static readonly AdsCellEvents[] all = [.. Enum.GetValues<AdsFormat>().Select(_ => new AdsCellEvents())];

    public readonly Subject<AdsCellEventData> OnLoaded = new();
    public readonly Subject<AdsCellEventErrorData> OnLoadFailed = new();
    public readonly Subject<AdsCellEventData> OnDisplayed = new();
    public readonly Subject<AdsCellEventErrorData> OnDisplayFailed = new();
    public readonly Subject<AdsCellEventData> OnClosed = new();

    /// <summary>Of rewarded ads only.</summary>
    public readonly Subject<AdsCellEventData> OnEarnedReward = new();

    public static AdsCellEvents Of(AdsFormat format) => all[(int)format];
}
