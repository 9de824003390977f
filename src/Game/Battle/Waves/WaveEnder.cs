using System.Collections;

namespace Vantoria.Battle;

/// <summary>Ends a wave when all its enemies have died or left, and no other enemies are on the screen.</summary>
public sealed class WaveEnder : Component
{
    private readonly Disposables disposables = new();
    private readonly List<Collider> colliders = [];
    private int totalEnemyDead;
    private bool allCounted;

    public required WaveSpawner waveSpawner;
    public Action<WaveSpawner>? onWaveEnd;
    public Action<WaveSpawner>? onWaveEndOnce;

    public bool IsWaveEnded { get; private set; }

    /// <summary>Ends the wave immediately, even if enemies are left.</summary>
    public void EndWave()
    {
        if (IsWaveEnded) return;
        Log.Info("End Wave", this);
        IsWaveEnded = true;
        disposables.Dispose();
        waveSpawner.StopSpawn();
        var once = EngineActionExtension.TakeAndClear(ref onWaveEndOnce);
        onWaveEnd?.TryInvoke(waveSpawner, this);
        once?.TryInvoke(waveSpawner, this);
        GlobalStream.Battle.onWaveEnd.Emit(waveSpawner);
    }

    protected override void OnStart()
    {
        GlobalStream.Battle.onEnemyDead.Subscribe(OnEnemyDead).AddTo(disposables);
        StartRoutine(EndAbandonedWave());
    }

    protected override void OnDestroyed() => disposables.Dispose();

    private void OnEnemyDead(EnemyDeadInfo info)
    {
        if (allCounted || !waveSpawner.IsEnemyOfWave(info.enemy) && info.enemy.Tag != TagLibrary.Boss) return;
        totalEnemyDead++;
        var total = waveSpawner.CountTotalEnemy();
        if (totalEnemyDead < total) return;
        FinishCounting();
        if (totalEnemyDead == total) return;
        Log.Error($"totalDeadOrEscaped lớn hơn totalEnemy: {totalEnemyDead}/{total}", this);
        StartRoutine(EndNextFrame());
    }

    private void FinishCounting()
    {
        allCounted = true;
        StartRoutine(EndWhenScreenIsClear());
    }

    /// <summary>Ends a wave that has no enemies, or whose enemies were removed without reporting their death.</summary>
    private IEnumerator EndAbandonedWave()
    {
        while (!allCounted)
        {
            yield return new WaitSeconds(1f);
            if (!allCounted && waveSpawner.HasReleasedAll && !waveSpawner.ListEnemySpawned.Any(HasEnemy)) FinishCounting();
        }
    }

    /// <summary>Returns true if the object is an enemy or a group with enemies left.</summary>
    private static bool HasEnemy(SceneObject spawned) => spawned.IsAlive() && spawned.GetInChildren<EnemyDead>(includeInactive: true) is not null;

    private IEnumerator EndWhenScreenIsClear()
    {
        Log.Info("Bắt đầu check còn enemy trên màn hình không...", this);
        var screen = ScreenInWorld.Instance;
        while (true)
        {
            screen.OverlapInScreenAll(LayerLibrary.EnemyMask, colliders);
            if (colliders.Count == 0) break;
            yield return new WaitSeconds(0.2f);
        }
        Log.Info("Hết enemy trên màn hình rồi", this);
        yield return EndNextFrame();
    }

    private IEnumerator EndNextFrame()
    {
        yield return null;
        EndWave();
    }
}

/// <summary>Moves the whole wave back and forth, horizontally or vertically.</summary>
public sealed class WaveMovement : Component
{
    private const float DurationModifier = 1.2f;
    private Tween? moveTween;

    public bool moveX;
    public bool moveY;
    public float delayStartMove;
    public float moveDuration = 1f;
    public float min;
    public float max;

    protected override void OnStart()
    {
        if (moveX || moveY) MoveTo(min, moveDuration).SetDelay(delayStartMove)
            .OnComplete(() => MoveTo(max, moveDuration * 2f).SetLoops(-1, LoopKind.BackAndForth));
    }

    protected override void OnDestroyed() => moveTween?.Kill();

    private Tween MoveTo(float target, float seconds)
    {
        seconds *= DurationModifier;
        moveTween = moveX ? Transform.DoLocalMoveX(target, seconds) : Transform.DoLocalMoveY(target, seconds);
        return moveTween.SetEase(Ease.Linear);
    }
}
