using Nimbrel.SaveGameSystem;

namespace Vantoria.Player;

public readonly record struct GameItemAmountChangedData(string id, float oldAmount, float currentAmount);

/// <summary>Amounts of the player's items, by type and id. Money, energy, ships and drones are stored elsewhere.</summary>
internal static class ItemStock
{
    public const string game_item_key = "game_item";

    public static readonly Subject<GameItemAmountChangedData> onAmountChanged = new();

    private static SGNode Node => SaveGame.Default[game_item_key];

    public static float GetAmount(GameItemType type, string id) =>
        Node.TryGetChild(out var item, GameItemTypeExtension.ToString(type), id) ? item.FloatValue : 0f;

    public static void Plus(GameItemType type, string id, float amount) => TryChange(type, id, amount);

    /// <summary>Removes items. Returns false and changes nothing if there are too few.</summary>
    public static bool Minus(GameItemType type, string id, float amount) => TryChange(type, id, -amount, needed: amount);

    private static bool TryChange(GameItemType type, string id, float difference, float? needed = null)
    {
        if (difference == 0f) return true;
        float newAmount;
        lock (SaveGame.Default)
        {
            if (needed > GetAmount(type, id)) return false;
            var item = Node[GameItemTypeExtension.ToString(type)!][id];
            if (!item.IsPrimitive) return false;
            item.FloatValue = newAmount = item.FloatValue + difference;
        }
        onAmountChanged.Emit(new(id, newAmount - difference, newAmount));
        return true;
    }
}
