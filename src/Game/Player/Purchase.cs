using Nimbrel.SaveGameSystem;

namespace Vantoria.Player;

/// <summary>Takes a price and hands over the goods at one moment: a game that is killed meanwhile has done both or neither.</summary>
public static class Purchase
{
    public static bool IsEnough(IEnumerable<GameItem> price) => price.All(item => GameItemDI.IsEnough(item.id, item.amount));

    /// <param name="price">Each item once.</param>
    /// <param name="deliver">False when there is nothing to hand over; then nothing is paid.</param>
    public static bool TryBuy(IReadOnlyCollection<GameItem> price, Func<bool> deliver, string where, string reason)
    {
        return SaveGame.Default.Change(() =>
        {
            if (!IsEnough(price) || !deliver()) return false;
            foreach (var item in price)
            {
                if (!GameItemDI.MinusItem(item.id, item.amount, where, reason))
                    Log.Error($"{where}, {reason}: {item} could not be taken, but the goods are handed over.");
            }
            return true;
        });
    }
}
