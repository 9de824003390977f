using System.Collections;

namespace Vantoria.Battle;

/// <summary>Fires two guns alternately.</summary>
public class MiniBoss1_Combat : EnemyCombat_UseOriginalData
{
    public required Gun gun1;
    public float restTime1 = 2f;
    public required Gun gun2;
    public float restTime2 = 3f;

    protected override void ExecuteStartCombat(bool useDelayStart) => StartRoutine(Timeline(useDelayStart));

    private IEnumerator Timeline(bool useDelayStart)
    {
        if (StartDelay(useDelayStart) is { } delay) yield return delay;
        while (true)
        {
            gun1.FireForce();
            yield return new WaitSeconds(restTime1);
            gun2.FireForce();
            yield return new WaitSeconds(restTime2);
        }
    }
}

/// <summary>Fires one gun at its own fire rate. The gun keeps firing after this attack ends.</summary>
public class MiniBoss3_Combat : EnemyCombat_UseOriginalData
{
    public required Gun gun1;

    protected override void ExecuteStartCombat(bool useDelayStart)
    {
        gun1.autoFire = true;
        gun1.lastEngineStopTime = ObjectEngine.Never;
    }
}

/// <summary>Alternates between two guns while black holes open near the mini boss and the ship.</summary>
public class MiniBoss5_Combat : EnemyCombat_UseOriginalData
{
    private const float MinShipDistance = 0.75f, Jitter = 0.4f, ShipOffset = 1.5f, OpeningSeconds = 0.5f;

    public float firstDelayTiaDanVaDanTia = 1f;
    public required Gun gunDanToa;
    public float restTimeDanToa = 2f;
    public required GunUseBulletData gunTiaDan;
    public float restTimeTiaDan = 3f;
    public float restTimeHoDen = 5f;
    public float firstDelayHoDen = 4f;
    public float blackHoleAnimationTime = 3f;
    public required SceneObject blackHoleIn1;
    public required SceneObject blackHoleIn2;

    /// <summary>First of the two black holes next to the ship.</summary>
    public required SceneObject blackHoleOut1;

    public required SceneObject blackHoleOut2;

    protected override void ExecuteStartCombat(bool useDelayStart)
    {
        StartRoutine(CombatDanToaVaTiaDan(useDelayStart));
        StartRoutine(CombatHoDen(useDelayStart));
    }

    protected override void ExecuteEndCombat(bool isComplete)
    {
        SetActiveBlackHoleIn(false);
        SetActiveBlackHoleOut(false);
    }

    // The black holes next to the ship are not children of the boss, so they must be destroyed separately.
    protected override void OnDestroyed()
    {
        if (blackHoleOut1.IsAlive()) blackHoleOut1.Destroy();
        if (blackHoleOut2.IsAlive()) blackHoleOut2.Destroy();
    }

    public void SetActiveBlackHoleIn(bool active) => blackHoleIn1.Active = blackHoleIn2.Active = active;

    public void SetActiveBlackHoleOut(bool active)
    {
        if (active)
        {
            var ship = PlayerShipSingleton.GetShipTransformRandom();
            if (ship is null) Log.Info("Black hole ko có target để tấn công!");
            var target = ship?.Position ?? ScreenInWorld.Instance.Center;
            SetBlackHoleOutPos(blackHoleOut1, target, new Vector2(-ShipOffset));
            SetBlackHoleOutPos(blackHoleOut2, target, new Vector2(ShipOffset, -ShipOffset));
        }
        blackHoleOut1.Active = blackHoleOut2.Active = active;
    }

    /// <summary>Places a black hole diagonally next to the target, on a side with enough space before the screen's edge.</summary>
    public static void SetBlackHoleOutPos(SceneObject hole, Vector2 target, Vector2 offset)
    {
        if (hole.Parent is not null) hole.SetParent(null);
        foreach (var side in (Vector2[])[Vector2.One, new(-1f, 1f), new(1f, -1f), -Vector2.One])
        {
            var position = ScreenInWorld.Instance.ClampPosInScreen(target + offset * side);
            if (MathF.Abs(position.X - target.X) <= MinShipDistance || MathF.Abs(position.Y - target.Y) <= MinShipDistance) continue;
            hole.Transform.Position = position + new Vector2(Rng.Range(-Jitter, Jitter), Rng.Range(-Jitter, Jitter));
            SetBlackHoleOutRotation(hole, target, position);
            return;
        }
    }

