using Nimbrel.SaveGameSystem;

namespace Vantoria.Player;

public readonly record struct GameItemAmountChangedData(string id, float oldAmount, float currentAmount);

/// <summary>The player's plain countable items, by kind and id.</summary>
internal static class ItemStock
{
    public const string game_item_key = "game_item";

    static ItemStock() => Statics.OnReset(() => onAmountChanged = new());

    public static Subject<GameItemAmountChangedData> onAmountChanged { get; private set; } = new();

    private static SGNode Node => SaveGame.Default[game_item_key];

    public static float GetAmount(GameItemType type, string id) =>
        Node.TryGetChild(out var item, GameItemTypeExtension.ToString(type), id) ? item.FloatValue : 0f;

    public static void Plus(GameItemType type, string id, float amount)
    {
        if (amount == 0f) return;
        float now;
        lock (SaveGame.Default)
        {
            var item = Node[GameItemTypeExtension.ToString(type)!][id];
            if (!item.IsPrimitive) return;
            item.FloatValue = now = item.FloatValue + amount;
        }
        onAmountChanged.Emit(new(id, now - amount, now));
    }

    /// <summary>False when there are fewer, and then nothing changes.</summary>
    public static bool Minus(GameItemType type, string id, float amount)
    {
        lock (SaveGame.Default)
        {
            if (!(amount <= GetAmount(type, id))) return false;
            Plus(type, id, -amount);
            return true;
        }
    }
}
