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

    /// <summary>Icon beside the earned coins, from which they fly to the balance.</summary>
    public required SceneObject coinIcon;

    /// <summary>The row with the coins. Hidden if the battle paid none.</summary>
    public required SceneObject coinContainer;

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
        viewAnim.ViewEvent.OnOpened.Add(_ => OnOpened());
    }

    protected virtual void OnOpened() { }

    protected void Open(BattleStatus status)
    {
        battleStatus = status;
        textCoinReward.Text = "0";
        coinContainer.Active = status.totalCoin > 0;
        buttonWatchAds.Object.Active = offersVideo && status.totalCoin > 0;
        MainTopBarManager.OpenBeside(viewAnim);
        var uncounted = MainTopBarManager.HideAmount(GameItemIdCommon.coin, status.totalCoin);
        viewAnim.ViewActionOnce.OnOpened += _ => CountCoins(0, status.totalCoin, uncounted);
        viewAnim.Open();
        openSfx.Play();
    }

    private async Task MultiplyCoin()
    {
        if (!await WaitFor(RewardedVideo.IsWatched(Where, "multiply coin")) || !buttonWatchAds.Object.Active) return;
        buttonWatchAds.Object.Active = false;
        var coins = battleStatus.totalCoin;
        MoneyDI.PlusCoin((VideoFactor - 1) * coins, $"{Where} - {Scenes.Current.Name}", "multiply coin");
        CountCoins(coins, VideoFactor * coins, MainTopBarManager.HideAmount(GameItemIdCommon.coin, (VideoFactor - 1) * coins));
    }

    /// <summary>Animates the displayed number of coins up to its new value. The new coins then fly to the balance.</summary>
    /// <param name="uncounted">Hides the new coins from the displayed balance until disposed. The real balance already includes them.</param>
    private void CountCoins(int from, int to, Disposable uncounted)
    {
        var counting = textCoinReward.DoTextNumber(from, to, CountSeconds);
        if (IsGamePaused) counting.SetUnscaled();
        if (from == to) return;
        counting.OnUpdate(() => CountSound.PlayIfNotInFrame()).OnComplete(() =>
        {
            uncounted.Dispose();
            if (MainTopBarManager.Instance is not { IsActiveAndEnabled: true } bar) return;
            // The coins fly in an arc past the title, and then between the first two stars. On this path they cover no number and no button.
            var (canvas, start) = (bar.m_canvas, coinIcon.Transform.Position);
            var besideTitle = At(-0.41f, 60f);
            bar.PlusCoinEffect(to - from, start, besideTitle with { Y = float.Lerp(start.Y, besideTitle.Y, 0.35f) }, besideTitle,
                At(-0.3f, 300f), At(-0.145f, 480f));

            Vector2 At(float x, float y) => canvas.Transform.TransformPoint(new Vector2(canvas.Width * x, y));
        });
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
        if (battleStatus.listFirstWinReward.Count == 0) return;
        // Leave the first-win rewards out of the displayed balances until the rewards popup opens and adds them.
        var prize = new PendingPrize(battleStatus.listFirstWinReward);
        PopupRewardsReceivedManager.Instance.viewAnim.ViewActionOnce.OnOpen += _ => prize.LandAll();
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
