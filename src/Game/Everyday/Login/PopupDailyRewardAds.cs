using Nimbrel.Globalization;
using Nimbrel.LocalizationSystem;
using Nimbrel.UI;

namespace Vantoria.UI;

/// <summary>Popup with offers that the player pays for by watching ads.</summary>
public sealed class PopupDailyRewardAds : Component
{
    private const string ViewName = "popup daily reward ads";

    private List<DailyRewardAdsCellUI>? listCellUI;

    public required ViewAnim viewAnim { get; init; }
    public required SceneObject cellUiContainer { get; init; }
    public required Template<DailyRewardAdsCellUI> cellUiTemplate { get; init; }

    public static PopupDailyRewardAds OpenStatic()
    {
        var popup = ViewResources.Instance.Require<PopupDailyRewardAds>(ViewName);
        popup.Open();
        return popup;
    }

    public void Open()
    {
        viewAnim.Open();
        listCellUI ??= [.. DailyRewardAdsTable.Rows.Select(MakeCell)];
        UpdateListCellUI();
    }

    protected override void OnWake()
    {
        TimeOnlineDI.onResetDay.SubscribeUntilDestroy(() => UpdateListCellUI(), this);
    }

    private void UpdateListCellUI() => listCellUI?.ForEach(cell => cell.UpdateUI());

    private DailyRewardAdsCellUI MakeCell(DailyRewardAdsRow row)
    {
        var cell = cellUiTemplate.Create(parent: cellUiContainer);
        cell.id = row.Id;
        cell.buttonWatchAds_OnClick = () => AsyncRoutine.Start(() => CellUI_ButtonWatchAds_OnClick(cell), this);
        return cell;
    }

    private async Task CellUI_ButtonWatchAds_OnClick(DailyRewardAdsCellUI cell)
    {
        if (!viewAnim.IsOpen || DailyRewardAdsDI.GetNumberSaleRemaining(cell.id) <= 0) return;
        if (!await RewardedVideo.IsWatched(AdsGoods.Where, AdsGoods.Reason)) return;
        var given = AdsGoods.CountAd(cell.id);
        if (cell.IsAlive()) cell.UpdateUI();
        if (given is not null) PopupRewardsReceivedManager.Instance.Show(given, canWatchAdsToX: false);
    }
}

/// <summary>UI of one offer, with the number of ads watched for it and the purchases left today.</summary>
public sealed class DailyRewardAdsCellUI : Component
{
    public string id { get; set; } = "";
    public required Image imageRewardIcon { get; init; }
    public required Label textRewardAmount { get; init; }
    public required Label textPriceAds { get; init; }
    public required TextLabelLocalization textNumberSaleRemaining { get; init; }
    public required Button buttonWatchAds { get; init; }
    public required GreyEffect buttonWatchAdsGreyEffect { get; init; }
    public Action? buttonWatchAds_OnClick { get; set; }

    public void UpdateUI()
    {
        if (DailyRewardAdsTable.GetRowByIdWithLog(id) is not { } row) return;
        var left = DailyRewardAdsDI.GetNumberSaleRemaining(id);
        imageRewardIcon.Sprite = GameItemTable.GetIcon(row.GameItemId);
        textRewardAmount.Text = StringFormat.Amount(row.GameItemAmount);
        textPriceAds.Text = $"{DailyRewardAdsDI.GetNumberAdsWatched(id)}/{row.PriceAds}";
        textNumberSaleRemaining.SetParameters($"{left}/{row.NumberSalePerDay}");
        buttonWatchAdsGreyEffect.IsGrey = left <= 0;
    }

    protected override void OnWake() => buttonWatchAds.Clicked.Add(() => buttonWatchAds_OnClick?.Invoke());
}
