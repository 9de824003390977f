namespace Vantoria.UI;

/// <summary>How it sounds to buy things, to take them along, and to tick off what was done.</summary>
internal static class ShopSounds
{
    public static readonly SoundData Bought = new("UI", "Purchase"), Refused = new("UI", "Error"), Equipped = new("UI", "Equip"),
        Ticked = new("UI", "Star");
}
