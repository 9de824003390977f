using System.Collections;

namespace Vantoria.Battle;

/// <summary>Base class for components that make a ship invulnerable for some time after it loses a life.</summary>
public abstract class ShipSafety : Component
{
    public required ShieldInvulnerable shieldInvulnerable;
    public required Collider shipCollider;

    /// <summary>Seconds of game time for which the ship is invulnerable after it loses a life or is revived.</summary>
    public float invulnerableTimeAfterRevival = 3f;

    protected void Protect()
    {
        // A shield that is already active keeps its own end time.
        if (!shieldInvulnerable.IsRunning) shieldInvulnerable.StartBoost(invulnerableTimeAfterRevival);
        StartRoutine(DisableCollider());
    }

    private IEnumerator DisableCollider()
    {
        shipCollider.Enabled = false;
        yield return new WaitSeconds(invulnerableTimeAfterRevival);
        shipCollider.Enabled = true;
    }
}

/// <summary>Takes a life when the ship dies, and deactivates the ship when no lives are left.</summary>
public sealed class ShipDeadHandle : ShipSafety
{
    private const float ShakeSeconds = 0.5f;

    public required ObjectAttribute shipAttribute;
    public required ObjectDamageable shipDamageable;

    /// <summary>Explosion when the ship loses a life and continues.</summary>
    public required Explosion lifeExplosion;

    /// <summary>Explosion when the ship loses its last life.</summary>
    public required Explosion explosion;

    protected override void OnWake() => shipDamageable.Events.OnTakeDamage.Add(result =>
    {
        if (result.resultType == DamageResultType.Dead) LoseLife();
    });

    private void LoseLife()
    {
        var stats = shipAttribute.ListAttribute;
        var left = MathF.Max((stats.GetAttribute(AttributeId.Life)?.BaseValueRoot ?? 0f) - 1f, 0f);
        stats.SetBaseValueRootForce(AttributeId.Life, left);
        var position = Transform.Position;
        if (left > 0f)
        {
            Log.Info("Ship dead joker", this);
            shipDamageable.ResetDamage();
            Protect();
            GlobalStream.Battle.onShipLostLife.Emit(shipAttribute.Object);
        }
        else
        {
            Log.Info("Ship dead truth", this);
            shipAttribute.Object.Active = false;
            GlobalStream.Battle.onShipDead.Emit(shipAttribute.Object);
        }
        (left > 0f ? lifeExplosion : explosion).SetOff(position);
        CameraController.Instance?.Shake(ShakeSeconds);
    }
}

/// <summary>Revives a ship that has lost its last life.</summary>
public sealed class ShipReviver : ShipSafety
{
    public required ObjectAttribute shipAttribute;
    public required ObjectDamageable shipDamageable;

    public void Revive()
    {
        Object.Active = true;
        shipAttribute.ListAttribute.SetBaseValueRootForce(AttributeId.Life, 1f);
        shipDamageable.ResetDamage();
        Protect();
        if (Get<ShipManager>()?.GetCurrentShipActive()?.GetInChildren<BlinkOnDead>() is { } blink) blink.Blink();
        else Log.Error("Không tìm thấy component BlinkOnDead: " + Name, this);
    }
}

/// <summary>Gives the ship an extra life, and takes it back when this object is deactivated.</summary>
public sealed class BonusLifeOnActive : Component
{
    /// <summary>True once the extra life has been added.</summary>
    private bool isGiven;

    private ObjectAttribute? Ship => Object.GetInParents<ObjectAttribute>();

    protected override void OnEnabled() => StartRoutine(AddLife());

    protected override void OnDisabled()
    {
        if (!isGiven) return;
        isGiven = false;
        // Never take the ship's last life.
        if (Ship?.ListAttribute.GetAttribute(AttributeId.Life) is { BaseValueRoot: > 1f } life) life.BaseValueRoot--;
    }

    private IEnumerator AddLife()
    {
        // The ship spawner sets the number of lives in the first frames. Wait for that, or it would overwrite the extra life.
        for (var i = 0; i < 3; i++) yield return new WaitEndOfFrame();
        if (Ship is not { } ship) yield break;
        ship.ListAttribute.PlusBaseValueRootForce(AttributeId.Life, 1f);
        isGiven = true;
    }
}
