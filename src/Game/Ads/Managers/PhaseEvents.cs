namespace Nimbrel.AdsSystem;

/// <summary>A request was looked at. Service and placement are empty when nothing will be shown.</summary>
public sealed class OnAfterValidateData<TValidate>(
    TValidate validateResult, string adsServiceIdWillShow, string adsPlacementNameWillShow, Dictionary<object, object>? parameters)
    : AdsEventDataBase(parameters)
{
    public TValidate validateResult { get; } = validateResult;
    public string adsServiceIdWillShow { get; } = adsServiceIdWillShow;
    public string adsPlacementNameWillShow { get; } = adsPlacementNameWillShow;
}

/// <summary>A request is over. Service and placement are empty when it was refused.</summary>
public sealed class OnAfterShowData<TShow>(
    TShow showResult, string adsServiceIdShowed, string adsPlacementNameShowed, Dictionary<object, object>? parameters) : AdsEventDataBase(parameters)
{
    public TShow showResult { get; } = showResult;
    public string adsServiceIdShowed { get; } = adsServiceIdShowed;
    public string adsPlacementNameShowed { get; } = adsPlacementNameShowed;
}

/// <summary>The two moments of every request of a format, refused ones included.</summary>
public sealed class PhaseEvents<TValidate, TShow>
{
    public readonly Subject<OnAfterValidateData<TValidate>> OnAfterValidate = new();
    public readonly Subject<OnAfterShowData<TShow>> OnAfterShow = new();
}
