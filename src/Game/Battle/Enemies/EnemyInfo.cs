namespace Vantoria.Battle;

/// <summary>Identifies an enemy and holds its stats.</summary>
public sealed class EnemyInfo : Component
{
    public required ObjectAttribute enemyAttribute;

    /// <summary>Stats of the enemy. Set in the wave's template, or when the enemy is spawned.</summary>
    public EnemyStatData? statData;

    public string Id => statData?.id ?? enemyAttribute.id;

    public EnemyStatData? StatData => statData;

    /// <summary>Sets the enemy's stats and resets its hit points to the maximum.</summary>
    public void SetStatData(EnemyStatData data)
    {
        statData = data;
        enemyAttribute.ListAttribute.SetBaseValueRootForce(AttributeId.Hp, data.hp);
        enemyAttribute.ListAttribute.ResetFillValue(AttributeId.Hp);
    }
}

/// <summary>Damages objects that run into this one.</summary>
public sealed class DamageOnTouch : Component
{
    public const float Damage = 1000f;

    public required ObjectAttribute objAttribute;

    // Damage only the touched object, not its parents: it can be a shield, which must protect the ship that it is attached to.
    protected override void OnTriggerEnter(Collider other) =>
        other.Object.Get<Damageable>()?.TakeDamage(DamageMessageCreator.CreateFixed(objAttribute, Damage));
}