    /// <summary>Rotates or mirrors a black hole so that its sprite points towards the target.</summary>
    private static void SetBlackHoleOutRotation(SceneObject hole, Vector2 target, Vector2 position)
    {
        // The unrotated sprite points to the top right.
        var (isTargetRight, isTargetAbove) = (target.X > position.X, target.Y > position.Y);
        hole.Transform.LocalScale = Vector2.Abs(hole.Transform.LocalScale) * new Vector2(!isTargetRight && isTargetAbove ? -1f : 1f, 1f);
        hole.Transform.Rotation = isTargetAbove ? 0f : isTargetRight ? -90f : 180f;
    }

    private IEnumerator CombatDanToaVaTiaDan(bool useDelayStart)
    {
        if (StartDelay(useDelayStart) is { } delay) yield return delay;
        yield return new WaitSeconds(firstDelayTiaDanVaDanTia);
        while (true)
        {
            gunDanToa.FireForce();
            yield return new WaitSeconds(restTimeDanToa);
            gunTiaDan.FireForce();
            yield return new WaitSeconds(restTimeTiaDan);
        }
    }

    private IEnumerator CombatHoDen(bool useDelayStart)
    {
        if (StartDelay(useDelayStart) is { } delay) yield return delay;
        yield return new WaitSeconds(firstDelayHoDen);
        while (true)
        {
            SetActiveBlackHoleIn(true);
            yield return new WaitSeconds(OpeningSeconds);
            SetActiveBlackHoleOut(true);
            yield return new WaitSeconds(blackHoleAnimationTime);
            SetActiveBlackHoleIn(false);
            SetActiveBlackHoleOut(false);
            yield return new WaitSeconds(restTimeHoDen);
        }
    }
}

/// <summary>Fires bursts of homing bullets and turns a shield on and off.</summary>
public class MiniBoss9_Combat : EnemyCombat_UseOriginalData
{
    private Routine? crAttack;
    private Routine? crShield;
    private bool isShielded;

    public required GunHomingBullet homingGun;
    public int numberBullet = 5;
    public float fireRate = 10f;
    public float restTimeFire = 4f;
    public required ObjectDamageable objectDamageable;
    public required ParticleEmitter shieldEffect;
    public float shieldDuration = 3f;
    public float restTimeShield = 5f;

    /// <summary>Raised at the start of each burst of bullets, for example to play an animation.</summary>
    public Action<MiniBoss9_Combat>? onBurst;

    public void ClearRoutinesCombat()
    {
        crAttack?.Stop();
        crShield?.Stop();
        crAttack = crShield = null;
        SetShield(false);
    }

    protected override void ExecuteStartCombat(bool useDelayStart)
    {
        ClearRoutinesCombat();
        crAttack = StartRoutine(AttackTimeline(useDelayStart));
        crShield = StartRoutine(ShieldTimeline(useDelayStart));
    }

    protected override void ExecuteEndCombat(bool isComplete) => ClearRoutinesCombat();

    private void SetShield(bool on)
    {
        if (isShielded == on) return;
        isShielded = on;
        objectDamageable.invulnerableCount += on ? 1 : -1;
        shieldEffect.Object.Active = on;
        if (on) shieldEffect.Play();
    }

    private IEnumerator AttackTimeline(bool useDelayStart)
    {
        if (StartDelay(useDelayStart) is { } delay) yield return delay;
        while (true)
        {
            onBurst?.TryInvoke(this, this);
            for (var i = 0; i < numberBullet; i++)
            {
                homingGun.Transform.Up = homingGun.FindTarget() is { } target ? target.Transform.Position - Transform.Position : -Transform.Up;
                homingGun.FireForce();
                yield return new WaitSeconds(1f / fireRate);
            }
            yield return new WaitSeconds(restTimeFire);
        }
    }

    private IEnumerator ShieldTimeline(bool useDelayStart)
    {
        if (StartDelay(useDelayStart) is { } delay) yield return delay;
        yield return new WaitSeconds(restTimeShield);
        while (true)
        {
            SetShield(true);
            yield return new WaitSeconds(shieldDuration);
            SetShield(false);
            yield return new WaitSeconds(restTimeShield);
        }
    }
}
