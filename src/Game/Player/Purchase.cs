using Nimbrel.SaveGameSystem;

namespace Vantoria.Player;

/// <summary>Charges the price and delivers the purchase in one transaction.</summary>
public static class Purchase
{
    public static bool IsEnough(IEnumerable<GameItem> price) => price.All(item => GameItemDI.IsEnough(item.id, item.amount));

    /// <param name="price">Items to pay. Each id may occur only once.</param>
    /// <param name="deliver">Delivers the purchase. If it returns false, the player pays nothing.</param>
    public static bool TryBuy(IReadOnlyCollection<GameItem> price, Func<bool> deliver, string where, string reason)
    {
        return SaveGame.Default.Change(() =>
        {
            if (!IsEnough(price) || !deliver()) return false;
            foreach (var item in price)
            {
                if (!GameItemDI.MinusItem(item.id, item.amount, where, reason))
                    Log.Error($"Cannot take the price {item} ({where}, {reason}), but the goods are delivered.");
            }
            return true;
        });
    }
}
