namespace Vantoria.Battle;

/// <summary>Whatever can be hit.</summary>
public interface Damageable
{
    SceneObject GetSceneObject();

    DamageResult TakeDamage(DamageMessage message);
}

/// <summary>One hit on its way: who sent it and how hard it is.</summary>
public sealed class DamageMessage
{
    public SceneObject? owner;
    public ListAttribute? ownerAttribute;

    /// <summary>What delivered the hit.</summary>
    public SceneObject? sender;

    /// <summary>Damage that no defence reduces.</summary>
    public float trueDamage;

    public float physicDamage;
    public float magicDamage;

    /// <summary>Becomes the same hit with a part of its physical damage.</summary>
    public void TakePartOf(DamageMessage whole, float part)
    {
        (owner, ownerAttribute, sender) = (whole.owner, whole.ownerAttribute, whole.sender);
        (trueDamage, physicDamage, magicDamage) = (whole.trueDamage, whole.physicDamage * part, whole.magicDamage);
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

/// <summary>What became of one hit. A plain value: hundreds are made in a frame.</summary>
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

/// <summary>Every hit in the game, seen from outside: before it is applied and after.</summary>
public static class DamageStream
{
    public static readonly Subject<BeforeTakeDamageData> onBeforeTakeDamage = new();
    public static readonly Subject<AfterTakeDamageData> onAfterTakeDamage = new();
}

/// <summary>Builds hits from the shooter's stats.</summary>
public static class DamageMessageCreator
{
    private const float BonusPerPowerLevel = 0.08f;

    public static DamageMessage CreateBasic(ObjectAttribute shooter, float physicDamage) =>
        Fill(new DamageMessage(), shooter, physicDamage * Multiplier(shooter));

    /// <summary>Refills the message that a bullet carries; its true and magic damage stay as they are.</summary>
    public static DamageMessage FillWithPowerLevel(DamageMessage message, ObjectAttribute shooter, float bulletDamage)
    {
        var powerLevel = shooter.ListAttribute.GetValue(AttributeId.PowerLevel);
        return Fill(message, shooter, PowerFactor(powerLevel) * bulletDamage * Multiplier(shooter));
    }

    /// <summary>The same for every shooter, whatever his stats.</summary>
    public static DamageMessage CreateFixed(ObjectAttribute shooter, float physicDamage) => Fill(new DamageMessage(), shooter, physicDamage);

    /// <summary>How much harder a ship of this power level hits than its guns alone.</summary>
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
