using System.Collections;
using Nimbrel.Globalization;
using Nimbrel.LocalizationSystem;
using Nimbrel.UI;

namespace Vantoria.UI;

/// <summary>The lucky wheel. The prize is granted before the wheel starts to spin.</summary>
public sealed class LuckyWheelViewManager : Component
{
    public const string ViewName = "lucky wheel";
    public const int numberItem = 10;

    private const float CellAngle = 360f / numberItem;
    private const float FullTurnsAngle = 6f * 360f;

    /// <summary>Input delay of the button for paid spins when it replaces the one for free spins.</summary>
    private const double PaidSpinDelaySeconds = 1.0;

    private static readonly SoundData SpinSound = new("UI", "Wheel Spin"), PrizeSound = new("UI", "Wheel Prize");

    private readonly List<LuckyWheelItemUI> listItemUI = [];
    private PendingPrize? prize;

    public required ViewAnim viewAnim { get; init; }
    public required SceneObject itemUiContainer { get; init; }
    public required Template<LuckyWheelItemUI> itemUiTemplate { get; init; }
    public required Label textSpinPriceGem { get; init; }
    public required Button buttonSpinByGem { get; init; }
    public required Button buttonSpinFree { get; init; }
    public required TextLabelLocalization textButtonSpinFree { get; init; }
    public required Button buttonBack { get; init; }
    public required Button buttonSpinByWatchAds { get; init; }
    public required Label textNumberSpinnedByAds { get; init; }
    public required GreyEffect greyEffectButtonSpin { get; init; }

    /// <summary>The rotating part of the wheel.</summary>
    public required SceneObject diaQuay { get; init; }

    public float spinDuration { get; init; } = 2f;
    public Curve spinCurve { get; init; } = Curve.EaseInOut;

    public string luckyWheelCategory { get; private set; } = "default";

    protected override void OnWake()
    {
        viewAnim.ViewEvent.OnOpen.Add(_ => OnViewOpen());
        buttonSpinFree.Clicked.Add(() => ShowSpin(WheelTurn.TakeFree()));
        buttonSpinByGem.Clicked.Add(ButtonSpinByGem_OnClick);
        buttonSpinByWatchAds.Clicked.Add(() => AsyncRoutine.Start(ButtonSpinByWatchAds_OnClick, this));
        buttonBack.Clicked.Add(viewAnim.Close);
        TimeOnlineDI.onResetDay.SubscribeUntilDestroy(() => UpdateButtons(), this);
        for (var i = 0; i < numberItem; i++)
        {
            var cell = itemUiTemplate.Create(parent: itemUiContainer);
            cell.Object.Rect!.AnchoredPosition = Vector2.Zero;
            cell.Transform.LocalRotation = -CellAngle * i;
            listItemUI.Add(cell);
        }
    }

    // Touches are blocked during a spin, so end it when the wheel is hidden.
    protected override void OnDisabled() => EndSpin();

    private void OnViewOpen()
    {
        luckyWheelCategory = LuckyWheelDI.GetCategory();
        foreach (var (row, cell) in LuckyWheelTable.GetListRowByCategory(luckyWheelCategory).Zip(listItemUI))
        {
            cell.SetIcon(GameItemTable.GetIcon(row.Item.id));
            cell.SetAmount((int)row.Item.amount);
        }
        UpdateButtons();
    }

    private void UpdateButtons()
    {
        var (free, max) = (LuckyWheelDI.MaxSpinFreeInDay - LuckyWheelDI.NumberSpinnedFreeInDay, LuckyWheelDI.MaxSpinFreeInDay);
        (buttonSpinFree.Object.Active, buttonSpinByGem.Object.Active) = (free > 0, free <= 0);
        if (free > 0) buttonSpinByGem.InputDelaySeconds = PaidSpinDelaySeconds;
        textButtonSpinFree.SetParameters($"{free}/{max}");
        textSpinPriceGem.Text = LuckyWheelDI.priceGem.ToString();
        var leftForAds = Math.Max(0, LuckyWheelDI.maxSpinWithAdsPerDay - LuckyWheelDI.GetNumberSpinByAdsToday());
        textNumberSpinnedByAds.Text = $"{leftForAds}/{LuckyWheelDI.maxSpinWithAdsPerDay}";
        greyEffectButtonSpin.IsGrey = leftForAds <= 0;
    }

    private void ButtonSpinByGem_OnClick()
    {
        // The player now knows that spins cost gems.
        buttonSpinByGem.InputDelaySeconds = 0.0;
        if (MoneyDI.IsEnoughGem(LuckyWheelDI.priceGem)) ShowSpin(WheelTurn.TakeForGem());
        else PopupAskGetMore.ShowForMoney(MoneyType.Gem);
    }

    private async Task ButtonSpinByWatchAds_OnClick()
    {
        if (!viewAnim.IsOpen || LuckyWheelDI.GetNumberSpinByAdsToday() >= LuckyWheelDI.maxSpinWithAdsPerDay) return;
        if (await RewardedVideo.IsWatched("lucky wheel", "spin by ads")) ShowSpin(WheelTurn.TakeForAd());
    }

    /// <summary>Animates a spin. If the wheel is hidden or still spinning, only shows the prize.</summary>
    private void ShowSpin(WheelTurn? turn)
    {
        if (turn is null) return;
        if (prize is not null || !viewAnim.IsOpen || !Object.ActiveInHierarchy)
        {
            PopupRewardsReceivedManager.Instance.Show(turn.Won, canWatchAdsToX: false);
            return;
        }
        UpdateButtons();
        prize = new PendingPrize(turn.Won);
        PopupOverlayAll.Show();
        StartRoutine(Spin(turn));
    }

    private IEnumerator Spin(WheelTurn turn)
    {
        SpinSound.Play();
        diaQuay.Transform.LocalRotation %= 360f;
        diaQuay.Transform.DoLocalRotate(CellAngle * turn.Index + FullTurnsAngle, spinDuration).SetEase(spinCurve.At);
        yield return new WaitSeconds(spinDuration);
        PrizeSound.Play();
        EndSpin();
        PopupRewardsReceivedManager.Instance.Show(turn.Won, canWatchAdsToX: false);
    }

    private void EndSpin()
    {
        if (prize is null) return;
        prize.LandAll();
        prize = null;
        PopupOverlayAll.Hide();
    }
}

/// <summary>UI of one slot on the wheel.</summary>
public sealed class LuckyWheelItemUI : Component
{
    public required Image imageIcon { get; init; }
    public required Label textAmount { get; init; }

    public void SetIcon(Sprite? icon) => imageIcon.Sprite = icon;

    public void SetAmount(int amount) => textAmount.Text = StringFormat.Amount(amount);
}
