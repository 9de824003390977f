using System.Collections;

namespace Vantoria.Battle;

/// <summary>Movement of ordinary enemies. Their data decides which moves they make.</summary>
public sealed class EnemyMovementClassic : EnemyMovement<EnemyMoveDataClassic>
{
    private enum MoveTypeBasic { None, Appear, Jump, MoveToChar, MoveSquid, MoveAround, Swap }

    private const float DiveSpeed = 5f, DiveTurnDegreesPerSecond = 200f, DiveTurnSeconds = 4f, ReturnHeight = 10f;

    private static readonly Vector2 OffScreenPosition = new(30f, 30f);

    private bool isMoving;
    private bool isFirstTimeAppear = true;
    private bool isFirstTimeAround = true;
    private bool isMovingAround;
    private bool isSwapping;
    private bool hitted;
    private bool isWindingUp;
    private float timeAround;
    private Vector2 localOriginPosition;
    private Tween? currentTween;
    private Routine? appearing;

    /// <summary>Removes the mark of the current leap. Null between leaps.</summary>
    private Action? removeLeapMark;

    // The countdowns to the next moves. They are paused during a move, but not while the enemy returns from a dive.
    private float delayJumpCountdown;
    private float delayMoveSquidCountdown;
    private float delayMoveAroundCountdown;
    private float delayMoveSwapCountdown;

    /// <summary>Effect shown where an enemy teleports in.</summary>
    public Template<ParticleEmitter>? teleVfxTemplate;

    /// <summary>Effect shown where an enemy starts to fly in along a path.</summary>
    public Template<ParticleEmitter>? teleVfxLiteTemplate;

    /// <summary>Effect that marks the position where an enemy is about to appear.</summary>
    public Template<ParticleEmitter>? popMarkTemplate;

    /// <summary>Effect that marks where a jumping enemy will land.</summary>
    public Template<ParticleEmitter>? leapMarkTemplate;

    public override bool SetMoveData(EnemyMoveData? data)
    {
        if (!base.SetMoveData(data)) return false;
        if (moveData is not { } classicData) return true;
        delayJumpCountdown = classicData.delayJump;
        delayMoveSquidCountdown = classicData.timeDelayMoveSquid;
        delayMoveAroundCountdown = classicData.delayStartMoveAround;
        delayMoveSwapCountdown = classicData.nextSwap;
        return true;
    }

    /// <summary>True during a move, and while the enemy returns from a dive.</summary>
    private bool IsBusy => isMoving || currentTween is { IsActive: true };

    /// <summary>
    /// True if another enemy can swap places with this one. Looping enemies cannot, although they are idle between two laps. Enemies that
    /// wind up cannot either, because their attack would come long after its warning.
    /// </summary>
    private bool CanSwap => moveData is { loopPath: false } && !isSwapping && !isWindingUp && !IsBusy && IsRunning && Object.ActiveInHierarchy;

    /// <summary>Called when the enemy is hit. Makes the enemy jump if hitToFly is set in its data.</summary>
    public void TakeHit(float damage) => hitted = true;

    protected override bool Move(EnemyMoveDataClassic data, bool useDelayStart)
    {
        var next = ChooseMove(data);
        if (next == MoveTypeBasic.None) return false;
        isMoving = true;
        if (next is not (MoveTypeBasic.Appear or MoveTypeBasic.Swap)) WindUp();
        isWindingUp = false;
        switch (next)
        {
            case MoveTypeBasic.Appear: Appear(data); break;
            case MoveTypeBasic.Jump: Jump(data); break;
            case MoveTypeBasic.MoveToChar: ChargeAtShip(data); break;
            case MoveTypeBasic.MoveSquid: Dart(data); break;
            case MoveTypeBasic.MoveAround: Dive(); break;
            case MoveTypeBasic.Swap: Swap(data); break;
        }
        return true;
    }

    protected override bool ExecuteEndMove(bool isComplete)
    {
        appearing?.Stop();
        currentTween?.Kill();
        return base.ExecuteEndMove(isComplete);
    }

    protected override bool ExecutePauseMove()
    {
        currentTween?.Pause();
        return true;
    }

    protected override bool ExecuteResumeMove()
    {
        currentTween?.Play();
        return true;
    }

    protected override void OnDestroyed()
    {
        Owner.KillTweens();
        currentTween?.Kill();
        RemoveLeapMark();
    }

    protected override void OnUpdate()
    {
        if (!IsRunning || moveData is not { } data) return;
        if (isMovingAround) UpdateDive(data);
        if (isMoving) return;
        CountDown(ref delayJumpCountdown);
        CountDown(ref delayMoveSquidCountdown);
        CountDown(ref delayMoveAroundCountdown);
        CountDown(ref delayMoveSwapCountdown);
        if (IsBusy) return;
        if (IsAttackNear(data)) WindUp();
        Move(data, useDelayStart: true);
    }

