using Nimbrel.LocalizationSystem;

namespace Vantoria.UI;

/// <summary>The endless flight: how far the present stage is, and what waits at its end.</summary>
public sealed class EndlessModeSelector : Component
{
    private int stageToDisplay = 1;

    public required ViewAnim viewAnim { get; init; }
    public required Image imageRewardIcon { get; init; }
    public required Label textRewardAmount { get; init; }
    public required SceneObject imageMarkReceivedReward { get; init; }
    public required ProgressBar stageProgressor { get; init; }
    public required Button buttonFight { get; init; }
    public required TextLabelLocalization textButtonFight { get; init; }
    public required Button buttonCollect { get; init; }
    public required SceneObject nextStageComingSoon { get; init; }

    protected override void OnWake()
    {
        viewAnim.ViewEvent.OnOpen.Add(_ =>
        {
            stageProgressor.Value = 0f;
            Refresh();
        });
        buttonFight.Clicked.Add(() => PopupPreEndlessBattleManager.ShowForStage(stageToDisplay));
        buttonCollect.Clicked.Add(Collect);
    }

    private void Refresh()
    {
        var stage = EndlessModeDI.CurrentStage;
        var isFinished = stage > EndlessStageTable.Rows.Count;
        stageToDisplay = isFinished ? stage - 1 : stage;
        ShowReward(isFinished);
        var total = EndlessStageTable.GetRowByIdWithLog(stageToDisplay)?.TotalWave ?? 0;
        var completed = EndlessModeDI.CompletedToWave;
        (stageProgressor.Min, stageProgressor.Max) = (0f, total);
        stageProgressor.MoveTo(isFinished ? total : completed);
        nextStageComingSoon.Active = isFinished;
        buttonCollect.Object.Active = !isFinished && completed >= total;
        buttonFight.Object.Active = !isFinished && completed < total;
        textButtonFight.SetParameters(stageToDisplay);
    }

    private void ShowReward(bool isReceived)
    {
        imageMarkReceivedReward.Active = isReceived;
        if (EndlessStageTable.GetReward(stageToDisplay) is not { } reward) return;
        imageRewardIcon.Sprite = GameItemTable.GetIcon(reward.id);
        textRewardAmount.Text = FormattableString.Invariant($"x{reward.amount}");
    }

    /// <summary>The battle has granted the reward; this only shows it and goes on to the next stage.</summary>
    private void Collect()
    {
        var collected = stageToDisplay;
        if (EndlessModeDI.CurrentStage != collected) return;
        EndlessModeDI.SetReceivedReward();
        Refresh();
        if (EndlessStageTable.GetReward(collected) is { } reward) PopupRewardsReceivedManager.Instance.Show(reward, canWatchAdsToX2: false);
    }
}
