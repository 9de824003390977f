using Nimbrel.LocalizationSystem;
using Nimbrel.SaveGameSystem;

namespace Vantoria.UI;

/// <summary>The endless mode menu, with the progress in the current stage and the reward for completing it.</summary>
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

    /// <summary>Contains a preview of the boss in the stage's last wave.</summary>
    public required SceneObject bossPreviewHolder { get; init; }

    public required TextLabelLocalization textBossName { get; init; }

    private int TotalWave => EndlessStageTable.GetRowByIdWithLog(stageToDisplay)?.TotalWave ?? 0;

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
        var (stage, isFinished) = (EndlessModeDI.CurrentStage, EndlessModeDI.IsEveryStageWon);
        stageToDisplay = isFinished ? stage - 1 : stage;
        ShowReward(isFinished);
        var total = TotalWave;
        var completed = EndlessModeDI.CompletedToWave;
        (stageProgressor.Min, stageProgressor.Max) = (0f, total);
        stageProgressor.MoveTo(isFinished ? total : completed);
        nextStageComingSoon.Active = isFinished;
        buttonCollect.Object.Active = !isFinished && completed >= total;
        buttonFight.Object.Active = !isFinished && completed < total;
        textButtonFight.SetParameters(stageToDisplay);
        ShowBoss(total);
    }

    private void ShowBoss(int wave)
    {
        bossPreviewHolder.Transform.DestroyAllChildImmediate();
        if (EndlessWaveBossTable.GetRowById(stageToDisplay, wave) is not { BossId: var boss }) return;
        BossPreview.Create(boss, bossPreviewHolder);
        textBossName.SetKey(EnemyTable.GetKeyName(boss) ?? boss, TextGroup.Name);
    }

    private void ShowReward(bool isReceived)
    {
        imageMarkReceivedReward.Active = isReceived;
        if (EndlessStageTable.GetReward(stageToDisplay) is not { } reward) return;
        imageRewardIcon.Sprite = GameItemTable.GetIcon(reward.id);
        textRewardAmount.Text = FormattableString.Invariant($"x{reward.amount}");
    }

    /// <summary>Claims the reward for a stage if the game was closed after the win, before the reward was granted.</summary>
    private void Collect()
    {
        var reward = SaveGame.Default.Change(() =>
        {
            if (EndlessModeDI.CurrentStage != stageToDisplay || EndlessModeDI.CompletedToWave < TotalWave) return null;
            var waiting = EndlessStageTable.GetReward(stageToDisplay);
            if (waiting is not null) GameItemDI.PlusItem(waiting.id, waiting.amount, "endless mode selector", "collect");
            EndlessModeDI.SetReceivedReward();
            return waiting;
        });
        Refresh();
        if (reward is not null) PopupRewardsReceivedManager.Instance.Show(reward, canWatchAdsToX2: false);
    }
}
