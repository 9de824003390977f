using Nimbrel.LocalizationSystem;

namespace Vantoria.Missions;

/// <summary>The view that lists all achievements, with claimable ones at the top.</summary>
public sealed class AchievementViewManager : Component
{
    public required ViewAnim viewAnim { get; init; }
    public required SceneObject rowUiContainer { get; init; }
    public required Template<AchievementRowUI> rowUiTemplate { get; init; }
    public List<AchievementRowUI> listRowUI { get; } = [];

    public void LoadListAchievementRowUI()
    {
        var index = 0;
        foreach (var row in listRowUI)
        {
            row.UpdateUI();
            if (row.CanReceiveReward) row.Object.SiblingIndex = index++;
        }
    }

    protected override void OnWake()
    {
        foreach (var achievement in AchievementTable.Rows)
        {
            var row = rowUiTemplate.Create(parent: rowUiContainer);
            row.Id = achievement.Id;
            listRowUI.Add(row);
        }
    }

    protected override void OnEnabled() => LoadListAchievementRowUI();
}

public sealed class AchievementRowUI(GoalRowParts parts) : GoalRowUI(parts)
{
    public bool CanReceiveReward => ReceiveStatus == ReceiveStatus.CanReceive;

    public override void UpdateUI()
    {
        if (AchievementTable.GetRowByIdWithLog(Id) is not { } row) return;
        var received = AchievementDI.GetReceivedRewardLevel(Id);
        // Once the rewards of all levels are claimed, keep showing the last level.
        var level = Math.Min(AchievementLevelTable.GetMaxLevel(Id), received + 1);
        textName.SetKey(row.KeyName, TextGroup.Name);
        Show(row.KeyDescription, (int)AchievementDI.GetProgress(Id), AchievementLevelTable.GetRequest(Id, level), AchievementDI.GetRewardGem(Id),
            received == level);
    }

    protected override void ButtonCollect_OnClick()
    {
        if (AchievementDI.ClaimReward(Id) is not (> 0 and var gems))
        {
            LogAlreadyClaimed();
            return;
        }
        MainTopBarManager.Instance?.PlusGemEffect(gems, RewardPosition);
        UpdateUI();
    }
}
