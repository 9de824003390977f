using System.Collections;
using Nimbrel.SaveGameSystem;
using Nimbrel.UserEventHistorySystem;

namespace Vantoria.Battle;

/// <summary>Base class for battles that count towards the player's progress and can be lost.</summary>
public abstract class ProgressModeManager : BattleModeManager
{
    private Routine? exit;
    private WinInfo? paidWin;

    public IPopupLose popupLose => parts.PopupLose;
    public IPopupRevive popupRevive => parts.PopupRevive;

    private bool IsLeaving => exit is { IsDone: false };

    protected int maxReviveTimes { get; set; } = 5;
    protected int currentReviveTimes { get; private set; }

    protected abstract GameModeType Mode { get; }

    /// <summary>Level or stage that is being played.</summary>
    protected abstract int Level { get; }

    protected abstract int LevelCount { get; }

    /// <summary>Key under which the player's history counts battles of this mode.</summary>
    protected abstract string HistoryEvent { get; }

    /// <summary>Reason for the ad after this battle, for analytics. Null to derive it from the button that the player clicked.</summary>
    protected virtual string? AdReason => null;

    /// <summary>Completed fraction of the battle, from 0 to 1.</summary>
    protected virtual float Progress => (float)currentWaveIndex / Math.Max(GetTotalWave(), 1);

    /// <summary>Returns the price of a revive. Null if it is free.</summary>
    protected abstract MoneyObject? RevivePrice(int reviveTimes);

    /// <summary>Grants the rewards and marks the level as won. The caller saves the changes.</summary>
    protected abstract WinInfo PayRewards();

    protected abstract void EmitWin();

    /// <summary>Records that the battle has started, so that the next launch can detect an interrupted battle.</summary>
    protected abstract void SaveStart();

    /// <summary>Called before the lose popup opens. Subclasses grant coins and set the price of a replay.</summary>
    protected virtual void PrepareLosePopup() { }

    protected override void OnWake()
    {
        base.OnWake();
        popupWin.nextLevel += () => Exit(AdReason ?? "next level", NextLevel);
        popupWin.replay += Replay;
        popupWin.returnToMainMenu += () => Exit("back to main menu", GoHome);
        popupLose.replayLevel += Replay;
        popupLose.returnToMainMenu += () => Exit("back to main menu", GoHome);
        popupPause.replay += Replay;
        popupPause.returnToMainMenu += LeaveRunningBattle;
    }

    protected override void OnStart()
    {
        base.OnStart();
        UEHistory.PlusAmountToday(HistoryEvent, 1);
        GlobalStream.Battle.onEnterGameMode.Emit(Mode);
        Report(BattleTurn.Start);
        SaveStart();
    }

    protected override void OnApplicationFocus(bool focused)
    {
        if (!popupRevive.IsWaitingDecide) base.OnApplicationFocus(focused);
    }

    /// <summary>Resumes the battle, unless the player is leaving: an ad may then be shown, and the battle must stay paused behind it.</summary>
    public override void ResumeGame()
    {
        if (!IsLeaving) base.ResumeGame();
    }

    public void LoseLevel()
    {
        if (!TryLose()) return;
        TimeScaleController.Instance.PauseTime();
        battleStatus.levelProgress = Progress;
        PrepareLosePopup();
        popupLose.Show(battleStatus, Level);
        Report(BattleTurn.Lose);
        InBattleDI.Clear();
    }

    protected override void OnSpawnEnemy(SceneObject enemy) => IncreaseHp(enemy, "Difficult", GetExtraHpFraction(GlobalVariable.Battle.difficult));

    protected override void OnStartAdditionEnemy(SceneObject enemy)
    {
        // OnSpawnEnemy adapts enemies to the difficulty. Bosses need no change, because the wave has a separate boss for each difficulty.
        if (!IsBoss(enemy)) OnSpawnEnemy(enemy);
    }

    /// <param name="extraFraction">Additional hit points as a fraction: 1 doubles them.</param>
    protected static void IncreaseHp(SceneObject enemy, string reason, float extraFraction)
    {
        var stats = enemy.Require<ObjectAttribute>().ListAttribute;
        stats.GetAttribute(AttributeId.Hp)!.AddMod(reason, ModType.BaseMultiply, extraFraction);
        stats.ResetFillValue(AttributeId.Hp);
    }

