using System.Collections;
using Nimbrel.Globalization;

namespace Vantoria.UI;

/// <summary>Popup with the cycle of login rewards and a button to claim today's reward.</summary>
public sealed class PopupDailyRewardManager : Component
{
    private const string ViewName = "daily reward";
    private const float ScrollSeconds = 0.5f;

    public required ViewAnim viewAnim { get; init; }
    public required ScrollView scrollRectItemUi { get; init; }
    public required SceneObject itemUiContainer { get; init; }
    public required Func<DailyRewardRow, DailyRewardItemUI> makeItemUi { get; init; }
    public required Button buttonCollect { get; init; }
    public required Button buttonCollectX2 { get; init; }

    public List<DailyRewardItemUI> listItemUI { get; } = [];

    public ViewAnim ViewAnim => viewAnim;

    public static PopupDailyRewardManager OpenStatic()
    {
        var popup = ViewResources.Instance.Require<PopupDailyRewardManager>(ViewName);
        popup.viewAnim.Open();
        return popup;
    }

    protected override void OnWake()
    {
        viewAnim.ViewEvent.OnOpen.Add(_ => OnViewOpen());
        buttonCollect.Clicked.Add(ButtonCollect_OnClick);
        buttonCollectX2.Clicked.Add(() => AsyncRoutine.Start(ButtonCollectX2_OnClick, this));
        TimeOnlineDI.onResetDay.SubscribeUntilDestroy(() =>
        {
            if (viewAnim.IsOpen) OnViewOpen();
        }, this);
        listItemUI.AddRange(DailyRewardTable.Rows.Select(makeItemUi));
        foreach (var cell in listItemUI) itemUiContainer.Add(cell.Object);
    }

    private void OnViewOpen()
    {
        DailyRewardDI.CheckAndResetCycle();
        LoadListItemData();
        buttonCollect.Interactable = buttonCollectX2.Interactable = DailyRewardDI.IsCanReceiveToday();
        StartRoutine(ScrollToMaxItemReceivedOrCanReceive());
    }

    private void LoadListItemData()
    {
        var (received, canReceive, isVip) = (DailyRewardDI.ReceivedToDay, DailyRewardDI.IsCanReceiveToday(), LoginReward.IsDoubledByVip);
        foreach (var (row, cell) in DailyRewardTable.Rows.Zip(listItemUI))
        {
            (cell.amount, cell.isVip, cell.isTomorrow) = (row.Item.amount, isVip, row.Day == received + (canReceive ? 2 : 1));
            cell.receiveStatus = row.Day <= received ? ReceiveStatus.Received
                : row.Day == received + 1 && canReceive ? ReceiveStatus.CanReceive
                : ReceiveStatus.CannotReceive;
            cell.UpdateUI();
        }
    }

    private IEnumerator ScrollToMaxItemReceivedOrCanReceive()
    {
        yield return WaitEndOfFrame.Instance;
        if (listItemUI.FindLast(cell => cell.receiveStatus is ReceiveStatus.CanReceive or ReceiveStatus.Received) is { } last)
            scrollRectItemUi.ScrollVerticalTo(last.Object.Rect!, ScrollSeconds).SetUnscaled();
    }

    private void ButtonCollect_OnClick()
    {
        if (viewAnim.IsOpen) Finish(LoginReward.Collect(times: 1, "collect"), canWatchAdsToX2: true);
    }

    private async Task ButtonCollectX2_OnClick()
    {
        if (!viewAnim.IsOpen || !DailyRewardDI.IsCanReceiveToday()) return;
        if (await RewardedVideo.IsWatched("popup daily reward", "collect x2"))
            Finish(LoginReward.Collect(times: 2, "collect x2"), canWatchAdsToX2: false);
    }

    private void Finish(List<GameItem>? given, bool canWatchAdsToX2)
    {
        if (given is null) return;
        PopupRewardsReceivedManager.Instance.Show(given, canWatchAdsToX2);
        viewAnim.Close();
    }
}

/// <summary>UI of one day in the login cycle.</summary>
public sealed class DailyRewardItemUI : Component
{
    public required Label textAmount { get; init; }
    public required SceneObject markVip { get; init; }
    public required Action<ReceiveStatus> showStatus { get; init; }

    /// <summary>Marks the day as the one whose reward can be claimed tomorrow, or removes the mark.</summary>
    public required Action<bool> showTomorrow { get; init; }

    /// <summary>Amount of the reward without the VIP bonus.</summary>
    public float amount { get; set; }

    public bool isVip { get; set; }

    /// <summary>True if this day's reward can be claimed tomorrow.</summary>
    public bool isTomorrow { get; set; }

    public ReceiveStatus receiveStatus { get; set; } = ReceiveStatus.CannotReceive;

    public void UpdateUI()
    {
        textAmount.Text = StringFormat.Amount(isVip ? amount * 2f : amount);
        markVip.Active = isVip;
        showTomorrow(isTomorrow);
        showStatus(receiveStatus);
    }
}
