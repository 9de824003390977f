using System.Collections;

namespace Vantoria.Battle;

/// <summary>Base class for all battle modes. Spawns the ship, runs the waves and decides the outcome.</summary>
public abstract class BattleModeManager : Component, IWaveInfoProvider
{
    private const float StartDelay = 0.5f, DeathDelay = 1f;

    private const float DelayBetweenWaves = 0.2f;

    /// <summary>Seconds between the boss warning and the boss's first movement.</summary>
    private const float DelayBeforeBoss = 2f;

    private readonly List<SceneObject> listWave = [];

    /// <summary>All drones of this battle, even those that have left, because their bullets may still kill.</summary>
    private readonly HashSet<SceneObject> drones = [];

    /// <summary>True once the last wave is beaten. If the ship is destroyed later, it must be revived to win.</summary>
    private bool m_won;

    private bool isShipExploding;

    /// <summary>True from the ship's death until the player revives it.</summary>
    private bool isShipLost;

    public required BattleParts parts { protected get; init; }

    /// <summary>Seconds from the win until the ship leaves.</summary>
    public float shipOutScreenToUpAfter = 2f;

    public IPopupWin popupWin => parts.PopupWin;
    public IPopupPause popupPause => parts.PopupPause;

    public BattleState battleState { get; private set; }
    public BattleStatus battleStatus { get; } = new();

    protected SceneObject? ship { get; private set; }
    protected int currentWaveIndex { get; private set; }

    public int GetCurrentWaveIndex() => currentWaveIndex;

    public int GetTotalWave() => listWave.Count;

    /// <summary>Returns the wave templates in playing order. The caller skips null entries.</summary>
    protected abstract IEnumerable<Template?> ChooseWaves();

    /// <summary>Revives the ship or ends the battle.</summary>
    protected abstract IEnumerator AfterDeath();

    /// <summary>Grants the rewards and shows the win popup.</summary>
    protected abstract IEnumerator AfterWin();

    /// <summary>Overrides grant the rewards of a win, unless they have already been granted. The base method does nothing.</summary>
    protected virtual void PayOnce() { }

    protected override void OnWake()
    {
        GlobalStream.Battle.onShipDead.SubscribeUntilDestroy(_ => StartRoutine(HandleShipDeath()), this);
        GlobalStream.Battle.onEnemyDead.SubscribeUntilDestroy(CountKill, this);
        GlobalStream.Battle.onShipInstallDrone.SubscribeUntilDestroy(install => drones.Add(install.drone), this);
        parts.ButtonPause.Clicked.AddListener(PauseGameWithUI);
        popupPause.resume += ResumeGame;
        // The last wave can still end in the frame in which the game is paused. Leaving must then grant the rewards of the win.
        popupPause.replay += PayWinOnLeave;
        popupPause.returnToMainMenu += PayWinOnLeave;
    }

    protected override void OnStart()
    {
        foreach (var template in ChooseWaves())
            if (template is not null) AddWave(template.Build());
        StartRoutine(StartTimeline());
    }

    protected override void OnApplicationFocus(bool focused)
    {
        if (!focused || battleState != BattleState.Null || TimeScaleController.Instance.timePausing) return;
        TimeScaleController.Instance.PauseTime();
        popupPause.OpenInstant();
    }

    protected override void OnApplicationQuit() => PayWinOnLeave();

    public void PauseGameWithUI()
    {
        var isDecided = battleState != BattleState.Null && !isShipExploding;
        if (isDecided || TimeScaleController.Instance.timePausing) return;
        TimeScaleController.Instance.PauseTime();
        popupPause.Open();
    }

    public virtual void ResumeGame() => TimeScaleController.Instance.CancelPauseTime();

    public void WinLevel()
    {
        m_won = true;
        if (isShipLost || battleState != BattleState.Null) return;
        battleState = BattleState.Win;
        StartRoutine(WinTimeline());
    }

    /// <summary>Marks the battle as lost. Returns false if the battle is already decided.</summary>
    protected bool TryLose()
    {
        if (battleState != BattleState.Null) return false;
        Log.Info("Lose Level");
        battleState = BattleState.Lose;
        GlobalStream.Battle.onLose.Emit();
        return true;
    }

    protected void Revive()
    {
        Log.Info("Revive");
        ship!.Require<ShipReviver>().Revive();
        ship!.Require<ShipManager>().StartCombatCurrentShip();
        isShipLost = false;
        if (m_won) WinLevel();
    }

    /// <summary>Called for each enemy that is spawned from a wave's data.</summary>
    protected virtual void OnSpawnEnemy(SceneObject enemy) { }

    /// <summary>Called when an enemy that is built into a wave's template, such as a boss, starts to move.</summary>
    protected virtual void OnStartAdditionEnemy(SceneObject enemy) { }

    /// <summary>Called when the ship has been spawned, before any display shows its stats.</summary>
    protected virtual void OnShipSpawned(SceneObject spawned) { }

    protected virtual IEnumerator? BeforeFirstWave() => null;

