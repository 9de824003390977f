/*
 * Turns hits on an object into changes of its Hp stat and reports the outcome. TakeDamage
 * announces the hit, rejects it if the target is dead or invulnerable, and otherwise lets Apply
 * work out and subtract the damage. Listeners get the result either way. The hit points live in
 * the ObjectAttribute and not here, so the Hp properties and the Bind methods forward to that
 * stat.
 */
namespace Vantoria.Battle;

public sealed class DamageableEvents
{
    /// <summary>Raised after every hit, even if the target was invulnerable or already dead.</summary>
    public Listeners<DamageResult> OnTakeDamage { get; } = [];

    public Listeners<ObjectDamageable> OnResetDamage { get; } = [];
}

/// <summary>Makes an object damageable. Its remaining hit points are the <see cref="Attribute.FillValue"/> of its Hp stat.</summary>
public class ObjectDamageable : Component, Damageable
{
    private int m_invulnerableCount;
    /// <summary>
    /// Starts far in the past so that the first hit does not fall inside the window.
    /// </summary>
    private float lastTimeTakeDamage = -999f;

    public required ObjectAttribute objectAttribute;
    public bool invulnerable;

    /// <summary>Seconds after a hit during which the object is invulnerable.</summary>
    public float invulnerableDurationAfterTakeDamage;

    public ObjectAttribute ObjectAttribute => objectAttribute;

    public DamageableEvents Events { get; } = new();

    /// <summary>Number of shields and boosters that currently make the object invulnerable. Never below 0.</summary>
    public int invulnerableCount
    {
        get => m_invulnerableCount;
        set => m_invulnerableCount = Math.Max(value, 0);
    }

    public float MaxHp => objectAttribute.ListAttribute.GetValue(AttributeId.Hp);

    public float CurrentHp
    {
        get => objectAttribute.ListAttribute.GetFillValue(AttributeId.Hp);
        set => objectAttribute.ListAttribute.SetFillValue(AttributeId.Hp, value);
    }

    public float CurrentHpNormalized => CurrentHp / MaxHp;

    /// <summary>
    /// One source is enough, so clearing the flag does not make the object vulnerable while the
    /// window or the count still holds.
    /// </summary>
    public bool IsInvulnerable => invulnerable || IsInWindow || m_invulnerableCount > 0;

    /// <summary>
    /// Strictly less, so a duration of 0 gives no window, even for a second hit in the same frame.
    /// </summary>
    private bool IsInWindow => Time.Now - lastTimeTakeDamage < invulnerableDurationAfterTakeDamage;

    public virtual SceneObject GetSceneObject() => Object;

    public virtual DamageResult TakeDamage(DamageMessage message)
    {
        DamageStream.onBeforeTakeDamage.Emit(new BeforeTakeDamageData(Object, message));
        var result = new DamageResult { damageMessage = message, objectTakeDamage = objectAttribute.Object };
        // Death is tested first, so a dead target reports DeadBefore even while it is
        // invulnerable.
        if (CurrentHp <= 0f) result.resultType = DamageResultType.DeadBefore;
        else if (IsInvulnerable) result.resultType = DamageResultType.Invulnerable;
        else Apply(message, ref result);
        Events.OnTakeDamage.InvokeSafely(this, result);
        DamageStream.onAfterTakeDamage.Emit(new AfterTakeDamageData(message, result));
        return result;
    }

    /// <summary>Calculates the damage that remains after the target's defences are applied.</summary>
    protected virtual void CalculateDamageResult(DamageMessage message, ref DamageResult result)
    {
        var stats = objectAttribute.ListAttribute;
        result.trueDamageTaken = message.trueDamage;
        // The flat defence comes off before the ratio: 100 damage against defence 20 and ratio
        // 0.25 gives 80, then 60. If the defence exceeds the damage, a ratio of up to 1 leaves the
        // value at or below 0, and the result is 0.
        var physic = message.physicDamage - stats.GetValue(AttributeId.PhysicDefense);
        result.physicDamageTaken = MathF.Max(physic - physic * stats.GetValue(AttributeId.PhysicDefenseRatio), 0f);
        result.magicDamageTaken = MathF.Max(message.magicDamage - stats.GetValue(AttributeId.MagicDefense), 0f);
    }

    /// <summary>Restores the object's full hit points.</summary>
    public void ResetDamage()
    {
        objectAttribute.ListAttribute.ResetFillValue(AttributeId.Hp);
        Events.OnResetDamage.Invoke(this);
    }

    public Action<float> BindCurrentHp(Action<float> callback) => objectAttribute.ListAttribute.BindFillValue(AttributeId.Hp, callback);

    public Action<float> BindMaxHp(Action<float> callback) => objectAttribute.ListAttribute.BindValue(AttributeId.Hp, callback);

    public Action<float, float> BindCurrentHpAndMaxHp(Action<float, float> callback) =>
        objectAttribute.ListAttribute.BindBoth(AttributeId.Hp, callback);

    private void Apply(DamageMessage message, ref DamageResult result)
    {
        // Set only for hits that get through, so blocked hits do not prolong the window.
        lastTimeTakeDamage = Time.Now;
        CalculateDamageResult(message, ref result);
        CurrentHp = MathF.Max(CurrentHp - result.HpLost, 0f);
        result.resultType = CurrentHp > 0f ? DamageResultType.Damaged : DamageResultType.Dead;
    }
}
