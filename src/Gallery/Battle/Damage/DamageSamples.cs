namespace Nimbrel.DamageSystem.Sample;

/// <summary>Damages the player as an enemy with the given stats would.</summary>
public sealed class EnemyTest : Component
{
    public required ObjectAttribute objectAttribute;
    public required SceneObject player;
    public float physicDamage = 15f;

    public void SendDamageToPlayer() => player.Require<Damageable>().TakeDamage(DamageMessageCreator.CreateBasic(objectAttribute, physicDamage));
}

/// <summary>Shows the hit points of a damageable object, and logs every change.</summary>
public class PlayerTest : Component
{
    public required ObjectDamageable damageable;
    public required Label textHp;

    protected override void OnStart()
    {
        damageable.Events.OnTakeDamage.AddListener(result => Log.Info($"On Take Damage: {result.HpLost}"));
        damageable.Events.OnResetDamage.AddListener(who => Log.Info($"On Reset Damage: {who.Name}"));
        damageable.BindCurrentHpAndMaxHp((current, max) => textHp.Text = $"{current}/{max}");
    }
}

/// <summary>A <see cref="PlayerTest"/> with a method that damages the tested object.</summary>
public sealed class TestMethodDamageSystem : PlayerTest
{
    public float physicDamage = 15f;

    public void SendDamage() => damageable.TakeDamage(new DamageMessage { physicDamage = physicDamage });
}

/// <summary>Shows an object's hit points in three labels, each with a different kind of binding.</summary>
public sealed class TestMethodAttributeSystem : Component
{
    public required Label textValue;
    public required Label textFillValue;
    public required Label textBoth;
    public required ObjectAttribute objectAttribute;

    /// <summary>Stats that were created from a template. They copy the template's values when they are first used.</summary>
    public required ObjectAttribute objectAttributeTemplate;

    public void Bind()
    {
        var stats = objectAttribute.ListAttribute;
        stats.BindValue(AttributeId.Hp, textValue, x => x.Text);
        stats.BindFillValue(AttributeId.Hp, fill => textFillValue.Text = $"{fill}");
        stats.BindBoth(AttributeId.Hp, (fill, final) => textBoth.Text = $"{final}/{fill}");
    }

    /// <summary>Logs whether the stats have copied their template's values, as they do on first use.</summary>
    public void CheckInited() => Log.Info($"Inited: {objectAttributeTemplate.Inited}");
}
