namespace Vantoria.Battle;

/// <summary>The stats of a fighting object.</summary>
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

/// <summary>The text keys of the stats that have one; any other id or text is an error.</summary>
public static class AttributeIdExtension
{
    private static readonly Dictionary<AttributeId, string> Keys = new()
    {
        [AttributeId.Hp] = "hp",
        [AttributeId.PhysicDamage] = "physic_damage",
        [AttributeId.PhysicDefense] = "physic_defense",
        [AttributeId.MagicDamage] = "magic_damage",
        [AttributeId.MagicDefense] = "magic_defense",
    };

    private static readonly Dictionary<string, AttributeId> Ids = Keys.ToDictionary(pair => pair.Value, pair => pair.Key);

    public static string ToString(AttributeId id) => Keys[id];

    public static AttributeId FromString(string text) => Ids[text];
}
