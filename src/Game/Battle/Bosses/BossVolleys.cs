using System.Collections;

namespace Boss;

/// <summary>Two rings, then a fan shot by shot.</summary>
public class Boss4_Attack4 : BossCombat
{
    public required GunRadiateBullet gunRadiate1;
    public required GunRadiateBullet gunRadiate2;
    public required GunMultiBarrelBullet gunCenter;
    public int numberFire = 3;

    /// <summary>Shots a second of the gun in the middle.</summary>
    public float fireRate = 5f;

    public float gunCenterStepAngle = 15f;

    protected override IEnumerator AttackTimeline()
    {
        FireForce(gunRadiate1);
        FireForce(gunRadiate2);
        var startAngle = gunCenterStepAngle * (1 - numberFire) * 0.5f;
        for (var i = 0; i < numberFire; i++)
        {
            gunCenter.Transform.Up = (-Vector2.UnitY).Turned(startAngle + gunCenterStepAngle * i);
            FireForce(gunCenter);
            yield return new WaitSeconds(1f / fireRate);
        }
    }
}

/// <summary>Glides to the middle, fires, and glides back when the attack is over already.</summary>
public class Boss9_Attack1 : BossCombat_JustFire
{
    private Vector2? oldPosition;

    public required EnemyMovement enemyMovement;

    /// <summary>Units a second.</summary>
    public float moveToAttackPointSpeed = 1f;

    private Transform Owner => enemyMovement.ownerTransform;

    protected override void ExecuteStartCombat(bool useDelayStart)
    {
        crAttack?.Stop();
        crAttack = StartRoutine(GlideAndFire(useDelayStart));
    }

    protected override void ExecuteEndCombat(bool isComplete)
    {
        base.ExecuteEndCombat(isComplete);
        // A boss who dies without having left his place has none to go back to.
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

/// <summary>Waves of aimed guns together with guns that stand still.</summary>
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
            BossAimTargetUtility.DoYRotateToTarget(listGunAim, target, AimSeconds);
            yield return new WaitSeconds(AimSeconds);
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

/// <summary>Aims with her whole body.</summary>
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
            ownerTransform.DoYRotate(-BossAimTargetUtility.GetDirectionToTarget(ownerTransform.Position, target), AimSeconds);
            yield return new WaitSeconds(AimSeconds);
            FireForce(listGun);
            yield return EndOf(listGun);
            yield return new WaitSeconds(restTimeBetweenWave);
        }
        ownerTransform.DoYRotate(Vector2.UnitY, TurnBackSeconds);
        yield return new WaitSeconds(TurnBackSeconds);
    }
}

/// <summary>Boomerangs, each home later than the one before it. Nearly beaten, he throws them gun by gun.</summary>
public class Boss19_Attack6 : BossCombat
{
    private const float NearlyBeaten = 0.3f, RestBetweenGuns = 1.5f, TurnBackSeconds = 0.25f;

    public TargetSensor? sensor;
    public required ObjectAttribute objectAttribute;
    public List<GunOneForAllReverse> listGun = [];

    /// <summary>How much later the last one of a barrel turns back than the first.</summary>
    public float increaseReverseDelay = 2f;

    protected override void OnWake()
    {
        base.OnWake();
        foreach (var gun in listGun) gun.Events.OnCreateOneBullet.AddListener(OnCreateOneBullet);
    }

    protected override IEnumerator AttackTimeline()
    {
        var target = sensor?.FindTarget();
        var gunByGun = objectAttribute.ListAttribute.GetFillValueNormalized(AttributeId.Hp) <= NearlyBeaten;
        foreach (var gun in listGun)
        {
            gun.Transform.Up = BossAimTargetUtility.GetDirectionToTarget(gun.Transform.Position, target);
            FireForce(gun);
            if (gunByGun) yield return new WaitSeconds(RestBetweenGuns);
        }
        yield return EndOf(listGun);
        listGun.DoYRotate(-Vector2.UnitY, TurnBackSeconds);
        yield return new WaitSeconds(TurnBackSeconds);
    }

    private void OnCreateOneBullet(CreateOneBulletEventData data)
    {
        if (data.creationData.bullet is BulletReverse bullet) bullet.reverseDelay += increaseReverseDelay * data.creationData.bulletProgress;
    }
}

/// <summary>Saws that draw back, each further than the one before it. Their way leads past the edge: let them ignore the border.</summary>
public class Boss20_Attack3 : BossCombat_JustFire
{
    /// <summary>How much further the last one of a barrel draws back than the first.</summary>
    public float increaseBackDistance = 5f;

    protected override void OnWake()
    {
        base.OnWake();
        foreach (var gun in listGun.OfType<GunOneForAllBackThenForward>()) gun.Events.OnCreateOneBullet.AddListener(OneCreateOneBullet);
    }

    private void OneCreateOneBullet(CreateOneBulletEventData data)
    {
        if (data.creationData.bullet is BulletBackThenForward bullet) bullet.backDistance += increaseBackDistance * data.creationData.bulletProgress;
    }
}

/// <summary>The same saws, crossing.</summary>
public class Boss20_Attack5 : Boss20_Attack3;

/// <summary>Drives laps while its guns fire, and comes back to where it was. Killed on its way, it drives on until it bursts.</summary>
public class Boss28_Attack1 : BossGunCombat
{
    private const float Near = 0.25f;
    private bool isMoving;
    private int currentPointIndex;
    private Vector2 oldPos;

    public required Transform owner;
    public required EnemyMovement movement;
    public List<Vector2> listMovePoint = [];

    /// <summary>Units a second.</summary>
    public float moveSpeed = 3f;

    /// <summary>-1 without points.</summary>
    public int GetPointIndexNearestCurrentPos() =>
        listMovePoint.Count == 0 ? -1 : listMovePoint.IndexOf(listMovePoint.MinBy(x => Vector2.DistanceSquared(x, owner.Position)));

    protected override IEnumerator AttackTimeline()
    {
        FireForce(listGun);
        StartMove();
        yield return EndOf(listGun);
        for (var back = EndMove(); back.MoveNext();) yield return back.Current;
    }

    protected override void OnUpdate()
    {
        if (!isMoving || currentPointIndex < 0) return;
        if (IsNear(listMovePoint[currentPointIndex])) currentPointIndex = (currentPointIndex + 1) % listMovePoint.Count;
        DriveTo(listMovePoint[currentPointIndex]);
    }

    private void StartMove()
    {
        movement.PauseMove();
        oldPos = owner.Position;
        currentPointIndex = GetPointIndexNearestCurrentPos();
        isMoving = true;
    }

    private IEnumerator EndMove()
    {
        isMoving = false;
        while (true)
        {
            DriveTo(oldPos);
            if (IsNear(oldPos)) break;
            yield return null;
        }
        if (movement.EngineState == EngineState.Pausing) movement.ResumeMove();
    }

    private bool IsNear(Vector2 point) => Vector2.Distance(owner.Position, point) < Near;

    private void DriveTo(Vector2 point)
    {
        var way = point - owner.Position;
        var step = moveSpeed * Time.Delta;
        owner.Position = way.Length() <= step ? point : owner.Position + way.Direction * step;
    }
}
