using System.Collections;

namespace Vantoria.Battle;

/// <summary>
/// What all battles share: the ship comes in, one wave follows another, kills are counted, a dead ship may come back, the game pauses, and once
/// the battle is decided nothing decides it again.
/// </summary>
public abstract class BattleModeManager : Component, IWaveInfoProvider
{
    private const float StartDelay = 0.5f, DeathDelay = 1f, WinDelay = 1.2f, CollectDelay = 2f;

    private const float DelayBetweenWaves = 0.2f;

    /// <summary>Seconds of the boss's warning before the boss sets out. It comes into view as the warning fades.</summary>
    private const float DelayBeforeBoss = 2f;

    private readonly List<SceneObject> listWave = [];

    /// <summary>All who have flown with the ship. A shot may land when its drone is gone.</summary>
    private readonly HashSet<SceneObject> drones = [];

    /// <summary>The last wave is over. The win waits while the ship is dead.</summary>
    private bool m_won;

    private bool isShipBurning;

    /// <summary>From its death until it flies again, also while the player thinks about a revive.</summary>
    private bool isShipLost;

    public required BattleParts parts { protected get; init; }

    /// <summary>Seconds from the win until the ship leaves. None: longer where something is left to collect.</summary>
    public float? shipOutScreenToUpAfter;

    public IPopupWin popupWin => parts.PopupWin;
    public IPopupPause popupPause => parts.PopupPause;

    public BattleState battleState { get; private set; }
    public BattleStatus battleStatus { get; } = new();

    protected SceneObject? ship { get; private set; }
    protected int currentWaveIndex { get; private set; }

    public int GetCurrentWaveIndex() => currentWaveIndex;

    public int GetTotalWave() => listWave.Count;

    /// <summary>The waves were made for weaker ships, which take longer to clear the sky.</summary>
    protected virtual bool SkipsEmptySeconds => false;

    /// <summary>In the order in which they come; one that does not exist is left out.</summary>
    protected abstract IEnumerable<Template?> ChooseWaves();

    /// <summary>Brings the ship back, or ends the battle.</summary>
    protected abstract IEnumerator AfterDeath();

    /// <summary>Pays for the win and shows it.</summary>
    protected abstract IEnumerator AfterWin();

    /// <summary>Pays for the win, unless that was done before.</summary>
    protected virtual void PayOnce() { }

    protected override void OnWake()
    {
        GlobalStream.Battle.onShipDead.SubscribeUntilDestroy(_ => StartRoutine(BurnShip()), this);
        GlobalStream.Battle.onEnemyDead.SubscribeUntilDestroy(CountKill, this);
        GlobalStream.Battle.onShipInstallDrone.SubscribeUntilDestroy(install => drones.Add(install.drone), this);
        parts.ButtonPause.Clicked.AddListener(PauseGameWithUI);
        popupPause.resume += ResumeGame;
        // The last enemy may have fallen in the moment of the pause.
        popupPause.replay += KeepWin;
        popupPause.returnToMainMenu += KeepWin;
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

    protected override void OnApplicationQuit() => KeepWin();

    public void PauseGameWithUI()
    {
        if (battleState != BattleState.Null || TimeScaleController.Instance.timePausing) return;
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

    /// <summary>False when the battle was decided before.</summary>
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

    /// <summary>He was made from a wave's data.</summary>
    protected virtual void OnSpawnEnemy(SceneObject enemy) { }

    /// <summary>He stood in a wave's template.</summary>
    protected virtual void OnStartAdditionEnemy(SceneObject enemy) { }

    /// <summary>Before anything shows the ship's stats.</summary>
    protected virtual void OnShipSpawned(SceneObject spawned) { }

    /// <summary>Something between the ship's arrival and the first wave.</summary>
    protected virtual IEnumerator? BeforeFirstWave() => null;

    /// <param name="wave">Counted from 1.</param>
    protected virtual void OnWaveOver(int wave) { }

    protected virtual void OnKill(SceneObject enemy) { }

    protected virtual void AnnounceWin() => GlobalStream.Battle.onWin.Emit();

    /// <summary>Nothing to fight: the battle cannot begin.</summary>
    protected virtual void OnNoWaves() => Log.Error("This battle has no waves.", this);

    /// <summary>The ship's guns wake up, level by level.</summary>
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

    private static bool IsAnythingToCollect => Scenes.Find<PickupItem>() is not null || Scenes.Find<EventItem>() is not null;

    protected static bool IsBoss(SceneObject enemy) => EnemyTable.GetEnemyType(enemy.Require<ObjectAttribute>().id) == EnemyType.Boss;

    /// <summary>Whoever leaves while his ship flies out has won all the same.</summary>
    private void KeepWin()
    {
        if (battleState != BattleState.Win) return;
        EventItem.GiveAllTo(ship!);
        PayOnce();
    }

    private void AddWave(SceneObject wave)
    {
        wave.Active = false;
        Scenes.Current.Add(wave);
        var spawner = wave.Require<WaveSpawner>();
        spawner.autoStartSpawnOnStart = false;
        spawner.skipsEmptySeconds = SkipsEmptySeconds;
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
        while (battleState is not (BattleState.Win or BattleState.Lose) || isShipBurning)
        {
            yield return new WaitSeconds(1f);
            battleStatus.time++;
        }
    }

    /// <summary>What his drones fell counts as the ship's own.</summary>
    private void CountKill(EnemyDeadInfo info)
    {
        if (info.killer is not { } killer || (killer != ship && !drones.Contains(killer))) return;
        battleStatus.totalEnemyKilled++;
        if (info.enemy.Tag == TagLibrary.Boss) battleStatus.totalBossKilled++;
        OnKill(info.enemy);
    }

    private IEnumerator BurnShip()
    {
        if (battleState != BattleState.Null) yield break;
        // Nothing wins or loses the battle while the wreck burns.
        battleState = BattleState.Lose;
        isShipBurning = isShipLost = true;
        yield return new WaitSeconds(DeathDelay);
        battleState = BattleState.Null;
        isShipBurning = false;
        yield return StartRoutine(AfterDeath());
    }

    private IEnumerator WinTimeline()
    {
        Log.Info("Win Level");
        AnnounceWin();
        Bullet.DestroyAll(LayerLibrary.EnemyBulletMask);
        var winner = ship!;
        // Nothing takes the win away any more.
        winner.Require<ObjectDamageable>().invulnerable = true;
        winner.Require<ShipManager>().StopAllCombat();
        // Nobody leaves before the show is over.
        while (Scenes.FindAll<BossDead>().Exists(x => x.IsFallingApart)) yield return null;
        EventItem.GiveAllTo(winner);
        yield return new WaitSeconds(shipOutScreenToUpAfter ?? (IsAnythingToCollect ? CollectDelay : WinDelay));
        winner.Require<PlayerShipInput>().Enabled = false;
        yield return ShipTweenCommon.DoShipOutScreenToUp(this, winner);
        battleStatus.levelProgress = 1f;
        yield return StartRoutine(AfterWin());
    }
}
