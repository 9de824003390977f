using System.Collections;

namespace Vantoria.Battle;

/// <summary>
/// What all battles share: the ship comes in, kills are counted, a dead ship may be revived, the game pauses, and once the battle is decided
/// nothing decides it again.
/// </summary>
public abstract class BattleModeManager : Component, IWaveInfoProvider
{
    private const float StartDelay = 0.5f, DeathDelay = 1f, WinDelay = 2f;

    /// <summary>The last wave is over. The win waits while the ship is dead.</summary>
    private bool m_won;

    private Routine? exit;

    public required ShipSpawner shipSpawner;
    public required IPopupWin popupWin;
    public required IPopupLose popupLose;
    public required IPopupRevive popupRevive;
    public required IPopupPause popupPause;
    public required Button buttonPause;

    /// <summary>Bullet level, lives and whatever else shows the ship's stats.</summary>
    public List<IShipDisplay> shipDisplays = [];

    public BattleState battleState { get; private set; }
    public BattleStatus battleStatus { get; } = new();

    protected SceneObject? ship { get; private set; }
    protected int maxReviveTimes = 5;
    protected int currentReviveTimes { get; private set; }

    protected abstract GameModeType Mode { get; }

    /// <summary>The level or stage that is played.</summary>
    protected abstract int Level { get; }

    /// <summary>How much of the battle is done, from 0 to 1.</summary>
    protected abstract float Progress { get; }

    public abstract int GetCurrentWaveIndex();

    public abstract int GetTotalWave();

    /// <summary>Puts the waves together and starts the first one when the ship is there.</summary>
    protected abstract void CreateWaves();

    protected abstract void StartFirstWave();

    /// <summary>None for a revive that costs nothing.</summary>
    protected abstract MoneyObject? RevivePrice(int reviveTimes);

    /// <summary>Pays for the win, once, and says what the popups after it need to know.</summary>
    protected abstract WinInfo PayRewards();

    protected abstract void EmitWin();

    protected override void OnWake()
    {
        GlobalStream.Battle.onShipDead.SubscribeUntilDestroy(_ => StartRoutine(AskAfterDeath()), this);
        GlobalStream.Battle.onEnemyDead.SubscribeUntilDestroy(CountKill, this);
        popupWin.nextLevel += () => Exit("next level", NextLevel);
        popupWin.replay += () => Exit("replay level", ReplayLevel);
        popupWin.returnToMainMenu += () => Exit("back to main menu", () => Leave());
        popupLose.replayLevel += () => Exit("replay level", ReplayLevel);
        popupLose.returnToMainMenu += () => Exit("back to main menu", () => Leave());
        buttonPause.Clicked.AddListener(PauseGameWithUI);
        popupPause.resume += ResumeGame;
        popupPause.replay += () => Exit("replay level", ReplayLevel);
        popupPause.returnToMainMenu += LeaveRunningBattle;
    }

    protected override void OnStart()
    {
        CreateWaves();
        StartRoutine(StartTimeline());
        GlobalStream.Battle.onEnterGameMode.Emit(Mode);
        Report(BattleTurn.Start);
    }

    protected override void OnApplicationFocus(bool focused)
    {
        if (!focused || battleState != BattleState.Null || popupRevive.IsWaitingDecide || TimeScaleController.Instance.timePausing) return;
        TimeScaleController.Instance.PauseTime();
        popupPause.OpenInstant();
    }

    public void PauseGameWithUI()
    {
        if (battleState != BattleState.Null || TimeScaleController.Instance.timePausing) return;
        TimeScaleController.Instance.PauseTime();
        popupPause.Open();
    }

    public void ResumeGame() => TimeScaleController.Instance.CancelPauseTime();

    public void WinLevel()
    {
        m_won = true;
        if (battleState != BattleState.Null) return;
        battleState = BattleState.Win;
        StartRoutine(WinTimeline());
    }

    public void LoseLevel()
    {
        if (battleState != BattleState.Null) return;
        Log.Info("Lose Level");
        battleState = BattleState.Lose;
        GlobalStream.Battle.onLose.Emit();
        if (!TimeScaleController.Instance.timePausing) TimeScaleController.Instance.PauseTime();
        battleStatus.levelProgress = Progress;
        popupLose.Show(battleStatus, Level);
        Report(BattleTurn.Lose);
        InBattleDI.Clear();
    }

    protected virtual void NextLevel() => Prepare(Level + 1);

    protected virtual void ReplayLevel() => Prepare(Level);

    protected void Prepare(int level) => BattleExits.prepare?.Invoke(Mode, level);

    protected void Leave(bool toHome = false) => BattleExits.leave?.Invoke(Mode, toHome);

    /// <summary>Something between the ship's arrival and the first wave.</summary>
    protected virtual IEnumerator? BeforeFirstWave() => null;

    private void LeaveRunningBattle()
    {
        Report(BattleTurn.Leave);
        InBattleDI.Clear();
        Exit("back to main menu", () => Leave());
    }

