using System.Collections;

namespace Vantoria.Battle;

/// <summary>What keeps a ship safe after a death: a shield, and a collider that is off for a while. Slow motion makes neither last longer.</summary>
public abstract class ShipSafety : Component
{
    public required ShieldInvulnerable shieldInvulnerable;
    public required Collider shipCollider;

    /// <summary>Seconds.</summary>
    public float invulnerableTimeAfterRevival = 3f;

    protected void Protect()
    {
        var raised = !shieldInvulnerable.IsRunning && shieldInvulnerable.StartBoost(invulnerableTimeAfterRevival);
        StartRoutine(KeepSafe(raised));
    }

    private IEnumerator KeepSafe(bool endsShield)
    {
        shipCollider.Enabled = false;
        yield return new WaitPlayedSeconds(invulnerableTimeAfterRevival);
        shipCollider.Enabled = true;
        if (endsShield && shieldInvulnerable.IsRunning) shieldInvulnerable.EndBoost();
    }
}

/// <summary>A deadly hit costs a life; with the last one the ship is gone, and the battle hears of it.</summary>
public sealed class ShipDeadHandle : ShipSafety
{
    private const float ShakeSeconds = 0.5f;

    public required ObjectAttribute shipAttribute;
    public required ObjectDamageable shipDamageable;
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
        var place = Transform.Position;
        if (left > 0f)
        {
            shipDamageable.ResetDamage();
            Protect();
            GlobalStream.Battle.onShipLostLife.Emit(shipAttribute.Object);
        }
        else
        {
            shipAttribute.Object.Active = false;
            GlobalStream.Battle.onShipDead.Emit(shipAttribute.Object);
        }
        explosion.SetOff(place);
        CameraController.Instance?.Shake(ShakeSeconds);
    }
}

/// <summary>Brings a ship back that lost its last life.</summary>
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

/// <summary>One life more for as long as the object is there.</summary>
public sealed class BonusLifeOnActive : Component
{
    /// <summary>Only what was given is taken back: the ship may be swapped again before it came.</summary>
    private bool isGiven;

    private ObjectAttribute? Ship => Object.GetInParents<ObjectAttribute>();

    protected override void OnEnabled() => StartRoutine(AddLife());

    protected override void OnDisabled()
    {
        if (!isGiven) return;
        isGiven = false;
        // The last life is never taken away.
        if (Ship?.ListAttribute.GetAttribute(AttributeId.Life) is { BaseValueRoot: > 1f } life) life.BaseValueRoot--;
    }

    private IEnumerator AddLife()
    {
        // The ship gets its lives for the battle first.
        for (var i = 0; i < 3; i++) yield return new WaitEndOfFrame();
        if (Ship is not { } ship) yield break;
        ship.ListAttribute.PlusBaseValueRootForce(AttributeId.Life, 1f);
        isGiven = true;
    }
}
