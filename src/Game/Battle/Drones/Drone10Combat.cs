using System.Collections;

namespace Vantoria.Battle;

/// <summary>Calls a lesser drone, and rams one enemy after another: out in a wide curve, through it, and back to the ship.</summary>
public sealed class Drone10_Combat : DroneCombat
{
    private const float FirstRest = 1f, EffectSeconds = 2f;
    private const float Reached = 0.5f, NearPlace = 2f, AtPlace = 0.1f, Upright = 10f;

    public required ObjectAttribute objectAttribute;

    /// <summary>What flies and turns.</summary>
    public required Transform ownerTransform;

    public required DroneMovement droneMovement;
    public required TargetSensor targetSensor;
    public required Template<ParticleEmitter> damageVfxTemplate;

    /// <summary>Seconds between two runs.</summary>
    public float restTime = 3f;

    public float physicDamage = 10f;

    /// <summary>Units a second.</summary>
    public float flySpeed = 14f;

    /// <summary>Degrees a second.</summary>
    public float rotateSpeed = 90f;

    /// <summary>A run is under way.</summary>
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

    // At any time: also on its way to the ship, and when it leaves.
    protected override void OnTriggerEnter(Collider other)
    {
        if (other.Object.GetInParents<Damageable>() is not { } damageable) return;
        damageable.TakeDamage(DamageMessageCreator.CreateBasic(objectAttribute, physicDamage));
        damageVfxTemplate.PlayAt(other.Transform.Position, seconds: EffectSeconds);
    }

    private void CallDrone()
    {
        var level = objectAttribute.ListAttribute.GetFillValue(AttributeId.BulletLevel);
        if (level < 2f || droneMovement.targetToFollow?.Object.GetInParents<DroneManager>() is not { } places) return;
        var id = "drone_" + (int)Rng.Range(1f, level);
        DroneSpawner.Instance.SpawnAndInstallOrResetDroneLifeTime(id, places);
        Log.Info("Drone 10 call drone: " + id);
    }

    private IEnumerator AttackLoop()
    {
        yield return new WaitSeconds(FirstRest);
        while (true)
        {
            yield return Attack();
            yield return new WaitSeconds(restTime);
        }
    }

    private IEnumerator Attack()
    {
        if (targetSensor.FindTarget() is not { } target || droneMovement.targetToFollow is not { } place) yield break;
        flying = true;
        droneMovement.Enabled = false;
        var at = target.Transform.Position;
        var destination = at + (at - ownerTransform.Position).Normalized;
        for (var elapsed = 0f; Vector2.Distance(ownerTransform.Position, destination) > Reached; elapsed += Time.Delta)
        {
            FlyToward(destination, elapsed);
            yield return WaitEndOfFrame.Instance;
        }
        for (var elapsed = 0f; Vector2.Distance(ownerTransform.Position, place.Position) > NearPlace; elapsed += Time.Delta)
        {
            FlyToward(place.Position, elapsed);
            yield return WaitEndOfFrame.Instance;
        }
        while (!Settle(place.Position)) yield return WaitEndOfFrame.Instance;
        droneMovement.Enabled = true;
        flying = false;
    }

    /// <param name="elapsed">After a second it turns ever sharper, so that it never circles a goal inside its curve for good.</param>
    private void FlyToward(Vector2 goal, float elapsed)
    {
        var sharper = MathF.Pow(MathF.Max(1f, elapsed), 3f);
        ownerTransform.RotateToward(goal - ownerTransform.Position, rotateSpeed * sharper * Time.Delta);
        ownerTransform.Position += ownerTransform.Up * (flySpeed * Time.Delta);
    }

    /// <summary>True once it hangs upright at its place.</summary>
    private bool Settle(Vector2 place)
    {
        var way = place - ownerTransform.Position;
        var distance = way.Length();
        if (distance <= AtPlace && MathF.Abs(ownerTransform.Up.AngleTo(Vector2.UnitY)) <= Upright)
        {
            ownerTransform.Rotation = 0f;
            return true;
        }
        ownerTransform.RotateToward(Vector2.UnitY, rotateSpeed * Time.Delta);
        if (distance > 0f) ownerTransform.Position += way * MathF.Min(1f, flySpeed * Time.Delta / distance);
        return false;
    }
}

/// <summary>Takes the strength of the drone's bullet level from the drone bullet table.</summary>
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