    private void WindUp()
    {
        if (isWindingUp) return;
        isWindingUp = true;
        onWindUp?.Invoke();
    }

    /// <summary>Returns true if a countdown to an attack on the ship ends within <see cref="EnemyMovement.windUp"/> seconds.</summary>
    private bool IsAttackNear(EnemyMoveDataClassic data) =>
        PlayerShipSingleton.listShip.Count > 0 && !data.loopPath && !isFirstTimeAppear
        && (data.jumpToChar && delayJumpCountdown <= windUp
            || data.isSquidMove && delayMoveSquidCountdown <= windUp
            || data.isMoveAround && delayMoveAroundCountdown <= windUp && (isFirstTimeAround || data.isLoopMoveAround));

    private static void CountDown(ref float secondsLeft)
    {
        if (secondsLeft > 0f) secondsLeft -= Time.Delta;
    }

    private MoveTypeBasic ChooseMove(EnemyMoveDataClassic data)
    {
        if (IsBusy) return MoveTypeBasic.None;
        if (data.loopPath || isFirstTimeAppear) return MoveTypeBasic.Appear;
        // These moves need a ship as their target.
        if (PlayerShipSingleton.listShip.Count > 0)
        {
            if (data.jumpToChar && delayJumpCountdown <= 0f || data.hitToFly && hitted) return MoveTypeBasic.Jump;
            if (data.moveToChar) return MoveTypeBasic.MoveToChar;
            if (data.isSquidMove && delayMoveSquidCountdown <= 0f) return MoveTypeBasic.MoveSquid;
            if (data.isMoveAround && delayMoveAroundCountdown <= 0f && (isFirstTimeAround || data.isLoopMoveAround)) return MoveTypeBasic.MoveAround;
        }
        return data.isSwap && delayMoveSwapCountdown <= 0f ? MoveTypeBasic.Swap : MoveTypeBasic.None;
    }

    private void Appear(EnemyMoveDataClassic data)
    {
        var isFirst = isFirstTimeAppear;
        isFirstTimeAppear = false;
        if (!HasPath(data.totalPaths))
        {
            Log.Error("An enemy has no totalPaths to enter on, so it stays at its position.", this);
            isMoving = false;
        }
        else if (!data.loopPath && data.isNewAppear == 2) appearing = StartRoutine(GrowIn(data, data.totalPaths[^1]));
        else if (!data.loopPath && data.isNewAppear == 1) appearing = StartRoutine(WarpIn(data, data.totalPaths[^1]));
        else FlyIn(data, data.totalPaths, isFirst);
    }

    private void FlyIn(EnemyMoveDataClassic data, Vector2[] path, bool isFirst)
    {
        Owner.LocalPosition = path[0];
        if (isFirst) teleVfxLiteTemplate?.PlayAt(Owner.Position);
        currentTween = Owner.DoLocalPath(path, data.durationMove, data.isCurve ? PathKind.Curved : PathKind.Straight).SetEase(Ease.Linear)
            .OnComplete(() => isMoving = false);
    }

    private IEnumerator WarpIn(EnemyMoveDataClassic data, Vector2 position)
    {
        Owner.LocalPosition = OffScreenPosition;
        yield return new WaitSeconds(MathF.Max(data.durationMove - 1f, 0f));
        teleVfxTemplate?.PlayAt(position);
        yield return new WaitSeconds(0.2f);
        Owner.LocalPosition = position;
        isMoving = false;
    }

    private IEnumerator GrowIn(EnemyMoveDataClassic data, Vector2 position)
    {
        Owner.LocalPosition = OffScreenPosition;
        popMarkTemplate?.PlayAt(position, seconds: data.durationMove + 0.5f, parent: Owner.Object.Parent);
        yield return new WaitSeconds(data.durationMove);
        var collider = Owner.Object.Get<Collider>();
        if (collider is not null) collider.Enabled = false;
        Owner.LocalPosition = position;
        Owner.LocalScale = new Vector2(10f);
        currentTween = Owner.DoScale(1f, 0.4f).OnComplete(() =>
        {
            if (collider is not null) collider.Enabled = true;
            isMoving = false;
        });
    }

