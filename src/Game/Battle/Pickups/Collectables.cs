namespace Vantoria.Battle;

/// <summary>Floating object in a battle that is collected on touch.</summary>
public interface Collectable
{
    SceneObject GetSceneObject();

    /// <summary>Gives this item to the collector. Returns false if the collector cannot use it.</summary>
    bool Collect(SceneObject collector);
}

/// <summary>Collects the pickups that touch the ship.</summary>
public sealed class ItemCollector : Component
{
    /// <summary>Object that receives the pickups. It has the ship's stats, boosters and drones.</summary>
    public required SceneObject collectorTarget;

    public ParticleEmitter? vfx;

    protected override void OnTriggerEnter(Collider other)
    {
        if (other.Object.Get<Collectable>() is { } item && item.Collect(collectorTarget)) vfx?.Play();
    }
}

/// <summary>Base class for pickups that take effect immediately and are then destroyed.</summary>
public abstract class PickupItem : Component, Collectable
{
    public SoundData? collectSFX;

    /// <summary>Effect at the pickup's position when it is collected.</summary>
    public Template<ParticleEmitter>? collectVfx;

    public SceneObject GetSceneObject() => Object;

    public bool Collect(SceneObject collector)
    {
        if (!Use(collector)) return false;
        collectSFX?.PlayIfNotInFrame();
        collectVfx?.PlayAt(Transform.Position);
        Object.Destroy();
        return true;
    }

    protected abstract bool Use(SceneObject collector);

    protected static T? LogIfNull<T>(T? value, string errorMessage) where T : class
    {
        if (value is null) Log.Error(errorMessage);
        return value;
    }
}

/// <summary>Pickup that starts a booster. It has no effect if the booster is already running.</summary>
public abstract class BoosterTrigger<T> : PickupItem where T : Booster
{
    protected abstract string BoosterName { get; }

    protected override bool Use(SceneObject collector)
    {
        if (LogIfNull(collector.GetComponentManaged<T>(), "Target không có booster: " + BoosterName) is not { } booster) return false;
        if (!booster.IsRunning) booster.StartBoost();
        return true;
    }
}

public sealed class ShieldTrigger : BoosterTrigger<ShieldWithHP>
{
    protected override string BoosterName => "Shield";
}

public sealed class SlowTimeWhenTouchUpTrigger : BoosterTrigger<SlowTimeWhenTouchUp>
{
    protected override string BoosterName => "Slow Time When Touch Up";
}

public sealed class SuperPowerTrigger : BoosterTrigger<SuperPower>
{
    protected override string BoosterName => "Super Power";
}

/// <summary>Pickup that raises the ship's bullet level by one, up to the ship's maximum.</summary>
public sealed class BulletLevelUpTrigger : PickupItem
{
    protected override bool Use(SceneObject collector)
    {
        if (LogIfNull(collector.Get<ObjectAttribute>(), "Target không có object attribute!") is not { } ship) return false;
        if (ship.ListAttribute.GetAttribute(AttributeId.BulletLevel) is { } level && level.RawFillValue < level.Value) level.RawFillValue++;
        return true;
    }
}

public sealed class IncreaseLifeItem : PickupItem
{
    protected override bool Use(SceneObject collector)
    {
        if (LogIfNull(collector.Get<ObjectAttribute>(), "Ủa sao collector không có object attribute!") is not { } ship) return false;
        ship.ListAttribute.PlusBaseValueRootForce(AttributeId.Life, 1f);
        return true;
    }
}

/// <summary>Pickup that replaces the current ship during the battle.</summary>
public sealed class SwitchShipItem : PickupItem
{
    public required string shipId;

    protected override bool Use(SceneObject collector)
    {
        if (string.IsNullOrWhiteSpace(shipId))
        {
            Log.Error("SwitchShipItem chưa điền id ship!", this);
            return false;
        }
        var manager = collector.Require<ShipManager>();
        manager.SwitchToShip(shipId, startCombat: manager.GetCurrentShipActive()?.Get<ShipCombat>() is { IsRunning: true });
        return true;
    }
}
