using Nimbrel.LocalizationSystem;

namespace Vantoria.Missions;

/// <summary>Shows how many of the special mission's items are collected. Hidden until the first mission has started.</summary>
public class SpecialMissionProgressDisplayer : Component
{
    public required Label textProgress { get; init; }
    public required Image imageMissionItemIcon { get; init; }
    public ProgressBar? progressBar { get; init; }

    /// <summary>Number of items needed for the current level, or for the last level once all are completed.</summary>
    protected static int Required => SpecialMissionTable.GetRequired(Math.Min(SpecialMissionDI.CurrentLevel, SpecialMissionTable.Rows.Count));

    /// <summary>Number of items collected for the current level. Equals <see cref="Required"/> once all levels are completed.</summary>
    protected static int Collected => SpecialMissionDI.IsCompleteAllLevel ? Required : SpecialMissionDI.Progress;

    public virtual void UpdateUI()
    {
        Object.Active = SpecialMissionDI.IsMissionStarted;
        if (!SpecialMissionDI.IsMissionStarted) return;
        imageMissionItemIcon.Sprite = GameItemTable.GetIcon(SpecialMissionDI.MissionItemId);
        ShowProgress();
    }

    protected override void OnWake()
    {
        SpecialMissionDI.onResetMission.SubscribeUntilDestroy(UpdateUI, this);
        SpecialMissionDI.onCompleteLevel.SubscribeUntilDestroy(UpdateUI, this);
        SpecialMissionDI.onMissionProgressChanged.SubscribeUntilDestroy(_ => ShowProgress(), this);
    }

    protected override void OnEnabled() => UpdateUI();

    private void ShowProgress()
    {
        textProgress.Text = $"{Collected}/{Required}";
        if (progressBar is null) return;
        progressBar.Max = Required;
        progressBar.MoveTo(Collected);
    }
}

/// <summary>A special mission panel with a button to claim the level's rewards.</summary>
public abstract class SpecialMissionInfoView : SpecialMissionProgressDisplayer
{
    public required Button buttonCollect { get; init; }

    /// <summary>Title of the countdown to the end of the mission, or to the start of the next mission.</summary>
    public required TextLabelLocalization textExpirationTitle { get; init; }

    public override void UpdateUI()
    {
        base.UpdateUI();
        textExpirationTitle.SetKey(SpecialMissionDI.IsCompleteAllLevel ? "next in" : "ends in", TextGroup.UI);
        buttonCollect.Object.Active = SpecialMissionDI.CanReceiveReward;
    }

    protected override void OnWake()
    {
        base.OnWake();
        buttonCollect.Clicked.Add(ButtonCollect_OnClick);
    }

    private void ButtonCollect_OnClick()
    {
        if (SpecialMissionDI.ClaimReward() is { Count: > 0 } reward) PopupRewardsReceivedManager.Instance.Show(reward, canWatchAdsToX: true);
    }
}

/// <summary>Small panel for the special mission, with its progress, the remaining time and the claim button.</summary>
public sealed class SpecialMissionInfoSmallView : SpecialMissionInfoView;

/// <summary>Large panel for the special mission. Unlike the small one, it also shows the item's name and the level's rewards.</summary>
public sealed class SpecialMissionInfoBigView : SpecialMissionInfoView
{
    /// <summary>All parts of the panel except the countdown. Hidden once every mission level is completed.</summary>
    public required SceneObject mainContainer { get; init; }

    public required TextLabelLocalization textMissionItemName { get; init; }
    public required SceneObject rewardItemUiContainer { get; init; }
    public required Template<IconAmountUI> rewardItemUiTemplate { get; init; }

    public override void UpdateUI()
    {
        base.UpdateUI();
        mainContainer.Active = !SpecialMissionDI.IsCompleteAllLevel;
        rewardItemUiContainer.Transform.DestroyAllChildImmediate();
        if (!SpecialMissionDI.IsMissionStarted || SpecialMissionDI.IsCompleteAllLevel) return;
        textMissionItemName.SetKey(GameItemTable.GetKeyName(SpecialMissionDI.MissionItemId), TextGroup.Name);
        foreach (var item in SpecialMissionTable.GetRowByIdWithLog(SpecialMissionDI.CurrentLevel)?.ListReward ?? [])
        {
            var cell = rewardItemUiTemplate.Create(parent: rewardItemUiContainer);
            (cell.icon, cell.amount) = (GameItemTable.GetIcon(item.id), item.amount);
        }
    }
}
