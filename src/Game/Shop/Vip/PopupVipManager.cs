using System.Collections;
using Nimbrel.Globalization;
using Nimbrel.LocalizationSystem;
using Nimbrel.SaveGameSystem;

namespace Vantoria.Shop;

/// <summary>Popup that lists the benefits of each VIP level, and shows the player's progress.</summary>
public sealed class PopupVipManager : Component
{
    public const string ViewName = "popup vip";

    public required ViewAnim viewAnim { get; init; }
    public required SceneObject vipLevelUiContainer { get; init; }
    public required Template<VipLevelUI> vipLevelUiTemplate { get; init; }
    public required Image imageCurrentVipIcon { get; init; }

    /// <summary>The localised text "Every {0} you spend earns 2 VIP points".</summary>
    public required TextLabelLocalization textQuyDoi { get; init; }

    public required Image imageProgressFill { get; init; }
    public required Label textProgress { get; init; }
    public List<VipLevelUI> listVipLevelUI { get; } = [];

    public static PopupVipManager OpenStatic()
    {
        var popup = ViewResources.Instance.Require<PopupVipManager>(ViewName);
        popup.viewAnim.Open();
        return popup;
    }

    public void UpdateCurrentVipInfo()
    {
        var points = VipDI.GetCurrentPoint();
        imageCurrentVipIcon.Sprite = VipTable.GetVipIcon(VipTable.CalculateLevelByPoint(points));
        imageProgressFill.FillAmount = VipTable.GetProgressToNextByVipPointNormal(points);
        textProgress.Text = VipTable.GetTextProgressByVipPoint(points);
    }

    protected override void OnWake()
    {
        viewAnim.ViewEvent.OnOpen.Add(_ => OnViewOpen());
        InitListVipLevelUI();
        textQuyDoi.SetParameters(ProductTable.GetPriceTextByProductId(VipPoints.ReferenceProduct));
    }

    private void InitListVipLevelUI()
    {
        vipLevelUiContainer.Transform.DestroyAllChildImmediate();
        foreach (var row in VipTable.Rows)
        {
            var level = vipLevelUiTemplate.Create(parent: vipLevelUiContainer);
            level.VipLevel = row.Level;
            level.UpdateUI();
            listVipLevelUI.Add(level);
        }
    }

    /// <summary>Scrolls to the first claimable reward, or to the next level if there is none.</summary>
    private IEnumerator ScrollToCurrentLevel()
    {
        // The list has no layout before the end of the frame.
        yield return WaitEndOfFrame.Instance;
        var next = listVipLevelUI.Find(level => level.buttonCollectReward.Object.Active)
            ?? listVipLevelUI.Find(level => level.VipLevel > VipDI.GetCurrentLevel());
        if (next is not null) vipLevelUiContainer.GetInParents<ScrollView>()?.ScrollTo(next.Object.Rect!);
    }

    private void OnViewOpen()
    {
        UpdateCurrentVipInfo();
        foreach (var level in listVipLevelUI) level.UpdateRewardUI();
        Object.Refresh();
        StartRoutine(ScrollToCurrentLevel());
    }
}

/// <summary>UI of one VIP level, with its benefits and its one-time reward.</summary>
public sealed class VipLevelUI : Component
{
    /// <summary>Localised text in which {0} is the VIP level.</summary>
    public required TextLabelLocalization textVipLevel { get; init; }

    public required Label textVipPointRequired { get; init; }
    public required Image imageVipIcon { get; init; }
    public required SceneObject rewardUiContainer { get; init; }
    public required Template<VipRewardItemUI> rewardUiTemplate { get; init; }
    public required Button buttonCollectReward { get; init; }
    public required SceneObject benefitUiContainer { get; init; }
    public required Template<VipBenefitUI> benefitUiTemplate { get; init; }
    public List<VipBenefitUI> listVipBenefitUI { get; } = [];

    public int VipLevel { get; set; }

    private bool IsReached => VipDI.GetCurrentLevel() >= VipLevel;

