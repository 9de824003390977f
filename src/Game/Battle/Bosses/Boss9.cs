using System.Collections;

namespace Boss;

/// <summary>Moves the boss to the horizontal centre of the screen, then fires. The boss only moves back after the attack has ended.</summary>
public class Boss9_Attack1 : BossCombat_JustFire
{
    private Vector2? oldPosition;

    public required EnemyMovement enemyMovement;

    /// <summary>Units per second.</summary>
    public float moveToAttackPointSpeed = 1f;

    private Transform Owner => enemyMovement.ownerTransform;

    protected override void ExecuteStartCombat(bool useDelayStart) => Begin(GlideAndFire(useDelayStart));

    protected override void ExecuteEndCombat(bool isComplete)
    {
        base.ExecuteEndCombat(isComplete);
        // Null if the attack ends before the boss has left its position.
        if (oldPosition is not { } place) return;
        oldPosition = null;
        GlideTo(place, out _).OnComplete(() =>
        {
            if (enemyMovement.EngineState == EngineState.Pausing) enemyMovement.ResumeMove();
        });
    }

    private IEnumerator GlideAndFire(bool useDelayStart)
    {
        enemyMovement.PauseMove();
        var place = Owner.Position;
        oldPosition = place;
        GlideTo(place with { X = ScreenInWorld.Instance.Center.X }, out var seconds);
        yield return new WaitSeconds(seconds + 0.1f);
        base.ExecuteStartCombat(useDelayStart);
    }

    private Tween GlideTo(Vector2 place, out float seconds)
    {
        seconds = Vector2.Distance(Owner.Position, place) / moveToAttackPointSpeed;
        return Owner.DoMove(place, seconds).SetEase(Ease.Linear);
    }
}

/// <summary>
/// Closes two laser beams like scissors, leaving a gap right below the boss. The beams have no warning of their own: the boss's blades must glow
/// first.
/// </summary>
public class Boss9_Attack2 : BossLaserCombat
{
    private const float HalfGap = 3f, Stay = 0.75f;

    public required Transform ownerTransform;
    public required SceneObject laserLeft;
    public required SceneObject laserRight;
    public float rotateDuration = 1f;

    protected override IEnumerable<SceneObject> Lights => [laserLeft, laserRight];

    protected override IEnumerator AttackTimeline()
    {
        laserLeft.Transform.Up = -ownerTransform.Right;
        laserRight.Transform.Up = ownerTransform.Right;
        Switch(true, laserLeft, laserRight);
        Hum();
        laserLeft.Transform.DoYRotate((-Transform.Up).Rotated(HalfGap), rotateDuration);
        laserRight.Transform.DoYRotate((-Transform.Up).Rotated(-HalfGap), rotateDuration);
        yield return new WaitSeconds(rotateDuration + Stay);
    }
}

/// <summary>Fires waves of shots from aimed guns and from guns with a fixed direction.</summary>
public class Boss9_Attack3 : BossCombat
{
    private const float AimSeconds = 0.15f, TurnBackSeconds = 0.25f;

    public TargetSensor? sensor;
    public List<Gun> listGunAim = [];
    public List<Gun> listGunNoAim = [];
    public int numberWave = 4;
    public float restTimeBetweenWave = 0.5f;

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

/// <summary>Aims by rotating the whole boss.</summary>
public class Boss9_Attack5 : BossAimingCombat
{
    private const float AimSeconds = 0.15f, TurnBackSeconds = 0.25f;

    public required Transform ownerTransform;
    public int numberWave = 5;
    public float restTimeBetweenWave = 1f;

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
