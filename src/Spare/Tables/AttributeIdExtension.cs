namespace Vantoria.Battle;

/// <summary>Converts attribute IDs to and from strings. Throws for an unknown ID or string.</summary>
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
