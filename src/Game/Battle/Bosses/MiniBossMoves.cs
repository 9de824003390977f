using System.Collections;

namespace Vantoria.Battle;

/// <summary>Controls two connected bodies that close in on each other, then strike with lightning.</summary>
public class MiniBoss2_Combat : EnemyCombat_UseOriginalData
{
    /// <summary>Half the distance between the two bodies when they strike.</summary>
    private const float StrikeOffset = 0.5f;

    public SceneObject? body1;
    public SceneObject? body2;
    public float distanceBetweenBody = 5f;

    /// <summary>Lightning that connects <see cref="body1"/> and <see cref="body2"/>.</summary>
    public required SceneObject horzThunderObject;

    public required SceneObject horzThunderPointA;
    public required SceneObject horzThunderPointB;
    public required BoxCollider horzThunderCollider;
    public float verticalThunderPerSeconds = 4f;
    public float verticalThunderDuration = 1f;
    public float moveToAttackPointDuration = 1f;
    public SceneObject? vertThunder1;
    public SceneObject? vertThunder2;

    private static bool Exists([System.Diagnostics.CodeAnalysis.NotNullWhen(true)] SceneObject? body) => body.IsAlive() && body.ActiveInHierarchy;

    protected override void ExecuteStartCombat(bool useDelayStart)
    {
        if (!Exists(body1) && !Exists(body2)) return;
        StartRoutine(Timeline(useDelayStart));
    }

    protected override void OnUpdate()
    {
        var joined = Exists(body1) && Exists(body2);
        horzThunderObject.Active = joined;
        if (!joined) return;
        var (a, b) = (body1!.Transform.Position, body2!.Transform.Position);
        horzThunderPointA.Transform.Position = a;
        horzThunderPointB.Transform.Position = b;
        horzThunderCollider.Transform.Position = (a + b) / 2f;
        horzThunderCollider.Size = horzThunderCollider.Size with { X = MathF.Max(0.01f, Vector2.Distance(a, b) - 0.5f) };
    }

    private IEnumerator Timeline(bool useDelayStart)
    {
        if (StartDelay(useDelayStart) is { } delay) yield return delay;
        yield return MoveApart();
        while (true)
        {
            yield return new WaitSeconds(verticalThunderPerSeconds);
            var column = Rng.Range(-distanceBetweenBody / 2f, distanceBetweenBody / 2f);
            yield return MoveTo(column - StrikeOffset, column + StrikeOffset);
            SetVerticalThunder(true);
            yield return new WaitSeconds(verticalThunderDuration);
            SetVerticalThunder(false);
            yield return MoveApart();
        }
    }

    private WaitSeconds MoveApart() => MoveTo(-distanceBetweenBody / 2f, distanceBetweenBody / 2f);

    private WaitSeconds MoveTo(float x1, float x2)
    {
        if (body1.IsAlive()) body1.Transform.DoLocalMoveX(x1, moveToAttackPointDuration).SetEase(Ease.Linear);
        if (body2.IsAlive()) body2.Transform.DoLocalMoveX(x2, moveToAttackPointDuration).SetEase(Ease.Linear);
        return new WaitSeconds(moveToAttackPointDuration);
    }

    private void SetVerticalThunder(bool active)
    {
        // A lightning bolt is destroyed together with the body part it is attached to.
        if (vertThunder1.IsAlive()) vertThunder1.Active = active;
        if (vertThunder2.IsAlive()) vertThunder2.Active = active;
    }
}

/// <summary>Places bullets at random positions across the screen. They wait there, then fly at the ship.</summary>
public class MiniBoss4_Combat : MiniBossRepeating
{
    private const float SecondsBetweenBullets = 0.35f, EdgeMargin = 1f, BulletDamage = 10f;

    public required Transform ownerTransform;
    public required ObjectAttribute objectAttribute;

    /// <summary>Volleys per second, for example 0.1 for one volley every ten seconds.</summary>
    public float fireRate = 0.1f;

    public float bulletPerFire = 4f;
    public required Template<AimBullet> aimBulletTemplate;

    /// <summary>Layer mask of the possible targets.</summary>
    public int targetLayer = LayerLibrary.PlayerMask;

    protected override IEnumerator RunRound()
    {
        for (var i = 0; i < bulletPerFire; i++)
        {
            shotSFX?.PlayIfNotInFrame(Transform.Position);
            var screen = ScreenInWorld.Instance;
            var position = new Vector2(screen.Center.X + Rng.Range(screen.minPosX + EdgeMargin, screen.maxPosX - EdgeMargin),
                ownerTransform.Position.Y + Rng.Range(-2, 2));
            aimBulletTemplate.FirePrepared(ownerTransform.Position, objectAttribute, BulletDamage, position - ownerTransform.Position, position,
                screen.FindOneInScreen(targetLayer));
            yield return new WaitSeconds(SecondsBetweenBullets);
        }
        yield return new WaitSeconds(1f / fireRate);
    }
}

