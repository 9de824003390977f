using Nimbrel.LocalizationSystem;
using Nimbrel.UI;

namespace Vantoria.UI;

/// <summary>Popup that shows the coins earned in a battle. Players can watch a video to multiply them.</summary>
public abstract class PopupOfResult : Component
{
    /// <summary>Multiplier for the coins of a battle after the player has watched a video.</summary>
    public const int VideoFactor = 4;

    private const float CountSeconds = 0.5f;
    private static readonly SoundData CountSound = new("UI", "Count");

    public required ViewAnim viewAnim;
    public required Button buttonReplay;
    public required Button buttonHome;
    public required Button buttonWatchAds;
    public required Label textCoinReward;
    public required SoundData openSfx;

    /// <summary>Whether the player can multiply the coins by watching a video.</summary>
    public bool offersVideo = true;

    protected BattleStatus battleStatus { get; private set; } = new();

    /// <summary>Name under which this popup is recorded in the currency statistics.</summary>
    protected abstract string Where { get; }

    /// <summary>True if the game is paused while this popup is open, so that its coins must be counted in real time.</summary>
    protected abstract bool IsGamePaused { get; }

    protected override void OnWake()
    {
        buttonWatchAds.Clicked.Add(() => AsyncRoutine.Start(MultiplyCoin, this));
        viewAnim.ViewEvent.OnOpened.Add(_ =>
        {
            CountCoins(0, battleStatus.totalCoin);
            OnOpened();
        });
    }

    protected virtual void OnOpened() { }

    protected void Open(BattleStatus status)
    {
        battleStatus = status;
        textCoinReward.Text = "0";
        buttonWatchAds.Object.Active = offersVideo && status.totalCoin > 0;
        viewAnim.Open();
        openSfx.Play();
    }

    private async Task MultiplyCoin()
    {
        if (!await WaitFor(RewardedVideo.IsWatched(Where, "multiply coin")) || !buttonWatchAds.Object.Active) return;
        buttonWatchAds.Object.Active = false;
        var coins = battleStatus.totalCoin;
        MoneyDI.PlusCoin((VideoFactor - 1) * coins, $"{Where} - {Scenes.Current.Name}", "multiply coin");
        CountCoins(coins, VideoFactor * coins);
    }

    /// <summary>Animates the displayed number of coins up to its new value.</summary>
    private void CountCoins(int from, int to)
    {
        var counting = textCoinReward.DoTextNumber(from, to, CountSeconds);
        if (IsGamePaused) counting.SetUnscaled();
        if (from != to) counting.OnUpdate(() => CountSound.PlayIfNotInFrame());
    }
}

/// <summary>Popup that shows the rewards for a win, with a button that starts the next level.</summary>
public sealed class PopupWinManager : PopupOfResult, IPopupWin
{
    public required SceneObject overlayBlockInteractive;
    public required Button buttonNext;
    public required GreyEffect buttonReplayGreyEffect;
    public required SceneObject listItemRewardContainer;
    public required Template<IconAmountUI> itemRewardUiTemplate;

    public Action? nextLevel { get; set; }
    public Action? replay { get; set; }
    public Action? returnToMainMenu { get; set; }

    public bool IsOpened => viewAnim.IsOpened;

    protected override string Where => "popup win";
    protected override bool IsGamePaused => false;

    public void Show(BattleStatus battleStatus)
    {
        listItemRewardContainer.Transform.DestroyAllChildImmediate();
        listItemRewardContainer.Active = battleStatus.listItemReward.Count > 0;
        foreach (var item in battleStatus.listItemReward)
        {
            var cell = itemRewardUiTemplate.Create(parent: listItemRewardContainer);
            (cell.icon, cell.amount) = (GameItemTable.GetIcon(item.id), item.amount);
        }
        Open(battleStatus);
    }

    public void SetInteractable(bool interactable) => overlayBlockInteractive.Active = !interactable;

    public void SetActiveButtonReplayActive(bool active) => buttonReplayGreyEffect.IsGrey = !active;

    protected override void OnWake()
    {
        base.OnWake();
        buttonNext.Clicked.Add(() => nextLevel?.Invoke());
        buttonReplay.Clicked.Add(() => replay?.Invoke());
        buttonHome.Clicked.Add(() => returnToMainMenu?.Invoke());
    }

    protected override void OnOpened() => GlobalStream.Battle.onPopupWinOpened.Emit();
}

/// <summary>The popup after a loss, with the progress reached and a button to try again.</summary>
public sealed class PopupLoseManager : PopupOfResult, IPopupLose
{
    public required TextLabelLocalization textEnergy;
    public required ProgressBar levelProgress;
    public required TextLabelLocalization textLevel;
    public required TextLabelLocalization textDifficult;
    public required TextLabelLocalization textTime;
    public required Label textEnemiesKilled;

    public Action? replayLevel { get; set; }
    public Action? returnToMainMenu { get; set; }

    public int energy { get; set; } = 5;

    protected override string Where => "popup lose";
    protected override bool IsGamePaused => true;

    public void Show(BattleStatus battleStatus, int level)
    {
        var difficult = GlobalVariable.Battle.difficult;
        textEnergy.SetParameters(energy);
        textLevel.SetParameters(level);
        textDifficult.SetKey(DifficultTable.GetKeyUILocalization(difficult), TextGroup.UI);
        textDifficult.textComponent.Color = DifficultTable.GetDifficultColor(difficult);
        textTime.SetParameters(battleStatus.time);
        textEnemiesKilled.Text = $"{battleStatus.totalEnemyKilled}";
        levelProgress.Progress = 0f;
        Open(battleStatus);
    }

    protected override void OnWake()
    {
        base.OnWake();
        buttonReplay.Clicked.Add(() => replayLevel?.Invoke());
        buttonHome.Clicked.Add(() => returnToMainMenu?.Invoke());
    }

    protected override void OnOpened() => levelProgress.MoveToProgress(battleStatus.levelProgress);
}
