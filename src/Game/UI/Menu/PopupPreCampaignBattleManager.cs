using Nimbrel.Globalization;
using Nimbrel.GroupButtonSystem;
using Nimbrel.LocalizationSystem;
using Nimbrel.UI;

namespace Vantoria.UI;

/// <summary>Popup that opens before a campaign level, where the player selects a difficulty.</summary>
public sealed class PopupPreCampaignBattleManager : PopupPreBattle
{
    private int campaignLevel = 1;

    static PopupPreCampaignBattleManager() => Statics.OnReset(() => difficultSelected = DifficultType.Easy);

    /// <summary>The last selected difficulty, kept until the game exits.</summary>
    public static DifficultType difficultSelected { get; private set; }

    public required TextLabelLocalization textEnergy { get; init; }
    public required ButtonDifficult buttonEasy { get; init; }
    public required ButtonDifficult buttonMedium { get; init; }
    public required ButtonDifficult buttonHard { get; init; }
    public required Label textCoinReward { get; init; }
    public required SceneObject iconPlus { get; init; }
    public required Label textEvolutionReward { get; init; }
    public required Image imageEvolutionReward { get; init; }

    protected override int Energy => CampaignLevelDI.GetEnergyOfLevel(campaignLevel);
    protected override string Where => "popup pre campaign battle";
    protected override string BattleScene => BattleScenes.Campaign;

    private CampaignLevelRow? Row => CampaignLevelTable.GetRowByIdLog(campaignLevel);

    public static PopupPreCampaignBattleManager ShowForLevel(int campaignLevel)
    {
        var popup = ViewResources.Instance.Require<PopupPreCampaignBattleManager>(ViewIdLibrary.preCampaignBattle);
        popup.Show(campaignLevel);
        return popup;
    }

    public void Show(int campaignLevel)
    {
        this.campaignLevel = campaignLevel;
        textTitle.SetParameters(campaignLevel);
        textEnergy.SetParameters(Energy);
        viewAnim.Open();
    }

    protected override void OnWake()
    {
        base.OnWake();
        buttonEasy.ButtonAttached.Clicked.Add(() => SelectDifficult(DifficultType.Easy));
        buttonMedium.ButtonAttached.Clicked.Add(() => SelectDifficult(DifficultType.Medium));
        buttonHard.ButtonAttached.Clicked.Add(() => SelectDifficult(DifficultType.Hard));
    }

    protected override void OnOpen()
    {
        if (Row is { } row)
        {
            var stars = CampaignLevelDI.GetTotalStarReached();
            ShowDifficult(buttonEasy, DifficultType.Easy, stars, 0);
            ShowDifficult(buttonMedium, DifficultType.Medium, stars, row.MediumRequiredStar);
            ShowDifficult(buttonHard, DifficultType.Hard, stars, row.HardRequiredStar);
        }
        SelectDifficult(GetHardestUnlocked(difficultSelected));
        base.OnOpen();
    }

    protected override void SelectBattle()
    {
        GlobalVariable.campaignLevelSelected = campaignLevel;
        GlobalVariable.Battle.difficult = difficultSelected;
    }

    private void ShowDifficult(ButtonDifficult button, DifficultType difficult, int stars, int required)
    {
        button.SetStar(stars, required);
        button.SetUnLock(stars >= required);
        button.SetCompleted(CampaignLevelDI.GetLevelCompleted(campaignLevel, difficult));
    }

    /// <summary>Returns the hardest difficulty that is unlocked for this level and not above <paramref name="wanted"/>.</summary>
    private DifficultType GetHardestUnlocked(DifficultType wanted) => wanted switch
    {
        DifficultType.Hard when buttonHard.unlocked => DifficultType.Hard,
        DifficultType.Hard or DifficultType.Medium when buttonMedium.unlocked => DifficultType.Medium,
        _ => DifficultType.Easy,
    };

    private void SelectDifficult(DifficultType difficult)
    {
        buttonEasy.SetSelected(difficult == DifficultType.Easy);
        buttonMedium.SetSelected(difficult == DifficultType.Medium);
        buttonHard.SetSelected(difficult == DifficultType.Hard);
        difficultSelected = difficult;
        LoadReward();
    }

    private void LoadReward()
    {
        if (Row is not { } row) return;
        var wasWon = CampaignLevelDI.GetLevelCompleted(campaignLevel, difficultSelected);
        var coins = StringFormat.Amount(wasWon ? GetMinReplayCoins(row) : row.GetRewardByDifficult(difficultSelected));
        textCoinReward.Text = wasWon ? coins + "+" : coins;
        var hasBossReward = row.BossRewardAmount > 0 && !wasWon;
        iconPlus.Active = textEvolutionReward.Object.Active = imageEvolutionReward.Object.Active = hasBossReward;
        if (!hasBossReward) return;
        textEvolutionReward.Text = StringFormat.Amount(row.BossRewardAmount);
        imageEvolutionReward.Sprite = GameItemTable.GetIcon(row.BossReward);
    }

    /// <summary>Returns the coins earned by replaying the level without any kills.</summary>
    private static int GetMinReplayCoins(CampaignLevelRow row) =>
        CampaignModeManager.GetReplayCoins(row, difficultSelected, Math.Max(0, CampaignBattleTable.GetListRowById(row.Level).Count - 1), kills: 0);
}

/// <summary>A button that selects a difficulty for a campaign level.</summary>
public sealed class ButtonDifficult : Component
{
    private const float PulseSize = 1.075f, PulseSeconds = 0.5f;

    public required Label textStar { get; init; }
    public required ElementButton button { get; init; }
    public required SceneObject imageCompleted { get; init; }
    public required SceneObject imageSelected { get; init; }
    public required SceneObject imageLock { get; init; }
    public required GreyEffect greyEffect { get; init; }
    public required UiGroup groupAlpha { get; init; }

    public ElementButton ButtonAttached => button;

    public bool unlocked { get; private set; }

    public void SetStar(int totalStarReached, int requiredStar) => textStar.Text = $"{totalStarReached}/{requiredStar}";

    public void SetUnLock(bool unLock)
    {
        unlocked = unLock;
        imageLock.Active = !unLock;
        greyEffect.IsGrey = !unLock;
        groupAlpha.Alpha = unLock ? 1f : PopupPreBattle.LockedAlpha;
        button.Interactable = unLock;
    }

    public void SetCompleted(bool completed) => imageCompleted.Active = completed;

    public void SetSelected(bool selected) => imageSelected.Active = selected;

    protected override void OnStart() =>
        imageSelected.Transform.DoScale(PulseSize, PulseSeconds).SetLoops(-1, LoopKind.BackAndForth).SetUnscaled();
}
