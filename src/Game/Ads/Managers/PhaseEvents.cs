namespace Nimbrel.AdsSystem;

/// <summary>Result of the check before an ad is shown. Service and placement are empty if the check failed.</summary>
public sealed class OnAfterValidateData<TValidate>(
    TValidate validateResult, string adsServiceIdWillShow, string adsPlacementNameWillShow, Dictionary<object, object>? parameters)
    : AdsEventDataBase(parameters)
{
    public TValidate validateResult { get; } = validateResult;
    public string adsServiceIdWillShow { get; } = adsServiceIdWillShow;
    public string adsPlacementNameWillShow { get; } = adsPlacementNameWillShow;
}

/// <summary>Result of showing an ad. Service and placement are empty if the request was refused.</summary>
public sealed class OnAfterShowData<TShow>(
    TShow showResult, string adsServiceIdShowed, string adsPlacementNameShowed, Dictionary<object, object>? parameters) : AdsEventDataBase(parameters)
{
    public TShow showResult { get; } = showResult;
    public string adsServiceIdShowed { get; } = adsServiceIdShowed;
    public string adsPlacementNameShowed { get; } = adsPlacementNameShowed;
}

/// <summary>The two events raised for each request to show an ad, even if the request is refused.</summary>
public sealed class PhaseEvents<TValidate, TShow>
{
    public readonly Subject<OnAfterValidateData<TValidate>> OnAfterValidate = new();
    public readonly Subject<OnAfterShowData<TShow>> OnAfterShow = new();
}
