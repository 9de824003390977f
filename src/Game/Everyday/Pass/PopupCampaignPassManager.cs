using Nimbrel.LocalizationSystem;

namespace Vantoria.UI;

/// <summary>Popup that shows the campaign pass, one chapter at a time.</summary>
public sealed class PopupCampaignPassManager : Component
{
    public const string ViewName = "popup campaign pass";

    private const float ScrollSeconds = 0.5f;

    public required ViewAnim viewAnim { get; init; }
    public required Image imageChapterIcon { get; init; }
    public required TextLabelLocalization textChapter { get; init; }
    public required Label textProgress { get; init; }
    public required Button buttonNextChapter { get; init; }
    public required Button buttonPrevChapter { get; init; }
    public required TextLabelLocalization textPremiumTitleInfo { get; init; }
    public required Button buttonBuyPremium { get; init; }
    public required Label textButtonBuyPremium { get; init; }
    public required SceneObject buttonPremiumUnlocked { get; init; }
    public required IconAmountUI premiumBonusItemUi { get; init; }
    public required SceneObject passLevelUiContainer { get; init; }
    public required Template<PassLevelUI> passLevelUiTemplate { get; init; }
    public required ScrollView scrollRectPassLevel { get; init; }

    public List<PassLevelUI> listPassLevelUi { get; } = [];
    public int currentChapter { get; private set; } = 1;

    public void SelectChapter(int chapter)
    {
        currentChapter = chapter;
        imageChapterIcon.Sprite = CampaignPassChapterTable.GetIcon(chapter);
        textChapter.SetParameters(chapter);
        textProgress.Text = CampaignPassDI.GetPassProgress(chapter).ToString();
        UpdateListPassLevelUI();
        UpdatePremiumInfo();
        UpdateButtonNextPrev();
        ScrollToPassLevelUiCanCollect();
    }

    protected override void OnWake()
    {
        viewAnim.ViewEvent.OnOpen.Add(_ => SelectChapter(1));
        buttonNextChapter.Clicked.Add(() => SelectChapter(Math.Min(currentChapter + 1, CampaignPassChapterTable.Rows.Count)));
        buttonPrevChapter.Clicked.Add(() => SelectChapter(Math.Max(currentChapter - 1, 1)));
        buttonBuyPremium.Clicked.Add(() => AsyncRoutine.Start(ButtonBuyPremium_OnClick, this));
    }

    private void UpdateListPassLevelUI()
    {
        var (record, rows) = (CampaignPassDI.GetPassUrDM(currentChapter), CampaignPassLevelTable.GetListRowByIdWithLog(currentChapter));
        listPassLevelUi.ShowCount(rows.Count, MakeRow);
        var (stars, previous) = (CampaignPassDI.GetPassProgress(currentChapter), GetBarStart(rows));
        foreach (var (row, cell) in rows.Zip(listPassLevelUi))
        {
            cell.Show(row, record);
            cell.ShowProgress(from: previous, to: row.Required, stars);
            previous = row.Required;
        }
    }

    /// <summary>Returns the number of stars at which the first bar starts, chosen so that the first two bars cover equally many stars.</summary>
    private static int GetBarStart(List<CampaignPassLevelRow> rows) => rows.Count > 1 ? 2 * rows[0].Required - rows[1].Required : 0;

    private PassLevelUI MakeRow()
    {
        var row = passLevelUiTemplate.Create(parent: passLevelUiContainer);
        row.ButtonNormal.Clicked.Add(() => Collect(row, isPremium: false));
        row.ButtonPremium.Clicked.Add(() => Collect(row, isPremium: true));
        return row;
    }

    private void UpdatePremiumInfo()
    {
        textPremiumTitleInfo.SetParameters(currentChapter);
        if (CampaignPassChapterTable.GetRowByIdWithLog(currentChapter) is not { } chapter) return;
        var bonus = chapter.ListBonus[0];
        (premiumBonusItemUi.icon, premiumBonusItemUi.amount) = (GameItemTable.GetIcon(bonus.id), bonus.amount);
        var isUnlocked = CampaignPassDI.GetPassUrDM(currentChapter).premiumUnlocked;
        (buttonBuyPremium.Object.Active, buttonPremiumUnlocked.Active) = (!isUnlocked, isUnlocked);
        textButtonBuyPremium.Text = ProductTable.GetPriceTextByProductId(chapter.PremiumIapId);
    }

    private void UpdateButtonNextPrev()
    {
        var last = Math.Min(CampaignPassDI.MaxChapterCanView, CampaignPassChapterTable.Rows.Count);
        (buttonNextChapter.Object.Active, buttonPrevChapter.Object.Active) = (currentChapter < last, currentChapter > 1);
        // Refresh the buttons' notification dots, because no event is raised when the chapter changes.
        Object.Refresh();
    }

