namespace Vantoria.Missions;

/// <summary>The view that lists today's missions, with claimable ones at the top.</summary>
public sealed class DailyMissionViewManager : Component
{
    public required ViewAnim viewAnim { get; init; }
    public required SceneObject rowUiContainer { get; init; }
    public required Template<DailyMissionRowUI> rowUiTemplate { get; init; }

    /// <summary>One row per mission. The rows are reused each day.</summary>
    public List<DailyMissionRowUI> listRowUI { get; } = [];

    public void LoadListDailyMissionRowUI()
    {
        var missions = DailyMissionDI.GetListMissionToday();
        while (listRowUI.Count < missions.Count) listRowUI.Add(rowUiTemplate.Create(parent: rowUiContainer));
        for (var i = 0; i < listRowUI.Count; i++)
        {
            listRowUI[i].Object.Active = i < missions.Count;
            if (i >= missions.Count) continue;
            listRowUI[i].Id = missions[i];
            listRowUI[i].UpdateUI();
        }
        var number = 0;
        foreach (var row in listRowUI.Take(missions.Count).OrderBy(row => row.ReceiveStatus))
        {
            row.Object.SiblingIndex = number++;
            row.SetNumber(number);
        }
    }

    protected override void OnWake()
    {
        DailyMissionDI.onResetNewDay.SubscribeUntilDestroy(LoadListDailyMissionRowUI, this);
        DailyMissionDI.onProgressChanged.SubscribeUntilDestroy(id => listRowUI.Find(row => row.Id == id)?.UpdateUI(), this);
    }

    protected override void OnEnabled() => LoadListDailyMissionRowUI();
}

public sealed class DailyMissionRowUI(GoalRowParts parts) : GoalRowUI(parts)
{
    /// <summary>Sets the mission's number in the list, starting at 1.</summary>
    public void SetNumber(int number) => textName.SetParameters(number);

    public override void UpdateUI()
    {
        if (DailyMissionTable.GetRowByIdWithLog(Id) is not { } row) return;
        Show(row.KeyDescription, (int)DailyMissionDI.GetProgress(Id), row.Request, row.RewardCoinAmount, DailyMissionDI.IsReceivedMissionReward(Id));
    }

    protected override void ButtonCollect_OnClick()
    {
        if (DailyMissionDI.ClaimMissionReward(Id) is not (> 0 and var coins))
        {
            LogAlreadyClaimed();
            return;
        }
        ShopSounds.Ticked.Play();
        MainTopBarManager.Instance?.PlusCoinEffect(coins, RewardPosition);
        UpdateUI();
    }
}

/// <summary>UI of the day's final reward, which is unlocked by claiming enough mission rewards.</summary>
public sealed class DailyMissionSpecialRowUI : Component
{
    /// <summary>Checkmarks for mission rewards. One is visible for each reward claimed today.</summary>
    public required List<SceneObject> listMarkClaimed { get; init; }

    public required Image imageRewardIcon { get; init; }
    public required Label textRewardAmount { get; init; }
    public required SceneObject imageMarkReceivedReward { get; init; }
    public required Button buttonCollect { get; init; }

    public Button ButtonCollect => buttonCollect;

    public void UpdateUI()
    {
        var (claims, isReceived) = (DailyMissionDI.CountMissionRewardReceivedToday(), DailyMissionDI.IsReceivedFinalReward());
        for (var i = 0; i < listMarkClaimed.Count; i++) listMarkClaimed[i].Active = i < claims;
        textRewardAmount.Text = $"{DailyMissionDI.rewardFinalGemAmount}";
        imageMarkReceivedReward.Active = isReceived;
        buttonCollect.Object.Active = !isReceived;
        buttonCollect.Interactable = DailyMissionDI.CanReceiveFinalReward();
    }

    protected override void OnWake()
    {
        buttonCollect.Clicked.Add(ButtonCollect_OnClick);
        DailyMissionDI.onReceivedMissionReward.SubscribeUntilDestroy(_ => UpdateUI(), this);
        DailyMissionDI.onResetNewDay.SubscribeUntilDestroy(UpdateUI, this);
    }

    protected override void OnEnabled() => UpdateUI();

    private void ButtonCollect_OnClick()
    {
        if (DailyMissionDI.ClaimFinalReward() is > 0 and var gems)
            MainTopBarManager.Instance?.PlusGemEffect(gems, imageRewardIcon.Transform.Position);
        else GoalRowUI.LogAlreadyClaimed();
        UpdateUI();
    }
}