/// <summary>Fires in random directions, but only while the mini boss stands still.</summary>
public class MiniBoss8_Combat : MiniBossRepeating
{
    /// <summary>Maximum speed, in units per second, at which the mini boss counts as standing still.</summary>
    private const float MaxStillSpeed = 0.6f;

    private const float BulletDamage = 10f;
    private bool moving;
    private Vector2 lastPos;

    public required ObjectAttribute objectAttribute;
    public float numberBullet = 10f;
    public float fireRate = 5f;
    public float minBulletSpeed = 6f;
    public float maxBulletSpeed = 12f;
    public float restTime = 4f;
    public required Template<Bullet> bulletTemplate;

    protected override void OnUpdate()
    {
        // While time is stopped, an unchanged position does not mean that the mini boss stands still.
        if (Time.Delta <= 0f) return;
        moving = Vector2.Distance(Transform.Position, lastPos) > MaxStillSpeed * Time.Delta;
        lastPos = Transform.Position;
    }

    protected override WaitUntil WaitForRound() => new(() => !moving);

    protected override IEnumerator RunRound()
    {
        for (var i = 0; i < numberBullet; i++)
        {
            shotSFX?.PlayIfNotInFrame(Transform.Position);
            var bullet = bulletTemplate.Create(Transform.Position);
            bullet.bulletSpeed = Rng.Range(minBulletSpeed, maxBulletSpeed);
            DamageMessageCreator.FillWithPowerLevel(bullet.damageMessage ??= new DamageMessage(), objectAttribute, BulletDamage);
            bullet.Fire(Transform.Up.Rotated(Rng.Range(0, 360)));
            yield return new WaitSeconds(1f / fireRate);
        }
        yield return new WaitSeconds(restTime);
    }
}

/// <summary>Places rings of bullets around the mini boss. The bullets wait there, then fly outwards.</summary>
public class MiniBoss10_Combat : MiniBossRepeating
{
    private const float Jitter = 0.5f, BulletDamage = 10f;

    public required ObjectAttribute objectAttribute;
    public float restTime = 5f;

    /// <summary>Number of bullet rings per second while the boss is not resting.</summary>
    public float fireRate = 10f;

    public float preparedPosRadius = 3f;
    public int numberOfBarrel = 4;
    public int numberBulletPerBarrel = 4;
    public float angleStep = 5f;
    public required Template<AimBulletAdvanced> aimBulletTemplate;

    protected override void ExecuteEndCombat(bool isComplete) => StopAllRoutines();

    protected override IEnumerator RunRound()
    {
        for (var i = 0; i < numberBulletPerBarrel; i++)
        {
            shotSFX?.PlayIfNotInFrame(Transform.Position);
            for (var j = 0; j < numberOfBarrel; j++)
            {
                var direction = Transform.Up.Rotated(360f / numberOfBarrel * j + angleStep * i);
                var position = Transform.Position + direction * (preparedPosRadius + Rng.Range(-Jitter, Jitter));
                aimBulletTemplate.FirePrepared(Transform.Position, objectAttribute, BulletDamage, direction, position);
            }
            yield return new WaitSeconds(1f / fireRate);
        }
        yield return new WaitSeconds(restTime);
    }
}

/// <summary>Makes the mini boss dive and explode into a ring of bullets.</summary>
public class MiniBoss11_Combat : EnemyCombat_UseOriginalData
{
    private Routine? crCombat;

    public required Transform ownerTransform;
    public required EnemyDead enemyDead;
    public required GunRadiateBullet gun;
    public float preparedPosY = 2f;
    public float moveToPreparedPosDuration = 2f;
    public Curve moveToPreparedPosEase = Curve.EaseInOut;
    public float preparedTime = 1f;

    /// <summary>Y position to which the mini boss dives before it explodes.</summary>
    public float deadPosY = 4f;

    public float moveToDeadPosSpeed = 5f;

    protected override void OnWake()
    {
        base.OnWake();
        enemyDead.onDead.AddListener(_ => gun.FireForce());
    }

    protected override void ExecuteStartCombat(bool useDelayStart)
    {
        crCombat?.Stop();
        crCombat = StartRoutine(CombatTimeline(useDelayStart));
    }

    protected override void ExecuteEndCombat(bool isComplete) => crCombat?.Stop();

    private IEnumerator CombatTimeline(bool useDelayStart)
    {
        if (StartDelay(useDelayStart) is { } delay) yield return delay;
        ownerTransform.DoLocalMoveY(preparedPosY, moveToPreparedPosDuration).SetEase(moveToPreparedPosEase.At);
        yield return new WaitSeconds(moveToPreparedPosDuration + preparedTime);
        var seconds = MathF.Max(0f, ownerTransform.Position.Y - deadPosY) / moveToDeadPosSpeed;
        ownerTransform.DoLocalMoveY(deadPosY, seconds).SetEase(Ease.Linear);
        yield return new WaitSeconds(seconds);
        enemyDead.Dead(ownerTransform.Object);
    }
}
