using System.Collections;

namespace Boss;

/// <summary>Moves the boss to the horizontal centre of the screen, then fires.</summary>
public class Boss9_Attack1 : BossCombat_JustFire
{
    private Vector2? oldPosition;

    public required EnemyMovement enemyMovement;

    /// <summary>Speed in units per second.</summary>
    public float moveToAttackPointSpeed = 1f;

    /// <summary>Depends on the boss's distance from the centre, so it is only correct when the attack starts.</summary>
    public override float SecondsBeforeFirstShot => SecondsTo(AttackPoint) + 0.1f;

    private Transform Owner => enemyMovement.ownerTransform;

    private Vector2 AttackPoint => Owner.Position with { X = ScreenInWorld.Instance.Center.X };

    protected override void ExecuteStartCombat(bool useDelayStart) => Begin(MoveToCentreAndFire(useDelayStart));

    protected override void ExecuteEndCombat(bool isComplete)
    {
        base.ExecuteEndCombat(isComplete);
        // The old position is null if the attack ends before the boss has moved.
        if (oldPosition is not { } returnPosition) return;
        oldPosition = null;
        MoveTo(returnPosition).OnComplete(() =>
        {
            if (enemyMovement.EngineState == EngineState.Pausing) enemyMovement.ResumeMove();
        });
    }

    private IEnumerator MoveToCentreAndFire(bool useDelayStart)
    {
        enemyMovement.PauseMove();
        oldPosition = Owner.Position;
        MoveTo(AttackPoint);
        yield return new WaitSeconds(SecondsBeforeFirstShot);
        base.ExecuteStartCombat(useDelayStart);
    }

    private Tween MoveTo(Vector2 destination) => Owner.DoMove(destination, SecondsTo(destination)).SetEase(Ease.Linear);

    private float SecondsTo(Vector2 destination) => Vector2.Distance(Owner.Position, destination) / moveToAttackPointSpeed;
}

/// <summary>Closes two laser beams like scissors. The beams have no warning of their own, so the boss's animation must warn the player.</summary>
public class Boss9_Attack2 : BossLaserCombat
{
    private const float HalfGapDegrees = 3f, HoldSeconds = 0.75f;

    public required Transform ownerTransform;
    public required SceneObject laserLeft;
    public required SceneObject laserRight;
    public float rotateDuration = 1f;

    protected override IEnumerable<SceneObject> BeamObjects => [laserLeft, laserRight];

    protected override IEnumerator AttackTimeline()
    {
        laserLeft.Transform.Up = -ownerTransform.Right;
        laserRight.Transform.Up = ownerTransform.Right;
        SetActive(true, laserLeft, laserRight);
        PlayLoopSound();
        laserLeft.Transform.DoYRotate((-Transform.Up).Rotated(HalfGapDegrees), rotateDuration);
        laserRight.Transform.DoYRotate((-Transform.Up).Rotated(-HalfGapDegrees), rotateDuration);
        yield return new WaitSeconds(rotateDuration + HoldSeconds);
    }
}

/// <summary>Fires several waves of shots. Only some of the guns aim at the ship.</summary>
public class Boss9_Attack3 : BossCombat
{
    private const float AimSeconds = 0.15f, TurnBackSeconds = 0.25f;

    public TargetSensor? sensor;
    public List<Gun> listGunAim = [];
    public List<Gun> listGunNoAim = [];
    public int numberWave = 4;
    public float restTimeBetweenWave = 0.5f;

    public override float SecondsBeforeFirstShot => AimSeconds;

    protected override IEnumerator AttackTimeline()
    {
        var target = sensor?.FindTarget();
        for (var wave = 0; wave < numberWave; wave++)
        {
            yield return BossAimTargetUtility.DoYRotateToTarget(listGunAim, target, AimSeconds).WaitForCompletion();
            FireForce(listGunAim);
            FireForce(listGunNoAim);
            yield return EndOf(listGunAim);
            yield return EndOf(listGunNoAim);
            yield return new WaitSeconds(restTimeBetweenWave);
        }
        listGunAim.DoYRotate(-Vector2.UnitY, TurnBackSeconds);
        yield return new WaitSeconds(TurnBackSeconds);
    }
}

public class Boss9_Attack4 : BossCombat_AimWhileFire;

/// <summary>Fires several waves of shots. Before each wave, the whole boss rotates to aim at the ship.</summary>
public class Boss9_Attack5 : BossAimingCombat
{
    private const float AimSeconds = 0.15f, TurnBackSeconds = 0.25f;

    public required Transform ownerTransform;
    public int numberWave = 5;
    public float restTimeBetweenWave = 1f;

    public override float SecondsBeforeFirstShot => AimSeconds;

    protected override IEnumerator AttackTimeline()
    {
        var target = FindTarget();
        for (var wave = 0; wave < numberWave; wave++)
        {
            yield return ownerTransform.DoYRotate(-BossAimTargetUtility.GetDirectionToTarget(ownerTransform.Position, target), AimSeconds)
                .WaitForCompletion();
            FireForce(listGun);
            yield return EndOf(listGun);
            yield return new WaitSeconds(restTimeBetweenWave);
        }
        ownerTransform.DoYRotate(Vector2.UnitY, TurnBackSeconds);
        yield return new WaitSeconds(TurnBackSeconds);
    }
}