    private void Jump(EnemyMoveDataClassic data)
    {
        var (start, target) = (Owner.LocalPosition, GetShipPosition());
        removeLeapMark = leapMarkTemplate?.PlayUntilRemoved(target, Owner.Object.Parent);
        currentTween = Owner.DoLocalJump(target, start.Y + 1f, 1, data.durationHit).SetEase(Ease.OutSine).OnComplete(() =>
        {
            RemoveLeapMark();
            currentTween = Owner.DoLocalMove(start, 1f).SetEase(Ease.Linear).OnComplete(() =>
            {
                isMoving = false;
                delayJumpCountdown = data.delayJump;
                hitted = false;
            });
        });
    }

    private void RemoveLeapMark()
    {
        removeLeapMark?.Invoke();
        removeLeapMark = null;
    }

    private void ChargeAtShip(EnemyMoveDataClassic data)
    {
        var duration = MathF.Max(data.durationMoveToChar + Rng.Range(-1f, 1f), 0f);
        currentTween = Owner.DoLocalMove(GetShipPosition(), duration).SetEase(Ease.Linear).OnComplete(() => isMoving = false);
    }

    /// <summary>Rotates the enemy towards a random point near the ship, then moves the enemy there quickly.</summary>
    private void Dart(EnemyMoveDataClassic data)
    {
        var target = GetShipPosition() + new Vector2(Rng.Range(-2f, 2f), Rng.Range(-2f, 2f));
        currentTween = Owner.DoTurnTo(Vector2.UnitY.AngleTo(Owner.Position - target), 0.5f).OnComplete(() =>
        {
            var from = Owner.Position;
            var destination = ClampToScreen(from + Rng.Range(0.8f, 1.1f) * (target - from));
            var duration = MathF.Max(data.durationSquidMove + Rng.Range(-0.5f, 0.5f), 0f);
            currentTween = Owner.DoLocalMove(destination, duration).SetEase(Ease.InOutQuad).OnComplete(() =>
            {
                isMoving = false;
                delayMoveSquidCountdown = data.durationBetweenSquidMove;
            });
        });
    }

    /// <summary>Clamps a position to the screen. If clamped, also shifts it along the edge, so that the enemy does not stop there.</summary>
    private static Vector2 ClampToScreen(Vector2 position)
    {
        const float MaxX = 3.8f, MaxY = 6.27f;
        var x = Math.Clamp(position.X, -MaxX, MaxX);
        var y = position.Y - (position.X - x);
        var clampedY = Math.Clamp(y, -MaxY, MaxY);
        return new Vector2(Math.Clamp(x - (y - clampedY), -MaxX, MaxX), clampedY);
    }

    private void Dive()
    {
        isMovingAround = true;
        isFirstTimeAround = false;
        localOriginPosition = Owner.LocalPosition;
        timeAround = 0f;
    }

    /// <summary>Moves the enemy down past the ship and off the screen. The enemy then returns from above.</summary>
    private void UpdateDive(EnemyMoveDataClassic data)
    {
        timeAround += Time.Delta;
        if (timeAround < DiveTurnSeconds && PlayerShipSingleton.GetShipTransformRandom() is { } ship)
            Owner.RotateToward(Owner.Position - ship.Position, DiveTurnDegreesPerSecond * Time.Delta);
        Owner.Position -= new Vector2(0f, MathF.Min(DiveSpeed * Time.Delta, 1f));
        var screen = ScreenInWorld.Instance;
        var margin = screen.BoxSizeInWorld * 0.2f;
        if (screen.IsInScreen(Owner.Position, -margin)) return;
        isMoving = isMovingAround = false;
        delayMoveAroundCountdown = data.delayNextMoveAround;
        Owner.SetPositionAndRotation(Owner.Position with { Y = ReturnHeight }, 0f);
        currentTween = Owner.DoLocalMove(localOriginPosition, 1f);
    }

    private void Swap(EnemyMoveDataClassic data)
    {
        var others = Scenes.FindAll<EnemyMovementClassic>().FindAll(x => x != this && x.CanSwap);
        delayMoveSwapCountdown = data.nextSwap;
        if (others.Count == 0)
        {
            isMoving = false;
            return;
        }
        var partner = others[Rng.Range(0, others.Count)];
        var (here, there) = (Owner.LocalPosition, partner.Owner.LocalPosition);
        var distance = Vector2.Distance(here, there);
        var duration = (distance > 1.5f ? 2f : distance) / 1.1f;
        SwapTo(there, duration);
        partner.SwapTo(here, duration);
    }

    private void SwapTo(Vector2 destination, float duration)
    {
        isMoving = isSwapping = true;
        currentTween = Owner.DoLocalJump(destination, 1f, 1, duration).SetEase(Ease.OutSine).OnComplete(() => isMoving = isSwapping = false);
    }

    private Vector2 GetShipPosition() => PlayerShipSingleton.GetShipTransformRandom()?.Position ?? Owner.Position;
}
