namespace Vantoria.Battle;

public interface Damageable
{
    SceneObject GetSceneObject();

    DamageResult TakeDamage(DamageMessage message);
}

/// <summary>Damage that is about to be dealt, with its source.</summary>
public sealed class DamageMessage
{
    public SceneObject? owner;
    public ListAttribute? ownerAttribute;

    /// <summary>Object that hits the target. By default the same as <see cref="owner"/>.</summary>
    public SceneObject? sender;

    /// <summary>Damage that ignores all defences.</summary>
    public float trueDamage;

    public float physicDamage;
    public float magicDamage;

    /// <summary>Copies the source's values into this message, but only the given fraction of its physical damage.</summary>
    public void CopyFraction(DamageMessage source, float physicDamageFraction)
    {
        (owner, ownerAttribute, sender) = (source.owner, source.ownerAttribute, source.sender);
        (trueDamage, physicDamage, magicDamage) = (source.trueDamage, source.physicDamage * physicDamageFraction, source.magicDamage);
    }

    public DamageMessage Clone() => (DamageMessage)MemberwiseClone();
}

public enum DamageResultType
{
    Null = 0,
    Damaged = 1,
    Dead = 2,

    /// <summary>The target had no hit points left before the hit.</summary>
    DeadBefore = 3,

    Invulnerable = 4,
}

/// <summary>Outcome of one hit. A struct, since hundreds are created per frame.</summary>
public struct DamageResult
{
    public DamageMessage? damageMessage;
    public SceneObject? objectTakeDamage;
    public DamageResultType resultType;
    public float trueDamageTaken;
    public float physicDamageTaken;
    public float magicDamageTaken;

    public readonly float HpLost => trueDamageTaken + physicDamageTaken + magicDamageTaken;
}

public readonly record struct BeforeTakeDamageData(SceneObject objectTakeDamage, DamageMessage message);

public readonly record struct AfterTakeDamageData(DamageMessage message, DamageResult result);

/// <summary>Emits every hit in the game, before and after it is applied.</summary>
public static class DamageStream
{
    public static readonly Subject<BeforeTakeDamageData> onBeforeTakeDamage = new();
    public static readonly Subject<AfterTakeDamageData> onAfterTakeDamage = new();
}

/// <summary>Creates damage messages from the shooter's stats.</summary>
public static class DamageMessageCreator
{
    private const float BonusPerPowerLevel = 0.08f;

    public static DamageMessage CreateBasic(ObjectAttribute shooter, float physicDamage) =>
        Fill(new DamageMessage(), shooter, physicDamage * Multiplier(shooter));

    /// <summary>Sets the physical damage, including the shooter's power level bonus.</summary>
    public static DamageMessage FillWithPowerLevel(DamageMessage message, ObjectAttribute shooter, float bulletDamage)
    {
        var powerLevel = shooter.ListAttribute.GetValue(AttributeId.PowerLevel);
        return Fill(message, shooter, PowerFactor(powerLevel) * bulletDamage * Multiplier(shooter));
    }

    /// <summary>Returns a hit that is attributed to the shooter, but whose damage does not depend on the shooter's stats.</summary>
    public static DamageMessage CreateFixed(ObjectAttribute shooter, float physicDamage) => Fill(new DamageMessage(), shooter, physicDamage);

    /// <summary>Returns the damage multiplier of a ship's guns at the given power level.</summary>
    public static float PowerFactor(float powerLevel) => powerLevel * BonusPerPowerLevel + 1f;

    public static DamageMessage CreateForBoom(ObjectAttribute collector, float physicDamage) => CreateBasic(collector, physicDamage);

    private static float Multiplier(ObjectAttribute shooter) => shooter.ListAttribute.GetValue(AttributeId.PhysicDamageMultiplier, 1f);

    private static DamageMessage Fill(DamageMessage message, ObjectAttribute shooter, float physicDamage)
    {
        message.owner = message.sender = shooter.Object;
        message.ownerAttribute = shooter.ListAttribute;
        message.physicDamage = physicDamage;
        return message;
    }
}
