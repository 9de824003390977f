namespace Vantoria.Battle;

/// <summary>Stats of a ship, drone or enemy.</summary>
public enum AttributeId
{
    Hp = 0,
    PhysicDamage = 1,
    PhysicDefense = 2,
    MagicDamage = 3,
    MagicDefense = 4,
    EvolutionLevel = 5,
    BulletLevel = 6,
    PowerLevel = 7,
    Life = 8,
    PhysicDamageMultiplier = 9,
    PhysicDefenseRatio = 10,
}
