namespace Vantoria.UI;

/// <summary>How buying things and taking them along sounds.</summary>
internal static class ShopSounds
{
    public static readonly SoundData Bought = new("UI", "Purchase"), Refused = new("UI", "Error"), Equipped = new("UI", "Equip");
}