    public void UpdateUI()
    {
        if (VipTable.GetRowByIdWithLog(VipLevel) is not { } row) return;
        textVipLevel.SetParameters(VipLevel);
        textVipPointRequired.Text = row.PointRequired.ToString();
        imageVipIcon.Sprite = row.Icon;
        UpdateRewardUI();
        UpdateBenefitUI();
    }

    public void UpdateRewardUI()
    {
        var isReceived = IsReached && VipDI.IsLevelReceivedReward(VipLevel);
        buttonCollectReward.Object.Active = IsReached && !isReceived;
        rewardUiContainer.Transform.DestroyAllChildImmediate();
        foreach (var item in VipTable.GetRowByIdWithLog(VipLevel)?.ListReward ?? [])
        {
            var cell = rewardUiTemplate.Create(parent: rewardUiContainer);
            (cell.Amount, cell.Icon, cell.Received) = (item.amount, GameItemTable.GetIcon(item.id), isReceived);
        }
    }

    public void UpdateBenefitUI()
    {
        benefitUiContainer.Transform.DestroyAllChildImmediate();
        listVipBenefitUI.Clear();
        foreach (var row in VipBenefitDescriptionTable.Rows.Where(row => row.Level == VipLevel))
        {
            var line = benefitUiTemplate.Create(parent: benefitUiContainer);
            (line.VipLevel, line.VipBenefitIndex) = (row.Level, row.Index);
            line.UpdateUI();
            listVipBenefitUI.Add(line);
        }
    }

    protected override void OnWake()
    {
        buttonCollectReward.Clicked.Add(ButtonCollectReward_OnClick);
        LocalizationManager.ListenOnLanguageChanged(OnLanguageChanged);
    }

    private void OnLanguageChanged()
    {
        foreach (var line in listVipBenefitUI) line.UpdateUI();
    }

    private void ButtonCollectReward_OnClick()
    {
        var got = SaveGame.Default.Change(() =>
            IsReached && VipTable.GetRowByIdWithLog(VipLevel) is { } row && VipDI.MarkLevelReceivedReward(VipLevel)
                ? GameItemDI.PlusListItem(row.ListReward, PopupVipManager.ViewName, "collect vip reward").listPlussed
                : null);
        if (got is null) return;
        UpdateRewardUI();
        PopupRewardsReceivedManager.Instance.Show(got, canWatchAdsToX: false);
    }
}

/// <summary>Line of text that describes one benefit of a VIP level.</summary>
public sealed class VipBenefitUI : Component
{
    public required Label textDescription { get; init; }
    public int VipLevel { get; set; }
    public int VipBenefitIndex { get; set; }

    public void UpdateUI() => textDescription.Text = VipBenefitDescriptionTable.GetTextDescription(VipLevel, VipBenefitIndex);
}

/// <summary>UI of one item in a VIP level's reward.</summary>
public sealed class VipRewardItemUI : Component
{
    public required Image imageIcon { get; init; }
    public required Label textAmount { get; init; }
    public required SceneObject markReceived { get; init; }

    public float Amount { set => textAmount.Text = StringFormat.Amount(value); }
    public Sprite? Icon { get => imageIcon.Sprite; set => imageIcon.Sprite = value; }
    public bool Received { get => markReceived.Active; set => markReceived.Active = value; }
}

/// <summary>A button that shows the player's VIP level and opens the VIP popup.</summary>
public sealed class ButtonOpenVip : Component
{
    public required Button button { get; init; }
    public required Image imageVipIcon { get; init; }

    /// <summary>Localised text in which {0} is the VIP level.</summary>
    public required TextLabelLocalization textVipLevel { get; init; }

    public void UpdateUI()
    {
        var level = VipDI.GetCurrentLevel();
        textVipLevel.SetParameters(level);
        imageVipIcon.Sprite = VipTable.GetVipIcon(level);
    }

    protected override void OnWake()
    {
        button.Clicked.Add(() => PopupVipManager.OpenStatic());
        VipDI.onVipPointChanged.SubscribeUntilDestroy(_ => UpdateUI(), this);
    }

    protected override void OnEnabled() => UpdateUI();
}
