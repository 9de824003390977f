namespace Nimbrel.AdsSystem;

/// <summary>Manages native ads. The game shows their contents in its own widgets.</summary>
public sealed class NativeAdsManager() : SubAdsManager<NativeAdsService, ValidateNativeResult, ShowNativeResult>(AdsFormat.Native, x => x.Native)
{
    /// <param name="placementName">Null for any placement.</param>
    public WaitToken<ShowNativeResult> Show(string? placementName, NativeLayout layout, Dictionary<object, object>? parameters = null) =>
        Show(placementName, parameters, (service, name) => service.Show(name, layout, parameters));
}

/// <summary>Manages ads at a fixed screen position, such as banners.</summary>
public abstract class PlacedAdsManager<TCell, TPosition, TSize, TValidate, TShow>(
    AdsFormat format, Func<AdsService, PlacedAdsService<TCell, TPosition, TSize, TShow>> of, TPosition position, TSize size)
    : SubAdsManager<PlacedAdsService<TCell, TPosition, TSize, TShow>, TValidate, TShow>(format, of)
    where TCell : PlacedAdsCell
    where TPosition : struct, Enum
    where TSize : class
    where TValidate : struct, Enum
    where TShow : struct, Enum
{
    private string? placementNameShowing;

    public bool allowMultiple { get; init; }
    public TPosition defaultPosition { get; init; } = position;
    public TSize defaultSize { get; init; } = size;

    protected override string? BusyReason => !allowMultiple && placementNameShowing is not null ? $"Another {FormatName} is showing" : null;

    protected override bool ReportsValidBeforeShow => true;

    public bool IsShowing(string placementName) => HasAny(service => service.IsShowing(placementName));

    public bool IsAnyShowing() => HasAny(service => service.IsAnyShowing());

    public bool IsShowingOrWillShow(string placementName) => HasAny(service => service.IsShowingOrWillShow(placementName));

    public bool IsAnyShowingOrWillShow() => HasAny(service => service.IsAnyShowingOrWillShow());

    /// <summary>Shows an ad. Omitted arguments mean any placement, the default position and the default size.</summary>
    public WaitToken<TShow> Show(
        string? placementName = null, TPosition? position = null, TSize? size = null, Dictionary<object, object>? parameters = null) =>
        Show(placementName, parameters, (service, name) => service.Show(name, position ?? defaultPosition, size ?? defaultSize, parameters));

    public void Hide(string placementName)
    {
        CallServices(service => service.Hide(placementName));
        if (placementName == placementNameShowing) placementNameShowing = null;
    }

    public void HideAll()
    {
        CallServices(service => service.HideAll());
        placementNameShowing = null;
    }

    protected override void OnShowStarted(string placementName) => placementNameShowing = placementName;

    protected override void OnShowEnded(TShow result)
    {
        if (result.ToString() != AdsResult.Success) placementNameShowing = null;
    }
}

public sealed class BannerAdsManager() : PlacedAdsManager<BannerAdsCell, BannerPosition, BannerSize, ValidateBannerResult, ShowBannerResult>(
    AdsFormat.Banner, x => x.Banner, BannerPosition.Bottom, BannerSize.SmartBanner);

public sealed class MRecAdsManager() : PlacedAdsManager<MRecAdsCell, MRecPosition, MRecSize, ValidateMRecResult, ShowMRecResult>(
    AdsFormat.MRec, x => x.MRec, MRecPosition.CenterLeft, MRecSize.Default);
