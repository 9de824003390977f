using System.Collections;

namespace Vantoria.Battle;

/// <summary>Base class for all guns. Overrides of <see cref="ExecuteFire"/> must call <see cref="EndFire"/> when the shot is over.</summary>
public abstract class Gun : ObjectEngine
{
    // Without this tolerance, rounding errors would fire some shots one frame late.
    private const float TimeTolerance = 0.0005f;

    /// <summary>Number of shots per second. At 0, only <see cref="FireForce"/> fires the gun.</summary>
    public float fireRate = 5f;

    /// <summary>True if the gun fires automatically whenever its cooldown is over.</summary>
    public bool autoFire;

    // Seconds by which the last shot was late. The next one comes that much earlier.
    private float shotDelay;

    public float lastTimeStartFire
    {
        get => lastEngineStartTime;
        set => lastEngineStartTime = value;
    }

    public float lastTimeEndFire
    {
        get => lastEngineStopTime;
        set => lastEngineStopTime = value;
    }

    public bool Fire()
    {
        if (!IsCanFire()) return false;
        shotDelay = CalculateDelay();
        return StartEngine(Time.Now, EngineParameters.None);
    }

    /// <summary>Fires regardless of the fire rate, even if the previous shot has not ended yet.</summary>
    public void FireForce()
    {
        shotDelay = 0f;
        StartEngineForce(Time.Now, EngineParameters.None);
    }

    /// <summary>Copies the cooldown of another gun, so that switching guns does not skip the cooldown.</summary>
    public void CopyCooldownFrom(Gun other)
    {
        lastTimeEndFire = other.lastTimeEndFire;
        shotDelay = other.shotDelay;
    }

    public void EndFire() => QueueStopEngine(Time.Now, EngineParameters.None);

    public override bool StartEngine() => Fire();

    public override bool StopEngine()
    {
        EndFire();
        return true;
    }

    protected virtual void OnGunAwake() { }
    protected virtual void OnGunStart() { }
    protected virtual void OnGunEnable() { }

    /// <summary>Called when the gun is disabled. If a shot was in progress, it has already been stopped.</summary>
    protected virtual void OnGunDisable() { }

    protected virtual void OnGunDestroy() { }
    protected virtual void OnGunUpdate() { }

    public virtual bool IsCanFire() => fireRate > 0f && HasPassed(lastTimeEndFire, 1f / fireRate - shotDelay) && !IsRunning;

    protected abstract void ExecuteFire();

    protected virtual void ExecuteEndFire() { }

    protected static bool HasPassed(float since, float seconds)
    {
        var now = Time.Now;
        // After hours of play, float times are imprecise. Tolerate an error of one float increment, or guns would skip shots.
        var tick = MathF.BitIncrement(now) - now;
        return now - since >= seconds - TimeTolerance - tick;
    }

    /// <summary>Returns the wait between volleys. A rate of 0 means one volley per frame.</summary>
    protected static WaitSeconds VolleyGap(float rate) => new(rate > 0f ? 1f / rate : 0f);

    /// <summary>Runs a volley as a coroutine. Calls <see cref="EndFire"/> when the coroutine finishes or throws an exception.</summary>
    protected Routine RunVolley(IEnumerator volley)
    {
        Routine? routine = null;
        routine = StartRoutine(RunThen(volley, () =>
        {
            shotDelay = MathF.Min(shotDelay + (routine?.OverrunSeconds ?? 0f), Time.Delta);
            EndFire();
        }));
        // On an inactive gun, the routine ends without running its volley, so end the shot here.
        if (routine.IsDone) EndFire();
        return routine;
    }

    // Returns the seconds by which this shot is late. 0 if the gun was idle before.
    private float CalculateDelay()
    {
        var waited = Time.Now - lastTimeEndFire - 1f / fireRate;
        return waited > Time.Delta + TimeTolerance ? 0f : Math.Clamp(waited + shotDelay, 0f, Time.Delta);
    }

    protected override bool ExecuteStartEngine(EngineParameters parameters)
    {
        if (!SafeCall.Run(static gun => gun.ExecuteFire(), this, this)) EndFire();
        return true;
    }

    protected override bool ExecuteStopEngine(EngineParameters parameters)
    {
        ExecuteEndFire();
        return true;
    }

    protected sealed override void OnWake() => OnGunAwake();

    protected sealed override void OnStart() => OnGunStart();

    protected sealed override void OnEnabled() => OnGunEnable();

    protected sealed override void OnDisabled()
    {
        // The gun's coroutines stop with its object, so they cannot end the shot themselves.
        if (IsRunning) EndFire();
        OnGunDisable();
    }

    protected sealed override void OnDestroyed() => OnGunDestroy();

    protected sealed override void OnUpdate()
    {
        if (autoFire) Fire();
        OnGunUpdate();
    }
}

/// <summary>Base class for guns whose bullets are defined by rows of bullet data.</summary>
public abstract class GunUseBulletData : Gun
{
    /// <summary>Rows of bullet data. Replaced when the owner's bullet level changes.</summary>
    public IReadOnlyList<BulletData> listBulletData = [];

    /// <summary>Replaces the bullet data, and optionally sets the fire rate from its first row.</summary>
    public void SetBulletData(IReadOnlyList<BulletData> rows, bool withFireRate)
    {
        listBulletData = rows;
        if (withFireRate && rows.Count > 0) SetFireRateFrom(rows[0]);
    }

    /// <summary>Sets the fire rate in shots per second. Converts the row's fireRate, which is in seconds per shot.</summary>
    public void SetFireRateFrom(BulletData row) => fireRate = row.fireRate > 0f ? 1f / row.fireRate : 0f;
}

/// <summary>Gun that fires several pooled bullets at once, one for each row of its bullet data.</summary>
public class GunBulletNormal : GunUseBulletData, IBulletGun
{
    public required ObjectAttribute objectAttribute;
    public required Template<Bullet> bulletTemplate { get; set; }
    public float bulletTimeOut { get; set; } = BulletGuns.DefaultTimeOut;
    public SoundData? shotSFX;
    public ParticleEmitter? muzzleVfx;

    public void PlayFX()
    {
        shotSFX?.PlayIfNotInFrame(Transform.Position);
        muzzleVfx?.Play();
    }

    protected override void ExecuteFire()
    {
        var rows = listBulletData;
        for (var i = 0; i < rows.Count; i++) FireRow(rows[i]);
        EndFire();
        PlayFX();
    }

    protected virtual void FireRow(BulletData row) => FireBullet(row, row.GetWorldPosition(Transform), row.GetDirectionUp(Transform));

    /// <summary>Takes a bullet from the pool, applies the row of bullet data to it and fires it.</summary>
    protected void FireBullet(BulletData row, Vector2 position, Vector2 direction, SceneObject? target = null) =>
        this.Launch(TakeBullet(row, position, target), direction);

    /// <summary>Returns a pooled bullet with the damage and speed from the row of bullet data.</summary>
    protected Bullet TakeBullet(BulletData row, Vector2 position, SceneObject? target = null) =>
        this.BulletPool.Load(position, objectAttribute, row.physicDamage, row.speed, target);
}