    private void ScrollToPassLevelUiCanCollect()
    {
        if (listPassLevelUi.Find(row => row.Object.Active && row.IsAnyToCollect) is not { } first) return;
        scrollRectPassLevel.VerticalPosition = 1f;
        scrollRectPassLevel.ScrollVerticalTo(first.Object.Rect!, ScrollSeconds).SetUnscaled();
    }

    private void Collect(PassLevelUI row, bool isPremium)
    {
        if (PassReward.Collect(row.chapter, row.level, isPremium) is not { } given) return;
        PopupRewardsReceivedManager.Instance.Show(given, canWatchAdsToX: false);
        UpdateListPassLevelUI();
        UpdateButtonNextPrev();
    }

    /// <summary>Opens the popup that sells the chapter's premium pass. This method need not grant the items: the purchase does.</summary>
    private async Task ButtonBuyPremium_OnClick()
    {
        if (CampaignPassChapterTable.GetRowByIdWithLog(currentChapter) is not { } chapter) return;
        var total = CampaignPassLevelTable.GetTotalPremiumRewardOfChapter(currentChapter);
        var offer = await PopupBuyPassPremium.Show(chapter.PremiumIapId, total);
        if (offer.Result) SelectChapter(chapter.Chapter);
    }
}

/// <summary>UI of one level of a chapter, with its stars, the free reward and the premium reward.</summary>
public sealed class PassLevelUI : Component
{
    public required Label textRequired { get; init; }
    public required SceneObject markReached { get; init; }

    /// <summary>The level's segment of the progress bar. It fills as the player wins stars.</summary>
    public required Image imageProgressToLevel { get; init; }

    public required Button buttonNormal { get; init; }
    public required Image imageNormalRewardIcon { get; init; }
    public required Label textNormalRewardAmount { get; init; }
    public required SceneObject normalMarkReceived { get; init; }
    public required SceneObject normalMarkCanReceive { get; init; }
    public required Button buttonPremium { get; init; }
    public required Image imagePremiumRewardIcon { get; init; }
    public required Label textPremiumRewardAmount { get; init; }
    public required SceneObject premiumMarkReceived { get; init; }
    public required SceneObject premiumMarkCanReceive { get; init; }
    public required SceneObject premiumMarkLock { get; init; }

    public Button ButtonNormal => buttonNormal;
    public Button ButtonPremium => buttonPremium;
    public int chapter { get; private set; }
    public int level { get; private set; }
    public ReceiveStatus normalReceiveStatus { get; private set; }
    public ReceiveStatus premiumReceiveStatus { get; private set; }

    public bool IsAnyToCollect => normalReceiveStatus == ReceiveStatus.CanReceive || premiumReceiveStatus == ReceiveStatus.CanReceive;

    public void Show(CampaignPassLevelRow row, CampaignPassChapterSgData record)
    {
        (chapter, level, textRequired.Text) = (row.Chapter, row.Level, row.Required.ToString());
        var (normal, premium) = (row.NormalReward, row.PremiumReward);
        (imageNormalRewardIcon.Sprite, textNormalRewardAmount.Text) = (GameItemTable.GetIcon(normal.id), $"{normal.amount}");
        (imagePremiumRewardIcon.Sprite, textPremiumRewardAmount.Text) = (GameItemTable.GetIcon(premium.id), $"{premium.amount}");
        normalReceiveStatus = PassReward.StatusOf(row, record, isPremium: false);
        premiumReceiveStatus = PassReward.StatusOf(row, record, isPremium: true);
        UpdateState(normalReceiveStatus, buttonNormal, normalMarkReceived, normalMarkCanReceive);
        UpdateState(premiumReceiveStatus, buttonPremium, premiumMarkReceived, premiumMarkCanReceive);
        premiumMarkLock.Active = !record.premiumUnlocked;
    }

    public void ShowProgress(int from, int to, int stars)
    {
        markReached.Active = stars >= to;
        // The level's star is in the middle of its segment of the bar, so the segment is half full when the level is reached.
        imageProgressToLevel.FillAmount = Math.Clamp(0.5f + (stars - to) / (float)Math.Max(1, to - from), 0f, 1f);
    }

    private static void UpdateState(ReceiveStatus status, Button button, SceneObject received, SceneObject canReceive)
    {
        received.Active = status == ReceiveStatus.Received;
        canReceive.Active = button.Interactable = status == ReceiveStatus.CanReceive;
    }
}
