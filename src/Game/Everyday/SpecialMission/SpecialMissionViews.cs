using Nimbrel.LocalizationSystem;

namespace Vantoria.Missions;

/// <summary>How much of the special mission's item the player has collected. It is out of sight as long as there was no mission.</summary>
public class SpecialMissionProgressDisplayer : Component
{
    public required Label textProgress { get; init; }
    public required Image imageMissionItemIcon { get; init; }
    public ProgressBar? progressBar { get; init; }

    /// <summary>What the level asks for; the last one's when all are done.</summary>
    protected static int Required => SpecialMissionTable.GetRequired(Math.Min(SpecialMissionDI.CurrentLevel, SpecialMissionTable.Rows.Count));

    /// <summary>A finished mission stays full.</summary>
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

/// <summary>The same with the button that collects a level's rewards.</summary>
public abstract class SpecialMissionInfoView : SpecialMissionProgressDisplayer
{
    public required Button buttonCollect { get; init; }

    /// <summary>Says what the countdown leads to.</summary>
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

/// <summary>The small panel: how far, until when, and what can be collected.</summary>
public sealed class SpecialMissionInfoSmallView : SpecialMissionInfoView;

/// <summary>The large panel: the item itself, and what its level gives.</summary>
public sealed class SpecialMissionInfoBigView : SpecialMissionInfoView
{
    /// <summary>All but the countdown, which alone remains when every level is done.</summary>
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
            (cell.icon, cell.textAmount.Text) = (GameItemTable.GetIcon(item.id, item.amount), $"{item.amount:#,##0}");
        }
    }
}
