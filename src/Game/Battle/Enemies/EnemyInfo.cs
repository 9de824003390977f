namespace Vantoria.Battle;

/// <summary>Who an enemy is, and how much it takes.</summary>
public sealed class EnemyInfo : Component
{
    public required ObjectAttribute enemyAttribute;

    /// <summary>Set on enemies that stand in a wave's template; the others get theirs when they are made.</summary>
    public EnemyStatData? statData;

    public string Id => statData?.id ?? enemyAttribute.id;

    public EnemyStatData? StatData => statData;

    /// <summary>The enemy starts with all its hit points.</summary>
    public void SetStatData(EnemyStatData data)
    {
        statData = data;
        enemyAttribute.ListAttribute.SetBaseValueRootForce(AttributeId.Hp, data.hp);
        enemyAttribute.ListAttribute.ResetFillValue(AttributeId.Hp);
    }
}

/// <summary>Brings a parcel: the ship opens it with a touch, as well as with its guns.</summary>
public sealed class GiftOnTouch : Component
{
    public required ObjectDamageable damageable;

    protected override void OnTriggerEnter(Collider other)
    {
        if (other.Object.GetInParents<PlayerShipSingleton>()?.Object is not { } ship) return;
        damageable.TakeDamage(new DamageMessage { owner = ship, sender = ship, trueDamage = damageable.MaxHp });
    }
}

/// <summary>Hurts whatever can be hurt and runs into it.</summary>
public sealed class DamageOnTouch : Component
{
    public const float Damage = 1000f;

    public required ObjectAttribute objAttribute;

    // Only who carries the collider himself: a shield or a drone is no way to the ship behind it.
    protected override void OnTriggerEnter(Collider other) =>
        other.Object.Get<Damageable>()?.TakeDamage(DamageMessageCreator.CreateFixed(objAttribute, Damage));
}
