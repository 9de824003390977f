namespace Vantoria.UI;

/// <summary>How a purchase sounds.</summary>
internal static class ShopSounds
{
    public static readonly SoundData Bought = new("UI", "Purchase"), Refused = new("UI", "Error");
}