    /// <summary>A second tap while an ad is on its way leads nowhere else.</summary>
    private void Exit(string reason, Action go)
    {
        if (exit is null or { IsDone: true }) exit = StartRoutine(ExitAfterAd(reason, go));
    }

    private IEnumerator ExitAfterAd(string reason, Action go)
    {
        var ad = AdsBetweenBattles.CheckAndShowInter(Mode, battleState, reason);
        while (!ad.IsFinished) yield return null;
        go();
    }

    private IEnumerator StartTimeline()
    {
        yield return new WaitSeconds(StartDelay);
        var spawned = shipSpawner.SpawnShip(GlobalVariable.Battle.GetShipIdEquipped() ?? GlobalVariable.StarterShip);
        while (!spawned.IsFinished) yield return null;
        ship = spawned.Result;
        foreach (var display in shipDisplays) display.SetShipAttribute(ship.Need<ObjectAttribute>());
        if (BeforeFirstWave() is { } before) yield return StartRoutine(before);
        StartFirstWave();
        StartRoutine(CountSeconds());
    }

    private IEnumerator CountSeconds()
    {
        while (battleState is not (BattleState.Win or BattleState.Lose) || IsAskingAfterDeath)
        {
            yield return new WaitSeconds(1f);
            battleStatus.time++;
        }
    }

    private bool IsAskingAfterDeath { get; set; }

    private void CountKill(EnemyDeadInfo info)
    {
        if (ship is null || info.killer != ship) return;
        battleStatus.totalEnemyKilled++;
        if (info.enemy.Tag == TagLibrary.Boss) battleStatus.totalBossKilled++;
    }

    private IEnumerator AskAfterDeath()
    {
        if (battleState != BattleState.Null) yield break;
        // Nothing wins or loses the battle while the wreck burns.
        battleState = BattleState.Lose;
        IsAskingAfterDeath = true;
        yield return new WaitSeconds(DeathDelay);
        battleState = BattleState.Null;
        IsAskingAfterDeath = false;
        if (currentReviveTimes < maxReviveTimes) yield return StartRoutine(AskRevive());
        else LoseLevel();
    }

    private IEnumerator AskRevive()
    {
        if (!TimeScaleController.Instance.timePausing) TimeScaleController.Instance.PauseTime();
        battleStatus.levelProgress = Progress;
        currentReviveTimes++;
        var decision = RevivePrice(currentReviveTimes) is { } price ? popupRevive.Open(battleStatus, price) : popupRevive.OpenFree(battleStatus);
        while (!decision.IsFinished) yield return null;
        if (decision.HasResulted && decision.Result == DecideType.Revive)
        {
            battleStatus.PlusNumberRevive(popupRevive.LastReviveBy);
            Revive();
            TimeScaleController.Instance.CancelPauseTime();
        }
        else LoseLevel();
    }

    private void Revive()
    {
        Log.Info("Revive");
        ship!.Need<ShipReviver>().Revive();
        ship!.Need<ShipManager>().StartCombatCurrentShip();
        if (m_won) WinLevel();
    }

    private IEnumerator WinTimeline()
    {
        Log.Info("Win Level");
        EmitWin();
        GlobalStream.Battle.onWin.Emit();
        Report(BattleTurn.Win);
        InBattleDI.Clear();
        DestroyAllEnemyBullet();
        var winner = ship!;
        // Nothing takes the win away any more.
        winner.Need<ObjectDamageable>().invulnerable = true;
        winner.Need<ShipManager>().StopAllCombat();
        yield return new WaitSeconds(WinDelay);
        winner.Need<PlayerShipInput>().Enabled = false;
        yield return ShipTweenCommon.DoShipOutScreenToUp(this, winner);
        battleStatus.levelProgress = 1f;
        yield return StartRoutine(ShowPopupsAfterWin(PayRewards()));
    }

    private IEnumerator ShowPopupsAfterWin(WinInfo win)
    {
        popupWin.SetInteractable(false);
        popupWin.Show(battleStatus);
        while (!popupWin.IsOpened) yield return null;
        yield return new WaitRealSeconds(0.5f);
        foreach (var step in BattleExits.afterWin)
            if (step(win) is { } popup) yield return StartRoutine(popup);
        popupWin.SetInteractable(true);
    }

    private void Report(BattleTurn turn) =>
        GlobalStream.Battle.onReport.Emit(new BattleReport(turn, Mode, Level, GlobalVariable.Battle.difficult, turn == BattleTurn.Win ? battleStatus : null));

    private static void DestroyAllEnemyBullet()
    {
        var shots = new List<Collider>();
        Contacts.InCircle(ScreenInWorld.Instance.Center, 100f, LayerLibrary.EnemyBulletMask, shots);
        foreach (var shot in shots) shot.Object.GetInParents<Bullet>()?.DestroyBullet();
    }
}
