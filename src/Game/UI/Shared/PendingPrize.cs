namespace Vantoria.UI;

/// <summary>What the player owns already while the screen still lets him wonder: the balances above tell of each item when it lands.</summary>
public sealed class PendingPrize(IEnumerable<GameItem> items)
{
    private readonly Dictionary<GameItem, Disposable> heldBack = items.ToDictionary(item => item, item => MainTopBarManager.HideAmount(item.id, item.amount));

    public void Land(GameItem item)
    {
        if (heldBack.Remove(item, out var hold)) hold.Dispose();
    }

    public void LandAll()
    {
        foreach (var item in heldBack.Keys.ToArray()) Land(item);
    }
}
