using System.Collections;

namespace Nimbrel.AdsSystem;

/// <summary>Ads of one network at a fixed screen position, such as banners.</summary>
public abstract class PlacedAdsService<TCell, TPosition, TSize, TResult>(AdsFormat format) : SubAdsService<TCell>(format)
    where TCell : PlacedAdsCell
    where TResult : struct, Enum
{
    /// <summary>Creates an ad for the placement. Returns null if the network does not support the format.</summary>
    protected virtual TCell? CreateAdsCell(AdsPlacement placement, TPosition position, TSize size) => null;

    /// <summary>True if the placements are known and this one is not being shown. <see cref="Show"/> loads its ad if necessary.</summary>
    public override bool IsReady(string placementName) => listPlacement is not null && !IsShowing(placementName);

    public virtual bool IsShowing(string placementName) => StatusOf(placementName) == AdsCellStatus.Showing;

    public virtual bool IsShowingOrWillShow(string placementName) =>
        IsShowing(placementName) || dictAdsCell.GetValueOrDefault(placementName)?.WillShow == true;

    public bool IsAnyShowing() => GetListPlacementName().Exists(IsShowing);

    public bool IsAnyShowingOrWillShow() => GetListPlacementName().Exists(IsShowingOrWillShow);

    public virtual WaitToken<TResult> Show(string placementName, TPosition position, TSize size, Dictionary<object, object>? parameters)
    {
        if (dictAdsCell.TryGetValue(placementName, out var cell))
        {
            // Show the existing ad again. Its position and size cannot be changed, so those passed in are ignored.
            if (cell.AdsStatus != AdsCellStatus.Failed) return ShowAgain(cell, parameters);
            Discard(placementName, cell);
        }
        if (FindWithKey(placementName) is not { } placement || CreateAdsCell(placement, position, size) is not { } newCell)
            return AdsResult.Finished<TResult>(AdsResult.Failed);
        dictAdsCell[placementName] = newCell;
        newCell.Parameters = parameters;
        var token = new WaitToken<TResult>();
        NimbrelRx.RunRoutine(LoadTimeline(newCell, token));
        return token;
    }

    public virtual void Hide(string placementName) => dictAdsCell.GetValueOrDefault(placementName)?.Hide();

    public void HideAll() => GetListPlacementName().ForEach(Hide);

    private static WaitToken<TResult> ShowAgain(TCell cell, Dictionary<object, object>? parameters)
    {
        if (cell.AdsStatus == AdsCellStatus.Hiding) cell.Parameters = parameters;
        cell.Show();
        return AdsResult.Finished<TResult>(cell.AdsStatus switch
        {
            AdsCellStatus.Showing => AdsResult.Success,
            AdsCellStatus.Loading => AdsResult.Pending,
            _ => AdsResult.Failed,
        });
    }

    private static IEnumerator LoadTimeline(TCell cell, WaitToken<TResult> token)
    {
        cell.Load();
        while (cell.AdsStatus == AdsCellStatus.Loading)
        {
            yield return null;
            cell.CheckLoadTime();
        }
        token.SetResult(AdsResult.Of<TResult>(cell.AdsStatus == AdsCellStatus.Failed ? AdsResult.Failed : AdsResult.Success));
    }
}

public class BannerAdsService() : PlacedAdsService<BannerAdsCell, BannerPosition, BannerSize, ShowBannerResult>(AdsFormat.Banner);

public class MRecAdsService() : PlacedAdsService<MRecAdsCell, MRecPosition, MRecSize, ShowMRecResult>(AdsFormat.MRec);
