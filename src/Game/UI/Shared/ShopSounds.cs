namespace Vantoria.UI;

internal static class ShopSounds
{
    public static readonly SoundData Bought = new("UI", "Purchase"), Refused = new("UI", "Error"), Equipped = new("UI", "Equip"),
        Ticked = new("UI", "Star");
}
