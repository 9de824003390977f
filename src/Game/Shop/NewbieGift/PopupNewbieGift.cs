using Nimbrel.LocalizationSystem;
using Nimbrel.SaveGameSystem;

namespace Vantoria.Shop;

/// <summary>Popup that sells the newbie gift. Players who bought it claim its rewards here day by day.</summary>
public sealed class PopupNewbieGift : Component
{
    public const string ViewName = "popup newbie gift";

    public required ViewAnim viewAnim { get; init; }

    /// <summary>One cell for each row of <see cref="NewbieGiftTable"/>.</summary>
    public required List<NewbieDayUI> listDayUI { get; init; }

    public required SceneObject expirationTimePanel { get; init; }
    public required ExpirationTimeDisplayer expirationTimeDisplayer { get; init; }
    public required Button buttonBuy { get; init; }
    public required Label textPrice { get; init; }
    public required Button buttonClaimReward { get; init; }
    public required SceneObject notifyComeBackNextDay { get; init; }

    public ViewAnim ViewAnim => viewAnim;

    public static PopupNewbieGift OpenStatic()
    {
        var popup = ViewResources.Instance.Require<PopupNewbieGift>(ViewName);
        popup.Open();
        return popup;
    }

    /// <summary>Opens the popup. The first time, this also starts the sale.</summary>
    public void Open()
    {
        NewbieGiftDI.StartAppear();
        viewAnim.Open();
        UpdateUI();
    }

    public void Close() => viewAnim.Close();

    protected override void OnWake()
    {
        textPrice.Text = ProductTable.GetPriceTextByProductId(NewbieGiftProduct.Id);
        buttonBuy.BindPurchase(ButtonBuy_OnClick, this);
        buttonClaimReward.Clicked.Add(ButtonClaimReward_OnClick);
        TimeOnlineDI.onResetDay.SubscribeUntilDestroy(() =>
        {
            if (viewAnim.IsOpen) UpdateUI();
        }, this);
    }

    private void UpdateUI()
    {
        LoadListDayUI();
        var isPurchased = NewbieGiftDI.Purchased;
        expirationTimePanel.Active = buttonBuy.Object.Active = !isPurchased;
        expirationTimeDisplayer.expirationTime = NewbieGiftDI.EndTimeAppear;
        expirationTimeDisplayer.StartDisplay();
        buttonClaimReward.Object.Active = NewbieGiftDI.CanClaim;
        notifyComeBackNextDay.Active = isPurchased && NewbieGiftDI.IsReceivedToday && !NewbieGiftDI.IsReceivedAllReward;
    }

    private void LoadListDayUI()
    {
        var rows = NewbieGiftTable.Rows;
        if (listDayUI.Count != rows.Count) Log.Error("List Day UI và NewbieGiftTable.Rows.Count không bằng nhau");
        var received = NewbieGiftDI.MaxDayReceived;
        foreach (var (dayUI, row) in listDayUI.Zip(rows))
        {
            var status = row.Day <= received ? ReceiveStatus.Received
                : row.Day == received + 1 && NewbieGiftDI.CanClaim ? ReceiveStatus.CanReceive
                : ReceiveStatus.CannotReceive;
            dayUI.SetData(row.Day, status, row.ListReward);
        }
    }

    private async Task ButtonBuy_OnClick()
    {
        if (!viewAnim.IsOpen) return;
        var purchase = await Store.BuyAndShow(NewbieGiftProduct.Id);
        // Open again, so that the player can claim the first reward.
        if (purchase.Result.IsBought && this.IsAlive()) Open();
    }

    private void ButtonClaimReward_OnClick()
    {
        if (!viewAnim.IsOpen) return;
        var got = SaveGame.Default.Change(() =>
        {
            if (!NewbieGiftDI.CanClaim || NewbieGiftTable.GetListReward(NewbieGiftDI.MaxDayReceived + 1) is not { } reward) return null;
            NewbieGiftDI.SetReceivedRewardToday();
            return GameItemDI.PlusListItem(reward, "popup_newbie_gift", "claim_reward").listPlussed;
        });
        if (got is null)
        {
            Log.Error("NewbieGift lỗi rồi");
            return;
        }
        PopupRewardsReceivedManager.Instance.Show(got, canWatchAdsToX: false);
        Close();
    }
}

/// <summary>UI of the reward for one day.</summary>
public sealed class NewbieDayUI : Component
{
    /// <summary>Localised text in which {0} is the number of the day.</summary>
    public required TextLabelLocalization textDay { get; init; }

    public required SceneObject rewardUiContainer { get; init; }
    public required Template<IconAmountUI> rewardUiTemplate { get; init; }

    /// <summary>Shows whether the day's reward is claimed, claimable or still to come.</summary>
    public required Action<ReceiveStatus> showStatus { get; init; }

    public void SetData(int day, ReceiveStatus status, List<GameItem> rewards)
    {
        textDay.SetParameters(day);
        rewardUiContainer.ShowItems(rewardUiTemplate, rewards);
        showStatus(status);
    }
}
