namespace GameDataTable;

/// <summary>Colours of the tiers of ships and drones.</summary>
internal static class Tier
{
    private static readonly Dictionary<string, Color> Colors = new()
    {
        ["D"] = new(1f, 0f, 0f),
        ["C"] = new(1f, 0.55f, 0f),
        ["B"] = new(1f, 1f, 0.33f),
        ["A"] = new(0.2f, 1f, 0.33f),
        ["S"] = new(0f, 0.75f, 1f),
        ["S+"] = new(0.98f, 0.42f, 1f),
    };

    public static Color ColorOf(string tier) => Colors.GetValueOrDefault(tier, Color.White);
}
