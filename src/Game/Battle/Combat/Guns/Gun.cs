using System.Collections;

namespace Vantoria.Battle;

/// <summary>
/// Every weapon. Firing is the engine's start, the end of the fire its stop; a gun whose volley is over at once ends its fire
/// from inside that start. Whatever goes wrong in a volley ends it, so that no gun falls silent for good.
/// </summary>
public abstract class Gun : ObjectEngine
{
    // Frame times are sums of fractions: a shot must not come a frame late for that.
    private const float AsGoodAsOver = 0.0005f;

    /// <summary>Shots a second, counted from the end of the last fire; 0 leaves only forced ones.</summary>
    public float fireRate = 5f;

    /// <summary>Fires by itself whenever it may.</summary>
    public bool autoFire;

    // How long after its moment the last fire came; the next one comes that much earlier, or a slow frame rate would cost shots.
    private float late;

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
        late = Lateness();
        return StartEngine(Time.Now, EngineParameters.None);
    }

    /// <summary>Fires whatever the rate, also beside a volley that still runs.</summary>
    public void FireForce()
    {
        late = 0f;
        StartEngineForce(Time.Now, EngineParameters.None);
    }

    /// <summary>Takes over from another gun, which has just fired: the pause after its shot counts for this one.</summary>
    public void ContinueFrom(Gun other)
    {
        lastTimeEndFire = other.lastTimeEndFire;
        late = other.late;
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

    /// <summary>After a running fire was ended.</summary>
    protected virtual void OnGunDisable() { }

    protected virtual void OnGunDestroy() { }
    protected virtual void OnGunUpdate() { }

    public virtual bool IsCanFire() => fireRate > 0f && HasPassed(lastTimeEndFire, 1f / fireRate - late) && !IsRunning;

    protected abstract void ExecuteFire();

    protected virtual void ExecuteEndFire() { }

    protected static bool HasPassed(float since, float seconds)
    {
        var now = Time.Now;
        // After hours of play the clock ticks so coarsely that guns would lose every fifth shot.
        var tick = MathF.BitIncrement(now) - now;
        return now - since >= seconds - AsGoodAsOver - tick;
    }

    /// <summary>The wait between the parts of a volley; without a rate they come frame by frame, not never.</summary>
    protected static WaitSeconds VolleyGap(float rate) => new(rate > 0f ? 1f / rate : 0f);

    /// <summary>Runs a volley that takes time; the fire ends with it, also when it fails halfway.</summary>
    protected Routine RunVolley(IEnumerator volley)
    {
        Routine? routine = null;
        routine = StartRoutine(RunThen(volley, () =>
        {
            late = MathF.Min(late + (routine?.Late ?? 0f), Time.Delta);
            EndFire();
        }));
        // A gun that is switched off can be forced to fire, but runs nothing.
        if (routine.IsDone) EndFire();
        return routine;
    }

    // A gun that was silent has nothing to make up for.
    private float Lateness()
    {
        var waited = Time.Now - lastTimeEndFire - 1f / fireRate;
        return waited > Time.Delta + AsGoodAsOver ? 0f : Math.Clamp(waited + late, 0f, Time.Delta);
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
        // Its routines stop with the object and would never end the fire.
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

/// <summary>A gun whose volley is a list of rows, replaced as a whole when its owner's bullet level changes.</summary>
public abstract class GunUseBulletData : Gun
{
    public IReadOnlyList<BulletData> listBulletData = [];

    /// <summary>Replaces the rows; the first of them may also set the gun's rate.</summary>
    public void TakeRows(IReadOnlyList<BulletData> rows, bool withFireRate)
    {
        listBulletData = rows;
        if (withFireRate && rows.Count > 0) SetFireRateFrom(rows[0]);
    }

    /// <summary>A row tells the seconds between shots, a gun its shots a second.</summary>
    public void SetFireRateFrom(BulletData row) => fireRate = row.fireRate > 0f ? 1f / row.fireRate : 0f;
}

/// <summary>Sends off one pooled bullet for each row.</summary>
public class GunBulletNormal : GunUseBulletData, IBulletGun
{
    public required ObjectAttribute objectAttribute;
    public required Template<Bullet> bulletTemplate { get; set; }
    public float bulletTimeOut { get; set; } = BulletGuns.UsualTimeOut;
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

    /// <summary>Takes a bullet out of the pool, fills it from the row and sends it off.</summary>
    protected void FireBullet(BulletData row, Vector2 position, Vector2 direction, SceneObject? target = null) =>
        this.SendOff(TakeBullet(row, position, target), direction);

    /// <summary>A bullet that carries the row's damage and speed and waits to be sent off.</summary>
    protected Bullet TakeBullet(BulletData row, Vector2 position, SceneObject? target = null) =>
        this.BulletPool.Load(position, objectAttribute, row.physicDamage, row.speed, target);
}