    /// <param name="wave">Number of the wave, starting at 1.</param>
    protected virtual void OnWaveOver(int wave) { }

    protected virtual void OnKill(SceneObject enemy) { }

    protected virtual void AnnounceWin() => GlobalStream.Battle.onWin.Emit();

    protected virtual void OnNoWaves() => Log.Error("This battle has no waves.", this);

    /// <summary>Raises the ship's bullet level step by step up to the given level.</summary>
    protected IEnumerator ChargeBulletLevel(SoundData sound, float secondsPerLevel, int level)
    {
        var stats = ship!.Require<ObjectAttribute>().ListAttribute;
        sound.PlayIfNotInFrame();
        for (var i = 1; i <= level; i++)
        {
            stats.SetFillValue(AttributeId.BulletLevel, i);
            yield return new WaitSeconds(secondsPerLevel);
        }
    }

    protected static bool IsBoss(SceneObject enemy) => EnemyTable.GetEnemyType(enemy.Require<ObjectAttribute>().id) == EnemyType.Boss;

    /// <summary>Grants the rewards of a win if the player leaves while the ship is still flying out.</summary>
    private void PayWinOnLeave()
    {
        if (battleState == BattleState.Win) PayOnce();
    }

    private void AddWave(SceneObject wave)
    {
        wave.Active = false;
        Scenes.Current.Add(wave);
        var spawner = wave.Require<WaveSpawner>();
        spawner.autoStartSpawnOnStart = false;
        spawner.onSpawnEnemy += OnSpawnEnemy;
        spawner.onStartAdditionEnemy += OnStartAdditionEnemy;
        SafeCall.Run(spawner.ReadAhead, spawner);
        listWave.Add(wave);
    }

    private void StartWave()
    {
        var wave = listWave[currentWaveIndex];
        wave.Active = true;
        var spawner = wave.Require<WaveSpawner>();
        if (spawner.IsHasBoss()) spawner.delayStartSpawn = DelayBeforeBoss;
        else if (currentWaveIndex > 0) spawner.delayStartSpawn = DelayBetweenWaves;
        wave.Require<WaveEnder>().onWaveEndOnce += _ => OnWaveEnd();
        spawner.StartSpawn(useDelayStartSpawn: true);
    }

    private void OnWaveEnd()
    {
        OnWaveOver(currentWaveIndex + 1);
        if (currentWaveIndex + 1 >= listWave.Count)
        {
            WinLevel();
            return;
        }
        currentWaveIndex++;
        StartWave();
    }

    private IEnumerator StartTimeline()
    {
        yield return new WaitSeconds(StartDelay);
        var spawned = parts.ShipSpawner.SpawnShip(GlobalVariable.Battle.GetShipIdEquipped() ?? GlobalVariable.StarterShip);
        while (!spawned.IsFinished) yield return null;
        ship = spawned.Result;
        OnShipSpawned(ship);
        foreach (var display in parts.ShipDisplays) display.SetShipAttribute(ship.Require<ObjectAttribute>());
        if (BeforeFirstWave() is { } before) yield return StartRoutine(before);
        if (listWave.Count > 0) StartWave();
        else OnNoWaves();
        StartRoutine(CountSeconds());
    }

    private IEnumerator CountSeconds()
    {
        while (battleState is not (BattleState.Win or BattleState.Lose) || isShipExploding)
        {
            yield return new WaitSeconds(1f);
            battleStatus.time++;
        }
    }

    private void CountKill(EnemyDeadInfo info)
    {
        if (info.killer is not { } killer) return;
        var isBoss = info.enemy.Tag == TagLibrary.Boss;
        // Only the ship's own kills count. Bosses are an exception: if a drone's last hit did not count, the player would lose the boss's reward.
        if (killer != ship && !(isBoss && drones.Contains(killer))) return;
        battleStatus.totalEnemyKilled++;
        if (isBoss) battleStatus.totalBossKilled++;
        OnKill(info.enemy);
    }

    private IEnumerator HandleShipDeath()
    {
        if (battleState != BattleState.Null) yield break;
        // Set Lose until the explosion is over, so that the battle cannot be won meanwhile.
        battleState = BattleState.Lose;
        isShipExploding = isShipLost = true;
        yield return new WaitSeconds(DeathDelay);
        battleState = BattleState.Null;
        isShipExploding = false;
        yield return StartRoutine(AfterDeath());
    }

    private IEnumerator WinTimeline()
    {
        Log.Info("Win Level");
        AnnounceWin();
        Bullet.DestroyAll(LayerLibrary.EnemyBulletMask);
        var winningShip = ship!;
        // The ship must not be destroyed after the win.
        winningShip.Require<ObjectDamageable>().invulnerable = true;
        winningShip.Require<ShipManager>().StopAllCombat();
        yield return new WaitSeconds(shipOutScreenToUpAfter);
        winningShip.Require<PlayerShipInput>().Enabled = false;
        yield return ShipTweenCommon.DoShipOutScreenToUp(this, winningShip);
        battleStatus.levelProgress = 1f;
        yield return StartRoutine(AfterWin());
    }
}
