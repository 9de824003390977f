using System.Collections;

namespace Vantoria.Battle;

/// <summary>Attack of the tenth drone: calls a weaker drone, then rams enemies one by one.</summary>
public sealed class Drone10_Combat : DroneCombat
{
    private const float FirstRestSeconds = 1f, EffectSeconds = 2f;
    private const float ReachedDistance = 0.5f, ReturnedDistance = 2f, SettledDistance = 0.1f, SettledAngle = 10f;

    public required ObjectAttribute objectAttribute;

    /// <summary>Transform that the attack moves and rotates.</summary>
    public required Transform ownerTransform;

    public required DroneMovement droneMovement;
    public required TargetSensor targetSensor;
    public required Template<ParticleEmitter> damageVfxTemplate;

    /// <summary>Seconds between two attacks.</summary>
    public float restTime = 3f;

    public float physicDamage = 10f;

    /// <summary>Speed in units per second.</summary>
    public float flySpeed = 14f;

    /// <summary>Turn rate in degrees per second.</summary>
    public float rotateSpeed = 90f;

    /// <summary>True while the drone is flying to an enemy or back to the ship.</summary>
    public bool flying { get; private set; }

    protected override void ExecuteStartCombat(bool useDelayStart)
    {
        StartRoutine(AttackLoop());
        CallDrone();
    }

    protected override void ExecuteEndCombat(bool isComplete)
    {
        StopAllRoutines();
        flying = false;
        droneMovement.Enabled = true;
    }

    // Contact deals damage at any time, even while the drone arrives or leaves.
    protected override void OnTriggerEnter(Collider other)
    {
        if (other.Object.GetInParents<Damageable>() is not { } damageable) return;
        damageable.TakeDamage(DamageMessageCreator.CreateBasic(objectAttribute, physicDamage));
        damageVfxTemplate.PlayAt(other.Transform.Position, seconds: EffectSeconds);
    }

    private void CallDrone()
    {
        var level = objectAttribute.ListAttribute.GetFillValue(AttributeId.BulletLevel);
        if (level < 2f || droneMovement.targetToFollow?.Object.GetInParents<DroneManager>() is not { } droneManager) return;
        var id = "drone_" + (int)Rng.Range(1f, level);
        DroneSpawner.Instance.SpawnAndInstallOrResetDroneLifeTime(id, droneManager);
        Log.Info("Drone 10 call drone: " + id);
    }

    private IEnumerator AttackLoop()
    {
        yield return new WaitSeconds(FirstRestSeconds);
        while (true)
        {
            yield return Attack();
            yield return new WaitSeconds(restTime);
        }
    }

    private IEnumerator Attack()
    {
        if (targetSensor.FindTarget() is not { } target || droneMovement.targetToFollow is not { } slot) yield break;
        flying = true;
        droneMovement.Enabled = false;
        var enemyPosition = target.Transform.Position;
        var destination = enemyPosition + (enemyPosition - ownerTransform.Position).Normalized;
        for (var elapsed = 0f; Vector2.Distance(ownerTransform.Position, destination) > ReachedDistance; elapsed += Time.Delta)
        {
            FlyToward(destination, elapsed);
            yield return WaitEndOfFrame.Instance;
        }
        for (var elapsed = 0f; Vector2.Distance(ownerTransform.Position, slot.Position) > ReturnedDistance; elapsed += Time.Delta)
        {
            FlyToward(slot.Position, elapsed);
            yield return WaitEndOfFrame.Instance;
        }
        while (!MoveIntoSlot(slot.Position)) yield return WaitEndOfFrame.Instance;
        droneMovement.Enabled = true;
        flying = false;
    }

    /// <param name="elapsed">Seconds of flight. Turns get sharper with time, so that the drone cannot circle forever.</param>
    private void FlyToward(Vector2 goal, float elapsed)
    {
        var turnRateFactor = MathF.Pow(MathF.Max(1f, elapsed), 3f);
        ownerTransform.RotateToward(goal - ownerTransform.Position, rotateSpeed * turnRateFactor * Time.Delta);
        ownerTransform.Position += ownerTransform.Up * (flySpeed * Time.Delta);
    }

    /// <summary>Moves the drone towards its slot. Returns true once the drone is there and upright.</summary>
    private bool MoveIntoSlot(Vector2 slot)
    {
        var offset = slot - ownerTransform.Position;
        var distance = offset.Length();
        if (distance <= SettledDistance && MathF.Abs(ownerTransform.Up.AngleTo(Vector2.UnitY)) <= SettledAngle)
        {
            ownerTransform.Rotation = 0f;
            return true;
        }
        ownerTransform.RotateToward(Vector2.UnitY, rotateSpeed * Time.Delta);
        if (distance > 0f) ownerTransform.Position += offset * MathF.Min(1f, flySpeed * Time.Delta / distance);
        return false;
    }
}

/// <summary>Reads the drone's attack values from the drone bullet table whenever its bullet level changes.</summary>
public sealed class Drone10_AutoFillData : Component
{
    public required ObjectAttribute objectAttribute;
    public required Drone10_Combat drone10Combat;
    public string droneId = "drone_10";
    public string gunId = "self fly";

    protected override void OnWake() => objectAttribute.ListAttribute.BindFillValue(AttributeId.BulletLevel, Fill);

    protected override void OnDestroyed() => objectAttribute.ListAttribute.UnbindFillValue(AttributeId.BulletLevel, Fill);

    private void Fill(float level)
    {
        if (DroneBulletTable.GetListBulletData(droneId, gunId, (int)level) is not [var row, ..])
        {
            Log.Error("List bullet data không nên rỗng", this);
            return;
        }
        (drone10Combat.restTime, drone10Combat.physicDamage, drone10Combat.flySpeed) = (row.fireRate, row.physicDamage, row.speed);
    }
}