    protected override void OnNoWaves()
    {
        base.OnNoWaves();
        LoseLevel();
    }

    protected override void AnnounceWin()
    {
        EmitWin();
        base.AnnounceWin();
        Report(BattleTurn.Win);
        InBattleDI.Clear();
    }

    protected override IEnumerator AfterDeath()
    {
        if (currentReviveTimes < maxReviveTimes) yield return StartRoutine(AskRevive());
        else LoseLevel();
    }

    protected override IEnumerator AfterWin()
    {
        var win = PayWin();
        popupWin.SetInteractable(false);
        popupWin.Show(battleStatus);
        while (!popupWin.IsOpened) yield return null;
        yield return new WaitRealSeconds(0.5f);
        yield return Shower.RunInOrder(BattleExits.afterWin.Select<Func<WinInfo, WaitTokenBase?>, Func<WaitTokenBase?>>(show => () => show(win)));
        popupWin.SetInteractable(true);
    }

    protected virtual void GoHome() => Leave();

    protected void Leave(bool toHome = false) => BattleExits.leave?.Invoke(Mode, toHome);

    protected sealed override void PayOnce() => PayWin();

    /// <summary>Returns the additional hit points of enemies on a difficulty, as a fraction: 1 doubles them.</summary>
    private static float GetExtraHpFraction(DifficultType difficult)
    {
        switch (difficult)
        {
            case DifficultType.Easy: return 0f;
            case DifficultType.Medium: return 1f;
            case DifficultType.Hard: return 3f;
            default:
                Log.Error("Chưa code loại difficult này: " + difficult);
                return 0f;
        }
    }

    private WinInfo PayWin()
    {
        if (paidWin is { } previousWin) return previousWin;
        return SaveGame.Default.Change(() =>
        {
            var win = PayRewards();
            paidWin = win;
            // If one callback fails, only its own changes are undone.
            foreach (var grantReward in BattleExits.withWin) SafeCall.Run(() => SaveGame.Default.Change(() => grantReward(win)), this);
            return win;
        });
    }

    private void NextLevel()
    {
        if (Level < LevelCount) Prepare(Level + 1);
        else Leave();
    }

    private void Replay() => Exit(AdReason ?? "replay level", () => Prepare(Level));

    private void Prepare(int level) => BattleExits.prepare?.Invoke(Mode, level);

    private void LeaveRunningBattle()
    {
        if (battleState != BattleState.Win) Report(BattleTurn.Leave);
        InBattleDI.Clear();
        Exit("back to main menu", GoHome);
    }

    /// <summary>Leaves the battle. Further taps are ignored while an ad is loading or showing.</summary>
    private void Exit(string reason, Action leaveBattle)
    {
        if (!IsLeaving) exit = StartRoutine(ExitAfterAd(reason, leaveBattle));
    }

    /// <summary>Leaves the battle, after an ad if one is due.</summary>
    private IEnumerator ExitAfterAd(string reason, Action leaveBattle)
    {
        var ad = AdsBetweenBattles.CheckAndShowInter(Mode, battleState, reason);
        while (!ad.IsFinished) yield return null;
        leaveBattle();
    }

    private IEnumerator AskRevive()
    {
        TimeScaleController.Instance.PauseTime();
        battleStatus.levelProgress = Progress;
        currentReviveTimes++;
        var decision = RevivePrice(currentReviveTimes) is { } price ? popupRevive.Open(battleStatus, price) : popupRevive.OpenFree(battleStatus);
        while (!decision.IsFinished) yield return null;
        var choice = decision.HasResulted ? decision.Result : DecideType.Null;
        if (choice == DecideType.Revive)
        {
            battleStatus.PlusNumberRevive(popupRevive.LastReviveBy);
            Revive();
            TimeScaleController.Instance.CancelPauseTime();
            yield break;
        }
        if (choice != DecideType.NotRevive) Log.Error("Chưa code loại DecideType này: " + choice, this);
        LoseLevel();
    }

    private void Report(BattleTurn turn) =>
        GlobalStream.Battle.onReport.Emit(
            new BattleReport(turn, Mode, Level, GlobalVariable.Battle.difficult, turn == BattleTurn.Win ? battleStatus : null));
}
